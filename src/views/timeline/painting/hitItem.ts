import type { DatedEntry } from '../dates/entries';
import type { DragMode } from '../dates/movedDates';
import { labelGap, laneHeight } from './lanes';

/** Where an entry was drawn, in pixels of the canvas. */
export interface EntryPlace {
  entry: DatedEntry;
  /** What belongs to it, as far as it is in sight: shape and name. */
  left: number;
  right: number;
  top: number;
  /** The shape, also where it is out of sight. */
  start: number;
  end: number;
}

/** Pixels at each end of a bar that move this end only, and how wide a bar must be to have such ends. */
const grip = 7;
const leastWithGrips = 22;

/**
 * What a press at a point would drag. The name behind an entry leads its end, also one that isn't there yet.
 * A finger also meets an entry near by.
 */
export function hitTimelineItem(
  places: readonly EntryPlace[],
  x: number,
  y: number,
  slip = 0,
): { place: EntryPlace; mode: DragMode } | undefined {
  const isAt = (reach: number) => (place: EntryPlace) =>
    x >= place.left - reach &&
    x <= place.right + reach &&
    y >= place.top - reach &&
    y <= place.top + laneHeight + reach;
  const place = places.findLast(isAt(0)) ?? (slip ? places.findLast(isAt(slip)) : undefined);
  if (!place) return undefined;
  const { entry, start, end } = place;
  if (entry.end && entry.endField && end - start >= leastWithGrips) {
    if (x <= start + grip) return { place, mode: 'start' };
    if (x >= end - grip) return { place, mode: 'end' };
  }
  return { place, mode: x > end + labelGap && entry.endField ? 'end' : 'move' };
}
