/*
 * Checks that typed times are read into a 24-hour form or rejected with null, and that a written
 * time can be read back.
 */
import { expect, it, vi } from 'vitest';
import { formatTime, parseTimeInput } from './times';

vi.stubGlobal('navigator', { language: 'en' });

// "920" splits as 9 and 20 because the minutes need two digits, which also rules out "9:2". With
// AM or PM the hour is taken modulo 12, so 12:15 AM gives 00:15, and "13 pm" fails the range from
// 1 to 12.
it.each([
  ['9', '09:00'],
  ['920', '09:20'],
  ['0920', '09:20'],
  ['9.20', '09:20'],
  ['12:15 AM', '00:15'],
  ['12:15 p. m.', '12:15'],
  ['9pm', '21:00'],
  ['21 Uhr', '21:00'],
  ['13 pm', null],
  ['24:00', null],
  ['9:2', null],
  ['9:60', null],
  ['noon', null],
  ['', null],
])('reads "%s" as %s', (text, time) => {
  expect(parseTimeInput(text)).toBe(time);
});

it('writes a time as it can be read', () => {
  expect([formatTime(0, 15), formatTime(12, 0), formatTime(23, 5)]).toEqual([
    '12:15 AM',
    '12:00 PM',
    '11:05 PM',
  ]);
  expect(parseTimeInput(formatTime(0, 15))).toBe('00:15');
});
