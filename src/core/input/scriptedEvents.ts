import { listen } from './events';

/** What running scripts and tours lay over the page to keep the user's pointer away. Their own hand reaches through. */
const covers = '.tvl-screenplay-overlay, .tvl-assistant-overlay, .tvl-sp-cursor';

/** What explains to the viewer what the hand does lies over the page as well. */
const explanations = '.tvl-callout-layer, .tvl-ha-toolbar-wrap';

/** A title may stand before the scene that is prepared. */
const titles = '.tvl-screenplay-text-panel';

/** What the user can still use while a script runs. */
export const isExplanation = (target: EventTarget | null): boolean =>
  target instanceof Element && target.closest(explanations) !== null;

const isCover = (target: EventTarget | null): boolean => target instanceof Element && target.matches(covers);

const mark = 'tvl_screenplay';

/** Sends what a script does; false when a listener prevents what would follow by itself. */
export function sendScripted(target: EventTarget, event: Event): boolean {
  return target.dispatchEvent(Object.assign(event, { [mark]: true }));
}

/**
 * Whether all the events of a press or move are there, as a hand and `ScriptedHand` make them. Others send single mouse
 * events.
 */
export const isWhole = (event: Event): boolean => event.isTrusted || mark in event;

/** What is seen at a point of the window, or of a frame's own document. */
export function elementAt(x: number, y: number, page: Document = document): Element | null {
  const isBeneath = (element: Element | null) =>
    !isCover(element) && !isExplanation(element) && !element?.closest(titles);
  const first = page.elementFromPoint(x, y);
  return isBeneath(first) ? first : (page.elementsFromPoint(x, y).find(isBeneath) ?? null);
}

const presses =
  'pointerdown pointerup mousedown mouseup click dblclick auxclick contextmenu touchstart touchend wheel';
const moves = 'pointermove mousemove pointerover pointerout mouseover mouseout touchmove';

let pressing = false;

/** While a script presses something, nobody hears of the mouse that the user moves meanwhile. */
export function setScriptPressing(on: boolean): void {
  pressing = on;
}

/** Keeps the user's pointer out of what a script does. Called before anybody else listens to the window. */
export function guardScripts(): void {
  const owned = (names: string) => names.replace(/\w+/g, '$&.scriptGuard');
  listen(
    window,
    `${owned(presses)} ${owned(moves)}`,
    (event) => {
      if (!event.isTrusted) return;
      const isCovered = isCover(event.target);
      // Who presses something himself takes over.
      if (event.type === 'pointerdown' && !isCovered) pressing = false;
      if (!isCovered && !(pressing && isIdleMove(event))) return;
      event.stopImmediatePropagation();
      // What has the focus keeps it, and nothing scrolls.
      if (event.cancelable) event.preventDefault();
    },
    { capture: true },
  );
}

const isIdleMove = (event: Event): boolean =>
  /move|over|out/.test(event.type) && (event as MouseEvent).buttons === 0;
