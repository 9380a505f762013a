import type { Separation } from '../arrangement';
import type { LayoutInput, LayoutRelation } from '../layoutData';
import type { LayoutFrame } from '../layoutFrame';
import { findCarriers } from '../offsets';
import { OneWay } from './oneWay';

/** What the user's offsets and the direction of relations demand of the places of labels. */
export function makeSeparations(input: LayoutInput, frame: LayoutFrame): Separation[] {
  const separations: Separation[] = [];
  for (const [index, { offset, parent }] of input.items.entries()) {
    if (!offset || parent < 0) continue;
    for (const axis of ['x', 'y'] as const) {
      separations.push({ axis, left: parent, right: index, gap: offset[axis], equality: true });
    }
  }
  if (input.settings.hierarchical) separations.push(...downwardSeparations(input, frame));
  // They hold between the items' points, while bodies are counted from the middle of their labels.
  const middles = input.items.map(frame.middle);
  return separations.map((separation) => {
    const { axis, left, right, gap } = separation;
    return { ...separation, gap: gap + middles[right][axis] - middles[left][axis] };
  });
}

/**
 * Relations between neighbouring levels lead down, unless that would lead round in a circle. Items that are tied
 * together by offsets count as one: demands that they can't meet would cost others their room.
 */
function downwardSeparations({ items, relations, settings }: LayoutInput, frame: LayoutFrame): Separation[] {
  const carriers = findCarriers(items);
  const order = new OneWay(items.length);
  const isBranch = ({ from, to }: LayoutRelation) => items[from].parent === to || items[to].parent === from;
  const counts = (relation: LayoutRelation) =>
    isBranch(relation) ||
    // Cross relations would pull members out of their frames.
    (!settings.groups && Math.abs(items[relation.from].level - items[relation.to].level) === 1);
  const separations: Separation[] = [];
  for (const relation of relations.filter(counts).sort((a, b) => Number(isBranch(b)) - Number(isBranch(a)))) {
    const { from, to } = relation;
    if (!order.add(carriers[from], carriers[to])) continue;
    const extents = frame.across(items[from]) + frame.across(items[to]);
    separations.push({ axis: 'y', left: from, right: to, gap: 25 * settings.stretch + 0.5 * extents });
  }
  return separations;
}
