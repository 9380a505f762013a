import type { Point } from '../../core';
import type { LayoutItem } from './layoutData';

/**
 * Where forces begin: the tree spread like a fan, in the order and direction of its seed. Every branch has a
 * wedge as wide as its tips need, so that no two cross: forces that start from a tidy drawing end in one.
 */
export function spreadInWedges(items: LayoutItem[], seed: Point[], ring: number): Point[] {
  const tips = items.map((item) => (item.children ? 0 : 1));
  for (let i = items.length - 1; i > 0; i--) tips[items[i].parent] += tips[i];
  const wedge = (index: number) => (2 * Math.PI * tips[index]) / tips[0];
  /** Angle at which the next child of an item begins. */
  const next = items.map(() => 0);
  const nearest = items.flatMap(({ parent }, index) => (parent === 0 ? [index] : []));
  if (nearest.length) {
    // The fan turns so that whoever stood beside the root before keeps its direction.
    const steady = Math.max(
      0,
      nearest.findIndex((index) => items[index].id === items[0].previous?.parent),
    );
    const { x, y } = seed[nearest[steady]];
    const before = nearest.slice(0, steady).reduce((sum, index) => sum + wedge(index), 0);
    next[0] = Math.atan2(y - seed[0].y, x - seed[0].x) - before - wedge(nearest[steady]) / 2;
  }
  return items.map(({ parent, level }, index) => {
    if (parent < 0) return { x: 0, y: 0 };
    next[index] = next[parent];
    next[parent] += wedge(index);
    const angle = next[index] + wedge(index) / 2;
    return { x: ring * level * Math.cos(angle), y: ring * level * Math.sin(angle) };
  });
}
