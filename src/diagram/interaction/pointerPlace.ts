import { getPageX, getPageY, type Point } from '../../core';

/** Farther from where it was pressed, the pointer drags. */
export const dragThreshold = 15;

export const pagePoint = (event: Event): Point => ({ x: getPageX(event), y: getPageY(event) });

/** Left and top of an element on the page. */
export function pageOffset(element: Element): Point {
  const { left, top } = element.getBoundingClientRect();
  return { x: left + window.scrollX, y: top + window.scrollY };
}

/** Where a point of the page is in an element, in its own units: it may be scaled for a moment. */
export function placeOn(element: HTMLElement, point: Point): Point {
  const { x, y } = pageOffset(element);
  const scale = element.getBoundingClientRect().width / element.offsetWidth || 1;
  return { x: (point.x - x) / scale, y: (point.y - y) / scale };
}

/** Where the pointer is in an element. */
export const placeIn = (element: HTMLElement, event: Event): Point => placeOn(element, pagePoint(event));

export function isInside(element: Element, event: Event): boolean {
  const { x, y } = pageOffset(element);
  const { width, height } = element.getBoundingClientRect();
  const [dx, dy] = [getPageX(event) - x, getPageY(event) - y];
  return dx >= 0 && dy >= 0 && dx < width && dy < height;
}

/** Whether all of a card can be seen; one larger than the page is, while it covers the page. */
export function isFullyVisible(page: Element, card: Element | undefined): boolean {
  if (!card) return false;
  const box = card.getBoundingClientRect();
  const { left, top } = page.getBoundingClientRect();
  const fits = (start: number, length: number, from: number, size: number) =>
    length >= size
      ? start <= from && start + length >= from + size
      : start >= from && start + length <= from + size;
  return (
    fits(box.left, box.width, left, page.clientWidth) && fits(box.top, box.height, top, page.clientHeight)
  );
}
