import { getDateFormats } from './dateFormats';
import { twoDigits } from './dates';
import { translate } from './translate';

/** The time of day as the user's language writes it. */
export function formatTime(hours: number, minutes: number): string {
  if (getDateFormats().time_format !== '12') return `${twoDigits(hours)}:${twoDigits(minutes)}`;
  return `${hours % 12 || 12}:${twoDigits(minutes)} ${translate(hours < 12 ? 'time_am' : 'time_pm')}`;
}

/** Reads "9", "9:20", "920", "9.20 pm" and the like as "09:20". Null: no time. */
export function parseTimeInput(text: string): string | null {
  const match = /^(\d{1,2})(?:[:.h ]?(\d\d))?(?: ?([ap])\.? ?m\.?| ?(?:h|uhr))?$/i.exec(text.trim());
  if (!match) return null;
  const [, first, minutes = '00', half] = match;
  const hours = half ? (Number(first) % 12) + (/p/i.test(half) ? 12 : 0) : Number(first);
  const isTime = hours < 24 && Number(minutes) < 60 && (!half || (Number(first) > 0 && Number(first) < 13));
  return isTime ? `${twoDigits(hours)}:${minutes}` : null;
}
