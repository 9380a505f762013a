import {
  type DatePrecision,
  formatDate,
  formatTime,
  formatYear,
  makeDate,
  type ParsedDate,
  twoDigits,
} from '../../core';

const storedDate = /^(-\d{1,6}|0{1,3}-\d{1,3}|\d{4})(?:-(\d\d)(?:-(\d\d)(?:T(\d\d):(\d\d)(?::(\d\d))?)?)?)?$/;

/**
 * The moment, in local time, that the text of a stored date stands for: "1750", "1750-03", "1750-03-14" or
 * "1750-03-14T10:07", and "-0043" for 44 BC. Null: no date.
 */
export function agentDateToTime(text: unknown): number | null {
  const match = storedDate.exec(String(text ?? ''));
  if (!match) return null;
  const [year, month = 1, day = 1, hours = 0, minutes = 0, seconds = 0] = match
    .slice(1)
    .map((part: string | undefined) => part && Number(part.replace(/^0+-/, '-'))) as [number, ...number[]];
  const time = makeDate(year, month - 1, day).setHours(hours, minutes, seconds);
  return Number.isFinite(time) ? time : null;
}

/** How much of a stored date is known. */
function getDatePrecision(text: string): DatePrecision {
  const match = /^(?:0*-\d{1,6}|\d{4,6})(-\d\d)?$/.exec(text);
  return !match ? 'd' : match[1] ? 'm' : 'y';
}

/** The stored date; null for a text that is none. Its time of day is in the date. */
export function readStoredDate(text: unknown): ParsedDate | null {
  const time = agentDateToTime(text);
  return time === null ? null : { date: new Date(time), precision: getDatePrecision(String(text)) };
}

/** The text under which a date is stored; `time` as "10:07". */
export function writeStoredDate({ date, precision }: ParsedDate, time = ''): string {
  const year = formatYear(date.getFullYear());
  if (precision === 'y') return year;
  const month = `${year}-${twoDigits(date.getMonth() + 1)}`;
  if (precision === 'm') return month;
  return `${month}-${twoDigits(date.getDate())}${time && `T${time}`}`;
}

/** A stored date for people to read. A text that is no date stays as it is. */
export function formatStoredDate(text: unknown): string {
  const stored = readStoredDate(text);
  if (!stored) return String(text ?? '');
  const { date } = stored;
  const time = String(text).includes('T') ? ` ${formatTime(date.getHours(), date.getMinutes())}` : '';
  return formatDate(stored) + time;
}
