/*
 * Pins the edge scrolling speed to worked values, signs included.
 */
import { expect, it } from 'vitest';
import { getAutoScrollSpeed } from './dragScrolling';

// 60 of 1000 px is halfway into the 120 px zone: 60 + 1140 × 0.5² = 345.
it.each([
  [0, 1000, -1200],
  [-30, 1000, -1200],
  [60, 1000, -345],
  [500, 1000, 0],
  [1000, 1000, 1200],
  [59, 300, -60.3],
  [10, 0, 0],
])('a pointer at %i of %i px scrolls by %i px per second', (position, size, speed) => {
  expect(getAutoScrollSpeed(position, size)).toBeCloseTo(speed, 1);
});
