/*
 * Paints each entry that has a lane and is in sight as a bar, diamond or dot with its name, and
 * returns the places for later hit tests. Entries and lanes are matched by index, so both must
 * come from the same list.
 */
import type { TimelineStyle } from './colors';
import { type DatedEntry, lastTime } from './entries';
import type { EntryPlace } from './hitItem';
import type { Labels } from './labelWidths';
import { halfSize, isMilestone, type Lanes, labelGap, laneHeight } from './lanes';
import { scaleHeight } from './paintScale';
import type { TimeRange } from './timeRange';

const thickness = 11;

export interface EntryLook {
  color: string;
  selected: boolean;
}

/** Draws the entries in sight and tells where each is. */
export function paintEntries(
  context: CanvasRenderingContext2D,
  entries: readonly DatedEntry[],
  { laneOf }: Lanes,
  range: TimeRange,
  labels: Labels,
  style: TimelineStyle,
  lookOf: (entry: DatedEntry) => EntryLook,
): EntryPlace[] {
  const places: EntryPlace[] = [];
  for (const [index, entry] of entries.entries()) {
    const lane = laneOf[index]!;
    // Without a lane an entry is neither drawn nor given a place.
    if (lane < 0) continue;
    const from = range.xOf(entry.start.time);
    const to = range.xOf(lastTime(entry));
    const half = halfSize(entry);
    // A bar has to be longer than the symbol is wide. With a half size of 5, a way of 8 pixels is
    // drawn as a symbol 10 wide around the start.
    const isBar = to > from + 2 * half;
    const [start, end] = isBar ? [from, to] : [from - half, from + half];
    const label = labels.get(entry.name);
    // The name counts as well: an entry whose end has left the canvas stays as long as its name
    // reaches in.
    if (start > range.width || end + labelGap + label.width < 0) continue;

    const top = scaleHeight + lane * laneHeight;
    const middle = top + laneHeight / 2;
    const { color, selected } = lookOf(entry);
    // Far ends of long bars are beyond what a canvas can draw.
    const left = isBar ? Math.max(start, -4) : start;
    const right = isBar ? Math.min(end, range.width + 4) : end;
    context.fillStyle = color;
    context.beginPath();
    if (isBar) context.roundRect(left, middle - thickness / 2, right - left, thickness, 3);
    else if (isMilestone(entry)) {
      context.moveTo(from, middle - half);
      context.lineTo(from + half, middle);
      context.lineTo(from, middle + half);
      context.lineTo(from - half, middle);
    } else context.arc(from, middle, half, 0, 2 * Math.PI);
    context.fill();
    if (selected) {
      context.strokeStyle = style.text;
      context.lineWidth = 1;
      context.beginPath();
      context.roundRect(
        left - 2,
        middle - thickness / 2 - 2,
        right - left + 4,
        thickness + 4,
        isBar ? 4.5 : 8,
      );
      context.stroke();
    }
    // The name of a bar that leaves the canvas stands on the bar.
    const isInside = end + labelGap + 24 > range.width && right - Math.max(left, 0) > label.width + 16;
    const textAt = isInside ? Math.max(left, 0) + labelGap : end + labelGap;
    if (isInside) {
      context.fillStyle = style.ground;
      context.beginPath();
      // The plate keeps the name readable on the bar. If the bar comes in from the left, the plate
      // begins beyond the edge, so no strip of bar shows before the name.
      const plate = start < 0 ? -4 : textAt - 3;
      context.roundRect(
        plate,
        middle - laneHeight / 2 + 1,
        textAt + label.width + 3 - plate,
        laneHeight - 2,
        3,
      );
      context.fill();
    }
    context.fillStyle = style.text;
    context.fillText(label.text, textAt, middle);
    // A name beside the entry belongs to its place, so pointing at the name meets the entry.
    const visibleRight = isInside ? right : right + labelGap + label.width;
    // Left and right are cut to what is drawn, while start and end keep the true ends, even far
    // outside the canvas.
    places.push({ entry, left: left - 2, right: visibleRight + 2, top, start, end });
  }
  return places;
}
