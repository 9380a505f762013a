import type { Point } from '../../core';

/** Cards that are so near to each other in both directions seem to be one. */
const near = 60;
const step = 50;
const mostSteps = 60;

/** The wished place, or the next one down to the right on which no other card lies. */
export function findFreePlace(wish: Point, taken: readonly Point[]): Point {
  let place = wish;
  const isTaken = () =>
    taken.some(({ x, y }) => Math.abs(x - place.x) < near && Math.abs(y - place.y) < near);
  for (let steps = 0; steps < mostSteps && isTaken(); steps++)
    place = { x: place.x + step, y: place.y + step };
  return place;
}
