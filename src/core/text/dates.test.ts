/*
 * Checks that typed text parses to the expected date and precision, and that formatted dates parse
 * back to the same values. `describe` flattens each result to text with a one-based month, so
 * cases compare as plain strings.
 */
import { afterEach, expect, it, vi } from 'vitest';
import { formatDate, formatYear, makeDate, type ParsedDate, parseDateInput } from './dates';
import { setLanguage } from './translate';

// `getDateFormats` keeps its first result, so the locale must be in place before a test first
// calls it.
vi.stubGlobal('navigator', { language: 'en' });

afterEach(() => setLanguage('en'));

const describe = (parsed: ParsedDate | null) => {
  if (!parsed) return null;
  const { date, precision } = parsed;
  return [precision, date.getFullYear(), date.getMonth() + 1, date.getDate()].join(' ');
};

// Two-digit years depend on today: 85 is first read as 2085, more than ten years ahead, and so
// becomes 1985.
it.each([
  ['mm/dd/yy', '1750', 'y 1750 1 1'],
  ['mm/dd/yy', '-43', 'y -43 1 1'],
  ['mm/dd/yy', '0050', 'y 50 1 1'],
  ['mm/dd/yy', '43', null],
  ['mm/dd/yy', '999999', null],
  ['mm/dd/yy', '3/1750', 'm 1750 3 1'],
  ['mm/dd/yy', '1750 / 3', 'm 1750 3 1'],
  ['mm/dd/yy', '13/1750', null],
  ['mm/dd/yy', '1750/1751', null],
  ['mm/dd/yy', '3/-43', 'm -43 3 1'],
  ['mm/dd/yy', '2/3/1750', 'd 1750 2 3'],
  ['dd.mm.yy', '2.3.1750', 'd 1750 3 2'],
  ['dd.mm.yy', '29.02.2023', null],
  ['dd.mm.yy', '29.02.2024', 'd 2024 2 29'],
  ['dd.mm.yy', '1.2.0050', 'd 50 2 1'],
  ['dd.mm.yy', '1.2.-43', 'd -43 2 1'],
  ['dd.mm.yy', '1.-2.1750', null],
  ['dd.mm.yy', '1750-03-02', 'd 1750 3 2'],
  ['dd.mm.yy', '1.2.20', 'd 2020 2 1'],
  ['dd.mm.yy', '1.2.85', 'd 1985 2 1'],
  ['dd.mm.yy', 'soon', null],
  ['dd.mm.yy', '', null],
])('with the pattern %s "%s" means %s', (pattern, value, expected) => {
  expect(describe(parseDateInput({ value }, pattern))).toBe(expected);
});

it('shows every date so that it can be read again', () => {
  for (const year of [-12_000, -43, 0, 7, 50, 99, 100, 850, 1750, 12_345]) {
    for (const precision of ['y', 'm', 'd'] as const) {
      // Month 2 is March. A month parses to its first day, so day 14 would not survive the round
      // trip.
      const date = precision === 'y' ? makeDate(year) : makeDate(year, 2, precision === 'm' ? 1 : 14);
      // Year 50 must come out as "0050": a bare "50" is no year to the parser.
      const value = formatDate({ date, precision });
      expect(describe(parseDateInput({ value })), value).toBe(describe({ date, precision }));
    }
  }
  expect([formatYear(-43), formatYear(7), formatYear(12_345)]).toEqual(['-0043', '0007', '12345']);
});
