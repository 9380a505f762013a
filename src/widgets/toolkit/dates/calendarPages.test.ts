import { expect, it, vi } from 'vitest';
import { makeDate } from '../../../core';
import { type CalendarView, cellsOf, moveByKey, spanOf } from './calendarPages';

vi.stubGlobal('navigator', { language: 'en' });

const day = (date: Date | undefined) =>
  date && [date.getFullYear(), date.getMonth() + 1, date.getDate()].join('-');

it.each<[CalendarView, string, boolean, string]>([
  ['days', 'ArrowLeft', false, '2024-1-30'],
  ['days', 'ArrowDown', false, '2024-2-7'],
  ['days', 'PageDown', false, '2024-2-29'],
  ['days', 'PageUp', true, '2023-1-31'],
  ['days', 'Home', false, '2024-1-28'],
  ['months', 'ArrowRight', false, '2024-2-29'],
  ['months', 'ArrowUp', false, '2023-10-31'],
  ['months', 'PageUp', false, '2023-1-31'],
  ['years', 'ArrowDown', false, '2028-1-31'],
  ['centuries', 'PageUp', false, '24-1-31'],
])('in %s the key %s leads on', (view, key, withShift, expected) => {
  expect(day(moveByKey(view, makeDate(2024, 0, 31), key, withShift))).toBe(expected);
});

it('reaches far before year 1', () => {
  const cells = cellsOf('days', makeDate(-43, 2));
  expect(cells).toHaveLength(42);
  expect(cells.find(({ isOutside }) => !isOutside)?.name).toMatch(/March 1, 44 B/);
  expect([spanOf('years', makeDate(-43)), spanOf('years', makeDate(5))]).toEqual([
    '-60 – -41',
    '0000 – 0019',
  ]);
  expect(cellsOf('centuries', makeDate(-43))[0]?.text).toBe('-1800');
});
