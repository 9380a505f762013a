import { getDateFormats } from './dateFormats';

/** "y" a year, "m" a month of a year, "d" a day. */
export type DatePrecision = 'y' | 'm' | 'd';

/** A local calendar date; a year stands for its 1 January, a month for its first day. */
export interface ParsedDate {
  date: Date;
  precision: DatePrecision;
}

/** A local date of any year: the year 50 is not 1950. Year 0 is 1 BC. */
export function makeDate(year: number, month = 0, day = 1): Date {
  const date = new Date(2000, 0, 1);
  date.setFullYear(year, month, day);
  return date;
}

/** At least four digits, with a minus sign before years below 0. */
export const formatYear = (year: number): string =>
  (year < 0 ? '-' : '') + String(Math.abs(year)).padStart(4, '0');

/** A year as it is shown: negative ones without zeros in front of them. */
const showYear = (year: number): string => (year < 0 ? String(year) : formatYear(year));
export const twoDigits = (number: number): string => String(number).padStart(2, '0');

/** The day so many days after today as data fields hold it: "2027-01-31". */
export function dayFromToday(days: number): string {
  const today = new Date();
  const day = makeDate(today.getFullYear(), today.getMonth(), today.getDate() + days);
  return `${formatYear(day.getFullYear())}-${twoDigits(day.getMonth() + 1)}-${twoDigits(day.getDate())}`;
}

/** The order of "d", "m" and "y" in a pattern such as "mm/dd/yy". */
function getDateOrder(pattern: string): string {
  const order = [...new Set(pattern.match(/[dmy]/g))].join('');
  return order.length === 3 ? order : 'dmy';
}

/** What a number must look like to be read as a year beside a day or a month. */
const isYearText = (text: string): boolean => /^(?:-\d{1,6}|\d{3,6})$/.test(text);

function makeMonthDate(year: string, month: string): ParsedDate | null {
  const number = Number(month);
  return number >= 1 && number <= 12 ? { date: makeDate(Number(year), number - 1), precision: 'm' } : null;
}

/** Two digits mean the year nearest to now, at most ten years ahead. */
function completeYear(text: string): number {
  const thisYear = new Date().getFullYear();
  const century = thisYear - (thisYear % 100);
  const year = century + Number(text);
  return year > thisYear + 10 ? year - 100 : year;
}

/**
 * Reads what was typed into a date field: "1750", "3/1750", "1750-3", or a day in the order of the user's language.
 * Null: no date.
 */
export function parseDateInput(
  { value }: { value: string },
  pattern = getDateFormats().date_format,
): ParsedDate | null {
  const match = /^(-?\d{1,6})(?:\s*[./\s-]\s*(-?\d{1,6}))?(?:\s*[./\s-]\s*(-?\d{1,6}))?$/.exec(value.trim());
  if (!match) return null;
  const [first, second, third] = match.slice(1) as [string, string?, string?];
  if (second === undefined) {
    const date = makeDate(Number(first));
    return isYearText(first) && Number.isFinite(Number(date)) ? { date, precision: 'y' } : null;
  }
  if (third === undefined) {
    if (isYearText(first) === isYearText(second)) return null;
    return isYearText(first) ? makeMonthDate(first, second) : makeMonthDate(second, first);
  }
  // "1750-03-01" means the same everywhere.
  const order = isYearText(first) && !isYearText(third) ? 'ymd' : getDateOrder(pattern);
  const part = (letter: string) => [first, second, third][order.indexOf(letter)]!;
  const [day, month, year] = [part('d'), part('m'), part('y')];
  if (day.startsWith('-') || month.startsWith('-')) return null;
  const date = makeDate(isYearText(year) ? Number(year) : completeYear(year), Number(month) - 1, Number(day));
  const exists = date.getDate() === Number(day) && date.getMonth() === Number(month) - 1;
  return exists ? { date, precision: 'd' } : null;
}

/** A day as the user's language writes it. */
export function formatDateByLanguage(date: Date): string {
  const parts: Record<string, string> = {
    dd: twoDigits(date.getDate()),
    d: String(date.getDate()),
    mm: twoDigits(date.getMonth() + 1),
    m: String(date.getMonth() + 1),
    yy: showYear(date.getFullYear()),
    y: showYear(date.getFullYear()),
  };
  return getDateFormats().date_format.replace(/dd?|mm?|yy?/g, (part) => parts[part]!);
}

/** "03/1750" in English, "03.1750" in German. */
export function formatMonthYear(date: Date): string {
  const pattern = getDateFormats().date_format;
  const separator = /[^dmy]/.exec(pattern)?.[0] ?? '.';
  const parts = [twoDigits(date.getMonth() + 1), showYear(date.getFullYear())];
  if (!getDateOrder(pattern).replace('d', '').startsWith('m')) parts.reverse();
  return parts.join(separator);
}

/** A date with as much of it as is known. `parseDateInput` reads the text again. */
export function formatDate({ date, precision }: ParsedDate): string {
  if (precision === 'd') return formatDateByLanguage(date);
  if (precision === 'm') return formatMonthYear(date);
  const year = date.getFullYear();
  return year > 99 ? String(year) : showYear(year);
}
