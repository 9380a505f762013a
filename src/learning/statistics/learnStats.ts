import type { LearnCard } from '../cards/learnCard';
import type { QueuedCard } from '../questions/question';
import { type LearnedToday, planReviews } from '../scheduling/learnedToday';

export interface LearnStats {
  /** Share of the unit's answers that are done, in whole percent. */
  progressPercent: number;
  /** Share of the cards in the scope that are known, in whole percent. */
  learnedPercent: number;
  /** New cards in the scope that can be asked today. */
  newCount: number;
  /** New cards in the scope that wait for another day, because one of their item or relation comes before them. */
  newLater: number;
  /** Known cards in the scope that are due and can be asked now. */
  dueNow: number;
  /** Coming back within seven days, but not today. */
  dueWeek: number;
  /** 1: there is something to learn today. Without any card it is `never`. */
  daysToNext: number;
  /** Due cards outside the scope that would come, too. */
  dueOutside: number;
  /** Cards due on each of the next 14 days, tomorrow first. */
  forecast: number[];
}

/** Days to the next card where there is none. */
export const never = 99_999_999_999;

export const emptyStats = (): LearnStats => ({
  progressPercent: 0,
  learnedPercent: 0,
  newCount: 0,
  newLater: 0,
  dueNow: 0,
  dueWeek: 0,
  daysToNext: never,
  dueOutside: 0,
  forecast: Array<number>(14).fill(0),
});

export function countStats(
  cards: readonly LearnCard[],
  isOutside: (card: LearnCard) => boolean,
  reviewAll: boolean,
  queue: readonly QueuedCard[],
  learned: LearnedToday,
  now: number,
): LearnStats {
  const stats = emptyStats();
  const plan = planReviews(cards, learned, now);
  const asked = new Set<string>();
  for (const [card, day] of plan) if (day === 0) asked.add(card.siblingKey);
  let total = 0;
  let known = 0;
  for (const card of cards) {
    const day = plan.get(card);
    if (isOutside(card)) {
      if (reviewAll && day === 0) stats.dueOutside++;
      continue;
    }
    total++;
    if (day === undefined) {
      const waits = learned.blocks(card) || asked.has(card.siblingKey);
      asked.add(card.siblingKey);
      if (waits) stats.newLater++;
      else stats.newCount++;
      stats.daysToNext = Math.min(stats.daysToNext, waits ? 2 : 1);
      continue;
    }
    if (card.state !== 3) known++;
    stats.daysToNext = Math.min(stats.daysToNext, 1 + day);
    if (day === 0) stats.dueNow++;
    else if (day <= 7) stats.dueWeek++;
    if (day >= 1 && day <= stats.forecast.length) stats.forecast[day - 1]!++;
  }
  const percent = total ? Math.round((100 * known) / total) : 0;
  stats.learnedPercent = percent === 100 && known < total ? 99 : percent;
  stats.progressPercent = measureProgress(queue, learned);
  return stats;
}

/** Each card needs as many answers as it has steps; known ones begin behind the first. */
export function measureProgress(queue: readonly QueuedCard[], learned: LearnedToday): number {
  let all = 0;
  let left = 0;
  for (const { card, step } of queue) {
    if (step < 3 && learned.blocks(card)) continue;
    const steps = card.oneWay ? 2 : 3;
    const remaining = step >= 3 ? 0 : Math.max(0, steps - step);
    all += Math.max(remaining, card.isNew ? steps : steps - 1);
    left += remaining;
  }
  return all ? Math.trunc(((all - left) * 100) / all) : 0;
}
