import { addSteps, lengthOf, type Step, snapTimelineTime } from './calendarSteps';
import type { DatedEntry } from './entries';
import { finerOf, type Moment, type Precision } from './moments';

/** What a drag or a drop makes of an item's dates. What is left out stays as it is stored. */
export interface TimelineDropResult {
  start?: Moment;
  /** Null: the item has no end any more. */
  end?: Moment | null;
  startField?: string | undefined;
  endField?: string | undefined;
}

/** What of an entry is dragged. */
export type DragMode = 'start' | 'end' | 'move';

/** The coarsest precision that still tells how far a date was moved: 24 months are years. */
function precisionOfWay({ unit, count }: Step, steps: number): Precision {
  const way = count * steps;
  if (unit === 'year') return 'y';
  if (unit === 'month') return way % 12 ? 'm' : 'y';
  if (unit === 'day') return 'd';
  return way % (unit === 'hour' ? 24 : 24 * 60) ? 't' : 'd';
}

/** A date keeps its precision, unless it is moved by less. */
const moved = ({ time, precision }: Moment, step: Step, steps: number): Moment => ({
  time: addSteps(time, step, steps),
  precision: finerOf(precision, precisionOfWay(step, steps)),
});

/** The dates of an entry of which a part was dragged. */
export function computeDragResult(
  { start, end, startField, endField }: DatedEntry,
  mode: DragMode,
  step: Step,
  steps: number,
): TimelineDropResult {
  const result: TimelineDropResult = { startField, endField };
  if (mode !== 'end') result.start = moved(start, step, steps);
  if (mode === 'end' || (mode === 'move' && end)) result.end = moved(end ?? start, step, steps);
  const first = result.start ?? start;
  const last = result.end ?? end;
  // Who moves the whole entry keeps an end such as "1850", which stands before a day of that year.
  if (mode !== 'move' && last && last.time <= first.time) result.end = null;
  return result;
}

/** Whole steps between two times that are steps themselves. */
function countSnapSteps(from: number, to: number, step: Step): number {
  const distance = (steps: number) => Math.abs(addSteps(from, step, steps) - to);
  let steps = Math.round((to - from) / lengthOf(step));
  for (let tries = 0; tries < 40; tries++) {
    const better = [steps - 1, steps + 1].find((other) => distance(other) < distance(steps));
    if (better === undefined) break;
    steps = better;
  }
  return steps;
}

/** Where an item stands on the line before it is dropped on it. */
export type DropSource = Partial<Pick<DatedEntry, 'start' | 'end' | 'startField' | 'endField' | 'name'>>;

/** The dates that an item gets when it is dropped at a time. With dates of its own it keeps its length. */
export function computeTimelineDrop(source: DropSource, time: number, step: Step): TimelineDropResult {
  const { start, end, startField, endField } = source;
  const snapped = snapTimelineTime(time, step);
  if (!start) {
    const precision = lengthOf(step) < lengthOf({ unit: 'day', count: 1 }) ? 't' : 'd';
    return { start: { time: snapped, precision }, startField, endField };
  }
  const steps = countSnapSteps(snapTimelineTime(start.time, step), snapped, step);
  return {
    start: moved(start, step, steps),
    ...(end && { end: moved(end, step, steps) }),
    startField,
    endField,
  };
}
