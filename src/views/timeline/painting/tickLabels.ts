import { dateWriter, formatDate, getDateFormats } from '../../../core';
import type { Step } from '../dates/calendarSteps';
import { showTime } from '../dates/moments';

const yearText = (date: Date): string => formatDate({ date, precision: 'y' });
const weekday = (date: Date): string => dateWriter({ weekday: 'short' }).format(date);

/** Writes a date in a form such as "M d": short month names, days without zeros, years. */
const write = (date: Date, form: string): string =>
  form.replace(/d|M|yy/g, (part) => {
    if (part === 'd') return String(date.getDate());
    return part === 'yy' ? yearText(date) : dateWriter({ month: 'short' }).format(date);
  });

export function labelTick(time: number, { unit, count }: Step): string {
  const date = new Date(time);
  const formats = getDateFormats();
  if (unit === 'year') return yearText(date);
  if (unit === 'month') return write(date, formats.date_month_year);
  if (unit !== 'day') return showTime(date).replace(':00 ', ' ');
  const day = write(date, formats.date_month_day);
  return count === 1 ? `${weekday(date)} ${day}` : day;
}

/** A stretch of time in words, as closely as its ticks: "5 – 9 March 2024". */
export function nameRange(from: number, to: number, { unit }: Step): string {
  const [first, last] = [new Date(from), new Date(to)];
  const options: Intl.DateTimeFormatOptions = { year: 'numeric' };
  if (unit !== 'year') options.month = 'long';
  if (unit !== 'year' && unit !== 'month') options.day = 'numeric';
  // "44 BC" is what people know; the scale counts -43.
  if (first.getFullYear() < 1) options.era = 'short';
  return dateWriter(options).formatRange(first, last);
}
