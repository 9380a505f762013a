import { directionBetween, dotProduct, type Point, pointDistance, samplePolyline } from '../../../core';
import { tracePolyline } from '../canvas/canvasPaths';
import { offsetPolyline } from '../shapes';
import { type ArrowEnds, arrowUnit, head, shifted, traceArrow, traceDot } from './arrowheads';
import { curvePoint } from './relationCurve';

/** Arrowheads within the first and the last segment of a routed line, as shares of its length. */
export interface MidArrows {
  first?: readonly number[];
  last?: readonly number[];
}

/** A routed line of even width with its arrowheads. */
interface RoutedLine {
  points: Point[];
  halfWidth: number;
  ends: ArrowEnds;
  within: MidArrows;
}

/** The tip of an arrowhead and the direction into which it points. */
interface Tip {
  at: Point;
  toward: Point;
}

function midTips(
  points: Point[],
  { first = [], last = [] }: MidArrows,
  unit: number,
): Record<'first' | 'last', Tip[]> {
  const within = (from: Point, to: Point, shares: readonly number[]) => {
    const toward = directionBetween(to, from);
    const length = pointDistance(from, to) + head.length * unit;
    return shares.map((share) => ({ at: shifted(from, toward, share * length, 0), toward }));
  };
  const end = points.length - 1;
  return {
    first: within(points[0], points[1], first),
    last: end > 1 ? within(points[end - 1], points[end], last) : [],
  };
}

/** A routed line as one filled outline. */
export function fillPolylineRelation(
  context: CanvasRenderingContext2D,
  zoom: number,
  { points, halfWidth, ends, within }: RoutedLine,
): void {
  if (points.length < 2) return;
  const unit = arrowUnit(halfWidth, zoom);
  const end = points.length - 1;
  const tips = midTips(points, within, unit);
  const edgeOf = (side: number): Point[] => {
    const edge: Point[] = [];
    offsetPolyline(points, edge, halfWidth, side < 0);
    if (side < 0) edge.reverse();
    const headAt = (tip: Point, toward: Point, aside = side) => [
      shifted(tip, toward, -head.notch * unit, aside * halfWidth),
      shifted(tip, toward, -head.length * unit, aside * (halfWidth + unit)),
    ];
    const barbs = (list: Tip[]) =>
      list.flatMap(({ at, toward }) => [...headAt(at, toward), shifted(at, toward, 0, side * halfWidth)]);
    edge.splice(-1, 0, ...barbs(tips.last));
    edge.splice(1, 0, ...barbs(tips.first));
    const [first, last] = [
      directionBetween(points[0], points[1]),
      directionBetween(points[end], points[end - 1]),
    ];
    if (ends.end) edge.splice(-1, 1, ...headAt(points[end], last));
    // The head at the start looks back: its sides change places.
    if (ends.start) edge.splice(0, 1, ...headAt(points[0], first, -side).reverse());
    return edge;
  };
  context.beginPath();
  tracePolyline(context, [
    ...(ends.start ? [points[0]] : []),
    ...edgeOf(1),
    ...(ends.end ? [points[end]] : []),
    ...edgeOf(-1).reverse(),
  ]);
  context.closePath();
  context.fill();
}

/** A routed line of dots. */
export function fillDottedPolylineRelation(
  context: CanvasRenderingContext2D,
  zoom: number,
  { points, halfWidth, ends, within }: RoutedLine,
): void {
  if (points.length < 2) return;
  const unit = arrowUnit(halfWidth, zoom);
  const end = points.length - 1;
  const { first, last } = midTips(points, within, unit);
  const tips = [...first, ...last];
  if (ends.start) tips.push({ at: points[0], toward: directionBetween(points[0], points[1]) });
  if (ends.end) tips.push({ at: points[end], toward: directionBetween(points[end], points[end - 1]) });
  context.beginPath();
  for (const { at, toward } of tips) traceArrow(context, at, toward, unit, halfWidth);
  const dots: Point[] = [];
  const startGap = ends.start ? 2 * unit + 3.5 * halfWidth : 2 * halfWidth;
  samplePolyline(points, dots, 4 * halfWidth, startGap, (ends.end ? 2 * unit : 0) + 2 * halfWidth);
  for (const dot of dots) traceDot(context, dot, 1.2 * halfWidth);
  context.fill();
}

/** Rounds the bends of a routed line. As much of its ends as their arrowheads take stays straight. */
export function roundBends(route: Point[], radius: number, headAtStart = 0, headAtEnd = 0): Point[] {
  const points = straightenEnd(straightenEnd(route, headAtEnd).reverse(), headAtStart).reverse();
  const last = points.length - 1;
  const line: Point[] = [points[0]];
  for (let i = 1; i < last; i++) {
    const [before, bend, after] = [points[i - 1], points[i], points[i + 1]];
    const room = (to: Point, taken: number) => {
      const length = pointDistance(bend, to);
      return taken ? length - taken : length / 2;
    };
    const reach = Math.min(
      radius,
      room(before, i === 1 ? headAtStart : 0),
      room(after, i === last - 1 ? headAtEnd : 0),
    );
    if (reach < 1) {
      line.push(bend);
      continue;
    }
    const from = shifted(bend, directionBetween(before, bend), reach, 0);
    const to = shifted(bend, directionBetween(after, bend), reach, 0);
    for (let k = 0; k <= 4; k++) line.push(curvePoint(from, bend, to, k / 4));
  }
  if (last > 0) line.push(points[last]);
  return line;
}

/** A copy of the line in which the last bend leaves room for an arrowhead of the given length. */
function straightenEnd(points: Point[], length: number): Point[] {
  const line = [...points];
  while (length > 0 && line.length > 2) {
    const [before, bend, end] = line.slice(-3);
    const room = 1.3 * length;
    if (pointDistance(bend, end) >= room) break;
    const back = directionBetween(bend, end);
    const moved = shifted(end, back, room, 0);
    // A bend that would have to move past the one before it is none.
    if (dotProduct(back, directionBetween(before, moved)) > 0 && pointDistance(bend, end) > 1) {
      line[line.length - 2] = moved;
      break;
    }
    line.splice(-2, 1);
  }
  return line;
}
