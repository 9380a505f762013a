import type { LearnCard } from '../cards/learnCard';
import { cardRetrievability } from '../scheduling/fsrs';
import type { LearnSession } from '../session';

export interface HardCard {
  card: LearnCard;
  /** The probability that it is remembered now. */
  recall: number;
}

/** What was forgotten most often, or is nearly forgotten, the hardest first. */
export function findHardestCards(session: LearnSession, now: number, count = 10): HardCard[] {
  const hard: HardCard[] = [];
  for (const card of session.cards) {
    const memory = cardRetrievability(card, now);
    if (!memory || (card.lapses < 2 && memory.r >= 0.8) || !session.isInScope(card)) continue;
    hard.push({ card, recall: memory.r });
  }
  return hard.sort((a, b) => b.card.lapses - a.card.lapses || a.recall - b.recall).slice(0, count);
}
