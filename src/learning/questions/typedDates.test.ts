import { afterAll, expect, test, vi } from 'vitest';
import { type Language, setLanguage } from '../../core';
import { formatDateRange, parsePartialDate } from '../cards/partialDate';
import { isSameDate } from './typedDates';

vi.stubGlobal('navigator', { language: 'en-GB' });
afterAll(() => setLanguage('en'));

const lovelace = '1815-12-10 1852-11-27';
test.each([
  [
    'en',
    lovelace,
    '10/12/1815 - 27/11/1852|10 Dec 1815 to 27 Nov 1852|Dec. 10th, 1815 until November 27, 1852|1815-12-10-1852-11-27',
    '10/12/1815|10/12/1815 - 28/11/1852|1815 - 1852|27 Nov 1852 to 10 Dec 1815|soon',
  ],
  ['en', '1804 1815', '1804 to 1815|from 1804 till 1815|1804-15', '1804|1815 to 1804|1804 to 1816'],
  ['en', '1944-06 1944-08', 'June to August 1944|6/1944 - 8/1944|Jun 1944–Aug 1944', 'June 1944|1944'],
  ['en', '1944-06-06 1944-06-25', '6 to 25 June 1944|June 6–25, 1944', '6 June 1944|6 to 26 June 1944'],
  ['en', '-0100 -0044', '100 BC to 44 BC|100 to 44 BC|-100 - -44', '100 to 44|100 to 43 BC'],
  ['en', '1815', '1815', '1815 BC'],
  ['en', '1815-12-10', '10 Dec 1815|10th of December 1815|1815 Dec 10', '12 Oct 1815|Dec 1815'],
  ['de', lovelace, '10.12.1815 bis 27.11.1852|10. Dez. 1815 – 27. Nov. 1852', '10.12.1815 bis 27.10.1852'],
  ['de', '1953-03 1953-05', 'März bis Mai 1953', 'März bis Juni 1953'],
  ['es', lovelace, '10 dic 1815 a 27 nov 1852|del 10/12/1815 al 27/11/1852', '10 ene 1815 a 27 nov 1852'],
])('in the language %s, %s is %s and not %s', (language, stored, right, wrong) => {
  setLanguage(language as Language);
  const [start, end] = stored.split(' ').map(parsePartialDate);
  const answer = formatDateRange(start!, end);
  const isRight = (typed: string) => isSameDate(typed, answer);
  expect(right.split('|').filter((typed) => !isRight(typed))).toEqual([]);
  expect(wrong.split('|').filter(isRight)).toEqual([]);
});
