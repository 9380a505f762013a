/*
 * Checks how stored date texts are shown and that reading and writing them are inverse, including
 * years before our era and texts that are no dates.
 */
import { expect, it, vi } from 'vitest';
import { makeDate } from '../../core';
import { agentDateToTime, formatStoredDate, readStoredDate, writeStoredDate } from './storedDates';

vi.stubGlobal('navigator', { language: 'en' });

it.each([
  ['1750', '1750'],
  ['0050', '0050'],
  ['-0043', '-43'],
  ['1750-03', '03/1750'],
  ['-0043-03', '03/-43'],
  ['0050-02-01', '02/01/0050'],
  ['2024-05-01T00:15', '05/01/2024 12:15 AM'],
  // No stored dates, but somebody's words.
  ['12345', '12345'],
  ['2024-3', '2024-3'],
  ['soon', 'soon'],
])('shows %s as %s', (stored, shown) => {
  expect(formatStoredDate(stored)).toBe(shown);
});

it('reads what it writes, from long before our era on', () => {
  for (const text of ['-12000', '-0043-03', '0000', '0007-12-31', '1750-03', '2024-02-29T23:45']) {
    const stored = readStoredDate(text)!;
    // Without a "T" the split yields undefined, so the time falls back to an empty string and none
    // is written.
    expect(writeStoredDate(stored, text.split('T')[1])).toBe(text);
  }
  expect(agentDateToTime('0-43')).toBe(Number(makeDate(-43)));
  // Six digits fit the pattern, but that year lies beyond the range of Date, so the time is NaN.
  expect(agentDateToTime('-999999')).toBeNull();
  expect(readStoredDate(undefined)).toBeNull();
});
