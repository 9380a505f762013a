/*
 * Fills the lines of relations on a canvas, whether tapered, curved, routed or dotted, and works
 * out where such a line lies. The fill functions place points beside the line with shifted, gather
 * them in one path and fill it once in the context's current fill style, which the caller has to
 * set. Curves rest on controlPoint for their shape and on curvePoint for single positions along
 * them. roundBends smooths a route and, given the lengths of its heads, tries to keep that much of
 * its ends straight.
 */
import {
  directionBetween,
  dotProduct,
  type Point,
  pathCircle,
  pointDistance,
  samplePolyline,
  tracePolyline,
} from '../../core';
import { nearestPointOnPolygon, offsetPolyline } from './shapes';

/** Which ends carry an arrowhead. */
export interface ArrowEnds {
  start: boolean;
  end: boolean;
}

/** Arrowheads within the first and the last segment of a routed line, as shares of its length. */
export interface MidArrows {
  first?: readonly number[];
  /**
   * Ignored when the line has a single segment, which counts as the first.
   */
  last?: readonly number[];
}

/** How far arrowheads of a diagram at this zoom stand out beyond the line's half width. */
const arrowUnit = (halfWidth: number, zoom: number) => halfWidth + 6 * zoom;

/** An arrowhead: its length and the notch at which the line joins it, in arrow units. */
const head = { length: 3, notch: 2.25, looseNotch: 2 } as const;

/** How much of a line its arrowhead takes. */
export const headLength = (halfWidth: number, zoom: number): number =>
  head.length * arrowUnit(halfWidth, zoom);

/** The point moved along a direction and to its left. */
const shifted = (p: Point, u: Point, along: number, aside: number): Point => ({
  x: p.x + u.x * along - u.y * aside,
  y: p.y + u.y * along + u.x * aside,
});

const middleOf = (a: Point, b: Point): Point => ({ x: (a.x + b.x) / 2, y: (a.y + b.y) / 2 });

/** Control point of a relation's curve: bowed sideways by the curvature, or upwards as a trajectory. */
export function controlPoint(start: Point, end: Point, curvature: number, trajectory: number): Point {
  const middle = middleOf(start, end);
  // A trajectory takes precedence over the curvature. The middle of the curve rises by half of it:
  // 100 lifts the control point by 100 and the curve by 50.
  if (trajectory !== 0) return { x: middle.x, y: middle.y - trajectory };
  // Doubled because a quadratic curve comes only halfway to its control point: a curvature of 10
  // puts that point 20 aside and the curve's middle 10 aside.
  return shifted(middle, directionBetween(end, start), 0, 2 * curvature);
}

/** A line that tapers from one half width to the other, as one filled outline. */
export function fillStraightRelation(
  context: CanvasRenderingContext2D,
  zoom: number,
  start: Point,
  end: Point,
  startWidth: number,
  endWidth: number,
  arrows: ArrowEnds,
): void {
  // With neither curvature nor trajectory the control point is the middle of the chord, so both
  // heads lie along the chord.
  fillCurvedRelation(context, zoom, start, end, startWidth, endWidth, 0, 0, arrows);
}

