import { listen, rememberFocus, returnFocus } from '../../core';
import { reveal } from '../toolkit/animation';
import './popover.css';

/** Beside the anchor, or the panel that it stands in, as long as there is room; else below it. */
type PopoverPlace = 'beside' | 'below';

interface Popover {
  content: HTMLElement;
  anchor: Element;
  place: PopoverPlace;
  onclose: (() => void) | undefined;
  /** The embedded documents that close the popover from inside. */
  frames: Document[];
  growth: ResizeObserver;
  /** Someone has worked in it: what he chose may scroll the page, and an on-screen keyboard make it lower. */
  used: boolean;
  /** What was scrolled before it opened is told in the first frame. */
  isNew: boolean;
}

/** A press on something that covers the popover, to be handed on once the cover is gone. */
interface CoveredPress {
  target: Element;
  content: Element;
  until: number;
}

const EDGE = 8;
/** This much of the page stays free at least: the place to press that closes the popover. */
const WAY_OUT = 60;
/** Part of a phone's height that a popover takes over the whole width, below what it changes. */
const SHEET = 0.6;
const PATIENCE = 10_000;

let popoverState: Popover | undefined;
let handlersInstalled = false;
let coveredPresses: CoveredPress[] = [];

/**
 * Shows an element as the one floating panel of the page, beside the side gallery of its anchor or below the
 * anchor. It closes by a press elsewhere, Escape, scrolling or resizing; `onclose` runs however it closed.
 */
export function openPopover(
  content: HTMLElement,
  anchor: Element,
  onclose?: () => void,
  place: PopoverPlace = 'beside',
): void {
  closePopover();
  installPopoverHandlers();
  rememberFocus(content);
  content.id ||= 'tvl-popover';
  // Screen readers pass over what lies outside of a modal dialog, unless it is said to belong there.
  anchor.closest('[aria-modal="true"]')?.setAttribute('aria-owns', content.id);
  const growth = new ResizeObserver(() => keepAboveEdge(content));
  const frames = hookIframePopoverEvents();
  const opened = { content, anchor, place, onclose, frames, growth, used: false, isNew: true };
  popoverState = opened;
  requestAnimationFrame(() => {
    opened.isNew = false;
  });
  content.classList.add('tvl-popover');
  drawFarGroupsLater(content);
  reveal(content);
  positionPopover(opened);
  if (fitPopoverWidth()) positionPopover(opened);
  growth.observe(content);
}

/**
 * Lets the pickers answer within one frame: the groups farther down are drawn in the next one, while the popover
 * still fades in.
 */
export function drawFarGroupsLater(content: HTMLElement): void {
  content.classList.add('tvl-popover-opening');
  requestAnimationFrame(() => setTimeout(() => content.classList.remove('tvl-popover-opening')));
}

export function closePopover(): void {
  if (!popoverState) return;
  const { content, anchor, onclose, frames, growth } = popoverState;
  // Cleared first: onclose may open another one.
  popoverState = undefined;
  growth.disconnect();
  anchor.closest('[aria-modal="true"]')?.removeAttribute('aria-owns');
  for (const frame of frames) releaseFrame(frame);
  const hadFocus = content.contains(document.activeElement);
  content.style.display = 'none';
  content.classList.remove('tvl-popover');
  for (const name of ['left', 'top', 'max-height', 'width']) content.style.removeProperty(name);
  if (hadFocus) returnFocus(content);
  onclose?.();
}

/** Closes the popover that was opened from inside an element that goes away. */
export function closePopoverOf(owner: Element): void {
  if (popoverState && owner.contains(popoverState.anchor)) closePopover();
}

export const isPopoverOpen = (content: Element): boolean => popoverState?.content === content;

function positionPopover({ content, anchor, place }: Popover): void {
  const panel = anchor.closest('.tvl-sidegallery') ?? anchor;
  const reference = panel.getBoundingClientRect().right;
  const { left: anchorLeft, top: anchorTop, bottom } = anchor.getBoundingClientRect();
  Object.assign(content.style, { left: '0px', top: '0px' });
  if (fillsWidth(content)) {
    placeAsSheet(content);
    return;
  }
  content.style.maxHeight = `${innerHeight - 2 * EDGE}px`;
  const { offsetWidth: width, offsetHeight: height } = content;
  let left = reference + EDGE;
  let top = anchorTop - EDGE;
  if (place === 'below' || left + width > innerWidth - EDGE) {
    left = Math.max(EDGE, Math.min(anchorLeft, innerWidth - width - EDGE));
    top = bottom + 4;
    if (top + height > innerHeight - EDGE) top = anchorTop - height - 4;
  }
  content.style.left = `${left}px`;
  content.style.top = `${Math.max(EDGE, Math.min(top, innerHeight - height - EDGE))}px`;
}

const fillsWidth = (content: HTMLElement): boolean => innerWidth - content.offsetWidth < WAY_OUT;

/** At the bottom of a phone's screen; while one types there, as high as it goes, above the on-screen keyboard. */
function placeAsSheet(content: HTMLElement): void {
  const { style } = content;
  const types = content.contains(document.activeElement) && document.activeElement?.matches('input');
  const room = innerHeight - WAY_OUT - EDGE;
  style.maxHeight = `${types ? room : Math.min(room, innerHeight * SHEET)}px`;
  style.left = `${Math.max(EDGE, (innerWidth - content.offsetWidth) / 2)}px`;
  style.top = `${types ? WAY_OUT : innerHeight - content.offsetHeight - EDGE}px`;
}

