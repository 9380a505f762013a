import { describe, expect, it } from 'vitest';
import type { ProgressRow } from '../../../protocol';
import { cardKey } from '../card';
import { dayLength } from '../scheduling/localDays';
import { makeReply } from '../testing/makeReply';
import { rateItems } from './learnStatus';

const now = Date.UTC(2026, 2, 10);

/** A card that was reviewed so many days ago, and is stable for 10 days. */
const row = (kind: number, id: number, daysAgo: number, due: number, lapses = 0): ProgressRow => [
  ...([kind, id, kind, 0, 2, 10, 5] as const),
  ...([now + due * dayLength, now - daysAgo * dayLength, 3, lapses, 10] as const),
];

describe('the knowledge map', () => {
  const { r } = makeReply([{ name: 'Root' }, { name: 'Child' }, { name: 'Other' }]);
  const rate = (...rows: ProgressRow[]) =>
    Object.fromEntries(rateItems(new Map(rows.map((each) => [cardKey(each), each])), r, now));

  it.each([
    ['fresh', row(0, 2, 1, 9), 1],
    ['due', row(0, 2, 5, 0), 2],
    ['weakening though not due', row(0, 2, 15, 3), 2],
    ['forgotten', row(0, 2, 60, 3), 3],
    ['known, but often forgotten before', row(0, 2, 1, 9, 3), 3],
  ])('shows a card that is %s', (_, card, status) => {
    expect(rate(card)).toEqual({ 2: status });
  });

  it('shows each item as its worst card, and relations at both of their ends', () => {
    const relation = row(1, r[0]!.r, 60, 3);
    const elsewhere = row(1, 99, 60, 3);
    expect(rate(row(0, 2, 1, 9), relation, elsewhere)).toEqual({ 1: 3, 2: 3 });
  });
});
