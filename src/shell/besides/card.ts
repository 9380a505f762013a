import { launchFileOrUrl, listen } from '../../core';
import { type TooltipAnchor, type TooltipOptions, tvltooltip } from '../../widgets';
import type { Workspace } from '../../workspace';
import { type Box, inWindow, overlap } from './placement';
import { isPointerOverPopup } from './popupArea';
import { letPressesThroughCard } from './pressesThrough';

/** Room that a card needs beside what it tells about. */
const cardRoom = 370;
const narrowGap = 8;
/** Of a card with a few lines, and of one that can just be read. */
const usualHeight = 160;
const leastHeight = 110;

export type CardOptions = Omit<TooltipOptions, 'database'>;

/** What stands around the anchor of a card. */
export interface CardSurroundings {
  frame?: TooltipAnchor;
  /** The bar above or below the frame. */
  bar?: Element;
  /** Areas of the diagram page that it must not cover: without another place it stays away. */
  others?: readonly Box[];
  /** Whether the pointer still rests on what the card is about. */
  isOnTarget?(event: MouseEvent): boolean;
}

/** What every card needs. From now on this one is the wanted one. */
export function cardOptions({ diagram, editing, session }: Workspace, id: number, ofRelation = false) {
  globalThis.lastTooltipItemID = ofRelation ? -1 : id;
  globalThis.lastTooltipRelationID = ofRelation ? id : -1;
  return {
    id,
    database: session.database,
    rootItemID: session.root,
    fadeIn: diagram.view.animateTransitions !== 0,
    showAsRoot: (root) => void diagram.navigateToItem(root, true),
    launchFileOrUrl,
    openDocument: (address) => editing.documents.openDocument(address),
    openAttachments: (of, isRelation, record) =>
      void editing.documents.openAttachments(of, isRelation, record),
  } satisfies Partial<TooltipOptions>;
}

/** Opens the card of an item or relation beside it, on the side where there is room. */
export function openCard(
  grix: Workspace,
  anchor: TooltipAnchor,
  options: CardOptions,
  { frame = anchor, bar, others, isOnTarget }: CardSurroundings = {},
): void {
  const { left, right, top, width } = anchor.getBoundingClientRect();
  const fitsRight = right <= window.innerWidth - cardRoom;
  const isNarrow = !fitsRight && left < cardRoom;
  const toLeft = !isNarrow && !fitsRight && left + width / 2 > window.innerWidth / 2;
  // A bar hangs below its frame only near the top of the page: beside the frame the card would be cut there, and near
  // the foot, where it can't move up because of the bar.
  const isLow = top + leastHeight > window.innerHeight;
  const isApart = isNarrow || (bar !== undefined && (isLow || isBelow(bar, frame)));
  tvltooltip.open(isApart ? null : anchor, {
    alignment: toLeft && !isApart ? { body: 'left', pointer: 'right' } : { body: 'right', pointer: 'left' },
    ...cardOptions(grix, options.id, options.action === 'reltip'),
    onlyWithNews: true,
    ...options,
    ...(isApart && placeApart(frame, bar)),
    onOpenCallback: (reply) => {
      options.onOpenCallback?.(reply);
      if (tvltooltip.obj) letPressesThroughCard(grix, tvltooltip.obj);
      // Then it has found its place.
      if (others) queueMicrotask(() => clearOthers(frame, bar, inWindow(grix, others)));
    },
  });
  tvltooltip.obj?.classList.toggle('tvl-without-arrow', isApart);
  listen(tvltooltip.obj, 'mouseleave.gxEvents', (event) => {
    if (!isPointerOverPopup(grix, event) && !isOnTarget?.(event)) grix.shell.besides.scheduleHide();
  });
}

/** Moves the card to where it covers none of the others. */
function clearOthers(around: TooltipAnchor, bar: Element | undefined, others: Box[]): void {
  const card = tvltooltip.obj;
  if (!card || !tvltooltip.isvisible()) return;
  const { left, top, width, height } = card.getBoundingClientRect();
  const boxAt = (left: number, top: number): Box => ({
    left,
    top,
    right: left + width,
    bottom: top + height,
  });
  const isFree = (place: Box) => others.every((other) => overlap(place, other) === 0);
  if (isFree(boxAt(left, top))) return;
  const frame = around.getBoundingClientRect();
  const beside = bar?.getBoundingClientRect() ?? frame;
  const above = Math.min(frame.top, beside.top) - narrowGap - height;
  const below = Math.max(frame.bottom, beside.bottom) + narrowGap;
  const places = [
    ...[frame.right + narrowGap, frame.left - narrowGap - width].flatMap((left) => [
      boxAt(left, frame.top),
      boxAt(left, frame.bottom - height),
    ]),
    ...[below, above].flatMap((top) => [boxAt(frame.left, top), boxAt(frame.right - width, top)]),
  ];
  const free = places.find(
    (place) =>
      place.left >= 0 &&
      place.top >= 0 &&
      place.right <= window.innerWidth &&
      place.bottom <= window.innerHeight &&
      overlap(place, beside) === 0 &&
      isFree(place),
  );
  if (!free) {
    tvltooltip.close(card, '.itemselector, .itemtoolbar');
    return;
  }
  Object.assign(card.style, {
    left: `${free.left + scrollX}px`,
    top: `${free.top + scrollY}px`,
    right: 'auto',
  });
  card.classList.add('tvl-without-arrow');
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
