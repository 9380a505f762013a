import { describe, expect, it } from 'vitest';
import { findSequences, type OrderedCard } from './cardOrder';
import { findOpenIndex } from './openPlace';

describe('the order of cards', () => {
  /** Does what the host does with the numbers, to lists in which also other relations may stand. */
  function apply(cards: OrderedCard[], others: number, order: number[], moved: number[]) {
    const list = [...new Array(others).fill(0).map((_, n) => -1 - n), ...cards.map(({ id }) => id)];
    const numbered = cards.map((card) => ({ ...card, sequence: 10 * (list.indexOf(card.id) + 1) }));
    const { changes } = findSequences(order, new Set(moved), numbered);
    for (const { id, sequence } of changes) {
      const rank = (one: number) => 10 * (list.indexOf(one) + 1);
      const behind = list.filter((one) => one !== id && rank(one) <= sequence).at(-1);
      list.splice(list.indexOf(id), 1);
      list.splice(behind === undefined ? 0 : list.indexOf(behind) + 1, 0, id);
    }
    return { changes, list: list.filter((id) => id > 0) };
  }
  const cards = [1, 2, 3, 4, 5].map((id) => ({ id, parent: 9, sequence: 0 }));

  it.each<[string, number[], number[], number[]]>([
    ['the first place', [3, 1, 2, 4, 5], [3], [3, 1, 2, 4, 5]],
    ['the last place', [2, 3, 4, 5, 1], [1], [2, 3, 4, 5, 1]],
    ['several together, from above and below', [1, 3, 2, 5, 4], [2, 5], [1, 3, 2, 5, 4]],
    ['several to the front', [4, 5, 1, 2, 3], [4, 5], [4, 5, 1, 2, 3]],
    ['a cell that holds only some of the siblings', [2, 1, 5], [1], [2, 1, 3, 4, 5]],
  ])('%s', (_, order, moved, expected) => {
    // Below another parent than the root its own parent stands in the list, too.
    for (const others of [0, 1, 2]) expect(apply(cards, others, order, moved).list).toEqual(expected);
  });

  it('sends nothing for a card that stands right, nor for one without a parent', () => {
    expect(apply(cards, 0, [1, 3, 5], [3]).changes).toEqual([]);
    expect(
      findSequences([2, 1], new Set([2]), [
        { id: 1, parent: -1, sequence: 1 },
        { id: 2, parent: -1, sequence: 2 },
      ]).changes,
    ).toEqual([]);
  });

  it('puts a card halfway between two numbers', () => {
    const three = [10, 15, 40].map((sequence, id) => ({ id, parent: 9, sequence }));
    expect(findSequences([0, 2, 1], new Set([2]), three).changes).toEqual([{ id: 2, sequence: 13 }]);
  });
});

it('opens a place where the dragged card is nearest', () => {
  const cards = [30, 60, 30].map((height, id) => ({ id, height }));
  expect([0, 35, 90, 145, 500].map((top) => findOpenIndex(cards, 10, 10, top))).toEqual([0, 1, 2, 3, 3]);
});
