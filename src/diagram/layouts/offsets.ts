import type { Point } from '../../core';
import type { Body } from './arrangement';
import { pushApart } from './forces/pushApart';
import type { LayoutItem } from './layoutData';
import type { LayoutFrame } from './layoutFrame';
import { makeRoom } from './makeRoom';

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

/**
 * How much notes count, from 0 to 1: all while most of the diagram is as it was when they were taken, and nothing any
 * more when it has grown to twice that size. In between the diagram goes over to its own drawing by small steps.
 */
function trustInNotes(items: LayoutItem[]): number {
  const known = items.filter(({ offset, noted, parent }) => offset || noted || parent < 0).length;
  return Math.max(0, Math.min(1, (2.5 * known) / items.length - 1.25));
}

/** Places of items from the root outwards: where one is not as it was drawn, its branch goes with it. */
export function placeByParents(items: LayoutItem[], drawn: Point[]): Point[] {
  const places: Point[] = [];
  const trust = trustInNotes(items);
  for (const [index, { parent, offset, noted }] of items.entries()) {
    if (parent < 0) {
      places.push({ ...drawn[index] });
      continue;
    }
    const from = places[parent];
    const along = (axis: 'x' | 'y') => {
      if (offset) return offset[axis];
      const way = drawn[index][axis] - drawn[parent][axis];
      return noted ? way + trust * (noted[axis] - way) : way;
    };
    places.push({ x: from.x + along('x'), y: from.y + along('y') });
  }
  return places;
}

/** Labels that come closer than this give way. Drawings leave more room than that. */
const gap = 8;

/**
 * The places of items in a drawing in which the user has moved some. Those stand where they were put; others give way
 * where labels would cover each other.
 */
export function giveWay(items: LayoutItem[], frame: LayoutFrame, drawn: Point[]): Point[] {
  if (!items.some(({ offset, noted }) => offset ?? noted)) return drawn;
  const middles = items.map(frame.middle);
  const labels = placeByParents(items, drawn).map(({ x, y }, index) => ({
    x: x + middles[index].x,
    y: y + middles[index].y,
    width: frame.along(items[index]) + gap,
    height: frame.across(items[index]) + gap,
  }));
  const carriers = findCarriers(items);
  const held = new Set([0, ...carriers.filter((_, index) => items[index].offset)]);
  pushApart(labels, carriers, (carrier) => held.has(carrier));
  for (const label of labels) {
    label.width -= gap;
    label.height -= gap;
  }
  // Who is caught between two that hold finds no way out by small steps.
  const moves = makeRoom(items, labels, carriers);
  return labels.map(({ x, y }, index) => ({
    x: x + moves[index].x - middles[index].x,
    y: y + moves[index].y - middles[index].y,
  }));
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
