import { cardStates, type Memory, type Rating } from '../card';
import { dayLength, dayOffset, midnight } from './localDays';

/**
 * The memory model FSRS-5 with its published parameters: how stable a memory is after a review, and when the card comes
 * back. Nothing is left to chance: the same card, rating and time always give the same interval.
 */
const w = [
  0.40255, 1.18385, 3.173, 15.69105, 7.1949, 0.5345, 1.4604, 0.0046, 1.54575, 0.1192, 1.01925, 1.9395, 0.11,
  0.29605, 2.2698, 0.2315, 2.9898, 0.51655, 0.6621,
] as const;
const decay = -0.5;
/** Makes the retrievability 0.9 after as many days as the memory is stable. */
const factor = 19 / 81;
const longestInterval = 36_500;

const clamp = (value: number, min: number, max: number): number => Math.min(max, Math.max(min, value));

/**
 * When a known card comes back. After whole days it does so at midnight, not at the hour of the last answer; a day with a
 * changed clock is one day, too.
 */
export const timeOfReturn = ({ dueTime, interval }: Readonly<Memory>): number =>
  interval >= 1 ? midnight(dueTime - interval * dayLength, -interval) : dueTime;

export const isDue = (card: Readonly<Memory>, now: number): boolean =>
  card.dueTime >= 0 && timeOfReturn(card) <= now;

/** The probability that something is remembered after some days. */
export const fsrsRetrievability = (days: number, stability: number): number =>
  (1 + (factor * days) / stability) ** decay;

/** Days until the retrievability has gone down to the wanted one. */
const fsrsNextInterval = (stability: number, retention: number): number =>
  clamp(Math.round((stability / factor) * (retention ** (1 / decay) - 1)), 1, longestInterval);

export const fsrsInitialDifficulty = (rating: Rating): number =>
  clamp(w[4] - Math.exp(w[5] * (rating - 1)) + 1, 1, 10);

const initialStability = (rating: Rating): number => Math.max(0.1, w[(rating - 1) as 0 | 1 | 2 | 3]);

function fsrsRecallStability(
  difficulty: number,
  stability: number,
  retrievability: number,
  rating: Rating,
): number {
  const growth =
    Math.exp(w[8]) *
    (11 - difficulty) *
    stability ** -w[9] *
    (Math.exp((1 - retrievability) * w[10]) - 1) *
    (rating === 2 ? w[15] : 1) *
    (rating === 4 ? w[16] : 1);
  return stability * (1 + growth);
}

function lapseStability(difficulty: number, stability: number, retrievability: number): number {
  const next =
    w[11] * difficulty ** -w[12] * ((stability + 1) ** w[13] - 1) * Math.exp((1 - retrievability) * w[14]);
  return Math.max(0.01, Math.min(next, stability / Math.exp(w[17] * w[18])));
}

const sameDayStability = (stability: number, rating: Rating): number =>
  stability * Math.exp(w[17] * (rating - 3 + w[18]));

function nextDifficulty(difficulty: number, rating: Rating): number {
  const moved = difficulty + (-w[6] * (rating - 3) * (10 - difficulty)) / 9;
  return clamp(w[7] * fsrsInitialDifficulty(4) + (1 - w[7]) * moved, 1, 10);
}

interface FsrsResult {
  stateBefore: number;
  /** Days since the last review, by the calendar of the user. */
  elapsedDays: number;
  stability: number;
  difficulty: number;
  fsrsState: number;
  /** 0 after a wrong answer. */
  scheduledDays: number;
  nextTimeToLearn: number;
}

/** Where the memory of a card is well known, better ratings give intervals that are at least a day longer. */
function orderedInterval(card: Readonly<Memory>, elapsed: number, rating: Rating, retention: number): number {
  const recall = fsrsRetrievability(elapsed, card.stability);
  const intervalOf = (each: Rating) =>
    fsrsNextInterval(fsrsRecallStability(card.difficulty, card.stability, recall, each), retention);
  const hard = Math.min(intervalOf(2), intervalOf(3));
  const good = Math.max(intervalOf(3), hard + 1);
  const easy = Math.max(intervalOf(4), good + 1);
  return Math.min(longestInterval, rating === 2 ? hard : rating === 3 ? good : easy);
}

