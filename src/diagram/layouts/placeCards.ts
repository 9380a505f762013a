import type { Point } from '../../core';
import type { Body } from './arrangement';
import type { LayoutInput, LayoutItem } from './layoutData';
import { layoutFrame } from './layoutFrame';
import { findWayOut, isFree } from './makeRoom';
import { drawMindMap } from './trees/mindMap';

/** Between a card and the one that came with it. */
const gap = 40;

/**
 * Cards lie where the user put them. Newcomers find a free place beside what they hang on; where most are new, they
 * come in the order of a mind map.
 */
export function placeCards(input: LayoutInput): Point[] {
  const { items, settings } = input;
  const placed = items.filter(({ offset }) => offset).length;
  const places = items.map(({ offset }): Point => ({ x: offset?.x ?? 0, y: offset?.y ?? 0 }));
  if (placed >= items.length - 1) return places;
  const map = placed < items.length / 2 ? drawMindMap(input).places : undefined;
  if (map && placed === 0) return map.map(({ x, y }) => ({ x: x - map[0].x, y: y - map[0].y }));

  const frame = layoutFrame(settings);
  const cardAt = (item: LayoutItem, { x, y }: Point): Body => {
    const middle = frame.middle(item);
    return { x: x + middle.x, y: y + middle.y, width: frame.along(item), height: frame.across(item) };
  };
  const standing = items.flatMap((item, index) =>
    item.offset && index > 0 ? [cardAt(item, places[index])] : [],
  );
  for (const [index, item] of items.entries()) {
    if (index === 0 || item.offset) continue;
    const { parent } = item;
    const from = places[parent];
    const beside = (frame.along(items[parent]) + frame.along(item)) / 2 + gap;
    const wish = map
      ? { x: from.x + map[index].x - map[parent].x, y: from.y + map[index].y - map[parent].y }
      : { x: parent > 0 ? from.x + beside : 0, y: from.y };
    const card = cardAt(item, wish);
    const way = isFree([card], standing) ? { x: 0, y: 0 } : findWayOut([card], standing);
    places[index] = { x: wish.x + way.x, y: wish.y + way.y };
    standing.push({ ...card, x: card.x + way.x, y: card.y + way.y });
  }
  return places;
}
