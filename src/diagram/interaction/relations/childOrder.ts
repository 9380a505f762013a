import type { Point } from '../../../core';

/**
 * The place of a new child among its siblings: behind the one that comes next to it on the way around their
 * parent. -1 when it is the first child.
 */
export function orderByAngle(
  parent: Point,
  children: readonly { place: Point; order: number }[],
  drop: Point,
  clockwise = true,
): number {
  const angleOf = ({ x, y }: Point) => Math.atan2(y - parent.y, x - parent.x);
  const fullTurn = 2 * Math.PI;
  let nearest = { order: -1, distance: Number.POSITIVE_INFINITY };
  for (const { place, order } of children) {
    const difference = (angleOf(drop) - angleOf(place)) * (clockwise ? 1 : -1);
    const distance = difference < 0 ? difference + fullTurn : difference;
    if (distance < nearest.distance) nearest = { order, distance };
  }
  return nearest.order;
}
