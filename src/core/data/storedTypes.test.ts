import { expect, it } from 'vitest';
import { keepUsable } from './storedTypes';

it.each([
  [{ dl: 'x', mi: true, ics: 5, ia: null, bc: {} }, {}],
  [
    { dl: '3', ia: '0.5', wcl: false, ico: 1.5 },
    { dl: 3, ia: 0.5, wcl: 0, ico: 1 },
  ],
  [
    { ic: [1, 2, 3], sym: ['e:🌱', 4], ud: [1] },
    { ic: [1, 2, 3], sym: ['e:🌱', 4] },
  ],
  [
    {
      shift1: { '2': { x: 1, y: 2, ox: 3 }, '3': { x: 'a', y: 2 }, '4': null },
      shift2: { x: 1, y: 2 },
      shift3: 5,
    },
    { shift1: { '2': { x: 1, y: 2, ox: 3 } }, shift2: { x: 1, y: 2 } },
  ],
  [
    { unknown: [1], udf: 'anything' },
    { unknown: [1], udf: 'anything' },
  ],
])('of %j drawing uses %j', (stored, usable) => {
  expect(keepUsable(stored)).toEqual(usable);
});
