import { dotProduct, lineIntersection, type Point, pointDistance } from '../../core';

/** How much larger an outline is than the item's radius suggests, by shape. */
export const shapeFactors: ReadonlyMap<string, number> = new Map(
  Object.entries({
    default: 1,
    circle: 2,
    rect: 2,
    rhomb: 2.5,
    hexagon: 2.25,
    triangle: 2.25,
    para: 2,
    trapez: 2,
  }),
);

/** Corners as shares of width and height from the centre. */
const corners = new Map(
  Object.entries<readonly (readonly [number, number])[]>({
    rect: [
      [-0.5, -0.5],
      [0.5, -0.5],
      [0.5, 0.5],
      [-0.5, 0.5],
    ],
    rhomb: [
      [-0.5, 0],
      [0, -0.5],
      [0.5, 0],
      [0, 0.5],
    ],
    hexagon: [
      [-0.5, 0],
      [-0.25, -0.5],
      [0.25, -0.5],
      [0.5, 0],
      [0.25, 0.5],
      [-0.25, 0.5],
    ],
    triangle: [
      [0, -0.5],
      [0.5, 0.5],
      [-0.5, 0.5],
    ],
    para: [
      [-0.33, -0.5],
      [0.5, -0.5],
      [0.33, 0.5],
      [-0.5, 0.5],
    ],
    trapez: [
      [-0.33, -0.5],
      [0.33, -0.5],
      [0.5, 0.5],
      [-0.5, 0.5],
    ],
  }),
);

export const hasCorners = (shape: string): boolean => corners.has(shape);

/** The corners of a polygonal shape; none for round ones. */
export const shapePolygon = (centre: Point, width: number, height: number, shape: string): Point[] =>
  (corners.get(shape) ?? []).map(([x, y]) => ({ x: centre.x + x * width, y: centre.y + y * height }));

/** The point of the closed outline nearest to the given one. */
export function nearestPointOnPolygon(polygon: Point[], point: Point): Point {
  let nearest: Point = { x: 0, y: 0 };
  let best = Number.POSITIVE_INFINITY;
  for (const [i, a] of polygon.entries()) {
    const b = polygon[(i + 1) % polygon.length];
    const edge = { x: b.x - a.x, y: b.y - a.y };
    const along = dotProduct({ x: point.x - a.x, y: point.y - a.y }, edge) / (dotProduct(edge, edge) || 1);
    const share = Math.max(0, Math.min(1, along));
    const candidate = { x: a.x + share * edge.x, y: a.y + share * edge.y };
    const distance = pointDistance(candidate, point);
    if (distance < best) {
      best = distance;
      nearest = candidate;
    }
  }
  return nearest;
}

/** Start of a segment moved sideways, and the segment's direction. */
function sideways(a: Point, b: Point, distance: number) {
  const length = pointDistance(a, b) || 1;
  const direction = { x: (b.x - a.x) / length, y: (b.y - a.y) / length };
  const normal = { x: -direction.y, y: direction.x };
  return { x: a.x + distance * normal.x, y: a.y + distance * normal.y, direction, normal, length };
}

const beyond = (p: Point, direction: Point): Point => ({ x: p.x + direction.x, y: p.y + direction.y });

/** The corner of an offset line: mitred, and cut off where the mitre would reach far out. */
function appendCorner(output: Point[], a: Point, b: Point, c: Point, distance: number): void {
  const into = sideways(a, b, distance);
  const out = sideways(b, c, distance);
  const tip = lineIntersection(into, beyond(into, into.direction), out, beyond(out, out.direction));
  const reach = dotProduct({ x: tip.x - into.x, y: tip.y - into.y }, into.direction);
  if (reach - into.length <= 2 * distance) {
    if (reach > 0) output.push(tip);
    return;
  }
  const sum = { x: into.normal.x + out.normal.x, y: into.normal.y + out.normal.y };
  const length = Math.hypot(sum.x, sum.y) || 1;
  const middle = { x: b.x + (2 * distance * sum.x) / length, y: b.y + (2 * distance * sum.y) / length };
  const bevel = beyond(middle, { x: -sum.y, y: sum.x });
  const cuts = [into, out].map((line) => lineIntersection(middle, bevel, line, beyond(line, line.direction)));
  if (cuts.some((cut) => pointDistance(cut, out) > 4 * distance)) output.push({ x: out.x, y: out.y });
  else output.push(...cuts);
}

/** Appends the line moved sideways; reversed, it comes back along the other side. */
export function offsetPolyline(points: Point[], output: Point[], distance: number, reverse: boolean): void {
  if (points.length < 2) return;
  const line = reverse ? points.toReversed() : points;
  const end = line.length - 1;
  const start = sideways(line[0], line[1], distance);
  output.push({ x: start.x, y: start.y });
  for (let i = 1; i < end; i++) appendCorner(output, line[i - 1], line[i], line[i + 1], distance);
  const last = sideways(line[end], line[end - 1], -distance);
  output.push({ x: last.x, y: last.y });
}
