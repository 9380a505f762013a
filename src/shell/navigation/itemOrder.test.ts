/*
 * Checks inNaturalOrder with plain strings: how numbers, dates and names rank, and which strings
 * count as dates.
 */
import { expect, it } from 'vitest';
import { inNaturalOrder } from './itemOrder';

it('puts numbers before dates before names', () => {
  const sorted = [
    '9',
    '10',
    '24.12.2023',
    '2024-01-02',
    'Apollo 2',
    'Apollo 11',
    'Chapter 1',
    'zebra',
    'Äpfel',
  ];
  // Reversed first, so that a sort that leaves everything in place cannot pass.
  expect(inNaturalOrder([...sorted].reverse(), (name) => name)).toEqual([
    '9',
    '10',
    '24.12.2023',
    '2024-01-02',
    'Äpfel',
    'Apollo 2',
    'Apollo 11',
    'Chapter 1',
    'zebra',
  ]);
});

it('takes no day for a date that there never was, and reads early years as they are', () => {
  const names = ['31.02.2020', '1.1.0079', '0045-03-15', '1.10.2020', '2020-10-01 09:30'];
  // 31.02.2020 rolls over to 2 March and therefore ranks as a name, at the end. 1.10.2020 means
  // midnight on 1 October, ahead of 09:30 on the same day.
  const expected = ['0045-03-15', '1.1.0079', '1.10.2020', '2020-10-01 09:30', '31.02.2020'];
  expect(inNaturalOrder(names, (name) => name)).toEqual(expected);
});
