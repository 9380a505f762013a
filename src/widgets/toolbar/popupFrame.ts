import { rememberFocus, returnFocus } from '../../core';
import { reveal } from '../toolkit/animation';

/** Asked in this way, the page need not be laid out for the answer. */
export const isShown = (element: Element): boolean => element.checkVisibility();

/** The open popup frames of this bar and those beside it. */
export const findOpenFrames = (bar: HTMLElement): HTMLElement[] =>
  [...(bar.parentElement?.querySelectorAll<HTMLElement>('.tvl-popup-frame') ?? [])].filter(isShown);

/** Hides them; false when there were none. */
export function hidePopupFrames(bar: HTMLElement): boolean {
  const open = findOpenFrames(bar);
  for (const frame of open) hideFrame(frame);
  return open.length > 0;
}

function hideFrame(frame: HTMLElement): void {
  const hadFocus = frame.contains(document.activeElement);
  frame.style.display = 'none';
  if (hadFocus) returnFocus(frame);
}

/** Opens a frame beneath its button, or above it when there is more room. `fill` runs once it is shown. */
export function openPopupFrame(
  bar: HTMLElement,
  button: HTMLElement,
  frame: HTMLElement,
  event: Event,
  fill: () => void,
): void {
  if (isShown(frame)) {
    fill();
    return;
  }
  hidePopupFrames(bar);
  rememberFocus(frame);
  reveal(frame);
  frame.style.maxHeight = '';
  const { left, top, height } = button.getBoundingClientRect();
  // An on-screen keyboard covers a part of the window.
  const { height: seen, offsetTop: start, scale } = visualViewport!;
  const [first, last] = scale === 1 ? [start, start + seen] : [0, innerHeight];
  const fitLeft = () => Math.max(4, Math.min(left, innerWidth - frame.offsetWidth - 20) - 4);
  placeOnScreen(frame, fitLeft(), top + height);
  fill();

  const roomBelow = last - top - height - 20;
  const roomAbove = top - first - 20;
  const needed = frame.offsetHeight;
  if (needed > roomBelow && roomAbove > roomBelow) {
    frame.style.maxHeight = `${roomAbove}px`;
    placeOnScreen(frame, fitLeft(), top - Math.min(needed, roomAbove));
  } else {
    frame.style.maxHeight = `${Math.max(100, roomBelow)}px`;
    placeOnScreen(frame, fitLeft(), top + height);
  }
  if (event instanceof KeyboardEvent) enterByKey(frame);
}

/** A transformed ancestor shifts what is fixed to the window: measure where the frame went, and correct it. */
function placeOnScreen(frame: HTMLElement, left: number, top: number): void {
  frame.style.left = `${left}px`;
  frame.style.top = `${top}px`;
  const placed = frame.getBoundingClientRect();
  const dx = placed.left - left;
  const dy = placed.top - top;
  if (Math.abs(dx) > 0.5) frame.style.left = `${left - dx}px`;
  if (Math.abs(dy) > 0.5) frame.style.top = `${top - dy}px`;
}

function enterByKey(frame: HTMLElement): void {
  frame.querySelector<HTMLElement>('.tvl-pressable, input')?.focus();
  frame.onkeydown = (event) => {
    if (event.key !== 'Escape') return;
    event.preventDefault();
    event.stopPropagation();
    hideFrame(frame);
  };
}
