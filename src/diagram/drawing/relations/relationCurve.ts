import { directionBetween, type Point, pointDistance } from '../../../core';
import { nearestPointOnPolygon } from '../shapes';
import { type ArrowEnds, arrowUnit, back, head, shifted, traceArrow, traceDot } from './arrowheads';
import { pointBetween } from './cardEdge';

/** The line of a relation without bends, as it is cut off at its ends. */
export interface RelationCurve {
  start: Point;
  end: Point;
  /** Distance of the curve's apex from the straight line. */
  curvature: number;
  /** Height of the arc of a trajectory. */
  trajectoryOffset: number;
  /** Half widths of the line. */
  startWidth: number;
  endWidth: number;
}

/** Control point of a relation's curve: bowed sideways by the curvature, or upwards as a trajectory. */
export function controlPoint(start: Point, end: Point, curvature: number, trajectory: number): Point {
  const middle = pointBetween(start, end, 0.5);
  if (trajectory !== 0) return { x: middle.x, y: middle.y - trajectory };
  return shifted(middle, directionBetween(end, start), 0, 2 * curvature);
}

/** A curve or straight line that tapers from one half width to the other, as one filled outline. */
export function fillCurvedRelation(
  context: CanvasRenderingContext2D,
  zoom: number,
  { start, end, startWidth, endWidth, curvature, trajectoryOffset }: RelationCurve,
  arrows: ArrowEnds,
): void {
  const chord = directionBetween(end, start);
  if (chord.x === 0 && chord.y === 0) return;
  const unit = arrowUnit(endWidth, zoom);
  const control = controlPoint(start, end, curvature, trajectoryOffset);
  const out = directionBetween(control, start);
  const into = directionBetween(end, control);
  const half = (startWidth + endWidth) / 2;
  const straight = curvature === 0 && trajectoryOffset === 0;
  const line = (p: Point) => context.lineTo(p.x, p.y);
  const curve = (aside: number, p: Point) => {
    const c = shifted(control, chord, 0, aside);
    if (straight) context.lineTo(p.x, p.y);
    else context.quadraticCurveTo(c.x, c.y, p.x, p.y);
  };

  context.beginPath();
  if (arrows.start) {
    context.moveTo(start.x, start.y);
    line(shifted(start, out, head.length * unit, startWidth + unit));
    line(shifted(start, out, head.notch * unit, startWidth));
  } else {
    const first = shifted(start, out, 0, startWidth);
    context.moveTo(first.x, first.y);
  }
  if (arrows.end) {
    curve(half, shifted(end, into, -head.notch * unit, endWidth));
    line(shifted(end, into, -head.length * unit, endWidth + unit));
    line(end);
    line(shifted(end, into, -head.length * unit, -endWidth - unit));
    line(shifted(end, into, -head.notch * unit, -endWidth));
  } else {
    curve(half, shifted(end, into, 0, endWidth));
    line(shifted(end, into, 0, -endWidth));
  }
  if (arrows.start) {
    curve(-half, shifted(start, out, head.notch * unit, -startWidth));
    line(shifted(start, out, head.length * unit, -startWidth - unit));
  } else {
    curve(-half, shifted(start, out, 0, -startWidth));
  }
  context.closePath();
  context.fill();
}

/** A curve of dots that grow with its width. */
export function fillDottedCurvedRelation(
  context: CanvasRenderingContext2D,
  zoom: number,
  { start, end, startWidth, endWidth, curvature, trajectoryOffset }: RelationCurve,
  arrows: ArrowEnds,
): void {
  if (pointDistance(start, end) === 0) return;
  const unit = arrowUnit(endWidth, zoom);
  const control = controlPoint(start, end, curvature, trajectoryOffset);
  const out = directionBetween(control, start);
  const into = directionBetween(end, control);
  let from = start;
  let to = end;
  context.beginPath();
  if (arrows.start) {
    traceArrow(context, start, back(out), unit, startWidth);
    from = shifted(start, out, head.length * unit, 0);
  }
  if (arrows.end) {
    traceArrow(context, end, into, unit, endWidth);
    to = shifted(end, into, -head.length * unit, 0);
  }
  for (let t = 1; t >= 0; ) {
    const width = (1 - t) * startWidth + t * endWidth;
    traceDot(context, curvePoint(from, control, to, t), 1.2 * width);
    const speed = Math.hypot(
      -2 * (1 - t) * from.x + (2 - 4 * t) * control.x + 2 * t * to.x,
      -2 * (1 - t) * from.y + (2 - 4 * t) * control.y + 2 * t * to.y,
    );
    t -= Math.max(0.002, (4 * width) / (speed || 1));
  }
  context.fill();
}

export function curvePoint(start: Point, control: Point, end: Point, t: number): Point {
  const [a, b, c] = [(1 - t) * (1 - t), 2 * t * (1 - t), t * t];
  return { x: a * start.x + b * control.x + c * end.x, y: a * start.y + b * control.y + c * end.y };
}

/** Appends ten points of the curve. */
export function sampleQuadraticCurve(list: Point[], start: Point, control: Point, end: Point): void {
  for (let k = 0; k < 10; k++) list.push(curvePoint(start, control, end, k / 9));
}

/** The point of a relation nearest to the given one: on its routed line, when there is one, else on its curve. */
export function nearestPointOnRelation(
  point: Point,
  start: Point,
  control: Point,
  end: Point,
  path?: Point[],
): Point {
  if (path?.length) return nearestPointOnPolygon([...path, ...path.slice(1, -1).reverse()], point);
  const distanceAt = (t: number) => pointDistance(curvePoint(start, control, end, t), point);
  const steps = 32;
  let best = 0;
  for (let k = 1; k <= steps; k++) if (distanceAt(k / steps) < distanceAt(best / steps)) best = k;
  let low = Math.max(0, (best - 1) / steps);
  let high = Math.min(1, (best + 1) / steps);
  for (let round = 0; round < 20; round++) {
    const third = (high - low) / 3;
    if (distanceAt(low + third) < distanceAt(high - third)) high -= third;
    else low += third;
  }
  return curvePoint(start, control, end, (low + high) / 2);
}

/** The outline of a curved or straight relation; none when it has no length. */
export function relationHitPolygon(
  start: Point,
  end: Point,
  startWidth: number,
  endWidth: number,
  curvature: number,
  trajectory: number,
): Point[] {
  const chord = directionBetween(end, start);
  if (chord.x === 0 && chord.y === 0) return [];
  const aside = (p: Point, distance: number) => shifted(p, chord, 0, distance);
  if (curvature === 0 && trajectory === 0) {
    return [aside(start, startWidth), aside(end, endWidth), aside(end, -endWidth), aside(start, -startWidth)];
  }
  const half = (startWidth + endWidth) / 2;
  const control = controlPoint(start, end, curvature, trajectory);
  const outline: Point[] = [];
  sampleQuadraticCurve(outline, aside(start, startWidth), aside(control, half), aside(end, endWidth));
  sampleQuadraticCurve(outline, aside(end, -endWidth), aside(control, -half), aside(start, -startWidth));
  return outline;
}
