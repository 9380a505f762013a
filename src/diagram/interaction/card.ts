import type { Grix } from '../../component';
import { listen } from '../../core';
import { type TooltipOptions, tvltooltip } from '../../widgets';
import { isPointerOverPopup } from './popupArea';

/** Room that a card needs beside what it tells about. */
const cardRoom = 370;

/** Opens the card of an item or relation beside its frame, on the side where there is room. */
export function openCard(
  grix: Grix,
  anchor: Element,
  options: Omit<TooltipOptions, 'database'>,
  /** Where the pointer still rests on what the card is about. */
  isOnTarget: (event: MouseEvent) => boolean = () => false,
): void {
  const { core, diagram, editing, views } = grix;
  const { left, right, width } = anchor.getBoundingClientRect();
  const toLeft = left + width / 2 > window.innerWidth / 2 && right > window.innerWidth - cardRoom;
  const ofRelation = options.action === 'reltip';
  globalThis.lastTooltipItemID = ofRelation ? -1 : options.id;
  globalThis.lastTooltipRelationID = ofRelation ? options.id : -1;
  tvltooltip.open(anchor, {
    alignment: toLeft ? { body: 'left', pointer: 'right' } : { body: 'right', pointer: 'left' },
    database: core.session.database,
    rootItemID: core.session.root,
    fadeIn: diagram.view.animateTransitions !== 0,
    showAsRoot: (id) => void diagram.navigateToItem(id, true),
    launchFileOrUrl: (address, isFile) => editing.launchFileOrUrl(address, isFile),
    openDocument: (address) =>
      editing.openDocument ? editing.openDocument(address) : editing.launchFileOrUrl(address, false),
    openAttachments: (id, isRelation, record) => editing.openAttachments?.(id, isRelation, record),
    ...options,
  });
  listen(tvltooltip.obj, 'mouseleave.gxEvents', (event) => {
    if (!isPointerOverPopup(grix, event) && !isOnTarget(event)) views.scheduleContextToolbarHide();
  });
}
