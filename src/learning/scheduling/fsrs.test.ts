import { describe, expect, it, test } from 'vitest';
import type { Memory, Rating } from '../card';
import { applyRating, cardRetrievability, previewInterval, scheduleFsrs } from './fsrs';
import { dayLength } from './localDays';

const noon = Date.UTC(2026, 2, 10, 12);
const newCard = { state: 0, stability: 0, difficulty: 0, dueTime: -1, lastReview: 0, reps: 0, lapses: 0 };
const card = (fields: Partial<Memory> = {}): Memory => ({ ...newCard, interval: -1, ...fields });
const ratings: Rating[] = [1, 2, 3, 4];

/**
 * State, stability, difficulty, days since the last review and retention; behind the colon stability, difficulty and
 * interval after each rating. Computed apart from this code, with fifty digits.
 */
const reviews = `
0     0   0     0 0.9: 0.40255 7.1949 0   | 1.18385 6.48831 1         | 3.173 5.28243 3           | 15.69105 3.22451 16
2    10   5    10 0.9: 2.1077 6.60704 0   | 15.31391 5.79943 15       | 32.95426 4.99183 33       | 78.62866 4.18423 79
2    10   5     0 0.9: 5.01029 6.60704 0  | 8.39841 5.79943 8         | 14.07771 4.99183 14       | 23.59755 4.18423 24
2   2.5 7.2     9 0.9: 1.27516 8.08623 0  | 5.35215 7.63397 5         | 14.82031 7.18171 15       | 39.33526 6.72946 39
3   0.8 8.9     1 0.9: 0.38115 9.22924 0  | 1.04518 9.05156 1         | 1.85908 8.87389 2         | 3.96643 8.69622 4
2   400 1.2   500 0.7: 12.24251 4.05207 0 | 672.73329 2.63069 2985    | 1578.11355 1.20931 7002   | 3922.3239 1 17404
2 30000   3 20000 0.9: 40.61695 5.26232 0 | 35646.99614 4.13167 35647 | 54393.07186 3.00103 36500 | 102930.40625 1.87039 36500
2  0.02  10    40 0.9: 0.01421 9.96883 0  | 0.07692 9.96883 1         | 0.26588 9.96883 2         | 0.75513 9.96883 3`;
const numbers = (text: string) =>
  text.trim().split(/ +/).map(Number) as [number, number, number, number, number];

describe('a review', () => {
  test.each(reviews.trim().split('\n'))('%s', (line) => {
    const [start, outcome] = line.split(':') as [string, string];
    const [state, stability, difficulty, days, retention] = numbers(start);
    const before = card({ state, stability, difficulty, lastReview: state ? noon - days * dayLength : 0 });
    for (const [index, text] of outcome.split('|').entries()) {
      const [newStability, newDifficulty, interval] = numbers(text);
      const result = scheduleFsrs(before, ratings[index]!, noon, retention);
      expect(result.stability).toBeCloseTo(newStability, 4);
      expect(result.difficulty).toBeCloseTo(newDifficulty, 4);
      expect(result).toMatchObject({
        stateBefore: state,
        elapsedDays: days,
        fsrsState: index === 0 ? 3 : 2,
        scheduledDays: interval,
        nextTimeToLearn: noon + interval * dayLength,
      });
    }
  });
});

it('brings a card back over the months', () => {
  const learned = card();
  let now = noon;
  const rate = (...all: Rating[]) => {
    for (const rating of all) applyRating(learned, rating, now, 0.9);
    now = learned.dueTime;
    return learned.interval;
  };
  const intervals = [rate(3, 3), rate(3), rate(3), rate(1, 3), rate(3), rate(2), rate(4), rate(3)];
  expect(intervals).toEqual([4, 14, 44, 6, 16, 22, 108, 239]);
  expect(learned).toMatchObject({ reps: 10, lapses: 1, state: 2 });
  expect(learned.stability).toBeCloseTo(238.6816, 3);
  // Forgetting it again before it is known counts once.
  rate(1, 1);
  expect(learned).toMatchObject({ lapses: 2, state: 3, interval: 0, dueTime: now });
});

it('shows before a rating the interval that it will give', () => {
  const preview = (fields: Partial<Memory & { oneWay: boolean }>, failures = 0) =>
    ratings.map((rating) =>
      previewInterval({ oneWay: false, ...card(), ...fields }, rating, noon, 0.9, failures),
    );
  expect(preview({})).toEqual([0, 3, 4, 7]);
  expect(preview({ oneWay: true })).toEqual([0, 1, 3, 16]);
  const known = { state: 2, stability: 10, difficulty: 5, lastReview: noon - 10 * dayLength, dueTime: noon };
  expect(preview(known)).toEqual([0, 15, 33, 79]);
  // What was wrong before comes back soon, however well it is known by now.
  expect(preview(known, 1)).toEqual([0, 3, 3, 3]);
});

it('knows how likely a card is remembered now', () => {
  const known = card({ state: 2, stability: 10, dueTime: noon, lastReview: noon - dayLength / 2, lapses: 2 });
  const { r, due, lapses } = cardRetrievability(known, noon)!;
  expect([r.toFixed(5), due, lapses]).toEqual(['0.99419', true, 2]);
  expect(cardRetrievability(known, noon - dayLength)?.r).toBe(1);
  for (const unknown of [{ dueTime: -1 }, { lastReview: 0 }, { stability: 0 }]) {
    expect(cardRetrievability({ ...known, ...unknown }, noon)).toBeUndefined();
  }
});
