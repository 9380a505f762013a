import { type DatedEntry, lastTime } from '../dates/entries';

export const laneHeight = 18;
/** Free pixels between a shape and its name, and behind the name. */
export const labelGap = 6;
const endGap = 12;
/** Entries without a lane are counted together over so many pixels. */
const groupWidth = 60;

export const isMilestone = ({ shape }: DatedEntry): boolean => shape === 'milestone';
/** Half the width of an entry that has no length. */
export const halfSize = (entry: DatedEntry): number => (isMilestone(entry) ? 6 : 4);

/** Entries that found no lane and begin near each other. */
export interface OverflowGroup {
  /** Pixels from the first entry's start. */
  x: number;
  entries: DatedEntry[];
}

export interface Lanes {
  /** Lane of each entry, -1 for none. */
  laneOf: Int16Array;
  groups: OverflowGroup[];
}

/** Part of a lane that was given away before all others. */
interface Stretch {
  from: number;
  to: number;
}

/**
 * Gives each entry the first lane that is free at its start. All of them count, in sight or not: so nothing changes
 * its lane while one pans. When entries that matter more find no room they are placed before the others.
 */
export function assignTimelineLanes(
  entries: readonly DatedEntry[],
  count: number,
  pixelsPerMs: number,
  labelWidth: (entry: DatedEntry) => number,
  matters: (entry: DatedEntry) => boolean,
): Lanes {
  const first = entries[0]?.start.time ?? 0;
  const startOf = (entry: DatedEntry) => (entry.start.time - first) * pixelsPerMs;
  const endOf = (entry: DatedEntry, start: number) =>
    Math.max((lastTime(entry) - first) * pixelsPerMs, start + 2 * halfSize(entry)) +
    labelGap +
    labelWidth(entry) +
    endGap;

  // Runs for thousands of entries in every frame of a zoom.
  const place = (early: ReadonlySet<DatedEntry>): Int16Array => {
    const free = new Float64Array(count).fill(Number.NEGATIVE_INFINITY);
    const taken: Stretch[][] = Array.from({ length: early.size ? count : 0 }, () => []);
    const laneOf = new Int16Array(entries.length).fill(-1);
    const isTaken = (lane: number, from: number, to: number) =>
      taken.length > 0 && taken[lane]!.some((other) => other.from < to && from < other.to);
    for (const isEarly of early.size ? [true, false] : [false]) {
      for (let index = 0; index < entries.length; index++) {
        const entry = entries[index]!;
        if (early.size && early.has(entry) !== isEarly) continue;
        const from = startOf(entry);
        const to = endOf(entry, from);
        let lane = 0;
        while (lane < count && (free[lane]! >= from || isTaken(lane, from, to))) lane++;
        if (lane === count) continue;
        laneOf[index] = lane;
        if (isEarly) taken[lane]!.push({ from, to });
        else free[lane] = to;
      }
    }
    return laneOf;
  };

  let laneOf = place(new Set());
  if (entries.some((entry, index) => laneOf[index]! < 0 && matters(entry)))
    laneOf = place(new Set(entries.filter(matters)));

  const groups = new Map<number, OverflowGroup>();
  for (const [index, entry] of entries.entries()) {
    if (laneOf[index]! >= 0) continue;
    const cell = Math.floor(startOf(entry) / groupWidth);
    const group = groups.get(cell) ?? { x: cell * groupWidth, entries: [] };
    groups.set(cell, group);
    group.entries.push(entry);
  }
  return { laneOf, groups: [...groups.values()] };
}
