import type { ItemProperties, ProgressRow } from '../../../protocol';
import { cardStates, type Memory } from '../card';
import { fsrsInitialDifficulty } from '../scheduling/fsrs';
import { dayLength } from '../scheduling/localDays';

/** Learning keys in the properties of an item, where the host keeps no rows; `ProgressRow` says what they hold. */
interface LearnProperties {
  fst?: unknown;
  fs?: unknown;
  fd?: unknown;
  nttl?: unknown;
  flr?: unknown;
  frp?: unknown;
  flp?: unknown;
  cli?: unknown;
}

const numberOr = (value: unknown, fallback: number, min = -Infinity): number =>
  typeof value === 'number' && value >= min ? value : fallback;

/** A card of which only the due time and the interval are known counts as reviewed one interval before. */
export function readProperties(properties: (ItemProperties & LearnProperties) | null): Memory {
  const { nttl, cli, fst, fs, fd, flr, frp, flp } = properties ?? {};
  const dueTime = nttl === '' ? -1 : numberOr(Number(nttl ?? -1), -1);
  const interval = cli === '' ? -1 : numberOr(Number(cli ?? -1), -1);
  const isNew = dueTime < 0;
  const reviewed = !isNew && interval > 0 ? dueTime - interval * dayLength : 0;
  return {
    state: numberOr(fst, isNew ? cardStates.new : cardStates.review),
    stability: numberOr(fs, isNew ? 0 : Math.max(0.5, interval), Number.MIN_VALUE),
    difficulty: numberOr(fd, isNew ? 0 : fsrsInitialDifficulty(3), 1),
    dueTime,
    lastReview: numberOr(flr, reviewed, Number.MIN_VALUE),
    reps: numberOr(frp, 0),
    lapses: numberOr(flp, 0),
    interval,
  };
}

export type Key = readonly [kind: number, id: number, cardType: number, direction: number];

export const toRow = (
  key: Key,
  { state, stability, difficulty, dueTime, lastReview, reps, lapses, interval }: Readonly<Memory>,
): ProgressRow => [...key, state, stability, difficulty, dueTime, lastReview, reps, lapses, interval];

export const readRow = ([, , , , fst, fs, fd, nttl, flr, frp, flp, cli]: ProgressRow): Memory =>
  readProperties({ fst, fs, fd, nttl, flr, frp, flp, cli });

export const writeProperties = (memory: Readonly<Memory>): Required<LearnProperties> => ({
  nttl: memory.dueTime,
  cli: memory.interval,
  fst: memory.state,
  fs: memory.stability,
  fd: memory.difficulty,
  flr: memory.lastReview,
  frp: memory.reps,
  flp: memory.lapses,
});
