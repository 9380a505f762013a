import { makeDate, type ParsedDate } from '../../core';
import type { DataFieldRow } from './dataFieldRow';

/** Last day of a year, a month or a day. */
function lastDay({ date, precision }: ParsedDate): Date {
  const [year, month] = [date.getFullYear(), date.getMonth()];
  if (precision === 'y') return makeDate(year, 11, 31);
  return precision === 'm' ? makeDate(year, month + 1, 0) : date;
}

/** The calendar of a date that follows another one offers no day before it, and the other way round. */
export function limitDates(rows: readonly DataFieldRow[]): void {
  const dateOf = (row: DataFieldRow | undefined) => row?.input.picker?.getdate() ?? undefined;
  for (const { key, definition, input } of rows) {
    const earlier = rows.find((other) => other.key === definition?.after);
    const later = rows.map((row) => row.definition?.after === key && dateOf(row)).find(Boolean);
    input.picker?.setrange(dateOf(earlier)?.date, later ? lastDay(later) : undefined);
  }
}
