import type { Point } from '../../../core';
import type { LayoutItem } from '../layoutData';

/** Where the first child of the root begins. */
export const startAngle = 1.1 * Math.PI;

/**
 * Where forces begin: the tree spread like a fan, by default in the order of its items. Every branch has a wedge as
 * wide as its tips need, so that no two cross: forces that start from a tidy drawing end in one.
 */
export function spreadInWedges(
  items: LayoutItem[],
  turn: number,
  lengthOf: (index: number) => number,
  order: Iterable<number> = items.keys(),
): Point[] {
  const tips = items.map((item) => (item.children ? 0 : 1));
  for (let i = items.length - 1; i > 0; i--) tips[items[i].parent] += tips[i];
  const wedge = (index: number) => (2 * Math.PI * tips[index]) / tips[0];
  /** Angle at which the next child of an item begins. */
  const next = items.map(() => startAngle + turn);
  const away = items.map(() => 0);
  const places = items.map(() => ({ x: 0, y: 0 }));
  for (const index of order) {
    const { parent } = items[index];
    if (parent < 0) continue;
    away[index] = away[parent] + lengthOf(index);
    next[index] = next[parent];
    next[parent] += wedge(index);
    const angle = next[index] + wedge(index) / 2;
    places[index] = { x: away[index] * Math.cos(angle), y: away[index] * Math.sin(angle) };
  }
  return places;
}
