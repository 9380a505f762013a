/*
 * Reorders the children of a strip by moving the pressed tab in the page while the pointer moves.
 * A press creates one #drag record; a mouse activates it by distance, a finger by resting. From
 * then on pointer moves and a scroll timer both place the tab. #end closes the record, stops the
 * timers, removes the temporary listeners and calls onReorder if the order has changed.
 */
import { listen, unlisten } from '../../core';

interface Drag {
  tab: HTMLElement;
  start: { x: number; y: number };
  x: number;
  touch: boolean;
  /**
   * The order at the press; #end compares with it, so a tab dragged away and back reports nothing.
   */
  order: string;
  active: boolean;
  longPress: number;
  scrolling: number;
}

const threshold = 8;
const longPressTime = 350;
/** After a drag the browser also clicks. */
const clickPause = 400;
const scrollEdge = 40;
const scrollStep = 12;

/** Lets the tabs of a strip be dragged into another order; a finger has to rest on a tab first. */
export class TabDrag {
  enabled = true;
  readonly #strip: HTMLElement;
  readonly #onReorder: () => void;
  #drag: Drag | undefined;
  /**
   * Before the first drag the time since its end is infinite, so isClick is true.
   */
  #ended = Number.NEGATIVE_INFINITY;

  constructor(strip: HTMLElement, onReorder: () => void) {
    this.#strip = strip;
    this.#onReorder = onReorder;
    unlisten(strip, '.tvlTabDrag');
    listen(strip, 'mousedown.tvlTabDrag', (event) => {
      if (event.button !== 0) return undefined;
      return this.#begin(event.target, event, false);
    });
    listen(strip, 'touchstart.tvlTabDrag', (event) => {
      // A second finger ends the drag; an order that has already changed is still reported.
      if (event.touches.length > 1) this.#end();
      else this.#begin(event.target, event.touches[0]!, true);
    });
    listen(strip, 'dragstart.tvlTabDrag contextmenu.tvlTabDrag', () => false);
  }

  /** Whether a click is one, and not the end of a drag. */
  get isClick(): boolean {
    return performance.now() - this.#ended >= clickPause;
  }

  get #order(): string {
    return [...this.#strip.children].map((tab) => (tab as HTMLElement).dataset.attachmentid).join();
  }

  #begin(target: EventTarget | null, { clientX, clientY }: MouseEvent | Touch, touch: boolean): void {
    this.#end();
    const tab = (target as Element).closest<HTMLElement>('.tvl-attachment-tab');
    if (!tab || !this.enabled) return;
    this.#drag = {
      tab,
      start: { x: clientX, y: clientY },
      x: clientX,
      touch,
      order: this.#order,
      active: false,
      longPress: touch ? window.setTimeout(() => this.#activate(), longPressTime) : 0,
      scrolling: 0,
    };
    if (touch) {
      listen(this.#strip, 'touchmove.tvlTabMove', (event) => this.#move(event.touches[0]!));
      listen(this.#strip, 'touchend.tvlTabMove touchcancel.tvlTabMove', () => this.#end());
    } else {
      // Listening on the document keeps the drag going when the mouse leaves the strip.
      listen(document, 'mousemove.tvlTabMove', (event) => this.#move(event));
      listen(document, 'mouseup.tvlTabMove', () => this.#end());
    }
  }

  #activate(): void {
    const drag = this.#drag!;
    drag.active = true;
    drag.tab.classList.add('tvl-attachment-tab-dragging');
    // A pointer that rests at the edge sends no moves, so a timer does the scrolling.
    drag.scrolling = window.setInterval(() => this.#scroll(), 30);
    if (drag.touch) navigator.vibrate?.(20);
  }

  #move({ clientX, clientY }: MouseEvent | Touch): false | undefined {
    const drag = this.#drag;
    if (!drag) return undefined;
    drag.x = clientX;
    if (!drag.active) {
      // Both directions add up: 5 across and 3 down reach the threshold of 8.
      const way = Math.abs(clientX - drag.start.x) + Math.abs(clientY - drag.start.y);
      if (way < threshold) return undefined;
      // A finger that travels this far before the long press has fired gives up the drag.
      if (drag.touch) {
        this.#end();
        return undefined;
      }
      this.#activate();
    }
    this.#place();
    return false;
  }

  /** Puts the tab among the others where the pointer is. */
  #place(): void {
    const { tab, x } = this.#drag!;
    const tabs = [...this.#strip.children];
    const own = tabs.indexOf(tab);
    const middle = (element: Element) => {
      const { left, width } = element.getBoundingClientRect();
      return left + width / 2;
    };
    // Finds the farthest tab that was passed on either side. With middles at 50, 150 and 250, the
    // third tab held at x 120 goes before the second, and the first held at 260 goes after the
    // third.
    const before = tabs.slice(0, own).find((other) => middle(other) > x);
    const after = tabs.slice(own + 1).findLast((other) => middle(other) < x);
    if (before) before.before(tab);
    else after?.after(tab);
  }

  #scroll(): void {
    const { left, right } = this.#strip.getBoundingClientRect();
    const { x } = this.#drag!;
    const before = this.#strip.scrollLeft;
    if (x < left + scrollEdge) this.#strip.scrollLeft -= scrollStep;
    else if (x > right - scrollEdge) this.#strip.scrollLeft += scrollStep;
    // At the end of the strip scrollLeft stays the same, and the tab keeps its place.
    if (this.#strip.scrollLeft !== before) this.#place();
  }

  #end(): void {
    const drag = this.#drag;
    if (!drag) return;
    this.#drag = undefined;
    clearTimeout(drag.longPress);
    clearInterval(drag.scrolling);
    unlisten([document, this.#strip], '.tvlTabMove');
    if (!drag.active) return;
    drag.tab.classList.remove('tvl-attachment-tab-dragging');
    this.#ended = performance.now();
    if (this.#order !== drag.order) this.#onReorder();
  }
}