/** What a rating makes of a card; the card stays as it is. */
export function scheduleFsrs(
  card: Readonly<Memory>,
  rating: Rating,
  now: number,
  retention: number,
): FsrsResult {
  const { state, stability: before, difficulty: hardness, lastReview } = card;
  const elapsed = lastReview > 0 ? Math.max(0, dayOffset(lastReview, now)) : 0;
  const isFirst = state === cardStates.new || before <= 0;

  let stability: number;
  if (isFirst) stability = initialStability(rating);
  else if (elapsed < 1) stability = sameDayStability(before, rating);
  else {
    const recall = fsrsRetrievability(elapsed, before);
    stability =
      rating === 1
        ? lapseStability(hardness, before, recall)
        : fsrsRecallStability(hardness, before, recall, rating);
  }

  let interval = 0;
  if (rating > 1) {
    const isOrdered = state === cardStates.review && before > 0 && elapsed >= 1;
    interval = isOrdered
      ? orderedInterval(card, elapsed, rating, retention)
      : fsrsNextInterval(stability, retention);
  }
  return {
    stateBefore: state,
    elapsedDays: elapsed,
    stability,
    difficulty: isFirst ? fsrsInitialDifficulty(rating) : nextDifficulty(hardness, rating),
    fsrsState: rating === 1 ? cardStates.relearning : cardStates.review,
    scheduledDays: interval,
    nextTimeToLearn: now + interval * dayLength,
  };
}

/** What a review leaves in the log, behind the key of its card. */
export type ReviewResult = [
  rating: number,
  stateBefore: number,
  due: number,
  stability: number,
  difficulty: number,
  elapsedDays: number,
  scheduledDays: number,
];

/** Rates a card: it takes over what the model says. */
export function applyRating(card: Memory, rating: Rating, now: number, retention: number): ReviewResult {
  const result = scheduleFsrs(card, rating, now, retention);
  if (rating === 1 && result.stateBefore === cardStates.review) card.lapses++;
  card.reps++;
  card.lastReview = now;
  card.stability = result.stability;
  card.difficulty = result.difficulty;
  card.state = result.fsrsState;
  card.interval = result.scheduledDays;
  card.dueTime = result.nextTimeToLearn;
  return [
    rating,
    result.stateBefore,
    card.dueTime,
    card.stability,
    card.difficulty,
    result.elapsedDays,
    result.scheduledDays,
  ];
}

/**
 * The ratings that a card gets at the moment when a session is done with it. What was wrong at first counts as
 * forgotten and then known, whatever came later; a new card that was learned both ways counts as seen before.
 */
export function ratingsOfFinished(
  card: Readonly<Memory & { oneWay: boolean }>,
  rating: Rating,
  failures: number,
): Rating[] {
  if (failures > 0) return [1, 3];
  return card.state === cardStates.new && !card.oneWay ? [3, rating] : [rating];
}

/** The interval in days that the card gets when it is finished with this rating. */
export function previewInterval(
  card: Readonly<Memory & { oneWay: boolean }>,
  rating: Rating,
  now: number,
  retention: number,
  failures = 0,
): number {
  if (rating <= 1) return 0;
  const { state, stability, difficulty, dueTime, lastReview, reps, lapses, interval } = card;
  const copy: Memory = { state, stability, difficulty, dueTime, lastReview, reps, lapses, interval };
  for (const each of ratingsOfFinished(card, rating, failures)) applyRating(copy, each, now, retention);
  return copy.interval;
}

interface Retrievability {
  /** The probability that it is remembered now. */
  r: number;
  due: boolean;
  lapses: number;
}

/** Undefined for a card that was never reviewed. */
export function cardRetrievability(card: Readonly<Memory>, now: number): Retrievability | undefined {
  if (card.dueTime < 0 || card.stability <= 0 || card.lastReview <= 0) return undefined;
  const days = Math.max(0, (now - card.lastReview) / dayLength);
  return { r: fsrsRetrievability(days, card.stability), due: isDue(card, now), lapses: card.lapses };
}
