import type { LearnCard } from '../cards/learnCard';
import type { QueuedCard } from '../questions/question';
import { shuffle } from '../random';
import { fsrsRetrievability, isDue } from './fsrs';
import { type LearnedToday, planReviews } from './learnedToday';
import { dayLength } from './localDays';

export interface QueueOptions {
  /** Cards of one unit. */
  unitSize: number;
  /** Due cards come from outside the scope, too. */
  reviewAll: boolean;
  /** Asks cards before they are due, and beyond the limits of the day. */
  forced: boolean;
  /** With `forced`: what is nearly forgotten comes first. */
  atRisk: boolean;
  newPerDay: number;
  reviewsPerDay: number;
  /** Done already today. */
  newToday: number;
  reviewsToday: number;
}

interface Risk {
  card: LearnCard;
  tier: number;
  recall: number;
}

/** How badly a card needs a review; undefined when it doesn't. */
function assessRisk(card: LearnCard, now: number): Risk | undefined {
  const { lastReview, stability, lapses, state } = card;
  const days = Math.max(0, (now - lastReview) / dayLength);
  const recall = lastReview > 0 && stability > 0 ? fsrsRetrievability(days, stability) : 1;
  const isAtRisk = isDue(card, now) || state === 3 || lapses >= 2 || recall < 0.9;
  if (!isAtRisk) return undefined;
  return { card, recall, tier: lapses >= 3 || state === 3 || recall < 0.8 ? 0 : 1 };
}

/** Those first whose question reads like none that is asked already: "Mars — has → ?" may have many answers. */
export function* distinctFirst(cards: Iterable<LearnCard>, asked: ReadonlySet<string>): Generator<LearnCard> {
  const others: LearnCard[] = [];
  for (const card of cards) {
    if (asked.has(card.front.text)) others.push(card);
    else yield card;
  }
  yield* others;
}

interface Unit {
  queue: QueuedCard[];
  newLimitReached: boolean;
  reviewLimitReached: boolean;
}

/**
 * Chooses the cards of a unit, which come in the order of the tree: due ones first, then, when learning is forced, those at risk, then new ones in the order
 * of the tree, and, when forced, whatever is left. They are asked in an order that chance gives.
 */
export function fillQueue(
  cards: readonly LearnCard[],
  isInScope: (card: LearnCard) => boolean,
  learned: LearnedToday,
  options: QueueOptions,
  now: number,
): Unit {
  const { unitSize, reviewAll, forced, atRisk, newPerDay, reviewsPerDay, newToday, reviewsToday } = options;
  const chosen = new Map<string, LearnCard>();
  const isFree = (card: LearnCard) => !chosen.has(card.siblingKey) && !learned.blocks(card);
  const isFull = () => chosen.size >= unitSize;
  const asked = new Set<string>();
  const add = (card: LearnCard) => {
    chosen.set(card.siblingKey, card);
    asked.add(card.front.text);
  };
  const scope = cards.filter(isInScope);

  let reviewLimitReached = false;
  const reviewsLeft = Math.max(0, reviewsPerDay - reviewsToday);
  for (const [card, day] of planReviews(reviewAll ? cards : scope, learned, now)) {
    if (day > 0) continue;
    if (isFull() || chosen.size >= reviewsLeft) {
      reviewLimitReached = chosen.size >= reviewsLeft;
      break;
    }
    add(card);
  }

  if (forced && atRisk) {
    const risks = scope
      .filter((card) => !card.isNew)
      .map((card) => assessRisk(card, now))
      .filter((risk) => risk !== undefined)
      .sort(
        (a, b) =>
          a.tier - b.tier ||
          a.recall - b.recall ||
          b.card.lapses - a.card.lapses ||
          a.card.dueTime - b.card.dueTime,
      );
    for (const { card } of risks) if (!isFull() && isFree(card)) add(card);
  }

  let newLimitReached = false;
  let newLeft = Math.max(0, newPerDay - newToday);
  const fresh = scope.filter((card) => card.isNew && isFree(card));
  for (const card of distinctFirst(fresh, asked)) {
    if (isFull()) break;
    if (!isFree(card)) continue;
    if (newLeft === 0) {
      newLimitReached = true;
      break;
    }
    newLeft--;
    add(card);
  }

  if (forced && !isFull()) {
    // New cards come after what is overdue, and before what is due later.
    const timeOf = (card: LearnCard) => (card.isNew ? now - 1 : card.dueTime);
    const left = scope.filter(isFree).sort((a, b) => timeOf(a) - timeOf(b));
    for (const card of distinctFirst(left, asked)) {
      if (!isFull() && isFree(card)) add(card);
    }
  }

  const queue = shuffle(chosen.values()).map((card) => ({ card, step: card.isNew ? 0 : 1, failures: 0 }));
  return { queue, newLimitReached, reviewLimitReached };
}
