import { getLanguage, translate } from './translate';

/** Formats as the date picker writes them: "dd" and "mm" with two digits, "M" short month name, "yy" year. */
interface DateFormats {
  date_format: string;
  date_month_day: string;
  date_month_year: string;
  /** "0" Sunday, "1" Monday. */
  first_day: string;
  /** "12" or "24". */
  time_format: string;
}

interface DateOrder {
  /** "d", "m" and "y" in the order in which the locale writes them. */
  order: string;
  separator: string;
  text: string;
}

const sundayFirst = 'us ca mx co pe ve do gt hn ni pa pr sv ph za il jp kr br in'.split(' ');
const mondayFirst = 'gb ie au nz es ar cl uy de at ch fr it pt nl be se no dk fi pl cz ru'.split(' ');
const probe = new Date(2013, 10, 22, 13);

/** How a locale writes dates; null when the browser doesn't know it or writes something unexpected. */
export function detectLocaleDateOrder(locale: string): DateOrder | null {
  let text: string;
  try {
    text = probe.toLocaleDateString(locale);
  } catch {
    return null;
  }
  const letters: Record<string, string> = { '22': 'd', '11': 'm', '2013': 'y', '13': 'y' };
  const order = (text.match(/\d+/g) ?? []).map((run) => letters[run] ?? '?').join('');
  if (order.length < 3 || order.includes('?')) return null;
  return { order, separator: text.replace(/\d+/g, '').trim()[0] ?? '.', text };
}

/** True when the locale writes 13:00 as 1 PM; null when the browser doesn't know it. */
function usesTwelveHourClock(locale: string): boolean | null {
  try {
    return !probe.toLocaleTimeString(locale).includes('13');
  } catch {
    return null;
  }
}

let formats: DateFormats | undefined;

/** The conventions of the user's language, refined by the region of the device. */
export function getDateFormats(): DateFormats {
  formats ??= readDateFormats(navigator.language ?? '');
  return formats;
}

export function readDateFormats(deviceLocale: string): DateFormats {
  const result: DateFormats = {
    date_format: translate('date_format'),
    date_month_day: translate('date_month_day'),
    date_month_year: translate('date_month_year'),
    first_day: translate('first_day'),
    time_format: translate('time_format'),
  };
  const parts = deviceLocale.toLowerCase().split('-');
  const region = parts.length > 1 ? parts.at(-1)! : '';
  if (region.length !== 2) return result;
  if (sundayFirst.includes(region)) result.first_day = '0';
  else if (mondayFirst.includes(region)) result.first_day = '1';

  const language = translate('calendar_lc');
  const regional = detectLocaleDateOrder(`${language}-${region}`);
  const general = detectLocaleDateOrder(language);
  if (regional && general && regional.text !== general.text) {
    const { order, separator } = regional;
    const letters = [...order].map((letter) => letter + letter);
    result.date_format = letters.join(separator);
    const dayFirst = order.indexOf('d') < order.indexOf('m');
    result.date_month_day = dayFirst ? (separator === '.' ? 'd. M' : 'd M') : 'M d';
  }
  const regionalClock = usesTwelveHourClock(`${language}-${region}`);
  const generalClock = usesTwelveHourClock(language);
  if (regionalClock !== null && generalClock !== null && regionalClock !== generalClock) {
    result.time_format = regionalClock ? '12' : '24';
  }
  return result;
}

const writers = new Map<string, Intl.DateTimeFormat>();

/** Writes dates in the user's language. Making such a format takes much longer than writing with it. */
export function dateWriter(options: Intl.DateTimeFormatOptions): Intl.DateTimeFormat {
  const key = `${getLanguage()} ${JSON.stringify(options)}`;
  const writer = writers.get(key) ?? new Intl.DateTimeFormat(getLanguage(), options);
  writers.set(key, writer);
  return writer;
}
