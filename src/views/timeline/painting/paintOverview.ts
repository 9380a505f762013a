/*
 * Paints the strip below in three layers: the tinted window of the range, the month bars over it,
 * and the outline of the window last, so that tall bars don't hide it. Window and bars are placed
 * by their share of the extent.
 */
import type { TimeRange } from '../timeRange';
import type { TimelineStyle } from './colors';

export const overviewHeight = 28;
const tallest = 20;
const month = 2_630_016_000;

/** How many items have a date in a month. */
export interface MonthCount {
  time: number;
  count: number;
}

/** All dates as one bar for each month, with a window where the range is. */
export function paintOverview(
  context: CanvasRenderingContext2D,
  months: readonly MonthCount[],
  extent: { from: number; to: number },
  range: TimeRange,
  style: TimelineStyle,
): void {
  const { width } = range;
  const share = (time: number) => (time - extent.from) / Math.max(1, extent.to - extent.from);
  const left = Math.max(-4, share(range.from) * width);
  const size = Math.max(2, Math.min(width + 4, share(range.to) * width) - left);
  context.fillStyle = style.selected;
  context.globalAlpha = 0.14;
  context.beginPath();
  context.roundRect(left, 1, size, overviewHeight - 2, 4);
  context.fill();
  // Without this the bars would be as faint as the window.
  context.globalAlpha = 1;
  const barWidth = Math.max(2, share(extent.from + month) * width - 1);
  // Beginning at 1 avoids a division by zero when no month has a count.
  const most = months.reduce((high, { count }) => Math.max(high, count), 1);
  context.fillStyle = style.bar;
  for (const { time, count } of months) {
    const height = (tallest * count) / most + 2;
    // Taking the bar's width off first keeps the last bar inside: with 1000 and 9 pixels, a share
    // of 1 begins at 991.
    context.fillRect(share(time) * (width - barWidth), overviewHeight - 2 - height, barWidth, height);
  }
  context.strokeStyle = style.selected;
  context.lineWidth = 1;
  context.beginPath();
  context.roundRect(left + 0.5, 1.5, size - 1, overviewHeight - 3, 4);
  context.stroke();
}
