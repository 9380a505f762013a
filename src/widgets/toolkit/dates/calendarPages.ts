import { dateWriter, formatYear, getDateFormats, makeDate } from '../../../core';

/** What a calendar shows: the days of a month, or ever longer stretches of time. */
export type CalendarView = 'days' | 'months' | 'years' | 'centuries';

interface CalendarCell {
  /** First day of what the cell stands for. */
  date: Date;
  text: string;
  /** The whole of it, for those who hear it. */
  name: string;
  /** Belongs to the month before or after. */
  isOutside?: boolean;
}

export const calendarViews: readonly CalendarView[] = ['days', 'months', 'years', 'centuries'];
export const columns: Record<CalendarView, number> = { days: 7, months: 3, years: 4, centuries: 4 };
/** Years on a page, years that a cell stands for, and the first year of a page: ours ends with the next century. */
const pages = { years: [20, 1, 0], centuries: [2000, 100, 200] } as const;

const write = (date: Date, options: Intl.DateTimeFormatOptions): string =>
  dateWriter({
    ...options,
    // "44 BC" is what people know; the field counts -43.
    ...(date.getFullYear() < 1 && options.year ? { era: 'short' } : {}),
  }).format(date);

/** A year as fields show it. */
export const yearText = (year: number): string => (year < 0 || year > 99 ? String(year) : formatYear(year));
const nameDay = (date: Date) =>
  write(date, { weekday: 'long', day: 'numeric', month: 'long', year: 'numeric' });
export const nameMonth = (date: Date) => write(date, { month: 'long', year: 'numeric' });
export const nameYear = (date: Date) => write(date, { year: 'numeric' });
export const monthText = (date: Date, month: 'long' | 'short' = 'long') => write(date, { month });

const firstDay = () => Number(getDateFormats().first_day) || 0;

/** Short and long names of the weekdays, in the order of the user's week. */
export function weekdays(): { text: string; name: string }[] {
  // 2 January 2000 was a Sunday.
  return Array.from({ length: 7 }, (_, column) => {
    const day = makeDate(2000, 0, 2 + firstDay() + column);
    return { text: write(day, { weekday: 'short' }), name: write(day, { weekday: 'long' }) };
  });
}

function startOfPage(view: 'years' | 'centuries', year: number): number {
  const [length, , first] = pages[view];
  return Math.floor((year - first) / length) * length + first;
}

/** What stands on the page of a view that has a date in it. */
export function cellsOf(view: CalendarView, shown: Date): CalendarCell[] {
  const [year, month] = [shown.getFullYear(), shown.getMonth()];
  if (view === 'days') {
    const before = (makeDate(year, month).getDay() - firstDay() + 7) % 7;
    return Array.from({ length: 42 }, (_, index) => {
      const date = makeDate(year, month, 1 + index - before);
      const isOutside = date.getMonth() !== month;
      return { date, text: String(date.getDate()), name: nameDay(date), isOutside };
    });
  }
  if (view === 'months') {
    return Array.from({ length: 12 }, (_, index) => {
      const date = makeDate(year, index);
      return { date, text: monthText(date, 'short'), name: nameMonth(date) };
    });
  }
  const start = startOfPage(view, year);
  const [, step] = pages[view];
  return Array.from({ length: 20 }, (_, index) => {
    const date = makeDate(start + index * step);
    const name =
      step === 1 ? nameYear(date) : `${nameYear(date)} – ${nameYear(makeDate(date.getFullYear() + 99))}`;
    return { date, text: yearText(date.getFullYear()), name };
  });
}

/** First and last year of a page of years or centuries. */
export function spanOf(view: 'years' | 'centuries', shown: Date): string {
  const start = startOfPage(view, shown.getFullYear());
  return `${yearText(start)} – ${yearText(start + pages[view][0] - 1)}`;
}

/** Moves by months; the 31st becomes the last day of a shorter month. */
function addMonths(date: Date, months: number): Date {
  const first = makeDate(date.getFullYear(), date.getMonth() + months);
  const length = makeDate(first.getFullYear(), first.getMonth() + 1, 0).getDate();
  return makeDate(first.getFullYear(), first.getMonth(), Math.min(date.getDate(), length));
}
const addDays = (date: Date, days: number) =>
  makeDate(date.getFullYear(), date.getMonth(), date.getDate() + days);

/** The date one page earlier or later. */
export function turnPage(view: CalendarView, date: Date, by: number): Date {
  const months = { days: 1, months: 12, years: 240, centuries: 24000 }[view];
  return addMonths(date, by * months);
}

/** Where a key leads from a date; undefined for keys that don't move. */
export function moveByKey(view: CalendarView, date: Date, key: string, withShift: boolean): Date | undefined {
  const step = (by: number) => {
    if (view === 'days') return addDays(date, by);
    return addMonths(date, by * { months: 1, years: 12, centuries: 1200 }[view]);
  };
  const column = (date.getDay() - firstDay() + 7) % 7;
  switch (key) {
    case 'ArrowLeft':
      return step(-1);
    case 'ArrowRight':
      return step(1);
    case 'ArrowUp':
      return step(-columns[view]);
    case 'ArrowDown':
      return step(columns[view]);
    case 'PageUp':
      return turnPage(withShift && view === 'days' ? 'months' : view, date, -1);
    case 'PageDown':
      return turnPage(withShift && view === 'days' ? 'months' : view, date, 1);
    case 'Home':
      return view === 'days' ? addDays(date, -column) : cellsOf(view, date)[0]!.date;
    case 'End':
      return view === 'days' ? addDays(date, 6 - column) : cellsOf(view, date).at(-1)!.date;
    default:
      return undefined;
  }
}
