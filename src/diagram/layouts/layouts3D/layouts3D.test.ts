/*
 * Checks the layouts of the 3D view through computeLayout3D, on trees built by hand. Expectations
 * are about heights and distances between items rather than fixed places, except for a root that
 * has to be at zero. Several tests share one tree, so a layout must not change its input.
 */
import { expect, it } from 'vitest';
import { defaultOptions } from '../../../core';
import { DiagramView } from '../../diagramView';
import type { LayoutInput, LayoutItem } from '../layoutData';
import { layoutSettings } from '../preparing/prepareLayout';
import { computeLayout3D } from './computeLayout3D';
import { distance3D, layoutIds3D, type Point3D } from './layout3DData';

const view = new DiagramView(defaultOptions);

/** Items by the places of their parents, the root first, and relations by the places of their ends. */
function treeOf(parents: number[], relations: [from: number, to: number, label?: string][]): LayoutInput {
  const items: LayoutItem[] = [];
  for (const [index, parent] of parents.entries()) {
    // Reads the level of a parent that is already in the list, so parents have to stand before
    // their children.
    const level = parent < 0 ? 0 : items[parent]!.level + 1;
    const children = parents.filter((other) => other === index).length;
    items.push({ id: index, index, parent, level, children, width: 0, height: 0, depth: 0 });
  }
  // A missing label counts as an empty one and gets length 0, which keeps the smaller gap between
  // heights.
  return {
    settings: layoutSettings(view),
    items,
    relations: relations.map(([from, to, { length } = ''], index) => ({
      index,
      from,
      to,
      labelLength: length,
      nameLength: length,
    })),
    joints: [],
    heading: { turn: 0 },
  };
}

const layOut = (layout: number, tree: LayoutInput) => computeLayout3D({ layout, expanded: false, tree });
/**
 * Compares each place with those before it, so every pair counts once and none is compared with
 * itself.
 */
const nearest = (places: Point3D[]) =>
  Math.min(...places.flatMap((a, i) => places.slice(0, i).map((b) => distance3D(a, b))));

/** A root with three branches of which the first has two items; one relation leads up, one across. */
const tree = treeOf(
  [-1, 0, 0, 0, 1, 1],
  [
    [0, 1],
    [0, 2, 'has'],
    [3, 0],
    [1, 4],
    [1, 5],
    [5, 2],
  ],
);

it.each(Object.entries(layoutIds3D))('gives every item a place of its own: %s', (_, layout) => {
  expect(layOut(layout, treeOf([], []))).toEqual([]);
  // The seventh item hangs at the root without a relation, so that loose items are covered, too.
  const forest = treeOf(
    [-1, 0, 0, 0, 1, 1, 0],
    [...tree.relations].map(({ from, to }) => [from, to]),
  );
  const places = layOut(layout, forest);
  expect(places).toHaveLength(7);
  expect(nearest(places)).toBeGreaterThan(20);
});

it.each([
  // Also where the relation leads up to the parent, or across.
  [
    'the start of every relation',
    layoutIds3D.relationDirection,
    [
      [0, 1, 55],
      [0, 2, 82.5],
      [3, 0, 55],
      [1, 4, 55],
      [1, 5, 55],
      [5, 2, 55],
    ],
  ],
  // Every other relation is turned round, and below the first level the steps are half as high.
  [
    'one end after the other',
    layoutIds3D.bothSides,
    [
      [1, 0, 55],
      [0, 2, 82.5],
      [3, 0, 55],
      [1, 4, 27.5],
      [5, 1, 27.5],
    ],
  ],
])('stands %s above the other end', (_, layout, steps) => {
  const places = layOut(layout, tree);
  // A label widens the gap from 55 to 55 * 1.5 = 82.5. The relation from 5 to 2 is missing from
  // the second list: it would put 2 above 5, but 5 stands above 1, 1 above 0 and 0 above 2, so it
  // would close a circle and is dropped.
  for (const [upper, lower, gap] of steps as [number, number, number][]) {
    // Gaps are the least distance, not the exact one, with a little allowance for rounding.
    expect(places[upper]!.y - places[lower]!.y).toBeGreaterThan(gap - 0.01);
  }
});

it('hangs branches on a ring below the root, and their items like moons below them', () => {
  const places = layOut(layoutIds3D.levels, tree);
  const [root, first] = places as [Point3D, Point3D];
  // Distance seen from above, since y is the height.
  const flat = (a: Point3D, b: Point3D) => Math.hypot(a.x - b.x, a.z - b.z);
  for (const child of places.slice(1, 4)) {
    expect(flat(root, child)).toBeCloseTo(flat(root, first));
    expect(root.y - child.y).toBeGreaterThanOrEqual(180 - 50 - 15);
  }
  for (const moon of places.slice(4)) {
    expect(first.y - moon.y).toBeCloseTo(90);
    expect(flat(first, moon)).toBeCloseTo(66);
  }
});

it('has the root in the middle where heights mean nothing', () => {
  for (const layout of [layoutIds3D.radial, layoutIds3D.spherical]) {
    // The root's place is subtracted from itself, so the zeros are exact.
    expect(layOut(layout, tree)[0]).toEqual({ x: 0, y: 0, z: 0 });
  }
});
