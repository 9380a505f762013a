import { readColor } from '../graphics/colors';
import { isRecord } from './lists';

type Reader = (value: unknown) => unknown;

const number: Reader = (value) => {
  const read = typeof value === 'string' && value.trim() ? Number(value) : value;
  return typeof read === 'number' && Number.isFinite(read) ? read : undefined;
};
/** Texts and lines beyond this would fill every screen. */
const largest = 50;
const factor: Reader = (value) => {
  const read = number(value) as number | undefined;
  return read !== undefined && read >= 0 ? Math.min(read, largest) : undefined;
};
const whole: Reader = (value) => {
  const read = number(value) as number | undefined;
  return read === undefined ? undefined : Math.trunc(read);
};
const flag: Reader = (value) => (typeof value === 'boolean' ? Number(value) : whole(value));
const text: Reader = (value) => (typeof value === 'string' ? value : undefined);
const color: Reader = (value) => (readColor(value as string) ? value : undefined);
const symbol = (value: unknown): boolean => typeof value === 'string' || typeof value === 'number';
const symbols: Reader = (value) =>
  symbol(value) || (Array.isArray(value) && value.every(symbol)) ? value : undefined;
const record: Reader = (value) => (isRecord(value) ? value : undefined);
/** One offset, or several by the item that they count from. */
const places: Reader = (value) => {
  if (!isRecord(value)) return undefined;
  const isPlace = (place: unknown) =>
    isRecord(place) && [place.x, place.y].every((at) => at === undefined || Number.isFinite(at));
  if ('x' in value) return isPlace(value) ? value : undefined;
  return Object.fromEntries(Object.entries(value).filter(([, place]) => isPlace(place)));
};

/** What the keys hold that drawing relies on, in settings and formats alike. */
const readers = new Map<string, Reader>(
  (
    [
      [flag, 'iex dce mri fog3d wcl sdrao wtr wud udc lc to3d atran irc swm cgm hrl'],
      [whole, 'bpi bpi3d dl dl3d drm tv mi ml c1 c2 c3 c4 col ico wb wbm iis ls la'],
      [number, 'ba ia'],
      [factor, 'lw iw lfs'],
      [text, 'bp bp3d bpin bpin3d ics fn is lfn udtype'],
      [color, 'bc ic tc rc'],
      [symbols, 'sym'],
      [record, 'ud'],
    ] as const
  ).flatMap(([reader, keys]) => keys.split(' ').map((key): [string, Reader] => [key, reader])),
);

const readerOf = (key: string): Reader | undefined => (/^shift\d+$/.test(key) ? places : readers.get(key));

/**
 * Takes out of a stored record what is not of its key's type, so that defaults take its place; a number written as
 * text becomes one. Keys that nobody here knows stay as they are.
 */
export function keepUsable<T extends object>(stored: T): T {
  const values = stored as Record<string, unknown>;
  for (const key of Object.keys(values)) {
    const read = readerOf(key);
    if (!read) continue;
    const value = read(values[key]);
    if (value === undefined) delete values[key];
    else values[key] = value;
  }
  return stored;
}
