import type { Grix } from '../../component';
import { boxInWindow, type Point, pointDistance, runInFrames, ScriptedHand } from '../../core';
import { standsStill } from '../../widgets';
import type { ScreenplayRun } from '../screenplay/run';
import { isVisible } from '../selectors';
import { easeOut } from './easing';
import { findWayInto, menuButtonOf } from './menus';
import { showInMiddle } from './scrolling';
import './cursor.css';

/** Where the hand goes: a point of the window, the middle of an element, or what may still move. */
export type Aim = Point | Element | (() => Point | undefined);

interface ClickOptions {
  /** The event that the click is about; "dblclick", or one that only hovers. */
  type?: string;
  /** What gets it, also when something lies over it; else what is seen there. */
  on?: Element;
}

export interface DragOptions {
  /** What is pressed; else what is seen where the hand is. */
  on?: Element;
  /** How fast it goes there, times the speed of the screenplay. */
  pace?: number;
  button?: number;
  /** Milliseconds until it goes: a cell, for example, is picked up only after a while. */
  hold?: number;
  /** Brings into sight where it goes; elements come by themselves. */
  reveal?: () => Promise<unknown>;
  /** What a browser would have done by itself until then. */
  beforeRelease?: () => void;
}

/** Pixels in a millisecond, and the shortest and longest time that a way takes. */
const moving = { speed: 0.75, shortest: 500, longest: 5000 };
/** Milliseconds that the viewer needs to see what comes. */
const dwell = { before: 500, press: 100, drop: 250, after: 300 };
/** Pixels from the top of a text to the middle of its first two lines. */
const firstLines = 35;
/** What has moved by more while the hand rested is followed, so many times. */
const slip = 2;
const corrections = 3;

/** Milliseconds for a way of so many pixels at the usual speed. */
export const timeFor = (distance: number): number =>
  Math.max(moving.shortest, Math.min(moving.longest, distance / moving.speed));

export const middleOf = ({ left, top, width, height }: DOMRectReadOnly): Point => ({
  x: left + width / 2,
  y: top + height / 2,
});

/** Also of a frame, whose elements are of another kind. */
export const isElement = (aim: Aim): aim is Element => 'ownerDocument' in aim;

function placeOf(aim: Aim): Point | undefined {
  if (typeof aim === 'function') return aim();
  if (!isElement(aim)) return aim;
  const box = boxInWindow(aim);
  // What was closed meanwhile is nowhere.
  if (!box.width && !box.height) return undefined;
  const middle = middleOf(box);
  // In a text one looks at its first lines: further down nothing may stand.
  return (aim as HTMLElement).isContentEditable
    ? { ...middle, y: Math.min(middle.y, box.top + firstLines) }
    : middle;
}

/**
 * The hand that screenplays lead over the page, with a cursor that the viewer can follow. Where it goes it does all that
 * a mouse would. Every step throws `BrokenOff` once the run is cancelled, and tells with false that there was nothing to go to.
 */
export class Hand {
  readonly #grix: Grix;
  readonly #run: ScreenplayRun;
  readonly #hand = new ScriptedHand();
  readonly #cursor = document.createElement('div');
  /** Where it works or is about to; undefined once something else is to be looked at. */
  goal: Point | undefined;
  /** From the press on; where a drag that is given up goes back to. */
  #pressedAt: Point | undefined;

  constructor(grix: Grix, run: ScreenplayRun) {
    this.#grix = grix;
    this.#run = run;
    this.#cursor.className = 'tvl-sp-cursor';
    this.#cursor.hidden = true;
  }

  /** In the window. */
  get place(): Point {
    return this.#hand.place;
  }

