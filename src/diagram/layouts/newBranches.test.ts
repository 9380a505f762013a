/*
 * Checks through `computeLayout` how a branch without an offset fits in among branches that have
 * one. The first test lays out the diagram four times with a growing branch, handing each
 * resulting place back as `stood`, so its rounds depend on their order. The second adds labelled
 * relations and measures the length of their lines.
 */
import { expect, it } from 'vitest';
import { computeLayout } from './computeLayout';
import type { LayoutInput, LayoutItem, LayoutSettings } from './layoutData';

const settings: LayoutSettings = {
  kind: 'constrained',
  direction: 'LR',
  curved: false,
  routesEdges: false,
  hierarchical: false,
  conceptMap: false,
  groups: false,
  powerEdges: false,
  columns: 0,
  stretch: 1,
  rotation: 0,
  scaleY: 1,
};

/** A root with six branches where the user left them, and a new one with so many items. */
function diagram(count: number, stood?: LayoutItem['stood']): LayoutInput {
  const items: LayoutItem[] = [];
  const add = (parent: number, more: Partial<LayoutItem> = {}) => {
    const index = items.length;
    const size = { width: 90, height: 40, depth: 20 };
    // The parent has to be added before its children, as its level is read here. Ids equal
    // indexes, so tests can look up places by either.
    items.push({ id: index, index, parent, level: 0, children: 0, order: index, ...size, ...more });
    if (parent >= 0) {
      items[index]!.level = items[parent]!.level + 1;
      items[parent]!.children++;
    }
    return index;
  };
  const root = add(-1);
  const around = (turn: number, way: number) => ({
    x: way * Math.cos((turn * Math.PI) / 3),
    y: way * Math.sin((turn * Math.PI) / 3),
  });
  const tops = [0, 1, 2, 3, 4, 5].map((turn) => add(root, { offset: around(turn, 220) }));
  // Becomes item 7, after the root and six tops; both tests rely on that number.
  const late = add(root, { stood });
  for (const [turn, top] of tops.entries()) {
    // A turn is 60 degrees, so the two leaves stand 42 degrees to either side of their top's own
    // direction.
    for (const side of [-0.7, 0.7]) add(top, { offset: around(turn + side, 150) });
  }
  // These come last, so that `slice(-count)` finds them.
  for (let i = 0; i < count; i++) add(late);
  return { settings, items, relations: [], joints: [] };
}

it('gives a new branch a place of its own among those that the user placed, and keeps it there', async () => {
  let stood: LayoutItem['stood'];
  const ways: number[] = [];
  for (const count of [2, 3, 4, 5]) {
    const input = diagram(count, stood);
    const { items: places } = await computeLayout(input);
    const covered = input.items.flatMap(({ id }) =>
      input.items.filter((other) => {
        // All items are equally large: 90 wide and 40 + 20 = 60 high with their depth. Closer than
        // that on both axes means overlap, and the comparison of ids takes each pair once.
        const [a, b] = [places[id]!, places[other.id]!];
        return other.id > id && Math.abs(a.x - b.x) < 90 && Math.abs(a.y - b.y) < 60;
      }),
    );
    expect(covered).toEqual([]);
    const [root, top] = [places[0]!, places[7]!];
    const now = { x: top.x - root.x, y: top.y - root.y };
    // The first round has nothing to compare with, so four rounds give three distances.
    if (stood) ways.push(Math.hypot(now.x - stood.x, now.y - stood.y));
    stood = now;
    // Its items stand around it, not scattered among the others.
    for (const { x, y } of places.slice(-count)) expect(Math.hypot(x - top.x, y - top.y)).toBeLessThan(250);
  }
  expect(Math.max(...ways)).toBeLessThan(200);
});

it('leaves room for the labels on the lines of a new branch', async () => {
  const input = diagram(2);
  const [top, leaf] = [7, input.items.length - 1];
  input.relations = [
    [0, top],
    [top, leaf],
  ].map(([from, to], index) => ({ index, from: from!, to: to!, labelLength: 30, nameLength: 30 }));
  const { items } = await computeLayout(input);
  for (const { from, to } of input.relations) {
    const [a, b] = [items[from]!, items[to]!];
    // Seven pixels for each letter.
    expect(Math.hypot(a.x - b.x, a.y - b.y)).toBeGreaterThan(210);
  }
});
