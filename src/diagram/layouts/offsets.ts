import type { Point } from '../../core';
import type { Body } from './arrangement';
import type { LayoutItem } from './layoutData';
import type { LayoutFrame } from './layoutFrame';

/**
 * The item that decides where each one stands: itself, or for items that the user moved the one from which their
 * offsets are counted.
 */
export function findCarriers(items: LayoutItem[]): number[] {
  const carriers: number[] = [];
  for (const [index, { offset, parent }] of items.entries()) {
    carriers.push(offset && parent >= 0 ? carriers[parent] : index);
  }
  return carriers;
}

/** Places of items from the root outwards: where the user moved one, its branch goes with it. */
export function placeByParents(items: LayoutItem[], seed: Point[], scale = 1): Point[] {
  const places: Point[] = [];
  for (const [index, { parent, offset }] of items.entries()) {
    if (parent < 0) {
      places.push({ ...seed[index] });
      continue;
    }
    const from = places[parent];
    places.push({
      x: from.x + (offset?.x ?? scale * (seed[index].x - seed[parent].x)),
      y: from.y + (offset?.y ?? scale * (seed[index].y - seed[parent].y)),
    });
  }
  return places;
}

/** The labels of bodies that were moved about. What the user moved stands exactly where it should from its parent. */
export function keepOffsets(items: LayoutItem[], frame: LayoutFrame, bodies: Body[]): Body[] {
  const labels: Body[] = [];
  for (const [index, item] of items.entries()) {
    const { offset, parent } = item;
    let { x, y } = bodies[index];
    if (offset && parent >= 0) {
      const [own, other] = [frame.middle(item), frame.middle(items[parent])];
      x = labels[parent].x - other.x + offset.x + own.x;
      y = labels[parent].y - other.y + offset.y + own.y;
    }
    labels.push({ x, y, width: frame.along(item), height: frame.across(item) });
  }
  return labels;
}