/** What grows while it is open, for example by the list of what was chosen, moves up and not out of the window. */
function keepAboveEdge({ style, offsetHeight }: HTMLElement): void {
  const lowest = innerHeight - EDGE - offsetHeight;
  if (Number.parseFloat(style.top) > lowest) style.top = `${lowest}px`;
}

/**
 * Makes room for the open popover's scroll bar; to be called after its content has changed. True: it had to
 * become wider.
 */
export function fitPopoverWidth(): boolean {
  if (!popoverState) return false;
  const { content } = popoverState;
  content.style.removeProperty('width');
  const { borderLeftWidth, borderRightWidth } = getComputedStyle(content);
  const borders = Number.parseFloat(borderLeftWidth) + Number.parseFloat(borderRightWidth);
  const scrollBar = content.offsetWidth - content.clientWidth - borders;
  if (scrollBar <= 0) return false;
  content.style.setProperty('width', `${content.offsetWidth + scrollBar}px`, 'important');
  return true;
}

function onKey(event: KeyboardEvent): void {
  if (!popoverState) return;
  if (event.keyCode !== 27) {
    popoverState.used ||= popoverState.content.contains(event.target as Node);
    return;
  }
  event.preventDefault();
  event.stopPropagation();
  closePopover();
}

/** Lets presses and Escape inside embedded documents (the note editor) close the popover too. */
function hookIframePopoverEvents(): Document[] {
  const frames: Document[] = [];
  for (const frame of document.querySelectorAll('iframe')) {
    // Documents of another origin stay closed to us.
    const inner = frame.contentDocument;
    if (!inner) continue;
    inner.addEventListener('keydown', onKey, true);
    inner.addEventListener('mousedown', closePopover, true);
    inner.addEventListener('touchstart', closePopover, { capture: true, passive: true });
    frames.push(inner);
  }
  return frames;
}

function releaseFrame(frame: Document): void {
  frame.removeEventListener('keydown', onKey, true);
  frame.removeEventListener('mousedown', closePopover, true);
  frame.removeEventListener('touchstart', closePopover, true);
}

function installPopoverHandlers(): void {
  if (handlersInstalled) return;
  handlersInstalled = true;
  listen(window, 'pointerdown.tvlPopover', onPress, { capture: true });
  listen(window, 'click.tvlPopover', onClick, { capture: true });
  listen(window, 'keydown.tvlPopover', onKey, { capture: true });
  listen(
    window,
    'scroll.tvlPopover',
    (event) => {
      if (!popoverState || popoverState.isNew || popoverState.used) return;
      if (!popoverState.content.contains(event.target as Node)) closePopover();
    },
    { capture: true },
  );
  listen(
    window,
    'wheel.tvlPopover',
    (event) => {
      if (popoverState && !popoverState.content.contains(event.target as Node)) popoverState.used = false;
    },
    { capture: true, passive: true },
  );
  let width = innerWidth;
  listen(window, 'resize.tvlPopover', () => {
    const turned = innerWidth !== width;
    width = innerWidth;
    if (!popoverState) return;
    const { content, used } = popoverState;
    // The on-screen keyboard of a field inside the popover only changes the height, as it comes and goes.
    if (!turned && (used || content.contains(document.activeElement))) positionPopover(popoverState);
    else closePopover();
  });
}

const isInside = (box: DOMRect, { clientX: x, clientY: y }: MouseEvent): boolean =>
  x >= box.left && x <= box.right && y >= box.top && y <= box.bottom;

function onClick(event: MouseEvent): void {
  const { target } = event;
  if (!popoverState || !(target instanceof Element) || !popoverState.content.contains(target)) return;
  const { content } = popoverState;
  // On phones the popover's own ground lies over the page, which must not take the tap that only closes it.
  if (event.detail > 0 && target === content && !isInside(content.getBoundingClientRect(), event)) {
    event.stopPropagation();
    closePopover();
    return;
  }
  popoverState.used = true;
  if (target.matches('input') && fillsWidth(content)) placeAsSheet(content);
}

function onPress(event: PointerEvent): void {
  if (!popoverState) return;
  const { content, anchor } = popoverState;
  const target = event.target as Node;
  if (content.contains(target) || anchor.contains(target)) return;
  if (!isInside(content.getBoundingClientRect(), event)) {
    closePopover();
    return;
  }
  const { clientX: x, clientY: y } = event;
  const covered = document.elementsFromPoint(x, y).find((element) => content.contains(element));
  if (!covered) return;
  coveredPresses.push({ target: covered, content, until: Date.now() + PATIENCE });
  if (coveredPresses.length === 1) setTimeout(replayPress, 50);
}

function replayPress(): void {
  const press = coveredPresses[0];
  if (!press) return;
  if (popoverState?.content !== press.content || Date.now() > press.until) {
    coveredPresses = [];
    return;
  }
  if (document.querySelector('.overlay, .waitbk')) {
    setTimeout(replayPress, 50);
    return;
  }
  coveredPresses.shift();
  if (press.content.contains(press.target)) {
    press.target.dispatchEvent(new MouseEvent('click', { bubbles: true, cancelable: true, view: window }));
  }
  const next = coveredPresses[0];
  if (!next) return;
  next.until = Date.now() + PATIENCE;
  setTimeout(replayPress, 150);
}
