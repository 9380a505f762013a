import type { Point } from '../graphics/geometry';
import { nextFrame, runInFrames } from './frames';

type Axis = 'x' | 'y';

const scrolls = (element: Element, axis: Axis): boolean =>
  getComputedStyle(element)[axis === 'x' ? 'overflowX' : 'overflowY'] === 'scroll';

/** Position of an element on the page, scrolled containers taken into account. */
export function offset(element: Element): { left: number; top: number } {
  let left = 0;
  let top = 0;
  let part: HTMLElement | null = element as HTMLElement;
  while (part && part !== document.body) {
    left += part.offsetLeft;
    top += part.offsetTop;
    part = part.offsetParent as HTMLElement | null;
  }
  let around = element.parentElement;
  while (around && around !== document.body && around !== document.documentElement) {
    left -= around.scrollLeft;
    top -= around.scrollTop;
    around = around.parentElement;
  }
  return { left, top };
}

/** Scrolls those axes whose overflow style is "scroll". */
export function scrollToPosition(element: Element, x: number, y: number): void {
  if (scrolls(element, 'x') && element.scrollLeft !== x) element.scrollLeft = x;
  if (scrolls(element, 'y') && element.scrollTop !== y) element.scrollTop = y;
}

export function scrollByDelta(element: Element, dx: number, dy: number): void {
  if (dx !== 0 && scrolls(element, 'x')) element.scrollLeft += dx;
  if (dy !== 0 && scrolls(element, 'y')) element.scrollTop += dy;
}

/** The first of the elements that can scroll vertically. */
export function findScrollableElement(...elements: Element[]): Element | undefined {
  return elements.find((element) => {
    if (element.scrollTop > 0) return true;
    element.scrollTop = 1;
    const moved = element.scrollTop > 0;
    element.scrollTop = 0;
    return moved;
  });
}

const scrollAnimations = new WeakMap<Element, { stop: () => void; end: Point }>();

export function cancelScrollAnimation(element: Element): void {
  scrollAnimations.get(element)?.stop();
  scrollAnimations.delete(element);
}

/** Where the element is scrolled to, or will be in a moment. */
export const scrollEnd = (element: Element): Point =>
  scrollAnimations.get(element)?.end ?? { x: element.scrollLeft, y: element.scrollTop };

/** Resolves when an element doesn't scroll by itself any more. */
export async function whenScrolled(element: Element): Promise<void> {
  while (scrollAnimations.has(element)) await nextFrame();
}

/**
 * Scrolls smoothly; short ways take less than the given time. A new scroll of the element replaces this one. Resolves
 * when it is over, also without having come there.
 */
export function animateScrollTo(element: Element, x: number, y: number, duration: number): Promise<void> {
  cancelScrollAnimation(element);
  const from: Point = { x: element.scrollLeft, y: element.scrollTop };
  const within = (value: number, max: number) => Math.max(0, Math.min(value, max));
  const end: Point = {
    x: within(x, element.scrollWidth - element.clientWidth),
    y: within(y, element.scrollHeight - element.clientHeight),
  };
  const [dx, dy] = [end.x - from.x, end.y - from.y];
  if (dx === 0 && dy === 0) return Promise.resolve();
  const distance = Math.max(Math.abs(dx), Math.abs(dy));
  const time = duration / 2 + (duration / 2) * Math.min(1, distance / 1000);
  let start: number | undefined;
  const step = (now: number) => {
    start ??= now;
    const p = time <= 0 || now === Number.POSITIVE_INFINITY ? 1 : Math.min((now - start) / time, 1);
    const eased = p < 0.5 ? 2 * p * p : -1 + (4 - 2 * p) * p;
    scrollToPosition(element, from.x + dx * eased, from.y + dy * eased);
    if (p === 1) cancelScrollAnimation(element);
    return p < 1;
  };
  return new Promise((resolve) => {
    const stopFrames = runInFrames(step);
    const stop = () => {
      stopFrames();
      resolve();
    };
    scrollAnimations.set(element, { stop, end });
  });
}

/**
 * Keeps a pop-up at (x, y) of a container's content inside its visible part. With a reference element the
 * result is in that element's coordinates.
 */
export function clampPopupPosition(
  reference: Element | null | undefined,
  container: HTMLElement,
  popup: HTMLElement,
  x: number,
  y: number,
): [number, number] {
  const left = container.scrollLeft;
  const top = container.scrollTop;
  const px = Math.max(left, Math.min(x, left + container.clientWidth - popup.offsetWidth));
  const py = Math.max(top, Math.min(y, top + container.clientHeight - popup.offsetHeight));
  if (!reference) return [px, py];
  const outer = offset(container);
  const inner = offset(reference);
  return [px + outer.left - inner.left - left, py + outer.top - inner.top - top];
}

/** What an open list of suggestions must offer to be kept above the keyboard with its input. */
interface SuggestionList {
  element: HTMLElement;
  place(): void;
}

/** Lifts a pop-up so that its focused input stays visible above the on-screen keyboard. */
export function keepAboveOnScreenKeyboard(
  popup: HTMLElement,
  input: HTMLElement,
  margin: number,
  suggestions?: SuggestionList,
): void {
  const view = window.visualViewport;
  if (!view) return;
  const visibleBottom = view.offsetTop + view.height;
  const lift = Math.min(
    input.getBoundingClientRect().bottom + margin - visibleBottom,
    popup.getBoundingClientRect().top - 10,
  );
  if (lift <= 0) return;
  popup.style.top = `${Number.parseFloat(getComputedStyle(popup).top) - lift}px`;
  if (!suggestions || suggestions.element.getClientRects().length === 0) return;
  suggestions.place();
  const room = visibleBottom - input.getBoundingClientRect().bottom - 10;
  suggestions.element.style.height = `${Math.max(100, room)}px`;
}
