import { afterEach, describe, expect, it, vi } from 'vitest';
import type { ProgressRow } from '../../../protocol';
import { scheduleFsrs } from './fsrs';
import { findDue } from './learnedToday';
import { dayLength } from './localDays';

afterEach(() => void vi.unstubAllEnvs());

/** A card that was answered at a time and comes back after so many days. */
const row = (id: number, lastReview: number, interval: number, cardType = 0): ProgressRow => [
  ...([0, id, cardType, 0, 2, Math.max(1, interval), 5] as const),
  ...([lastReview + interval * dayLength, lastReview, 3, 0, interval] as const),
];
const idsAt = (now: number, ...rows: ProgressRow[]) => [...findDue(rows, now)].map(([, id]) => id);

describe('what is due', () => {
  const evening = new Date(2026, 2, 10, 18, 5).getTime();

  it('has come back since midnight, or at once when it was forgotten', () => {
    const rows = [row(1, evening, 1), row(2, evening, 2), row(3, evening, 0)];
    expect(idsAt(new Date(2026, 2, 10, 23, 59).getTime(), ...rows)).toEqual([3]);
    expect(idsAt(new Date(2026, 2, 11).getTime(), ...rows)).toEqual([3, 1]);
    expect(idsAt(evening - 1000, row(3, evening, 0))).toEqual([]);
  });

  it('is one card of an item a day', () => {
    const [older, other] = [row(1, evening - 9 * dayLength, 3), row(1, evening - 5 * dayLength, 3, 2)];
    expect([...findDue([other, older], evening)]).toEqual([older]);
    expect(idsAt(evening, other, row(1, evening - 1000, 4))).toEqual([]);
    expect(idsAt(evening + dayLength, other, row(1, evening - 1000, 4))).toEqual([1]);
  });

  it('comes the day after, also when the clock was changed', () => {
    vi.stubEnv('TZ', 'Europe/Berlin');
    const afterMidnight = row(1, new Date(2026, 9, 25, 0, 15).getTime(), 1);
    expect(idsAt(new Date(2026, 9, 25, 23, 59).getTime(), afterMidnight)).toEqual([]);
    expect(idsAt(new Date(2026, 9, 26).getTime(), afterMidnight)).toEqual([1]);
    const beforeMidnight = row(1, new Date(2026, 2, 28, 23, 30).getTime(), 1);
    expect(idsAt(new Date(2026, 2, 29).getTime(), beforeMidnight)).toEqual([1]);
  });

  it('goes by the day of the user, where another one has begun in the evening already', () => {
    vi.stubEnv('TZ', 'America/Los_Angeles');
    const learned = new Date(2026, 2, 10, 17, 30).getTime();
    const morning = new Date(2026, 2, 11, 8).getTime();
    expect(new Date(learned).getUTCDate()).toBe(new Date(morning).getUTCDate());
    const waiting = row(1, learned - 5 * dayLength, 3, 2);
    expect(idsAt(morning, row(1, learned, 4), waiting, row(2, learned, 1))).toEqual([1, 2]);
    const memory = { state: 2, stability: 1, difficulty: 5, dueTime: learned + dayLength, interval: 1 };
    const card = { ...memory, lastReview: learned, reps: 1, lapses: 0 };
    expect(scheduleFsrs(card, 3, morning, 0.9).elapsedDays).toBe(1);
    // The other day begins at five in the afternoon.
    const [before, after] = [16, 18].map((hour) => new Date(2026, 2, 10, hour).getTime()) as [number, number];
    expect(scheduleFsrs({ ...card, lastReview: before }, 3, after, 0.9).elapsedDays).toBe(0);
  });
});
