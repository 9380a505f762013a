import { expect, it } from 'vitest';
import { parseTimelineTime } from './timeline';

it('takes short numbers for years, and leaves everything else to the timeline', () => {
  const read = (value: unknown) => parseTimelineTime({ parsetime: (other) => Number(other) / 2 }, value);
  const yearOf = (value: unknown) => {
    const date = new Date(read(value)!);
    return [date.getFullYear(), date.getMonth(), date.getDate(), date.getHours()];
  };
  expect(yearOf('1492')).toEqual([1492, 0, 1, 0]);
  expect(yearOf('-44')).toEqual([-44, 0, 1, 0]);
  expect(yearOf(45)).toEqual([45, 0, 1, 0]);
  expect(['123456', '', null].map(read)).toEqual([61_728, undefined, undefined]);
});
