import { expect, it } from 'vitest';
import { inListOrder } from './listOrder';

/** A relation of two items, with its places in their lists. */
const relation = (name: string, f: number, fpos: number, t: number, tpos: number) => ({
  name,
  f,
  fpos,
  t,
  tpos,
});
const order = (...relations: ReturnType<typeof relation>[]) =>
  inListOrder(relations)
    .map(({ name }) => name)
    .join('');

it('relations come in the order that the lists of their items have', () => {
  expect(order(relation('a', 1, 1, 2, 1), relation('b', 1, 2, 3, 1))).toBe('ab');
  // The second child was dragged in front of the first; what hangs on it does not matter.
  expect(order(relation('a', 1, 2, 2, 1), relation('b', 2, 2, 4, 1), relation('c', 1, 1.5, 3, 1))).toBe(
    'cab',
  );
  // The lists of 1 and 2 contradict each other: what 1 leads to keeps its order.
  const twice = [relation('a', 1, 2, 2, 1), relation('b', 1, 1, 2, 2), relation('c', 1, 3, 3, 1)];
  expect(order(...twice)).toBe('bac');
});
