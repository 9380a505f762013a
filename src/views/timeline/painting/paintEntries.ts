/*
 * Paints each entry that has a lane as a bar, a diamond or a dot, with its name beside it or on
 * it, and returns where each was drawn. For one entry, paintShape must run before paintName: it
 * writes the part in sight into the place, and paintName measures its room from that and may then
 * widen the place. The returned places keep the order of painting, so a search from their end
 * meets the topmost entry first.
 */
import { type DatedEntry, lastTime } from '../dates/entries';
import type { TimeRange } from '../timeRange';
import type { TimelineStyle } from './colors';
import type { EntryPlace } from './hitItem';
import type { Label, Labels } from './labelWidths';
import { halfSize, isMilestone, type Lanes, labelGap, laneHeight } from './lanes';
import { scaleHeight } from './paintScale';
import { holdsName } from './wholeNames';

const thickness = 11;

interface EntryLook {
  color: string;
  selected: boolean;
  /** It is being dragged, and lies over the others. */
  lifted: boolean;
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
  // These wait until the loop is over, so they cover the others and also stand last in the places.
  const lifted: (() => void)[] = [];
  for (const [index, entry] of entries.entries()) {
    const lane = laneOf[index]!;
    if (lane < 0) continue;
    const from = range.xOf(entry.start.time);
    const to = range.xOf(lastTime(entry));
    const half = halfSize(entry);
    // An entry of 8 pixels or less, with a half of 4, becomes a point centred on its start: 100 to
    // 107 is drawn from 96 to 104.
    const isBar = to > from + 2 * half;
    const [start, end] = isBar ? [from, to] : [from - half, from + half];
    if (start > range.width) continue;
    const label = labels.get(entry.name);
    // The name reaches further right than the shape. With an end at -20 and a name of 50 pixels,
    // 36 are still in sight.
    if (end + labelGap + label.width < 0) continue;
    const look = lookOf(entry);
    const paint = () => {
      const place = { entry, left: start, right: end, top: scaleHeight + lane * laneHeight, start, end };
      paintShape(context, place, isBar, range.width, look, style);
      paintName(context, place, range.width, label, look, style);
      places.push(place);
    };
    if (look.lifted) lifted.push(paint);
    else paint();
  }
  for (const paint of lifted) paint();
  return places;
}

/** A bar, or a point of an entry without length; it leaves in the place how much of it is in sight. */
function paintShape(
  context: CanvasRenderingContext2D,
  place: EntryPlace,
  isBar: boolean,
  width: number,
  { color, selected }: EntryLook,
  style: TimelineStyle,
): void {
  const { entry, start, end } = place;
  const half = halfSize(entry);
  const middle = place.top + laneHeight / 2;
  // Far ends of long bars are beyond what a canvas can draw.
  const left = isBar ? Math.max(start, -4) : start;
  // The 4 pixels beyond each edge hide the rounded corners, so a cut bar seems to run on.
  const right = isBar ? Math.min(end, width + 4) : end;
  const frame = (reach: number, radius: number) => {
    context.beginPath();
    const height = thickness + 2 * reach;
    context.roundRect(left - reach, middle - height / 2, right - left + 2 * reach, height, radius);
  };
  context.fillStyle = color;
  if (isBar) frame(0, 3);
  else if (isMilestone(entry)) {
    context.beginPath();
    context.moveTo(start + half, middle - half);
    context.lineTo(end, middle);
    context.lineTo(start + half, middle + half);
    context.lineTo(start, middle);
  } else {
    context.beginPath();
    context.arc(start + half, middle, half, 0, 2 * Math.PI);
  }
  context.fill();
  if (selected) {
    context.strokeStyle = style.text;
    context.lineWidth = 1;
    // This begins a new path, so the shape must have been filled before.
    frame(2, isBar ? 4.5 : 8);
    context.stroke();
  }
  // The 2 pixels are the reach of the selection frame, kept for unselected entries too.
  place.left = left - 2;
  place.right = right + 2;
}

/** The name stands behind its entry; on the bar, where it would leave the canvas. */
function paintName(
  context: CanvasRenderingContext2D,
  place: EntryPlace,
  width: number,
  label: Label,
  { lifted }: EntryLook,
  style: TimelineStyle,
): void {
  const { start, end, top, left, right } = place;
  const visible = Math.min(right, width) - Math.max(left, 0);
  const isInside = end + labelGap + label.width > width && holdsName(visible, label.width);
  // A bar that began at -500 has its name at 12, so the name stays in sight while one pans.
  const x = isInside ? Math.max(start, 0) + 2 * labelGap : end + labelGap;
  if (isInside || lifted) {
    // Starting outside the canvas leaves no strip of the bar's colour before the name.
    const from = isInside && start < 0 ? -4 : x - 3;
    context.fillStyle = style.ground;
    context.beginPath();
    context.roundRect(from, top + 1, x + label.width + 3 - from, laneHeight - 2, 3);
    context.fill();
  }
  context.fillStyle = style.text;
  context.fillText(label.text, x, top + laneHeight / 2);
  // A name outside the shape belongs to the place, so a press on it meets the entry.
  if (!isInside) place.right = x + label.width + 2;
}
