import { expect, it } from 'vitest';
import { partAround } from './areas';

const area = { left: 100, top: 100, right: 1100, bottom: 500 };

it.each([
  ['has the place in its middle', 600, [400, 800]],
  ['does not leave the area before its beginning', 150, [100, 500]],
  ['nor behind its end', 1000, [700, 1100]],
])('shows a part of a large area that %s', (_, x, [left, right]) => {
  // It is less high than what is seen.
  expect(partAround(area, { x, y: 480 }, 400, 600)).toEqual({ left, right, top: 0, bottom: 600 });
});
