import type { Grix } from '../component';
import { nativeHost, type Point, sendNativeAction } from '../core';
import type { TabbedDialog } from '../widgets';

/** Where a dialog stands: which of its edges or centres lies at the point of the diagram page. */
export interface DialogPlace extends Point {
  horizontal: 'l' | 'r' | 'c';
  vertical: 't' | 'b' | 'c';
  width: number;
  height: number;
}

/** Fields and buttons for fingers need more room. */
const forFingers = matchMedia('(pointer: coarse)').matches;
export const leastDialogSize = { width: 500, height: forFingers ? 380 : 300 };

export const dialogFont = 'Verdana,Helvetica,Sans-Serif';

/** The part of the diagram page that is seen, in its own coordinates. */
export function visibleArea({ diagram }: Grix) {
  const { scrollLeft: left, scrollTop: top, clientWidth: width, clientHeight: height } = diagram.page;
  return { left, top, right: left + width, bottom: top + height, x: left + width / 2, y: top + height / 2 };
}

/** The desktop application around the page follows what is edited. */
export function tellDesktop(notice: Parameters<typeof sendNativeAction>[0]): void {
  if (nativeHost() === 'desktop') sendNativeAction(notice);
}

/** Only one item or relation is edited at a time. */
export const isDialogOpen = (grix: Grix): boolean =>
  grix.element.querySelector('.tvl-tabbed-dialog') !== null;

/** An element for a new dialog; it lies over the diagram while the rest of the interface rests. */
export function dialogElement(grix: Grix): HTMLElement {
  grix.shell.closeUnpinnedSideGalleries();
  const element = document.createElement('div');
  grix.element.append(element);
  return element;
}

export function showDialog(grix: Grix, dialog: TabbedDialog, firstPage: string, place: DialogPlace): void {
  const { page } = grix.diagram;
  dialog.handlevirtualkeyboard(grix.element, page);
  dialog.activatetab(firstPage);
  dialog.show(page, place.x, place.y, place.horizontal, place.vertical, place.width, place.height);
  grix.editing.showEditOverlays();
}

/** The interface is free again. */
export function leaveDialog(grix: Grix): void {
  grix.editing.hideEditOverlays();
  tellDesktop({ action: 'seteditmode', editmode: 0 });
}
