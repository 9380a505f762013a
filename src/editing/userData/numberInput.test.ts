/*
 * Reads each text with readNumber twice, in English and then in German, so a row shows what the
 * decimal separator changes. The first read needs English active, which the reset after each case
 * restores.
 */
import { afterEach, expect, it } from 'vitest';
import { setLanguage } from '../../core';
import { readNumber } from './numberInput';

afterEach(() => setLanguage('en'));

it.each([
  ['1,000', 1000, 1],
  ['1.5', 1.5, null],
  ['1,5', null, 1.5],
  ['1.000', 1, 1000],
  ['1,234,567.25', 1234567.25, null],
  ['1 000 000', 1000000, 1000000],
  ['−12', -12, -12],
  ['.5', 0.5, null],
  ['3 h', 3, 3],
  ['3 to 4', null, null],
  ['12 30', null, null],
  ['many', null, null],
  ['-', null, null],
  ['', null, null],
])('reads "%s" as %s in English and as %s in German', (text, english, german) => {
  expect(readNumber(text)).toBe(english);
  setLanguage('de');
  expect(readNumber(text)).toBe(german);
});
