import type { Grix } from '../../component';
import { clampPopupPosition } from '../../core';
import { controlOf, Toolbar, ToolbarBtn } from '../../widgets';

/** A bar keeps this distance from the sides of the page where it fits. */
const sideMargin = 8;

/** Places a bar in the visible part of the diagram page: its top, or else its bottom, at the point. */
export function placeAt(grix: Grix, bar: HTMLElement, x: number, y: number, below: boolean): void {
  controlOf(bar, Toolbar)?.updateseparators();
  if (!bar.checkVisibility()) {
    for (const button of bar.querySelectorAll('.tvl-toolbarbtn')) controlOf(button, ToolbarBtn)?.resethover();
  }
  bar.style.maxWidth = `min(${grix.container.clientWidth}px, var(--bar-width, 100%))`;
  bar.style.display = 'block';
  const { page } = grix.diagram;
  const top = below ? y : y - bar.offsetHeight;
  const spare = page.clientWidth - bar.offsetWidth;
  const margin = Math.max(0, Math.min(sideMargin, spare / 2));
  const start = Math.max(page.scrollLeft + margin, Math.min(x, page.scrollLeft + spare - margin));
  const [left, fitted] = clampPopupPosition(bar.offsetParent, page, bar, start, top);
  bar.style.left = `${left}px`;
  bar.style.top = `${fitted}px`;
}

/** What a bar belongs to, in the units of the scrolled diagram page. */
export interface Surroundings {
  x: number;
  top: number;
  bottom: number;
}

/**
 * Puts a bar above what it belongs to, or below it where it would otherwise leave the page or cover the quick-access
 * bar. Tells whether it hangs below.
 */
export function placeBeside(grix: Grix, bar: HTMLElement, { x, top, bottom }: Surroundings): boolean {
  // Measured where it will stand, before it is decided whether there is room for it above.
  bar.style.display = 'block';
  const { scrollTop, clientHeight } = grix.diagram.page;
  const fitsAbove = top - bar.offsetHeight >= scrollTop;
  const fitsBelow = bottom + bar.offsetHeight <= scrollTop + clientHeight;
  if (fitsAbove) {
    placeAt(grix, bar, x, top, false);
    if (!fitsBelow || !coversQuickAccess(grix, bar)) return false;
  }
  placeAt(grix, bar, x, bottom, true);
  return true;
}

function coversQuickAccess({ element }: Grix, bar: HTMLElement): boolean {
  const quickAccess = element.querySelector('.quickaccesstoolbar');
  if (!quickAccess?.checkVisibility()) return false;
  const a = bar.getBoundingClientRect();
  const b = quickAccess.getBoundingClientRect();
  return a.left < b.right && b.left < a.right && a.top < b.bottom && b.top < a.bottom;
}

/** Shows or hides a button of a bar, and the entry of that name in its menu. */
export function showButton(bar: HTMLElement, selector: string, shown: boolean): void {
  const entries = document.querySelectorAll(`.tvl-itemtoolbar-more ${selector}`);
  const isItemBar = bar.classList.contains('itemtoolbar');
  for (const part of [bar.querySelector(selector)?.closest('td'), ...(isItemBar ? entries : [])]) {
    if (part) (part as HTMLElement).style.display = shown ? '' : 'none';
  }
}
