import { directionBetween, type Point, pointDistance } from '../../../core';
import type { LaidOutRelation } from '../../records';

/** Distance between the routed lines of relations that join the same two items: room for a label. */
export const laneWidth = 30;

/**
 * The place of a relation's line among those that join the same two items: 0 in the middle, and counted in distances
 * to the next line. Lines that run back are counted from the other side.
 */
export function laneOf({ n, c, f, t }: Pick<LaidOutRelation, 'n' | 'c' | 'f' | 't'>): number {
  if (c < 2) return 0;
  const side = (t > f ? 1 : -1) * (n % 2 === 0 ? -1 : 1);
  return side * (c % 2 === 0 ? 0.5 + Math.floor(n / 2) : Math.floor((1 + n) / 2));
}

/** How far the control point of a trajectory lies above its ends: twice as high as the arc. */
export const arcOffset = (parallelIndex: number, length: number): number =>
  0.75 * (1 + parallelIndex) * length;

/** The bends of a routed line, moved to its lane; a straight one gets two. */
export function moveToLane(start: Point, end: Point, bends: Point[], lane: number): Point[] {
  const way = { x: end.x - start.x, y: end.y - start.y };
  const along = directionBetween(end, start);
  const aside = lane * Math.min(laneWidth, pointDistance(start, end) / 4);
  const line = bends.length
    ? bends
    : [0.3, 0.7].map((share) => ({ x: start.x + share * way.x, y: start.y + share * way.y }));
  return line.map(({ x, y }) => ({ x: x - aside * along.y, y: y + aside * along.x }));
}
