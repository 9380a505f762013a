import type { Separation } from '../arrangement';
import { OneWay } from '../forces/oneWay';
import type { LayoutRelation } from '../layoutData';
import { hasLevels, type LayoutInput3D, layoutIds3D } from './layout3DData';

const levelGap = 55;

/**
 * How far one end of a relation stands above the other. Relations of the tree go first; one that would lead round
 * in a circle has no say.
 */
export function separateHeights({ layout, tree }: LayoutInput3D): Separation[] {
  const { items, relations, settings } = tree;
  if (!hasLevels(layout)) return [];
  const isBranch = ({ from, to }: LayoutRelation) => items[from].parent === to || items[to].parent === from;
  const order = new OneWay(items.length);
  const separations: Separation[] = [];
  for (const relation of relations.toSorted((a, b) => Number(isBranch(b)) - Number(isBranch(a)))) {
    const { from, to, index, nameLength } = relation;
    const [start, end] = [items[from].level, items[to].level];
    const followsRelation = layout === layoutIds3D.relationDirection;
    if (!followsRelation && Math.abs(start - end) !== 1) continue;
    let [upper, lower] = followsRelation || start < end ? [from, to] : [to, from];
    let gap = levelGap * settings.stretch * (nameLength ? 1.5 : 1);
    if (layout === layoutIds3D.bothSides) {
      if (index % 2 === 0) [upper, lower] = [lower, upper];
      // Grandchildren stand between the levels of their parents.
      if (Math.min(start, end) % 2) gap /= 2;
    }
    if (order.add(upper, lower)) separations.push({ axis: 'y', left: lower, right: upper, gap });
  }
  return separations;
}
