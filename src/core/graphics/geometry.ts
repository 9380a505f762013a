/** A position or a vector. The functions here never change the points that they are given. */
export interface Point {
  x: number;
  y: number;
}

const farAway = 1_000_000_000;

const vectorLength = (v: Point): number => Math.sqrt(v.x * v.x + v.y * v.y);
export const pointDistance = (a: Point, b: Point): number => vectorLength(subtractVectors(b, a));
const addVectors = (a: Point, b: Point): Point => ({ x: a.x + b.x, y: a.y + b.y });
const subtractVectors = (a: Point, b: Point): Point => ({ x: a.x - b.x, y: a.y - b.y });
const scaleVector = (v: Point, s: number): Point => ({ x: v.x * s, y: v.y * s });
const divideVector = (v: Point, s: number): Point => (s === 0 ? { x: 0, y: 0 } : { x: v.x / s, y: v.y / s });
const normalizeVector = (v: Point): Point => divideVector(v, vectorLength(v));
/** The unit vector from b toward a. */
export const directionBetween = (a: Point, b: Point): Point => normalizeVector(subtractVectors(a, b));
export const vectorAngle = (v: Point): number => Math.atan2(v.y, v.x);
export const dotProduct = (a: Point, b: Point): number => a.x * b.x + a.y * b.y;

/** Crossing of the infinite lines p1p2 and p3p4; a point far away when they are parallel. */
export function lineIntersection(p1: Point, p2: Point, p3: Point, p4: Point): Point {
  const dx1 = p2.x - p1.x;
  const dy1 = p2.y - p1.y;
  const dx2 = p4.x - p3.x;
  const dy2 = p4.y - p3.y;
  const c1 = p2.x * p1.y - p1.x * p2.y;
  const c2 = p4.x * p3.y - p3.x * p4.y;
  const det = dy2 * dx1 - dy1 * dx2;
  if (det === 0) return { x: farAway, y: farAway };
  return { x: (dx2 * c1 - dx1 * c2) / det, y: (dy2 * c1 - dy1 * c2) / det };
}

/** The end point moved along the segment: beyond the end, or back toward the start when negative. */
export function extendSegment(start: Point, end: Point, distance: number): Point {
  if (distance === 0) return end;
  return addVectors(start, scaleVector(directionBetween(end, start), pointDistance(start, end) + distance));
}

/** Where the ray from the centre toward the target leaves the ellipse with the semi-axes rx and ry. */
export function ellipsePointToward(centre: Point, target: Point, rx: number, ry: number): Point {
  const direction = directionBetween(target, centre);
  if (direction.x === 0 && direction.y === 0) return { ...centre };
  const long = Math.max(rx, ry);
  const short = Math.min(rx, ry);
  const cosine = ry > rx ? direction.y : direction.x;
  const reach = short / Math.sqrt(1 - ((long * long - short * short) / (long * long)) * cosine * cosine);
  return addVectors(centre, scaleVector(direction, reach));
}

/** Where the line leaves the polygon on its way to `to`; `from` when it does not. */
export function segmentPolygonCrossing(from: Point, to: Point, polygon: Point[]): Point {
  const distance = pointDistance(from, to);
  for (const [i, start] of polygon.entries()) {
    const end = polygon[(i + 1) % polygon.length]!;
    const crossing = lineIntersection(from, to, start, end);
    const detour = pointDistance(crossing, start) + pointDistance(crossing, end) - pointDistance(start, end);
    if (Math.abs(detour) <= 0.0001 && pointDistance(crossing, to) < distance) return crossing;
  }
  return from;
}

/** Appends evenly spaced points along the polyline; the spacing carries over from segment to segment. */
export function samplePolyline(
  points: Point[],
  output: Point[],
  step: number,
  phase: number,
  endMargin: number,
): void {
  let next = phase;
  for (let i = 1; i < points.length; i++) {
    const start = points[i - 1]!;
    const direction = directionBetween(points[i]!, start);
    const length = pointDistance(start, points[i]!) - (i === points.length - 1 ? endMargin : 0);
    for (; next < length; next += step) output.push(addVectors(start, scaleVector(direction, next)));
    next -= length;
  }
}

/**
 * Reduces a routed line to its inner bend points, in place: straight continuations, turns sharper than 99
 * degrees and the two ends go. Undefined for fewer than three points.
 */
export function simplifyPolyline(points: Point[]): Point[] | undefined {
  if (points.length < 3) return undefined;
  let i = 1;
  while (i < points.length - 1) {
    const into = directionBetween(points[i]!, points[i - 1]!);
    const out = directionBetween(points[i + 1]!, points[i]!);
    const straight = Math.abs(into.x - out.x) < 0.0001 && Math.abs(into.y - out.y) < 0.0001;
    const turn = Math.acos(Math.max(-1, Math.min(1, dotProduct(into, out))));
    if (straight || turn > 0.55 * Math.PI) points.splice(i, 1);
    else i++;
  }
  points.shift();
  points.pop();
  return points;
}

const isBetween = (value: number, a: number, b: number) => value >= Math.min(a, b) && value <= Math.max(a, b);

/** Whether a point lies strictly inside. An open ring gains its first point again. */
export function pointInPolygon(px: number, py: number, polygon: Point[]): boolean {
  const first = polygon[0];
  if (!first) return false;
  const last = polygon[polygon.length - 1];
  if (first.x !== last.x || first.y !== last.y) polygon.push(first);
  let inside = false;
  for (let i = 1; i < polygon.length; i++) {
    const a = polygon[i - 1];
    const b = polygon[i];
    const cross = (b.x - a.x) * (py - a.y) - (b.y - a.y) * (px - a.x);
    if (cross === 0 && isBetween(px, a.x, b.x) && isBetween(py, a.y, b.y)) return false;
    if (a.y > py !== b.y > py && px < ((b.x - a.x) * (py - a.y)) / (b.y - a.y) + a.x) inside = !inside;
  }
  return inside;
}
