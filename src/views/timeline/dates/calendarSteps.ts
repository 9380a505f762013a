import { getDateFormats, makeDate } from '../../../core';

type Unit = 'year' | 'month' | 'day' | 'hour' | 'minute';

/** A distance on the calendar: 3 months are as long as the calendar has them just there. */
export interface Step {
  unit: Unit;
  count: number;
}

/** Milliseconds, to compare distances. */
const lengths: Record<Unit, number> = {
  year: 31_557_600_000,
  month: 2_630_016_000,
  day: 86_400_000,
  hour: 3_600_000,
  minute: 60_000,
};
export const lengthOf = ({ unit, count }: Step): number => lengths[unit] * count;

const ladder = (counts: Partial<Record<Unit, number[]>>): Step[] =>
  Object.entries(counts).flatMap(([unit, list]) => list.map((count) => ({ unit: unit as Unit, count })));

const ticks = ladder({
  minute: [5, 15, 30],
  hour: [1, 3, 6, 12],
  day: [1, 2, 7, 14],
  month: [1, 3, 6],
  year: [1, 2, 5, 10, 20, 50, 100, 200, 500],
});
const leastTickWidth = 72;

/** Steps in which dates move, by the unit of the ticks on the screen. */
const timeSteps = ladder({ minute: [1, 5, 15, 30], hour: [1, 3, 6] });
const moves: Record<Unit, Step[]> = {
  minute: timeSteps,
  hour: timeSteps,
  day: ladder({ day: [1] }),
  month: ladder({ month: [1] }),
  year: ladder({ year: [1, 10, 100] }),
};
const leastMoveWidth = 2;

const firstWiderThan = (steps: Step[], least: number, pixelsPerMs: number): Step =>
  steps.find((step) => lengthOf(step) * pixelsPerMs >= least) ?? steps.at(-1)!;

/** The distance of the ticks at a scale. */
export const chooseTickUnit = (pixelsPerMs: number): Step =>
  firstWiderThan(ticks, leastTickWidth, pixelsPerMs);

/** The step in which dates move at a scale. */
export const chooseSnapUnit = (pixelsPerMs: number): Step =>
  firstWiderThan(moves[chooseTickUnit(pixelsPerMs).unit], leastMoveWidth, pixelsPerMs);

/** Moves a time on the calendar. The 31st of a month runs over into the month after a shorter one. */
export function addSteps(time: number, { unit, count }: Step, steps = 1): number {
  const date = new Date(time);
  const by = count * steps;
  if (unit === 'year') date.setFullYear(date.getFullYear() + by);
  else if (unit === 'month') date.setMonth(date.getMonth() + by);
  else if (unit === 'day') date.setDate(date.getDate() + by);
  else if (unit === 'hour') date.setHours(date.getHours() + by);
  else date.setMinutes(date.getMinutes() + by);
  return Number(date);
}

/** The last time at or before the given one at which such a step begins, wherever one looks from. */
export function snapTimelineTime(time: number, { unit, count }: Step): number {
  const date = new Date(time);
  const down = (number: number) => Math.floor(number / count) * count;
  const [year, month, day] = [date.getFullYear(), date.getMonth(), date.getDate()];
  if (unit === 'year') return Number(makeDate(down(year)));
  if (unit === 'month') return Number(makeDate(year, down(month)));
  if (unit === 'day') return Number(makeDate(year, month, day - daysIntoStep(year, month, day, count)));
  if (unit === 'hour') date.setHours(down(date.getHours()), 0, 0, 0);
  else date.setMinutes(down(date.getMinutes()), 0, 0);
  return Number(date);
}

/** Several days are counted from the same one wherever one looks; weeks begin with the user's first weekday. */
function daysIntoStep(year: number, month: number, day: number, count: number): number {
  const days = new Date(0).setUTCFullYear(year, month, day) / lengths.day;
  // Day 0 was a Thursday.
  const sinceWeekday = days + 4 - (Number(getDateFormats().first_day) || 0);
  return ((sinceWeekday % count) + count) % count;
}
