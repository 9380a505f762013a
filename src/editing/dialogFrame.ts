import { isForFingers, type Point } from '../core';
import { holdKeysUntil } from '../widgets';
import type { Workspace } from '../workspace';

/** Where a dialog stands: which of its edges or centres lies at the point of the diagram page. */
export interface DialogPlace extends Point {
  horizontal: 'l' | 'r' | 'c';
  vertical: 't' | 'b' | 'c';
  width: number;
  height: number;
}

/** Fields and buttons for fingers need more room. */
export const forFingers = isForFingers();
export const leastDialogSize = { width: 500, height: forFingers ? 380 : 300 };

export const dialogFont = 'Verdana,Helvetica,Sans-Serif';

/** The part of the diagram page that is seen, in its own coordinates. */
export function visibleArea({ diagram }: Workspace) {
  const { scrollLeft: left, scrollTop: top, clientWidth: width, clientHeight: height } = diagram.page;
  return { left, top, right: left + width, bottom: top + height, x: left + width / 2, y: top + height / 2 };
}

/** Only one item or relation is edited at a time. */
export const isDialogOpen = (grix: Workspace): boolean =>
  grix.element.querySelector('.tvl-tabbed-dialog') !== null;

function isWriting(): boolean {
  let focused = document.activeElement;
  if (focused instanceof HTMLIFrameElement) focused = focused.contentDocument?.activeElement ?? null;
  return focused?.matches('input, textarea, [contenteditable]') ?? false;
}

/**
 * The answer that a dialog opens with, to which the keys pressed meanwhile belong. Undefined for whoever went to write
 * somewhere else before it came.
 */
export async function askForDialog<T>(answer: Promise<T>): Promise<T | undefined> {
  const focused = document.activeElement;
  const content = await holdKeysUntil(answer);
  return document.activeElement !== focused && isWriting() ? undefined : content;
}
