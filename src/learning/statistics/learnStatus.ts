import type { CardKey, MapRelationRecord, ProgressRow } from '../../../protocol';
import { type Memory, targetKinds } from '../card';
import { readRow } from '../cards/memory';
import { cardRetrievability } from '../scheduling/fsrs';
import { findDue } from '../scheduling/learnedToday';

/** How well an item is known. */
export const learnStatuses = { none: 0, solid: 1, due: 2, hard: 3 } as const;
export type LearnStatus = (typeof learnStatuses)[keyof typeof learnStatuses];

function statusOf(card: Memory, isDue: boolean, now: number): LearnStatus {
  const memory = cardRetrievability(card, now);
  if (!memory) return learnStatuses.none;
  if (memory.r < 0.8 || memory.lapses >= 3) return learnStatuses.hard;
  return isDue || memory.r < 0.9 ? learnStatuses.due : learnStatuses.solid;
}

/** The status of each item of which something was learned: that of its worst card. A relation counts for both ends. */
export function rateItems(
  rows: ReadonlyMap<CardKey, ProgressRow>,
  relations: readonly MapRelationRecord[],
  now: number,
): Map<number, LearnStatus> {
  const ends = new Map(relations.map(({ r, f, t }) => [r, [f, t]]));
  const due = findDue(rows.values(), now);
  const statuses = new Map<number, LearnStatus>();
  for (const row of rows.values()) {
    const [kind, id] = row;
    const items = kind === targetKinds.relation ? (ends.get(id) ?? []) : [id];
    if (!items.length) continue;
    const status = statusOf(readRow(row), due.has(row), now);
    for (const item of items) if (status > (statuses.get(item) ?? 0)) statuses.set(item, status);
  }
  return statuses;
}
