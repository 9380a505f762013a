/*
 * Checks which item an arrow key reaches from a given one, by direction on the page or along the
 * tree.
 */
import { expect, it } from 'vitest';
import type { Diagram } from '../model/diagram';
import type { DiagramItem } from '../model/diagramItem';
import { findKeyboardTarget } from './keyboardNavigation';

const [left, up, right, down] = [37, 38, 39, 40];

const item = (id: number, x: number, y: number, parentId = 1, sequence = id) =>
  ({ id, parentId, sequence, after: { x, y, radius: 10 } }) as DiagramItem;
/**
 * Item 6 has radius 0 and so is passed over, though it is nearest on the right and its sequence
 * would make it the first child.
 */
const items = [
  item(1, 0, 0, -1),
  item(2, 100, 90, 1, 20),
  item(3, 60, -80, 1, 10),
  item(4, -300, 400, 1, 30),
  item(5, 1, 500, 2),
  { ...item(6, 20, 0), after: { x: 20, y: 0, radius: 0 } } as DiagramItem,
];
const diagram = { items, getItem: (id: number) => items.find((one) => one.id === id) } as unknown as Diagram;

// To the right, item 3 has the lower score, 60 + 2 * 80 = 220 against 100 + 2 * 90 = 280, but it
// lies more aside than ahead, so item 2 wins.
it.each([
  ['the item ahead, not a nearer one aside', 1, right, false, 2],
  ['what lies aside when nothing is ahead', 1, left, false, 4],
  ['nothing behind the last item', 5, down, false, undefined],
  ['the parent', 2, up, true, 1],
  ['the first child by its order', 1, down, true, 3],
  ['the next sibling', 2, right, true, 4],
  ['nothing before the first sibling', 3, left, true, undefined],
])('arrows lead to %s', (_, from, key, alongTree, to) => {
  expect(findKeyboardTarget(diagram, diagram.getItem(from)!, key, alongTree)?.id).toBe(to);
});
