import { tellUntold } from '../host/failures';
import { translate } from '../text/translate';
import { pause } from './pause';
import './waitScreen.css';

/** How many requests hold the overlay and the wait box open; the last release removes them. */
export let overlayCount = 0;
export let waitCount = 0;

let overlay: HTMLElement | undefined;
let box: { background: HTMLElement; frame: HTMLElement; timer: number } | undefined;

const make = (className: string, parent: Element): HTMLElement => {
  const element = document.createElement('div');
  element.className = className;
  parent.append(element);
  return element;
};

/** Empty for the whole page. */
let coveredPart = '';

/** Whoever presses on it meanwhile goes on writing where he was. */
function makeCover(className: string): HTMLElement {
  const cover = make(className, document.body);
  cover.addEventListener('mousedown', (event) => event.preventDefault());
  cover.style.clipPath = coveredPart;
  return cover;
}

/** From now on the mouse reaches this element through whatever covers the page; without one it reaches nothing. */
export function leaveUncovered(element?: Element): void {
  const { x, y, width, height } = element?.getBoundingClientRect() ?? new DOMRect();
  const hole = `M${x} ${y}h${width}v${height}h${-width}z`;
  coveredPart = width ? `path(evenodd, "M0 0H${innerWidth}V${innerHeight}H0z${hole}")` : '';
  for (const cover of [overlay, box?.background]) if (cover) cover.style.clipPath = coveredPart;
}

export const isWaitCover = (target: EventTarget | null): boolean =>
  target instanceof Element && target.matches('.overlay, .waitbk');

/** Those who wait until nothing covers the page. */
let waiting: (() => void)[] = [];

function tellUncovered(): void {
  if (overlay || box) return;
  const told = waiting;
  waiting = [];
  for (const go of told) go();
}

/** Resolves when nothing covers the page, and the next step has not covered it again. */
export async function untilUncovered(): Promise<void> {
  while (overlay || box) {
    await new Promise<void>((resolve) => waiting.push(resolve));
    for (let tasks = 0; tasks < 3; tasks++) await pause();
  }
}

/** Covers the page. The first request decides how opaque the cover is. */
export function showOverlay(opacity = 0): void {
  if (!overlay) {
    overlay = makeCover('overlay');
    overlay.style.opacity = String(opacity);
    overlayCount = 0;
  }
  overlayCount++;
}

export function hideOverlay(): void {
  overlayCount = Math.max(0, overlayCount - 1);
  if (overlayCount > 0) return;
  overlay?.remove();
  overlay = undefined;
  tellUncovered();
}

function startWaitAnimation(text: string): void {
  if (!box) {
    const background = makeCover('waitbk');
    const frame = make('waitanim', document.body);
    frame.setAttribute('role', 'status');
    const inner = make('waitinl', frame);
    const label = document.createElement('span');
    label.className = 'waittext';
    label.textContent = text;
    const dots = Array.from({ length: 5 }, (_, n) => {
      const dot = document.createElement('span');
      dot.id = `wp${n}`;
      dot.textContent = '.';
      dot.ariaHidden = 'true';
      return dot;
    });
    inner.append(label, ...dots);
    let step = 0;
    const advance = () => {
      for (const [n, dot] of dots.entries()) dot.classList.toggle('waitpt', n >= step);
      step = (step + 1) % 6;
    };
    advance();
    box = { background, frame, timer: window.setInterval(advance, 250) };
    waitCount = 0;
  }
  waitCount++;
}

function stopWaitAnimation(): void {
  waitCount = Math.max(0, waitCount - 1);
  if (waitCount > 0 || !box) return;
  clearInterval(box.timer);
  box.background.remove();
  box.frame.remove();
  box = undefined;
  tellUncovered();
}

function say(text: string, isProgress: boolean): void {
  document.querySelector('.waitanim .waitinl')?.classList.toggle('waitinllarge', isProgress);
  const label = document.querySelector('.waitanim .waittext');
  if (label) label.textContent = text;
}

/** Says in the wait box how far a long operation has come. */
export const showProgress = (text: string): void => say(text, true);

/** Whether a long operation is under way whose changes belong together. */
export const isProgressShown = (): boolean => document.querySelector('.waitanim .waitinllarge') !== null;

export const endProgress = (): void => say(translate('wait'), false);

/** One request for the wait screen. */
interface Wait {
  open: boolean;
}

/** The wait screens of the step that is running: the requests that it sends take them along. */
let current: Wait[] = [];

/** Blocks the page and says why. Every call is matched by one `tvl_enableScreenAndStopWait`. */
export function tvl_disableScreenAndWait(text: string, opacity = 0): void {
  showOverlay(opacity);
  startWaitAnimation(text);
  if (current.length === 0) {
    const opened = current;
    setTimeout(() => {
      if (current === opened) current = [];
    });
  }
  current.push({ open: true });
}

export const showWaitScreen = (): void => tvl_disableScreenAndWait(translate('wait'), 0);

export function tvl_enableScreenAndStopWait(): void {
  const own = current.findLast((wait) => wait.open);
  if (own) own.open = false;
  stopWaitAnimation();
  hideOverlay();
}

/** The wait screens that a request sent now will have to end when it fails. */
export const openWaits = (): Wait[] => current.filter((wait) => wait.open);

/** Runs the step that follows a reply, with the wait screens that were open for it. */
export function continueWaits(waits: Wait[], step: () => void): void {
  const before = current;
  current = waits;
  try {
    step();
  } finally {
    current = before;
  }
}

/** Ends those wait screens that are still open, and no others. */
export function endWaits(waits: Wait[]): void {
  continueWaits(waits, () => {
    while (openWaits().length) tvl_enableScreenAndStopWait();
  });
}

/** Shows the wait screen until the work is done, whether it succeeds or not. */
export async function withWaitScreen<T>(work: () => Promise<T>): Promise<T> {
  showOverlay(0);
  startWaitAnimation(translate('wait'));
  try {
    return await work();
  } catch (error) {
    // Whoever asked for it may tell it to somebody else first.
    setTimeout(() => tellUntold(error));
    throw error;
  } finally {
    stopWaitAnimation();
    hideOverlay();
  }
}

/** Keeps the page from being touched until the work is done, without a sign of waiting. */
export async function withOverlay<T>(work: () => Promise<T>): Promise<T> {
  showOverlay(0);
  try {
    return await work();
  } finally {
    hideOverlay();
  }
}

/** Escape sets it; long operations clear it when they start and stop when they find it set. */
export let cancelRequested = false;

let cancelling = new AbortController();
/** Ends what is under way now as soon as the user cancels. */
export const cancelSignal = (): AbortSignal => cancelling.signal;

export function setCancelRequested(requested: boolean): void {
  cancelRequested = requested;
  if (!requested) return;
  cancelling.abort();
  cancelling = new AbortController();
}
