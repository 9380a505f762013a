import { type DatePrecision, formatDate, formatTime, makeDate, twoDigits } from '../../../core';
import { writeStoredDate } from '../../../editing';

/** How much of a date is known, from the year to the time of day ("t"). */
export type Precision = DatePrecision | 't';

/** A date on the line: a year stands at its beginning, a month at its first day. */
export interface Moment {
  /** Milliseconds, as `Date` counts them. */
  time: number;
  precision: Precision;
}

/** "0044" is a year, "12345" none; some programs write years before year 0 as "00-44". */
const pattern =
  /^(-\d{1,6}|0{1,3}-\d{1,3}|\d{4}(?!\d))(?:-(\d{1,2})(?!\d)(?:-(\d{1,2})(?!\d)(?:[T ](\d\d):(\d\d))?)?)?/;

/** Reads a stored date or a number of milliseconds; what follows the date does not matter. */
export function readMoment(value: unknown): Moment | undefined {
  if (typeof value === 'number') return { time: value, precision: 't' };
  const parts = typeof value === 'string' ? pattern.exec(value.trim()) : null;
  if (!parts) return undefined;
  const [, year, month, day, hours, minutes] = parts;
  const date = makeDate(Number(year!.replace(/^0+-/, '-')), Number(month ?? 1) - 1, Number(day ?? 1));
  if (hours) date.setHours(Number(hours), Number(minutes));
  const time = Number(date);
  return Number.isNaN(time) ? undefined : { time, precision: hours ? 't' : day ? 'd' : month ? 'm' : 'y' };
}

/** The text under which a date is stored, with as much of it as is known. */
export function writeMoment({ time, precision }: Moment): string {
  const date = new Date(time);
  if (precision !== 't') return writeStoredDate({ date, precision });
  const [hours, minutes] = [date.getHours(), date.getMinutes()].map(twoDigits);
  return writeStoredDate({ date, precision: 'd' }, `${hours}:${minutes}`);
}

export const showTime = (date: Date): string => formatTime(date.getHours(), date.getMinutes());

export function showMoment({ time, precision }: Moment): string {
  const date = new Date(time);
  if (precision !== 't') return formatDate({ date, precision });
  return `${formatDate({ date, precision: 'd' })} ${showTime(date)}`;
}

const byPrecision: readonly Precision[] = ['y', 'm', 'd', 't'];
export const finerOf = (one: Precision, other: Precision): Precision =>
  byPrecision[Math.max(byPrecision.indexOf(one), byPrecision.indexOf(other))]!;
