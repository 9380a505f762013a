import { clampPopupPosition } from '../../core';
import { controlOf, Toolbar, ToolbarBtn } from '../../widgets';
import type { Workspace } from '../../workspace';

/** A bar keeps this distance from the sides of the page where it fits. */
const sideMargin = 8;

/** Places a bar in the visible part of the diagram page: its top, or else its bottom, at the point. */
export function placeAt(grix: Workspace, bar: HTMLElement, x: number, y: number, below: boolean): void {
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

/** An area that a bar should leave in sight, and how much that matters. */
interface Neighbour {
  left: number;
  top: number;
  right: number;
  bottom: number;
  weight: number;
}

/** What a bar belongs to, in the units of the scrolled diagram page. */
export interface Surroundings {
  x: number;
  width?: number;
  top: number;
  bottom: number;
  neighbours?: Neighbour[];
}

/**
 * Puts a bar above what it belongs to, or below it: where it covers least of the bars that are always there and of the
 * neighbours. Tells whether it hangs below.
 */
export function placeBeside(grix: Workspace, bar: HTMLElement, around: Surroundings): boolean {
  // Measured where it will stand, before it is decided where there is room for it.
  bar.style.display = 'block';
  const { offsetWidth, offsetHeight } = bar;
  const { scrollLeft, scrollTop, clientWidth, clientHeight } = grix.diagram.page;
  const { x, width = 0, neighbours = [] } = around;
  const bars = lastingBars(grix);
  const covered = [...neighbours, ...bars];
  const end = x + width;
  // Beside a bar it still touches what it belongs to.
  const asides = bars.map(({ right }) => right + sideMargin).filter((start) => start <= end);
  const starts = width ? [x, (x + end - offsetWidth) / 2, end - offsetWidth, ...asides] : [x];
  let best = { x, below: false, cost: Number.POSITIVE_INFINITY };
  for (const below of [false, true]) {
    const top = below ? around.bottom : around.top - offsetHeight;
    const bottom = top + offsetHeight;
    const outside = Math.max(0, scrollTop - top, bottom - scrollTop - clientHeight);
    for (const start of starts) {
      const left = Math.max(scrollLeft, Math.min(start, scrollLeft + clientWidth - offsetWidth));
      const place = { left, top, right: left + offsetWidth, bottom };
      let cost = 100 * outside * offsetWidth;
      for (const area of covered) cost += area.weight * overlap(place, area);
      if (cost < best.cost) best = { x: left, below, cost };
    }
  }
  placeAt(grix, bar, best.x, best.below ? around.bottom : around.top, best.below);
  return best.below;
}

/** Where areas of the scrolled diagram page are in the window, with the bars that are always there. */
export function inWindow(grix: Workspace, areas: readonly Box[]): Box[] {
  const { page } = grix.diagram;
  const frame = page.getBoundingClientRect();
  const [x, y] = [frame.left - page.scrollLeft, frame.top - page.scrollTop];
  return [...areas, ...lastingBars(grix)].map(({ left, top, right, bottom }) => ({
    left: left + x,
    top: top + y,
    right: right + x,
    bottom: bottom + y,
  }));
}

/** The quick-access bar, and the button for the closed sidebar. */
function lastingBars({ element, diagram }: Workspace): Neighbour[] {
  const bars = [...element.querySelectorAll('.quickaccesstoolbar, .id-sidebar-closed-vertical')];
  const page = diagram.page.getBoundingClientRect();
  return bars.flatMap((bar) => {
    if (!bar.checkVisibility()) return [];
    const { left, top, width, height } = bar.getBoundingClientRect();
    const x = left - page.left + diagram.page.scrollLeft;
    const y = top - page.top + diagram.page.scrollTop;
    return { left: x, top: y, right: x + width, bottom: y + height, weight: 30 };
  });
}

export type Box = Omit<Neighbour, 'weight'>;

/** How much of one area lies on the other. */
export function overlap(one: Box, other: Box): number {
  const across = Math.min(one.right, other.right) - Math.max(one.left, other.left);
  const down = Math.min(one.bottom, other.bottom) - Math.max(one.top, other.top);
  return across > 0 && down > 0 ? across * down : 0;
}

/** Shows or hides a button of a bar, and the entry of that name in its menu. */
export function showButton(bar: HTMLElement, selector: string, shown: boolean): void {
  const entries = document.querySelectorAll(`.tvl-itemtoolbar-more ${selector}`);
  const isItemBar = bar.classList.contains('itemtoolbar');
  for (const part of [bar.querySelector(selector)?.closest('td'), ...(isItemBar ? entries : [])]) {
    if (part) (part as HTMLElement).style.display = shown ? '' : 'none';
  }
}
