import type { Grix } from '../../component';
import { ajaxForCPP, clampPopupPosition } from '../../core';
import { controlOf, Toolbar, ToolbarBtn } from '../../widgets';

/** A bar keeps this distance from the sides of the page where it fits. */
const sideMargin = 8;

/** Places a bar in the visible part of the diagram page: its top, or else its bottom, at the point. */
export function showToolbarAt(grix: Grix, element: HTMLElement, x: number, y: number, below: boolean): void {
  controlOf(element, Toolbar)?.updateseparators();
  if (!element.checkVisibility()) {
    for (const button of element.querySelectorAll('.tvl-toolbarbtn')) {
      controlOf(button, ToolbarBtn)?.resethover();
    }
  }
  element.style.maxWidth = `min(${grix.container.clientWidth}px, var(--bar-width, 100%))`;
  element.style.display = 'block';
  const { page } = grix.diagram;
  const top = below ? y : y - element.offsetHeight;
  const spare = page.clientWidth - element.offsetWidth;
  const margin = Math.max(0, Math.min(sideMargin, spare / 2));
  const start = Math.max(page.scrollLeft + margin, Math.min(x, page.scrollLeft + spare - margin));
  const [left, fitted] = clampPopupPosition(element.offsetParent, page, element, start, top);
  element.style.left = `${left}px`;
  element.style.top = `${fitted}px`;
}

/** Shows or hides a command of the item's or the relation's bar, and the entry of that name in its menu. */
export function showToolbarButton(
  { element }: Grix,
  selector: string,
  ofItem: boolean,
  shown: boolean,
): void {
  const button = element.querySelector(`${ofItem ? '.itemtoolbar' : '.relationtoolbar'} ${selector}`);
  const entries = ofItem ? element.querySelectorAll(`.tvl-itemtoolbar-more ${selector}`) : [];
  for (const part of [button?.closest('td'), ...entries]) {
    if (part) (part as HTMLElement).style.display = shown ? '' : 'none';
  }
}

export function hideNewRelationBar({ element, editing }: Grix): void {
  const bar = element.querySelector<HTMLElement>('.newrelationbar');
  if (!bar?.checkVisibility()) return;
  bar.style.display = 'none';
  editing.hideEditOverlays();
  ajaxForCPP({ action: 'seteditmode', editmode: 0 });
}
