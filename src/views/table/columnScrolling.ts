import { animateScrollTo, scrollEnd } from '../../core';
import { standsStill } from '../../widgets';
import type { Workspace } from '../../workspace';
import type { TableColumn } from './tableColumn';

const scrollTime = 400;
/** Left of a column that was scrolled to. */
const margin = 8;

export const slideTime = ({ diagram }: Workspace): number =>
  diagram.view.animateTransitions === 0 || standsStill() ? 0 : scrollTime;

/** Brings a column into sight; the last one together with as many before it as there is room for. */
export async function scrollToColumn(grix: Workspace, column: TableColumn | undefined): Promise<void> {
  const { page } = grix.diagram;
  if (!column) return;
  const { element } = column;
  const isLast = !element.nextElementSibling;
  await animateScrollTo(page, isLast ? page.scrollWidth : element.offsetLeft - margin, 0, slideTime(grix));
}

/** Scrolls only where the column can't be seen as a whole, or will go out of sight in a moment. */
export async function bringIntoSight(grix: Workspace, column: TableColumn | undefined): Promise<void> {
  if (!column) return;
  const { page } = grix.diagram;
  const frame = page.getBoundingClientRect();
  const { left, right } = column.element.getBoundingClientRect();
  const way = scrollEnd(page).x - page.scrollLeft;
  if (left - way < frame.left || right - way > frame.right) await scrollToColumn(grix, column);
}
