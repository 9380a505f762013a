import type { Point } from '../graphics/geometry';
import { elementAt, sendScripted, setScriptPressing } from './scriptedEvents';
import type { HeldKeys } from './scriptedKeys';

interface ScriptedPress extends HeldKeys {
  /** 0 is the usual one, 2 the one for menus. */
  button?: number;
}

interface Press {
  on: Element;
  button: number;
  place: Point;
  time: number;
  /** Nobody wants to hear of a mouse after this. */
  isTaken: boolean;
}

type Facts = MouseEventInit & PointerEventInit & WheelEventInit & DragEventInit;

/** A finger that moved farther, or stayed longer, has not tapped. */
const tap = { slip: 15, longest: 500 };
/** Bits of the buttons in `buttons`, by their numbers in `button`. */
const buttonBits = [1, 4, 2];
const focusable = `a[href], button, input, select, textarea, iframe, summary, [tabindex], [contenteditable="true"]`;

type View = Window & typeof globalThis;
const viewOf = (element: Element): View => element.ownerDocument.defaultView as View;

/** On the page, and not in a frame that was taken away. */
const isThere = (element: Element): boolean =>
  element.isConnected && element.ownerDocument.defaultView !== null;

/** Where the document of an element begins in the window. */
function cornerOf(element: Element): Point {
  const frame = viewOf(element).frameElement;
  if (!frame) return { x: 0, y: 0 };
  const { left, top } = frame.getBoundingClientRect();
  const { x, y } = cornerOf(frame);
  return { x: x + left + frame.clientLeft, y: y + top + frame.clientTop };
}

/** Where an element is in the window, also one in a frame. */
export function boxInWindow(element: Element): DOMRect {
  const { left, top, width, height } = element.getBoundingClientRect();
  const { x, y } = cornerOf(element);
  return new DOMRect(x + left, y + top, width, height);
}

function around(element: Element | undefined): Element[] {
  const all: Element[] = [];
  for (let at: Element | null | undefined = element; at; at = at.parentElement) all.push(at);
  return all;
}

/**
 * A hand that a script leads over the page, with a mouse or as a finger. Every control hears what it would hear from the
 * user's. Places are in window pixels. Where an element is named, the hand goes there first, and reaches it even if
 * something lies over it; else it touches what is seen where it is.
 */
export class ScriptedHand {
  readonly #isFinger: boolean;
  #place: Point = { x: 0, y: 0 };
  #over: Element | undefined;
  #press: Press | undefined;

  /** With a place it is there already, and enters nothing on its way. */
  constructor({ finger = false, place }: { finger?: boolean; place?: Point } = {}) {
    this.#isFinger = finger;
    if (!place) return;
    this.#place = place;
    this.#over = seenAt(place);
  }

  get place(): Point {
    return this.#place;
  }

