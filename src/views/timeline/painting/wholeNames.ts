import { type DatedEntry, lastTime } from '../dates/entries';
import { halfSize, labelGap } from './lanes';

/** Names may take so much of the line that no date stands over them. */
const mostForNames = 1 / 3;

/** Whether a bar, as far as it is in sight, is long enough for its name. */
export const holdsName = (barWidth: number, nameWidth: number): boolean =>
  barWidth > nameWidth + 3 * labelGap;

/** Where a range ends that begins at `from`, reaches at least to `to` and has room for the names of its last entries. */
export function endBehindNames(
  entries: readonly DatedEntry[],
  { from, to }: { from: number; to: number },
  width: number,
  nameWidth: (entry: DatedEntry) => number,
): number {
  let end = to;
  for (const entry of entries) {
    const last = lastTime(entry);
    const name = nameWidth(entry);
    if (holdsName(((last - entry.start.time) * width) / (end - from), name)) continue;
    const room = Math.min(mostForNames * width, halfSize(entry) + name + 2 * labelGap);
    end = Math.max(end, from + ((last - from) * width) / (width - room));
  }
  // The longer the range, the shorter its bars.
  return end > to ? endBehindNames(entries, { from, to: end }, width, nameWidth) : end;
}
