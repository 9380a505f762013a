import type { StoredReviews } from '../../knowledge';
import { dayOffset } from '../scheduling/localDays';

export interface LearnedDay {
  newCards: number;
  reviews: number;
  /** Reviews of cards that were forgotten. */
  again: number;
}

export interface ReviewHistory {
  /** Today first. */
  days: LearnedDay[];
  /** Share of the reviews of 30 days that were known, 0 to 1; undefined without any. */
  retention: number | undefined;
  /** Days in a row on which something was learned, up to today or yesterday. */
  streak: number;
  /** Days of the last 30 on which something was learned. */
  activeDays: number;
}

const shortTerm = 30;

/** What was learned on each of the last days. */
export function summarizeReviews({ v, k }: StoredReviews, now: number, count = 90): ReviewHistory {
  const days = Array.from({ length: count }, (): LearnedDay => ({ newCards: 0, reviews: 0, again: 0 }));
  let last = '';
  for (const [index, [time, rating, stateBefore]] of v.entries()) {
    // A card that is finished with several answers was known or forgotten once, which the first of them tells.
    const finished = `${time} ${k?.[index] ?? ''}`;
    const isFurther = finished === last;
    last = finished;
    const day = days[dayOffset(time, now)];
    if (isFurther || !day) continue;
    if (stateBefore === 0) day.newCards++;
    else day.reviews++;
    if (stateBefore !== 0 && rating <= 1) day.again++;
  }
  const isActive = ({ newCards, reviews }: LearnedDay) => newCards + reviews > 0;
  const recent = days.slice(0, shortTerm);
  const reviews = recent.reduce((sum, day) => sum + day.reviews, 0);
  const again = recent.reduce((sum, day) => sum + day.again, 0);
  const past = days.slice(isActive(days[0]!) ? 0 : 1);
  const firstIdle = past.findIndex((day) => !isActive(day));
  return {
    days,
    retention: reviews ? (reviews - again) / reviews : undefined,
    streak: firstIdle < 0 ? past.length : firstIdle,
    activeDays: recent.filter(isActive).length,
  };
}
