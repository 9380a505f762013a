import type { ProgressRow } from '../../../protocol';
import { type LearnCard, makeLearnCard } from '../cards/learnCard';
import { isDue, timeOfReturn } from './fsrs';
import { dayOffset, midnight } from './localDays';

/** The cards learned today by their item or relation: no other one of the same is asked that day. */
export class LearnedToday {
  readonly #cards = new Map<string, LearnCard>();

  constructor(cards: readonly LearnCard[], now: number) {
    const today = midnight(now);
    for (const card of cards) if (card.lastReview >= today) this.add(card);
  }

  add(card: LearnCard): void {
    this.#cards.set(card.siblingKey, card);
  }

  /** Another card of the same was learned today. */
  blocks(card: LearnCard): boolean {
    const learned = this.#cards.get(card.siblingKey);
    return learned !== undefined && learned !== card;
  }
}

/**
 * In how many days each known card can be asked, 0 for today, the oldest first. Those of one item or relation come on
 * different days: what is due while another one has its turn waits.
 */
export function planReviews(
  cards: readonly LearnCard[],
  learned: LearnedToday,
  now: number,
): Map<LearnCard, number> {
  const plan = new Map<LearnCard, number>();
  const nextFree = new Map<string, number>();
  for (const card of cards.filter(({ isNew }) => !isNew).sort((a, b) => a.dueTime - b.dueTime)) {
    const free = nextFree.get(card.siblingKey) ?? (learned.blocks(card) ? 1 : 0);
    const day = Math.max(free, isDue(card, now) ? 0 : Math.max(1, dayOffset(now, timeOfReturn(card))));
    plan.set(card, day);
    nextFree.set(card.siblingKey, day + 1);
  }
  return plan;
}

/** The stored states of the cards that are due and can be asked now, of those that the user wants to be asked. */
export function findDue(
  rows: Iterable<ProgressRow>,
  now: number,
  isWanted: (row: ProgressRow) => boolean = () => true,
): Set<ProgressRow> {
  const cards = new Map([...rows].map((row) => [makeLearnCard([row[0], row[1], row[2], row[3]], row), row]));
  const known = [...cards.keys()];
  const wanted = known.filter((card) => isWanted(cards.get(card)!));
  const due = new Set<ProgressRow>();
  for (const [card, day] of planReviews(wanted, new LearnedToday(known, now), now))
    if (day === 0) due.add(cards.get(card)!);
  return due;
}
