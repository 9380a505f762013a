import { expect, it } from 'vitest';
import { type Change, findDetached } from './connections';
import { findFreePlace } from './freePlace';

/** Board 1 holds 2 and 3; 4 and 5 hang on 3, 6 on 5, and 7 on 6 as long as that is near the board. */
const board = {
  i: [1, 2, 3, 4, 5, 6, 7].map((i) => ({ i })),
  r: [
    [1, 2],
    [1, 3],
    [3, 4],
    [5, 3],
    [5, 6],
    [6, 7, 4],
  ].map(([f, t, v = 9], r) => ({ r, f: f!, t: t!, v })),
};

it.each<[string, Change, number[]]>([
  ['a relation that holds a branch', { relations: [3] }, [5]],
  ['several relations at once', { relations: [1, 3] }, [3, 5]],
  ['its end rather than the lowest id', { relations: [1], preferred: [5] }, [5]],
  ['an item between others', { items: [3] }, [4, 5]],
  ['nothing, when another way remains', { relations: [1], link: [2, 6] }, []],
  ['what is hidden at the end of a longer way', { relations: [1], link: [2, 4] }, [7]],
])('finds what loses its board: %s', (_, change, detached) => {
  expect(findDetached(board, change)).toEqual(detached);
});

it('puts no new card on another one', () => {
  const taken = [
    { x: 120, y: 80 },
    { x: 150, y: 150 },
  ];
  expect(findFreePlace({ x: 100, y: 100 }, taken)).toEqual({ x: 250, y: 250 });
  expect(findFreePlace({ x: 400, y: 100 }, taken)).toEqual({ x: 400, y: 100 });
});
