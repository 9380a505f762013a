import { type Moment, readMoment } from './moments';

/** A pair of dates of an item, as it is stored. */
export interface TimelineEntry {
  /** Id of the item; it can have several entries. */
  item: number;
  name: string;
  start: unknown;
  end?: unknown;
  /** Category of the item, -1 for none. */
  category: number;
  /** Keys of the dates in the item's data; without an end field there can be no end. */
  startField?: string | undefined;
  endField?: string | undefined;
  shape?: 'milestone' | undefined;
}

/** An entry whose dates were read. */
export interface DatedEntry extends TimelineEntry {
  start: Moment;
  end: Moment | undefined;
}

/** The last time of an entry: an end before its start does not count. */
export const lastTime = ({ start, end }: DatedEntry): number => Math.max(start.time, end?.time ?? start.time);

/** Entries with a start that can be read, the earliest first. */
export function readEntries(entries: readonly TimelineEntry[]): DatedEntry[] {
  const dated: DatedEntry[] = [];
  for (const entry of entries) {
    const start = readMoment(entry.start);
    if (start) dated.push({ ...entry, start, end: readMoment(entry.end) });
  }
  return sortByStart(dated);
}

export const sortByStart = (entries: DatedEntry[]): DatedEntry[] =>
  entries.sort((one, other) => one.start.time - other.start.time);

/**
 * The item that a text means: one with just this name, else one whose name begins with it, else one that holds it.
 * Of several the index takes one, counted by their dates. -1: none.
 */
export function findItemByName(entries: readonly DatedEntry[], text: string, index: number): number {
  const wanted = text.trim().toLowerCase();
  if (!wanted) return -1;
  const classes: number[][] = [[], [], []];
  const seen = new Set<number>();
  for (const { item, name } of entries) {
    if (seen.has(item)) continue;
    const own = name.trim().toLowerCase();
    const kind = own === wanted ? 0 : own.startsWith(wanted) ? 1 : own.includes(wanted) ? 2 : -1;
    if (kind < 0) continue;
    seen.add(item);
    classes[kind]!.push(item);
  }
  const found = classes.find((items) => items.length) ?? [-1];
  return found[Math.min(Math.max(0, Math.trunc(index) || 0), found.length - 1)]!;
}