/** The same along a curve. */
export function fillCurvedRelation(
  context: CanvasRenderingContext2D,
  zoom: number,
  start: Point,
  end: Point,
  startWidth: number,
  endWidth: number,
  curvature: number,
  trajectory: number,
  arrows: ArrowEnds,
): void {
  const chord = directionBetween(end, start);
  // Ends that coincide give no direction in which to set off the edges.
  if (chord.x === 0 && chord.y === 0) return;
  // Both heads take their size from the end's width, even on a tapering line. A half width of 2 at
  // zoom 1 gives a unit of 8: a head 24 long, with its notch 18 behind the tip and its barbs 10
  // from the axis.
  const unit = arrowUnit(endWidth, zoom);
  const control = controlPoint(start, end, curvature, trajectory);
  // A quadratic curve leaves its start towards the control point and reaches its end coming from
  // there, so these two are the tangents along which the heads lie.
  const out = directionBetween(control, start);
  const into = directionBetween(end, control);
  const half = (startWidth + endWidth) / 2;
  const straight = curvature === 0 && trajectory === 0;
  const line = (p: Point) => context.lineTo(p.x, p.y);
  // Draws one long edge up to p. Its control point is that of the middle line, moved across the
  // chord by the mean half width, with a negative sign on the way back.
  const curve = (aside: number, p: Point) => {
    const c = shifted(control, chord, 0, aside);
    if (straight) context.lineTo(p.x, p.y);
    else context.quadraticCurveTo(c.x, c.y, p.x, p.y);
  };

  context.beginPath();
  // The outline runs along one side to the end and back along the other. With a head at the start
  // it begins at the tip, to which closePath returns.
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

/** Where an arrowhead within a segment has its tip. */
const midTip = (from: Point, u: Point, length: number, share: number, unit: number): Point =>
  shifted(from, u, share * (length + head.length * unit), 0);

/** A routed line of even width, as one filled outline. */
export function fillPolylineRelation(
  context: CanvasRenderingContext2D,
  zoom: number,
  points: Point[],
  halfWidth: number,
  arrows: ArrowEnds,
  midArrows: MidArrows = {},
): void {
  if (points.length < 2) return;
  const unit = arrowUnit(halfWidth, zoom);
  const last = points.length - 1;
  const first = directionBetween(points[1], points[0]);
  const final = directionBetween(points[last], points[last - 1]);
  const left: Point[] = [];
  const right: Point[] = [];
  offsetPolyline(points, left, halfWidth, false);
  offsetPolyline(points, right, halfWidth, true);
  // Both edges have to run from start to end from here on, since index 0 is treated as the start
  // on either side.
  right.reverse();

  // Adds three points per share to an edge: notch, barb and the line's edge beside the tip. They
  // go in as listed, so the shares have to rise or the edge would run backwards. The side is 1 for
  // the left edge and -1 for the right.
  const addMidArrows = (edge: Point[], side: number) => {
    const barbs = (from: Point, to: Point, u: Point, shares: readonly number[]) =>
      shares.flatMap((share) => {
        // The tip travels the segment's length plus one head. On a segment of 100 with a head of
        // 24, a share of 0.5 puts the tip at 62 and the barbs at 38, which centres the head.
        const tip = midTip(from, u, pointDistance(from, to), share, unit);
        return [
          shifted(tip, u, -head.notch * unit, side * halfWidth),
          shifted(tip, u, -head.length * unit, side * (halfWidth + unit)),
          shifted(tip, u, 0, side * halfWidth),
        ];
      });
    if (midArrows.last?.length && last > 1) {
      edge.splice(edge.length - 1, 0, ...barbs(points[last - 1], points[last], final, midArrows.last));
    }
    if (midArrows.first?.length) edge.splice(1, 0, ...barbs(points[0], points[1], first, midArrows.first));
  };
  // These have to go in before the heads at the ends: those add points at both ends of an edge,
  // and index 1 would then fall between barb and notch.
  addMidArrows(left, 1);
  addMidArrows(right, -1);

  if (arrows.start) {
    for (const [edge, side] of [
      [left, 1],
      [right, -1],
    ] as const) {
      // The notch replaces the edge's first point, so that the line stops inside the head instead
      // of running on to the tip.
      edge[0] = shifted(points[0], first, head.notch * unit, side * halfWidth);
      edge.unshift(shifted(points[0], first, head.length * unit, side * (halfWidth + unit)));
    }
    // One edge is enough for the tip, because closing the outline joins the other edge's barb to
    // it.
    left.unshift(points[0]);
  }
  if (arrows.end) {
    for (const [edge, side] of [
      [left, 1],
      [right, -1],
    ] as const) {
      edge[edge.length - 1] = shifted(points[last], final, -head.notch * unit, side * halfWidth);
      edge.push(shifted(points[last], final, -head.length * unit, side * (halfWidth + unit)));
    }
    left.push(points[last]);
  }
  context.beginPath();
  tracePolyline(context, [...left, ...right.reverse()]);
  context.closePath();
  context.fill();
}

/** An arrowhead that stands by itself. */
function traceArrow(
  context: CanvasRenderingContext2D,
  tip: Point,
  u: Point,
  unit: number,
  halfWidth: number,
) {
  // Only adds to the path; the caller begins and fills it. No line joins this head, so its notch
  // is a single point on the axis.
  tracePolyline(context, [
    shifted(tip, u, -head.length * unit, halfWidth + unit),
    tip,
    shifted(tip, u, -head.length * unit, -halfWidth - unit),
    shifted(tip, u, -head.looseNotch * unit, 0),
  ]);
  context.closePath();
}

/**
 * A head at the start points away from the line, against the direction of its first segment.
 */
const back = (u: Point): Point => ({ x: -u.x, y: -u.y });

function traceDot(context: CanvasRenderingContext2D, centre: Point, radius: number): void {
  // Moves to the circle's rightmost point first, so that no stroke of the path links this dot to
  // the shape before it.
  context.moveTo(centre.x + radius, centre.y);
  pathCircle(context, centre, radius);
}

/** A routed line of dots. */
export function fillDottedPolylineRelation(
  context: CanvasRenderingContext2D,
  zoom: number,
  points: Point[],
  halfWidth: number,
  arrows: ArrowEnds,
  midArrows: MidArrows = {},
): void {
  if (points.length < 2) return;
  const unit = arrowUnit(halfWidth, zoom);
  const last = points.length - 1;
  const first = directionBetween(points[1], points[0]);
  const final = directionBetween(points[last], points[last - 1]);
  // Heads and dots share one path and one fill, so a translucent colour does not add up where they
  // overlap.
  context.beginPath();
  if (arrows.start) traceArrow(context, points[0], back(first), unit, halfWidth);
  if (arrows.end) traceArrow(context, points[last], final, unit, halfWidth);
  for (const share of midArrows.first ?? []) {
    const tip = midTip(points[0], first, pointDistance(points[0], points[1]), share, unit);
    traceArrow(context, tip, first, unit, halfWidth);
  }
  for (const share of last > 1 ? (midArrows.last ?? []) : []) {
    const tip = midTip(points[last - 1], final, pointDistance(points[last - 1], points[last]), share, unit);
    traceArrow(context, tip, final, unit, halfWidth);
  }
  const dots: Point[] = [];
  // The gap after a head is counted from its tip. With a half width of 2 and a unit of 8 it is 23,
  // against 4 without a head.
  const startGap = arrows.start ? 2 * unit + 3.5 * halfWidth : 2 * halfWidth;
  samplePolyline(points, dots, 4 * halfWidth, startGap, (arrows.end ? 2 * unit : 0) + 2 * halfWidth);
  // Dots are requested 4 half widths apart and are 2.4 across, which leaves 1.6 between them.
  for (const dot of dots) traceDot(context, dot, 1.2 * halfWidth);
  context.fill();
}

/** A curve of dots that grow with its width. */
export function fillDottedCurvedRelation(
  context: CanvasRenderingContext2D,
  zoom: number,
  start: Point,
  end: Point,
  startWidth: number,
  endWidth: number,
  curvature: number,
  trajectory: number,
  arrows: ArrowEnds,
): void {
  if (pointDistance(start, end) === 0) return;
  const unit = arrowUnit(endWidth, zoom);
  // Taken from the full ends, before the heads shorten the dotted part, so that the tangents fit
  // the whole curve.
  const control = controlPoint(start, end, curvature, trajectory);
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
  // Runs from the end back to the start, so a dot sits exactly at the far end while the one
  // nearest the start may fall short of it.
  for (let t = 1; t >= 0; ) {
    const width = (1 - t) * startWidth + t * endWidth;
    traceDot(context, curvePoint(from, control, to, t), 1.2 * width);
    const speed = Math.hypot(
      -2 * (1 - t) * from.x + (2 - 4 * t) * control.x + 2 * t * to.x,
      -2 * (1 - t) * from.y + (2 - 4 * t) * control.y + 2 * t * to.y,
    );
    // The speed is the length of the curve's derivative, so this step covers about 4 half widths:
    // at a width of 2 and a speed of 200, t drops by 0.04. The lower bound keeps the loop finite
    // when the width is 0.
    t -= Math.max(0.002, (4 * width) / (speed || 1));
  }
  context.fill();
}

/**
 * Weighs the three points by shares that add up to 1. At t = 0.5 they are 0.25, 0.5 and 0.25, so
 * (0, 0), (50, 40) and (100, 0) give (50, 20).
 */
export function curvePoint(start: Point, control: Point, end: Point, t: number): Point {
  const [a, b, c] = [(1 - t) * (1 - t), 2 * t * (1 - t), t * t];
  return { x: a * start.x + b * control.x + c * end.x, y: a * start.y + b * control.y + c * end.y };
}

/** Appends ten points of the curve. */
export function sampleQuadraticCurve(list: Point[], start: Point, control: Point, end: Point): void {
  // Dividing by 9 includes both ends of the curve among the ten.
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
  // The route is followed to its end and back, a, b, c, d, c, b, so that closing the polygon adds
  // no shortcut from end to start.
  if (path?.length) return nearestPointOnPolygon([...path, ...path.slice(1, -1).reverse()], point);
  const distanceAt = (t: number) => pointDistance(curvePoint(start, control, end, t), point);
  const steps = 32;
  let best = 0;
  // The distance can have more than one low along a curve, so samples pick the right stretch
  // before the search narrows it.
  for (let k = 1; k <= steps; k++) if (distanceAt(k / steps) < distanceAt(best / steps)) best = k;
  let low = Math.max(0, (best - 1) / steps);
  let high = Math.min(1, (best + 1) / steps);
  // Each round keeps two thirds of the stretch. Twenty rounds shrink 1/16 to about 0.00002.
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
  // The second side is sampled from end to start, so that the twenty points form one outline that
  // does not cross itself.
  sampleQuadraticCurve(outline, aside(start, startWidth), aside(control, half), aside(end, endWidth));
  sampleQuadraticCurve(outline, aside(end, -endWidth), aside(control, -half), aside(start, -startWidth));
  return outline;
}

/** Rounds the bends of a routed line. As much of its ends as their arrowheads take stays straight. */
export function roundBends(route: Point[], radius: number, headAtStart = 0, headAtEnd = 0): Point[] {
  // straightenEnd works on the last segment, hence the turning round for the start. It returns a
  // copy, so the caller's route keeps its order.
  const points = straightenEnd(straightenEnd(route, headAtEnd).reverse(), headAtStart).reverse();
  const last = points.length - 1;
  const line: Point[] = [points[0]];
  for (let i = 1; i < last; i++) {
    const [before, bend, after] = [points[i - 1], points[i], points[i + 1]];
    // A segment between two bends is shared, half to each. One that holds a head has a single
    // bend, which may use all that the head leaves: 40 long with a head of 24 gives 16.
    const room = (to: Point, taken: number) => {
      const length = pointDistance(bend, to);
      return taken ? length - taken : length / 2;
    };
    const reach = Math.min(
      radius,
      room(before, i === 1 ? headAtStart : 0),
      room(after, i === last - 1 ? headAtEnd : 0),
    );
    // Also catches a negative reach, when the head is longer than its segment.
    if (reach < 1) {
      line.push(bend);
      continue;
    }
    const from = shifted(bend, directionBetween(before, bend), reach, 0);
    const to = shifted(bend, directionBetween(after, bend), reach, 0);
    for (let k = 0; k <= 4; k++) line.push(curvePoint(from, bend, to, k / 4));
  }
  // A route of a single point is already complete.
  if (last > 0) line.push(points[last]);
  return line;
}

/** A copy of the line in which the last bend leaves room for an arrowhead of the given length. */
function straightenEnd(points: Point[], length: number): Point[] {
  const line = [...points];
  while (length > 0 && line.length > 2) {
    const [before, bend, end] = line.slice(-3);
    // Leaves 0.3 of a head's length between head and bend, some of which rounding can use.
    const room = 1.3 * length;
    if (pointDistance(bend, end) >= room) break;
    const back = directionBetween(bend, end);
    const moved = shifted(end, back, room, 0);
    // A bend that would have to move past the one before it is none.
    if (dotProduct(back, directionBetween(before, moved)) > 0 && pointDistance(bend, end) > 1) {
      // The bend slides away from the end along its own segment: with a head of 24, one that was
      // 10 away is now 31.2 away.
      line[line.length - 2] = moved;
      break;
    }
    // Without this bend the one before it becomes the last and is tested in turn, until two points
    // are left.
    line.splice(-2, 1);
  }
  return line;
}
