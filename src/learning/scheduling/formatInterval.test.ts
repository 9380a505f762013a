import { afterEach, expect, test } from 'vitest';
import { setLanguage } from '../../core';
import { formatInterval } from './formatInterval';

afterEach(() => setLanguage('en'));

test.each([
  ['en', 'soon', '1 day', '29 days', '1 month', '12 months', '1 year', '1.1 years'],
  ['de', 'bald', '1 Tag', '29 Tage', '1 Monat', '12 Monate', '1 Jahr', '1,1 Jahre'],
  ['es', 'pronto', '1 día', '29 días', '1 mes', '12 meses', '1 año', '1,1 años'],
])('intervals in "%s"', (language, ...texts) => {
  setLanguage(language);
  expect([0, 1, 29, 30, 364, 365, 400].map(formatInterval)).toEqual(texts);
});
