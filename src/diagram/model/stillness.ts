import type { Point } from '../../core';
import type { Diagram } from './diagram';

/** Pixels that rounding may add. */
const slip = 1;

/** Whether a transition would show nothing: all stays where it is, or moves the same way as the page scrolls. */
export function isStill({ items, relations, groups }: Diagram, way: Point): boolean {
  const isSame = (before: Point, after: Point) =>
    Math.abs(after.x - before.x - way.x) <= slip && Math.abs(after.y - before.y - way.y) <= slip;
  const areSame = (before: readonly Point[] = [], after: readonly Point[] = []) =>
    before.length === after.length && before.every((point, index) => isSame(point, after[index]));
  return (
    items.every(
      ({ before, after }) =>
        before.radius === after.radius &&
        before.textSize === after.textSize &&
        (after.radius === 0 || isSame(before, after)),
    ) &&
    relations.every(
      ({ visibleBefore, visibleAfter, bendsBefore, bendsAfter }) =>
        visibleBefore === visibleAfter && areSame(bendsBefore, bendsAfter),
    ) &&
    groups.every(
      ({ appearing, disappearing, cornersBefore, cornersAfter }) =>
        !appearing && !disappearing && areSame(cornersBefore, cornersAfter),
    )
  );
}
