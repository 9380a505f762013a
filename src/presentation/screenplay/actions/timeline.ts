import type { Grix } from '../../../component';
import type { Point } from '../../../core';
import { type Act, isGiven, numberOf, type ScreenplayAction, textOf } from '../action';
import { spoken } from '../items';

type Timeline = NonNullable<Awaited<ReturnType<Grix['views']['timeline']['whenReady']>>>;

const day = 86_400_000;
const usualTime = 1500;
const dwellTime = 2000;
const loadTime = 5000;
/** A number of so many digits is a year. */
const year = /^-?\d{1,5}$/;
/** Inside the ends of a bar, which can be dragged. */
const endGrip = 3;
const margin = 8;

async function findTimeline({ presentation, views }: Grix): Promise<Timeline | undefined> {
  const timeline = await presentation.run.within(loadTime, views.timeline.whenReady());
  return timeline?.element.checkVisibility() ? timeline : undefined;
}

function findTimelineItem(timeline: Timeline, { id, in: name, hi }: ScreenplayAction): number {
  if (isGiven(id)) return Math.trunc(numberOf(id, -1));
  return isGiven(name) ? timeline.finditembyname(spoken(name), numberOf(hi)) : -1;
}

export function parseTimelineTime(timeline: Pick<Timeline, 'parsetime'>, value: unknown): number | undefined {
  if (!isGiven(value)) return undefined;
  if (!year.test(textOf(value))) return timeline.parsetime(value);
  const date = new Date(2000, 0, 1);
  date.setFullYear(Number(value));
  return date.getTime();
}

/** How long the line moves, at the speed of the screenplay. */
function getTimelineDuration({ dur }: ScreenplayAction, speed: number): number {
  const time = numberOf(dur, usualTime);
  return (time < 0 ? usualTime : time) / (speed > 0 ? speed : 1);
}

function animate(grix: Grix, timeline: Timeline, from: number, to: number, step: ScreenplayAction) {
  const { run } = grix.presentation;
  const time = getTimelineDuration(step, run.speed);
  const isThere = new Promise<void>((resolve) => timeline.animaterange(from, to, time, resolve));
  return run.within(time + loadTime, isThere);
}

async function screenplayTimelineScrollToItem(
  grix: Grix,
  timeline: Timeline,
  item: number,
  step: ScreenplayAction,
): Promise<boolean> {
  const entry = timeline.finditem(item);
  if (!entry) return false;
  const start = entry.start.time;
  const end = Math.max(start, entry.end?.time ?? start);
  const [days, fit] = [numberOf(step.span), numberOf(step.fit)];
  const { from, to } = timeline.getrange();
  let span = to - from;
  if (days > 0) span = days * day;
  else if (fit > 0) span = Math.max(day, (end - start) * Math.max(1, fit));
  const share = Math.max(0, Math.min(1, numberOf(step.pos, 0.5)));
  // What is longer than the line shows how it begins.
  const isLong = end - start > span;
  const begin = isLong ? start - span * Math.min(share, 0.15) : (start + end) / 2 - span * share;
  timeline.setpreferreditem(item);
  await animate(grix, timeline, begin, begin + span, step);
  return true;
}

type ItemBox = NonNullable<ReturnType<Timeline['getitemrect']>>;

async function screenplayTimelineRevealItem(
  grix: Grix,
  timeline: Timeline,
  item: number,
  step: ScreenplayAction,
): Promise<ItemBox | undefined> {
  const entry = timeline.finditem(item);
  if (!entry) return undefined;
  timeline.setpreferreditem(item);
  await grix.presentation.run.within(loadTime, new Promise<void>((resolve) => timeline.whendrawn(resolve)));
  const box = timeline.getitemrect(item);
  const { from, to } = timeline.getrange();
  const { left, right } = timeline.element.getBoundingClientRect();
  const isSeen =
    box?.visible &&
    entry.start.time >= from &&
    entry.start.time <= to &&
    box.x >= left + margin &&
    box.x <= right - margin;
  if (!isSeen) await screenplayTimelineScrollToItem(grix, timeline, item, { dur: step.dur });
  return timeline.getitemrect(item);
}

/** The timeline counts in pixels of the page. */
const toWindow = ({ x, y }: Point): Point => ({ x: x - window.scrollX, y: y - window.scrollY });

/** Does something with the bar of an item, which keeps its place until another one needs it. */
const withItem =
  (act: (step: ScreenplayAction, grix: Grix, timeline: Timeline, box: ItemBox) => unknown): Act =>
  async (step, grix) => {
    const timeline = await findTimeline(grix);
    const item = timeline ? findTimelineItem(timeline, step) : -1;
    const box = timeline && (await screenplayTimelineRevealItem(grix, timeline, item, step));
    return box ? act(step, grix, timeline!, box) : false;
  };

export const timelineActions: Record<string, Act> = {
  /** Shows a time, or all that there is. */
  async tlr(step, grix) {
    const timeline = await findTimeline(grix);
    if (!timeline) return false;
    const isAll = !isGiven(step.from) && !isGiven(step.to);
    const from = parseTimelineTime(timeline, step.from);
    const to = parseTimelineTime(timeline, step.to);
    const range = isAll ? timeline.getdatarange() : { from, to };
    if (range?.from === undefined || range.to === undefined || range.to <= range.from) return false;
    await animate(grix, timeline, range.from, range.to, step);
    return true;
  },

  async tlsi(step, grix) {
    const timeline = await findTimeline(grix);
    if (!timeline) return false;
    return screenplayTimelineScrollToItem(grix, timeline, findTimelineItem(timeline, step), step);
  },

  /** Points at an item, whose dates show beside the hand. */
  tlmi: withItem(async ({ tip }, grix, timeline, box) => {
    await grix.presentation.hand.moveTo(toWindow(box));
    if (tip === false) timeline.hidetooltip();
  }),

  /** Goes to an item by its bar; by a double click it becomes the root. */
  tlci: withItem(async ({ dc, root }, grix, timeline, box) => {
    const type = dc === true || root === true ? 'dblclick' : 'click';
    const isDone = await grix.presentation.hand.click(toWindow(box), { type });
    timeline.setpreferreditem(-1);
    return isDone;
  }),

  /** Opens what had no room, once one has read how much that is. */
  async tlo({ hi, tw }, grix) {
    const { hand, run } = grix.presentation;
    const box = (await findTimeline(grix))?.getoverflowrect(numberOf(hi));
    if (!box || !(await hand.moveTo(toWindow(box)))) return false;
    await run.rest(numberOf(tw, dwellTime) / (run.speed > 0 ? run.speed : 1));
    await hand.clickHere();
    return true;
  },

  /** Drags the bar of the selected item, or one of its ends, by so many days. */
  tldr: withItem(async ({ days, edge }, grix, timeline, box) => {
    const { hand } = grix.presentation;
    const way = (numberOf(days) * day * timeline.range.width) / Math.max(day, timeline.range.span);
    if (way === 0) return false;
    const x = edge === 'end' ? box.right - endGrip : edge === 'start' ? box.left + endGrip : box.x;
    const from = toWindow({ x, y: box.y });
    await hand.moveTo(from);
    return hand.drag({ x: from.x + way, y: from.y });
  }),
};
