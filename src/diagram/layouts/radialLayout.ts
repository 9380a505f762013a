import type { Point } from '../../core';
import { Arrangement } from './arrangement';
import type { Clock } from './computeLayout';
import { moveApart } from './forces';
import type { LayoutInput, LayoutItem } from './layoutData';
import { layoutFrame } from './layoutFrame';
import { makeRoom } from './makeRoom';
import { findCarriers, makeSeparations } from './separations';

/** Space between labels. */
const gap = 10;

/** The rings of the seed with the user's offsets, widened and moved as little as labels need to be read. */
export function spaceOutRings(input: LayoutInput, seed: Point[], clock: Clock): Point[] {
  const frame = layoutFrame(input.settings);
  const offsets = input.items.map(frame.middle);
  const separations = makeSeparations(input, frame, offsets);
  let arrangement: Arrangement;
  let scale = 1;
  // Rings much wider than they need to be would leave the page empty: only large crowds get them.
  const isCrowded = () => arrangement.countOverlaps() > input.items.length * (scale < 1.35 ? 0.25 : 1);
  do {
    arrangement = new Arrangement(
      placeByParents(input.items, seed, scale).map(({ x, y }, index) => ({
        x: x + offsets[index].x,
        y: y + offsets[index].y,
        width: frame.along(input.items[index]) + gap,
        height: frame.across(input.items[index]) + gap,
      })),
      separations,
    );
    scale *= 1.1;
  } while (scale < 2.5 && isCrowded());
  moveApart(arrangement, clock);
  const places = arrangement.bodies.map(({ x, y }, index) => ({
    x: x - offsets[index].x,
    y: y - offsets[index].y,
  }));
  const kept = keepOffsets(input.items, places);
  const labels = kept.map(({ x, y }, index) => ({
    x: x + offsets[index].x,
    y: y + offsets[index].y,
    width: frame.along(input.items[index]),
    height: frame.across(input.items[index]),
  }));
  const moves = makeRoom(input.items, labels, findCarriers(input.items));
  return kept.map(({ x, y }, index) => ({ x: x + moves[index].x, y: y + moves[index].y }));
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

/** Puts items that the user moved exactly where they stand from their parents, whatever forces did. */
export function keepOffsets(items: LayoutItem[], places: Point[]): Point[] {
  const kept: Point[] = [];
  for (const [index, { parent, offset }] of items.entries()) {
    const from = kept[parent];
    kept.push(offset && from ? { x: from.x + offset.x, y: from.y + offset.y } : places[index]);
  }
  return kept;
}
