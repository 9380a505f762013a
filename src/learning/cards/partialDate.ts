import { type DatePrecision, translate } from '../../core';
import { dayLength } from '../scheduling/localDays';

/** A date of which the day, or the month, too, may be unknown. The year 0 is there; missing parts are 1. */
export interface PartialDate {
  y: number;
  m: number;
  d: number;
  precision: DatePrecision;
}

const steps = { y: 0, m: 1, d: 2 };
/** Whether as much of a date is known as of another one, or more. */
export const isAsFine = (date: PartialDate, other: PartialDate): boolean =>
  steps[date.precision] >= steps[other.precision];

/** Days from 1970 in the calendar of today, which is thought on into the past. */
function toTime(y: number, m: number, d: number): number {
  const date = new Date(Date.UTC(2000, 0, 1));
  date.setUTCFullYear(y, m - 1, d);
  return date.getTime();
}

/** Reads a stored date; its time of day doesn't matter. */
export function parsePartialDate(text: unknown): PartialDate | undefined {
  // "0-43" is another way of writing "-43".
  const match = /^(?:0{1,3}(?=-\d))?(-?\d{1,6})(?:-(\d\d)(?:-(\d\d))?)?(?!\d)/.exec(String(text ?? ''));
  if (!match) return undefined;
  const [y, m = 0, d = 0] = match.slice(1).map(Number) as [number, number?, number?];
  if (!(m >= 1 && m <= 12)) return { y, m: 1, d: 1, precision: 'y' };
  // Calendars end some 270,000 years from now.
  if (Number.isNaN(toTime(y, m, 1))) return { y, m: 1, d: 1, precision: 'y' };
  const exists = d >= 1 && new Date(toTime(y, m, d)).getUTCDate() === d;
  return exists ? { y, m, d, precision: 'd' } : { y, m, d: 1, precision: 'm' };
}

const options = {
  m: { year: 'numeric', month: 'long', timeZone: 'UTC' },
  d: { year: 'numeric', month: 'long', day: 'numeric', timeZone: 'UTC' },
} as const;
const formats = new Map<string, Intl.DateTimeFormat>();

function formatOf(precision: 'm' | 'd'): Intl.DateTimeFormat {
  const locale = translate('mi_date_locale');
  const name = `${locale} ${precision}`;
  const format = formats.get(name) ?? new Intl.DateTimeFormat(locale, options[precision]);
  formats.set(name, format);
  return format;
}

/** A date as a text, with no more than is known of it. Years before 0 keep their sign, as everywhere else. */
export function formatLearnDate({ y, m, d }: PartialDate, precision: DatePrecision): string {
  const time = toTime(y, m, d);
  if (precision === 'y' || Number.isNaN(time)) return String(y);
  return formatOf(precision)
    .formatToParts(time)
    .map(({ type, value }) => (type === 'year' ? String(y) : value))
    .join('');
}

/** Two dates as one text, each with its precision. */
export function formatDateRange(
  start: PartialDate,
  end: PartialDate | undefined,
  like = { start, end },
): string {
  const first = formatLearnDate(start, like.start.precision);
  if (!end || !like.end) return first;
  const last = formatLearnDate(end, like.end.precision);
  if (first === last) return first;
  const areYears = like.start.precision === 'y' && like.end.precision === 'y';
  // The sign of a year must not run into the dash.
  return first + (areYears && start.y >= 0 && end.y >= 0 ? '–' : ' – ') + last;
}

/** The date so many years, months or days later. */
export function addToPartialDate(
  { y, m, d }: PartialDate,
  precision: DatePrecision,
  count: number,
): PartialDate {
  if (precision === 'y') return { y: y + count, m, d, precision };
  if (precision === 'm') {
    const months = y * 12 + m - 1 + count;
    return { y: Math.floor(months / 12), m: (((months % 12) + 12) % 12) + 1, d, precision };
  }
  const date = new Date(toTime(y, m, d) + count * dayLength);
  return { y: date.getUTCFullYear(), m: date.getUTCMonth() + 1, d: date.getUTCDate(), precision };
}
