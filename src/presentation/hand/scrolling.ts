import type { Grix } from '../../component';
import { boxInWindow, runInFrames } from '../../core';
import { standsStill } from '../../widgets';
import { easeOut } from './easing';

const scrollTime = 500;

const scrolls = (element: Element): boolean => {
  const { overflowX, overflowY } = getComputedStyle(element);
  const isLonger = element.scrollHeight > element.clientHeight && /auto|scroll/.test(overflowY);
  return isLonger || (element.scrollWidth > element.clientWidth && /auto|scroll/.test(overflowX));
};

/** What is scrolled to get at an element. A list that opens beside its panel stays where it is. */
function scrollerOf(element: Element, page: Element): Element | null {
  let around = element.parentElement;
  while (around && around !== page && !scrolls(around))
    around = getComputedStyle(around).position === 'fixed' ? null : around.parentElement;
  return around;
}

/** Brings an element of a panel, dialog or of the view into the middle of what can be seen there. */
export async function showInMiddle({ diagram, views }: Grix, element: Element): Promise<void> {
  const { page } = diagram;
  const scroller = scrollerOf(element, page);
  if (scroller && scroller !== page) {
    const box = boxInWindow(element);
    const around = boxInWindow(scroller);
    const dx = (box.left + box.right - around.left - around.right) / 2;
    const dy = (box.top + box.bottom - around.top - around.bottom) / 2;
    await scrollBy(scroller, dx, dy);
  }
  if (!page.contains(element)) return;
  const { left, top, right, bottom } = boxInWindow(element);
  await views.places.show({ area: { left, top, right, bottom } }, { duration: scrollTime, middle: true });
}

function scrollBy(scroller: Element, dx: number, dy: number): Promise<void> {
  const { scrollLeft, scrollTop, scrollWidth, scrollHeight, clientWidth, clientHeight } = scroller;
  const within = (value: number, most: number) => Math.max(0, Math.min(most, value));
  const x = within(scrollLeft + dx, scrollWidth - clientWidth);
  const y = within(scrollTop + dy, scrollHeight - clientHeight);
  if (Math.abs(x - scrollLeft) <= 0.5 && Math.abs(y - scrollTop) <= 0.5) return Promise.resolve();
  let start: number | undefined;
  return new Promise((resolve) => {
    runInFrames((now) => {
      start ??= now;
      const share = standsStill() || now === Number.POSITIVE_INFINITY ? 1 : (now - start) / scrollTime;
      const part = easeOut(share);
      scroller.scrollTo(scrollLeft + (x - scrollLeft) * part, scrollTop + (y - scrollTop) * part);
      if (share >= 1) resolve();
      return share < 1;
    });
  });
}