  show(): void {
    if (!this.#cursor.isConnected) document.body.append(this.#cursor);
    this.#cursor.hidden = false;
    const { x, y } = this.place;
    this.#cursor.style.transform = `translate(${x}px, ${y}px)`;
  }

  hide(): void {
    this.goal = undefined;
    this.#cursor.hidden = true;
  }

  /** Goes somewhere, and after it when it moves on the way. */
  async moveTo(aim: Aim, pace = 1): Promise<boolean> {
    const end = placeOf(aim);
    if (!end) return false;
    this.show();
    const from = this.place;
    const distance = pointDistance(from, end);
    this.goal = end;
    if (distance === 0) return true;
    const time = timeFor(distance) / (this.#run.speed * pace);
    let start: number | undefined;
    await new Promise<void>((resolve) => {
      runInFrames((now) => {
        if (this.#run.isCancelled) {
          resolve();
          return false;
        }
        start ??= now;
        const share = standsStill() || now === Number.POSITIVE_INFINITY ? 1 : (now - start) / time;
        const to = placeOf(aim) ?? end;
        const part = easeOut(share);
        const at = { x: from.x + (to.x - from.x) * part, y: from.y + (to.y - from.y) * part };
        this.#hand.moveTo(share < 1 ? at : to);
        this.show();
        if (share >= 1) resolve();
        return share < 1;
      });
    });
    this.#run.check();
    return true;
  }

  /** Goes to something and lets the viewer see that it is there. */
  async reach(aim: Aim): Promise<boolean> {
    if (isElement(aim)) {
      await this.openMenuOf(aim);
      // Scripts may click on what nobody sees. The hand stays where it is.
      if (!isVisible(aim)) return aim.isConnected;
      await showInMiddle(this.#grix, aim);
    }
    const goal = (isElement(aim) && findWayInto(aim, this.place)) || aim;
    if (!(await this.moveTo(goal))) return false;
    for (let tries = 0; tries <= corrections; tries++) {
      await this.#run.rest(dwell.before);
      const now = placeOf(goal);
      if (!now) return isElement(aim) && aim.isConnected;
      if (pointDistance(now, this.place) <= slip) break;
      await this.moveTo(goal);
    }
    return true;
  }

  /** Opens the menu in which something is, as one has to who wants to get at it. */
  async openMenuOf(element: Element): Promise<void> {
    const button = menuButtonOf(element);
    if (button && (await this.click(button))) await this.#run.rest(dwell.after);
  }

  /** Goes to something and clicks on it. */
  async click(aim: Aim, { type = 'click', on }: ClickOptions = {}): Promise<boolean> {
    if (!(await this.reach(aim))) return false;
    await this.clickHere({ type, on: on ?? (isElement(aim) ? aim : undefined) });
    return true;
  }

  /** Clicks where it is. */
  async clickHere({ type = 'click', on }: ClickOptions = {}): Promise<void> {
    const isPress = !/over|enter|move|out|leave/.test(type);
    this.show();
    this.#look(isPress);
    try {
      await this.#run.rest(dwell.press);
      this.#hand.play(type, on);
      await this.#run.rest(dwell.press);
    } finally {
      this.#look(false);
    }
    await this.#run.rest(dwell.press);
  }

  /** Holds down what is under it; `release` lets go. Prefer `drag`, which always does. */
  press({ on, button }: DragOptions = {}): void {
    this.show();
    this.#look(true);
    this.#hand.press(on, { button });
    this.#pressedAt = this.place;
  }

  release(): void {
    this.#hand.release();
    this.#look(false);
    this.#pressedAt = undefined;
  }

  /** From where it is, drags what it holds to somewhere else. A drag that is broken off ends where it began. */
  async drag(
    to: Aim,
    { pace = 0.5, hold = dwell.press, reveal, beforeRelease, ...press }: DragOptions = {},
  ): Promise<boolean> {
    this.press(press);
    try {
      await this.#run.rest(hold);
      await (isElement(to) ? showInMiddle(this.#grix, to) : reveal?.());
      const isThere = await this.moveTo(to, pace);
      await this.#run.rest(dwell.drop);
      // What has moved meanwhile is still meant.
      const now = placeOf(to);
      if (!isThere || !now) return false;
      this.#hand.moveTo(now);
      beforeRelease?.();
      this.release();
    } finally {
      this.letGo();
    }
    await this.#run.rest(dwell.after);
    return true;
  }

  /** Gives up what it still holds. */
  letGo(): void {
    if (!this.#pressedAt) return;
    this.#hand.moveTo(this.#pressedAt);
    this.release();
  }

  turnWheel(deltaY: number, on?: Element): void {
    this.#hand.turnWheel(deltaY, on);
  }

  #look(isPressed: boolean): void {
    this.#cursor.classList.toggle('tvl-sp-cursor-mousedown', isPressed);
  }
}
