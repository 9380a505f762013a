import { expect, it } from 'vitest';
import type { CardKey } from '../../../protocol';
import { summarizeReviews } from './reviewHistory';

const now = new Date(2026, 3, 10, 9).getTime();
/** Rating and state before, at noon so many days ago; the clock was changed meanwhile. */
const review = (days: number, id: number, rating: number, state: number) => ({
  v: [new Date(2026, 3, 10 - days, days ? 12 : 8).getTime(), rating, state] as [number, number, number],
  k: `0:${id}:0:0` as CardKey,
});
const summarize = (reviews: ReturnType<typeof review>[]) =>
  summarizeReviews({ v: reviews.map(({ v }) => v), k: reviews.map(({ k }) => k) }, now);

it('counts each finished card once', () => {
  const { days, retention, activeDays, streak } = summarize([
    review(29, 1, 3, 2),
    review(2, 1, 1, 2),
    review(2, 1, 3, 3),
    review(1, 2, 3, 0),
    review(1, 2, 3, 2),
    review(1, 3, 4, 2),
    review(1, 4, 3, 2),
  ]);
  expect(days[1]).toEqual({ newCards: 1, reviews: 2, again: 0 });
  expect(days[2]).toEqual({ newCards: 0, reviews: 1, again: 1 });
  expect([retention, activeDays, streak]).toEqual([0.75, 3, 2]);
});

it('counts days in a row from today, or else from yesterday', () => {
  const week = [7, 6, 5, 4, 3, 2, 1].map((day) => review(day, day, 3, 2));
  expect(summarize(week).streak).toBe(7);
  expect(summarize([...week, review(0, 9, 1, 2)]).streak).toBe(8);
  expect(summarize([review(2, 1, 3, 2), review(-3, 1, 3, 2)])).toMatchObject({ streak: 0, activeDays: 1 });
  expect(summarize([])).toMatchObject({ streak: 0, activeDays: 0, retention: undefined });
});
