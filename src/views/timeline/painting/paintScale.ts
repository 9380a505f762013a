/*
 * Paints the band of dates and the grid in layers: weekends, tick lines with their labels, the
 * lower edge of the band, then the mark for today on top. Weekends and ticks both take their times
 * from stepsIn. Texts are measured in the font the context has at that moment, so it must be set
 * before.
 */
import { translate } from '../../../core';
import { addSteps, chooseTickUnit, type Step, snapTimelineTime } from '../dates/calendarSteps';
import type { TimeRange } from '../timeRange';
import type { TimelineStyle } from './colors';
import { labelTick } from './tickLabels';

/** Height of the band with the dates. */
export const scaleHeight = 22;
const day: Step = { unit: 'day', count: 1 };
const leastDayWidth = 3;
const mostTicks = 1000;

/** The times from the start of the range at which steps begin. */
function* stepsIn(range: TimeRange, step: Step): Generator<number> {
  // Snapping goes back to where the step began, so the first time can lie before the range. A
  // weekend day that is half out of sight is therefore still painted.
  let time = snapTimelineTime(range.from, step);
  for (let count = 0; count < mostTicks && time < range.to; count++) {
    yield time;
    // Where clocks change, a day does not begin at the same hour as the one before.
    time = snapTimelineTime(addSteps(time, step), step);
  }
}

function paintWeekends(
  context: CanvasRenderingContext2D,
  range: TimeRange,
  height: number,
  color: string,
): void {
  if (range.pixelsPerMs * 86_400_000 < leastDayWidth) return;
  // The text lists numbers as getDay counts them, from 0 for Sunday, so "6,0" would shade Saturday
  // and Sunday.
  const weekend = translate('weekend_days').split(',').map(Number);
  context.fillStyle = color;
  for (const time of stepsIn(range, day)) {
    if (!weekend.includes(new Date(time).getDay())) continue;
    const left = Math.round(range.xOf(time));
    // Rounding both edges, not the width, lets neighbouring days meet without a gap.
    context.fillRect(left, scaleHeight, Math.round(range.xOf(addSteps(time, day))) - left, height);
  }
}

const line = (context: CanvasRenderingContext2D, x: number, from: number, to: number): void =>
  context.fillRect(Math.round(x), from, 1, to - from);

/** The dates along the top, with a line down from each, and today. */
export function paintScale(
  context: CanvasRenderingContext2D,
  range: TimeRange,
  height: number,
  style: TimelineStyle,
): void {
  paintWeekends(context, range, height, style.weekend);
  const middle = scaleHeight / 2;
  const now = Date.now();
  const today = now > range.from && now < range.to ? range.xOf(now) : undefined;
  const todayText = translate('today');
  const todayWidth = context.measureText(todayText).width + 10;
  // At 990 of 1000 pixels, a mark 50 wide begins at 948 instead of 965 and stays whole.
  const todayLeft = Math.max(2, Math.min(range.width - todayWidth - 2, (today ?? 0) - todayWidth / 2));
  const step = chooseTickUnit(range.pixelsPerMs);
  for (const time of stepsIn(range, step)) {
    const x = range.xOf(time);
    context.fillStyle = style.grid;
    line(context, x, 0, height);
    const label = labelTick(time, step);
    const isCovered =
      today !== undefined &&
      x < todayLeft + todayWidth &&
      x + 8 + context.measureText(label).width > todayLeft;
    // Only the label gives way to the mark for today; its line is already drawn.
    if (isCovered) continue;
    context.fillStyle = style.soft;
    context.fillText(label, x + 5, middle);
  }
  context.fillStyle = style.grid;
  context.fillRect(0, scaleHeight - 1, range.width, 1);
  if (today === undefined) return;
  context.fillStyle = style.today;
  // The line begins at 18 and the mark ends at 19, so they join.
  line(context, today, scaleHeight - 4, height);
  context.beginPath();
  context.roundRect(todayLeft, 3, todayWidth, scaleHeight - 6, 8);
  context.fill();
  context.fillStyle = style.ground;
  context.fillText(todayText, todayLeft + 5, middle);
}
