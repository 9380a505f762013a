import { boxInWindow, type Point } from '../../core';
import { findElement, isVisible } from '../selectors';

/** The button that opens the menu in which an element is, while that is closed. */
export function menuButtonOf(element: Element): HTMLElement | undefined {
  const menu = element.closest('.tvl-popup-frame');
  return menu && !isVisible(menu) ? findElement(`[aria-controls="${menu.id}"]:visible`) : undefined;
}

/** Into an open menu one goes straight down: across the buttons of others one would open those. */
export function findWayInto(entry: Element, { x }: Point): (() => Point | undefined) | undefined {
  if (!entry.closest('.tvl-popup-frame')) return undefined;
  return () => {
    const { left, right, top, height } = boxInWindow(entry);
    const edge = Math.min(16, (right - left) / 2);
    const place = { x: Math.max(left + edge, Math.min(right - edge, x)), y: top + height / 2 };
    return height ? place : undefined;
  };
}