  moveTo(place: Point, over: Element = seenAt(place), held: HeldKeys = {}): void {
    this.#place = place;
    if (!this.#isFinger) this.#hover(over, held);
    else if (this.#press) {
      this.#send('pointermove', this.#press.on, held);
      if (!this.#touch('touchmove', this.#press.on, held)) this.#press.isTaken = true;
    }
  }

  /** Presses a button of the mouse, or puts the finger down. */
  press(on?: Element, { button = 0, ...held }: ScriptedPress = {}): void {
    if (this.#press) this.release();
    const target = this.#reach(on, held);
    this.#press = { on: target, button, place: this.#place, time: performance.now(), isTaken: false };
    setScriptPressing(true);
    if (this.#isFinger) {
      this.#send('pointerover', target, held);
      this.#send('pointerdown', target, held);
      this.#press.isTaken = !this.#touch('touchstart', target, held);
      return;
    }
    this.#press.isTaken = !this.#send('pointerdown', target, held);
    this.#pressMouse(target, held);
    if (button === 2) this.#send('contextmenu', target, held);
  }

  /** Lets go of what it pressed. Where it still is there, that was a click. */
  release(over?: Element, held: HeldKeys = {}): void {
    const press = this.#press;
    if (!press) return;
    if (this.#isFinger) this.#lift(press, held);
    else {
      const target =
        over ?? (press.place === this.#place && isThere(press.on) ? press.on : seenAt(this.#place));
      this.#hover(target, held, false);
      this.#release(press, target, held, 1);
    }
  }

  /** Presses and lets go, once or twice. */
  click(on?: Element, { times = 1, ...press }: ScriptedPress & { times?: 1 | 2 } = {}): void {
    this.press(on, press);
    const { on: target } = this.#press!;
    this.release(undefined, press);
    if (times < 2) return;
    // What the first click has opened takes the second one, unless it belongs to the same thing.
    this.press(isThere(target) ? target : undefined, press);
    const second = this.#press!;
    this.#release(second, second.on, press, 2);
    this.#send('dblclick', second.on, press, { detail: 2 });
  }

  /**
   * Does what leads to an event, for scripts that name one. Some name the press for a button: nobody holds that for ever, and
   * many answer only to the release.
   */
  play(type: string, on?: Element): void {
    if (type === 'dblclick') this.click(on, { times: 2 });
    else if (type === 'contextmenu') this.click(on, { button: 2 });
    else if (type === 'click' || /down$|^touchstart$/.test(type)) this.click(on);
    else if (/up$|^touchend$/.test(type)) this.release(on);
    else if (/over$|enter$|move$/.test(type)) this.moveTo(this.#place, this.#reach(on, {}));
    else if (/out$|leave$/.test(type)) this.moveTo(this.#place, document.documentElement);
  }

  /** Turns the wheel: below 0 away from oneself. */
  turnWheel(deltaY: number, on?: Element, held: HeldKeys = {}): void {
    const target = this.#reach(on, held);
    if (!this.#send('wheel', target, held, { deltaY }) || held.ctrlKey) return;
    const scrolls = (element: Element) => {
      const before = element.scrollTop;
      element.scrollTop += deltaY;
      return element.scrollTop !== before;
    };
    around(target).some(scrolls);
  }

  /**
   * Drops data, such as files from elsewhere, or what an element of the page hands over when it is dragged away. False
   * where nobody takes it.
   */
  drop(onto: Element | undefined, what: DataTransfer | Element, held: HeldKeys = {}): boolean {
    const source = what instanceof DataTransfer ? undefined : what;
    const dataTransfer = what instanceof DataTransfer ? what : new DataTransfer();
    if (source) {
      this.#reach(source, held);
      if (!this.#send('dragstart', source, held, { dataTransfer })) return false;
    }
    const target = this.#reach(onto, held);
    const send = (type: string) => this.#send(type, target, held, { dataTransfer });
    send('dragenter');
    // Whoever takes it says so by preventing what the browser does.
    const isTaken = !send('dragover');
    send(isTaken ? 'drop' : 'dragleave');
    if (source) this.#send('dragend', source, held, { dataTransfer });
    return isTaken;
  }

  /** Goes to an element, unless it is there or that is nowhere to be seen; gives what it touches of it. */
  #reach(on: Element | undefined, held: HeldKeys): Element {
    if (on) {
      const { left, top, right, bottom } = boxInWindow(on);
      const { x, y } = this.#place;
      const isHidden = right <= left && bottom <= top;
      if (!isHidden && (x < left || x > right || y < top || y > bottom))
        this.#place = { x: (left + right) / 2, y: (top + bottom) / 2 };
    }
    const seen = seenAt(this.#place);
    const target = !on || on.contains(seen) ? seen : on;
    if (!this.#isFinger && target !== this.#over) this.#hover(target, held);
    return target;
  }

  /** Takes the mouse to an element, through all that begins and ends on the way. */
  #hover(to: Element, held: HeldKeys, moves = true): void {
    const from = this.#over && isThere(this.#over) ? this.#over : undefined;
    this.#over = to;
    if (from !== to) {
      const related = (other: Element | undefined, one: Element) =>
        other?.ownerDocument === one.ownerDocument ? other : null;
      for (const kind of ['pointer', 'mouse']) {
        if (from) {
          this.#send(`${kind}out`, from, held, { relatedTarget: related(to, from) });
          for (const left of around(from).filter((element) => !element.contains(to)))
            this.#send(`${kind}leave`, left, held, { relatedTarget: related(to, left) });
        }
        this.#send(`${kind}over`, to, held, { relatedTarget: related(from, to) });
        for (const entered of around(to)
          .filter((element) => !from || !element.contains(from))
          .reverse())
          this.#send(`${kind}enter`, entered, held, { relatedTarget: related(from, entered) });
      }
    }
    if (!moves) return;
    this.#send('pointermove', to, held);
    if (!this.#press?.isTaken) this.#send('mousemove', to, held);
  }

  /** What presses it also gets the focus, if it can have it. */
  #pressMouse(on: Element, held: HeldKeys, detail = 1): void {
    if (this.#press?.isTaken || !this.#send('mousedown', on, held, { detail })) return;
    const page = on.ownerDocument;
    const target = on.closest<HTMLElement>(focusable);
    if (target) target.focus({ preventScroll: true });
    else if (page.activeElement instanceof viewOf(on).HTMLElement) page.activeElement.blur();
    if (target?.isContentEditable) placeCaret(target, this.#place);
  }

  #release(press: Press, over: Element, held: HeldKeys, detail: number): void {
    this.#send('pointerup', over, held);
    if (!press.isTaken) this.#send('mouseup', over, held, { detail });
    this.#letGo();
    const common = around(press.on).find((element) => element.contains(over));
    if (!common || !isThere(press.on)) return;
    this.#send(press.button === 0 ? 'click' : 'auxclick', common, held, { detail, button: press.button });
  }

  #letGo(): void {
    this.#press = undefined;
    setScriptPressing(false);
  }

  /** After a tap browsers tell of a mouse as well. */
  #lift(press: Press, held: HeldKeys): void {
    for (const type of ['pointerup', 'pointerout']) this.#send(type, press.on, held);
    const isTaken = !this.#touch('touchend', press.on, held) || press.isTaken;
    this.#letGo();
    const way = Math.hypot(this.#place.x - press.place.x, this.#place.y - press.place.y);
    if (isTaken || way > tap.slip || performance.now() - press.time > tap.longest) return;
    const target = isThere(press.on) ? press.on : seenAt(this.#place);
    this.#send('mouseover', target, held);
    this.#send('mousemove', target, held);
    this.#pressMouse(target, held);
    this.#send('mouseup', target, held, { detail: 1 });
    this.#send('click', target, held, { detail: 1 });
  }

  #send(type: string, on: Element, held: HeldKeys, more: Facts = {}): boolean {
    const view = viewOf(on);
    const corner = cornerOf(on);
    const isInner = /enter$|leave$/.test(type) && !type.startsWith('drag');
    const { button = -1 } = this.#press ?? {};
    const isUp = type === 'pointerup' || type === 'mouseup';
    const facts: Facts = {
      bubbles: !isInner,
      cancelable: !isInner,
      composed: true,
      view,
      clientX: this.#place.x - corner.x,
      clientY: this.#place.y - corner.y,
      screenX: this.#place.x + window.screenX,
      screenY: this.#place.y + window.screenY,
      button: Math.max(0, button),
      buttons: isUp ? 0 : (buttonBits[button] ?? 0),
      ...held,
      ...more,
    };
    if (/^pointer|click$|menu$/.test(type) && type !== 'dblclick') {
      const pointerType = this.#isFinger ? 'touch' : 'mouse';
      const pointer = { pointerId: mouseId(), pointerType, isPrimary: true };
      return sendScripted(on, new view.PointerEvent(type, { ...facts, ...pointer }));
    }
    const kind =
      type === 'wheel'
        ? 'WheelEvent'
        : type.startsWith('drag') || type === 'drop'
          ? 'DragEvent'
          : 'MouseEvent';
    return sendScripted(on, new view[kind](type, facts));
  }

  /** Not every browser lets scripts make a touch. */
  #touch(type: string, on: Element, held: HeldKeys): boolean {
    const view = viewOf(on);
    const { x, y } = cornerOf(on);
    const [clientX, clientY] = [this.#place.x - x, this.#place.y - y];
    const [pageX, pageY] = [clientX + view.scrollX, clientY + view.scrollY];
    const touch = { identifier: 0, target: on, clientX, clientY, pageX, pageY };
    const touches = type === 'touchend' ? [] : [touch];
    const event = new view.Event(type, { bubbles: true, cancelable: true, composed: true });
    const keys = { shiftKey: false, ctrlKey: false, altKey: false, metaKey: false, ...held };
    return sendScripted(
      on,
      Object.assign(event, { touches, targetTouches: touches, changedTouches: [touch], ...keys }),
    );
  }
}

/** Also inside of frames. */
function seenAt({ x, y }: Point): Element {
  let seen = elementAt(x, y) ?? document.documentElement;
  for (let page = innerPage(seen); page; page = innerPage(seen)) {
    const corner = cornerOf(page.documentElement);
    seen = elementAt(x - corner.x, y - corner.y, page) ?? page.documentElement;
  }
  return seen;
}

const innerPage = (element: Element): Document | null =>
  element.localName === 'iframe' ? (element as HTMLIFrameElement).contentDocument : null;

function placeCaret(text: Element, { x, y }: Point): void {
  const page = text.ownerDocument;
  const corner = cornerOf(text);
  const position = page.caretPositionFromPoint?.(x - corner.x, y - corner.y);
  const range = position ? null : page.caretRangeFromPoint?.(x - corner.x, y - corner.y);
  const node = position?.offsetNode ?? range?.startContainer;
  // What lies over the text has places of its own.
  if (node && text.contains(node))
    page.getSelection()?.collapse(node, position?.offset ?? range?.startOffset ?? 0);
}

let foundId: number | undefined;

/** The number of the mouse, under which controls may ask for all of a pointer's events. Any other is refused. */
function mouseId(): number {
  const isKnown = (id: number) => {
    try {
      document.documentElement.setPointerCapture(id);
      return true;
    } catch {
      return false;
    }
  };
  foundId ??= [1, 0].find(isKnown) ?? 1;
  return foundId;
}
