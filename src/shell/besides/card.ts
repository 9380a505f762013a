import type { Grix } from '../../component';
import { listen } from '../../core';
import { type TooltipAnchor, type TooltipOptions, tvltooltip } from '../../widgets';
import { isPointerOverPopup } from './popupArea';

/** Room that a card needs beside what it tells about. */
const cardRoom = 370;
const narrowGap = 8;
/** Of a card with a few lines. */
const usualHeight = 160;

export type CardOptions = Omit<TooltipOptions, 'database'>;

/** What stands around the anchor of a card. */
export interface CardSurroundings {
  frame?: TooltipAnchor;
  /** The bar above or below the frame. */
  bar?: Element;
  /** Whether the pointer still rests on what the card is about. */
  isOnTarget?(event: MouseEvent): boolean;
}

/** Opens the card of an item or relation beside it, on the side where there is room. */
export function openCard(
  grix: Grix,
  anchor: TooltipAnchor,
  options: CardOptions,
  { frame = anchor, bar, isOnTarget }: CardSurroundings = {},
): void {
  const { core, diagram, editing, shell } = grix;
  const { left, right, width } = anchor.getBoundingClientRect();
  const fitsRight = right <= window.innerWidth - cardRoom;
  const isNarrow = !fitsRight && left < cardRoom;
  const toLeft = !isNarrow && !fitsRight && left + width / 2 > window.innerWidth / 2;
  // A bar hangs below its frame only near the top of the page: beside the frame the card would be cut there.
  const isApart = isNarrow || (bar !== undefined && isBelow(bar, frame));
  const ofRelation = options.action === 'reltip';
  globalThis.lastTooltipItemID = ofRelation ? -1 : options.id;
  globalThis.lastTooltipRelationID = ofRelation ? options.id : -1;
  tvltooltip.open(isApart ? null : anchor, {
    alignment: toLeft && !isApart ? { body: 'left', pointer: 'right' } : { body: 'right', pointer: 'left' },
    database: core.session.database,
    rootItemID: core.session.root,
    fadeIn: diagram.view.animateTransitions !== 0,
    showAsRoot: (id) => void diagram.navigateToItem(id, true),
    launchFileOrUrl: (address, isFile) => editing.launchFileOrUrl(address, isFile),
    openDocument: (address) => editing.openDocument(address),
    openAttachments: (id, isRelation, record) => void editing.openAttachments(id, isRelation, record),
    onlyWithNews: true,
    ...options,
    ...(isApart && placeApart(frame, bar)),
  });
  tvltooltip.obj?.classList.toggle('tvl-without-arrow', isApart);
  listen(tvltooltip.obj, 'mouseleave.gxEvents', (event) => {
    if (!isPointerOverPopup(grix, event) && !isOnTarget?.(event)) shell.besides.scheduleHide();
  });
}

const isBelow = (bar: Element, frame: TooltipAnchor): boolean =>
  bar.getBoundingClientRect().top > frame.getBoundingClientRect().top;

/** Without room at its side a card stands above or below the frame and its bar, where there is more room. */
function placeApart(around: TooltipAnchor, bar: Element | undefined): Partial<CardOptions> {
  const frame = around.getBoundingClientRect();
  const beside = bar?.getBoundingClientRect() ?? frame;
  const first = Math.min(frame.top, beside.top);
  const last = Math.max(frame.bottom, beside.bottom);
  const roomBelow = window.innerHeight - last;
  // Above the bar it would stand far from its item.
  const isFar = bar !== undefined && !isBelow(bar, around);
  const above = first > roomBelow && (!isFar || roomBelow < usualHeight);
  const top = window.scrollY + (above ? first - narrowGap : last + narrowGap);
  const left = window.scrollX + Math.max(0, Math.min(frame.left, window.innerWidth - cardRoom));
  const place = { left, top, hOffset: narrowGap, vOffset: 0 };
  return { ...place, border: 0, gap: 0, alignBottom: above, moveTop: true };
}
