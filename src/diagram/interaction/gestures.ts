import { listen } from '../../core';
import type { Workspace } from '../../workspace';

/** What moves with the pointer: the page, items, or the rubber line of a relation. */
type Gesture = 'page' | 'item' | 'relation';

/** A release also clicks on what lies beneath it: for this long clicks and hovers are ignored. */
const afterglow = 250;
/** Milliseconds after a press within which the second one of a double click may come. */
const secondPress = 500;

/** The gesture that has begun to move something. There is never more than one. */
export class Gestures {
  readonly #grix: Workspace;
  #moving: Gesture | undefined;
  #timer = 0;
  #pressed = false;
  #lastPress = Number.NEGATIVE_INFINITY;

  constructor(grix: Workspace) {
    this.#grix = grix;
    listen(
      window,
      'pointerdown.gestures pointermove.gestures pointerup.gestures pointercancel.gestures',
      (event) => {
        this.#pressed = (event as PointerEvent).buttons !== 0;
        if (event.type === 'pointerdown') this.#lastPress = performance.now();
      },
      { capture: true, passive: true },
    );
  }

  /** From now on the gesture moves something. */
  begin(gesture: Gesture): void {
    clearTimeout(this.#timer);
    this.#moving = gesture;
  }

  end(gesture: Gesture): void {
    if (this.#moving !== gesture) return;
    clearTimeout(this.#timer);
    // After Escape the button is still down, and its release to come.
    const rest = () => (this.#pressed ? this.end(gesture) : this.forget(gesture));
    this.#timer = window.setTimeout(rest, afterglow);
  }

  forget(gesture: Gesture): void {
    if (this.#moving === gesture) this.#moving = undefined;
  }

  /** Also true for a moment after the release. */
  isMoving(gesture: Gesture): boolean {
    return this.#moving === gesture;
  }

  /** A click, a double click or a drag has begun and may not have ended. */
  get isUnderWay(): boolean {
    return this.#pressed || performance.now() - this.#lastPress < secondPress;
  }

  /** Nothing is hovered or clicked now. */
  get busy(): boolean {
    const { diagram, session } = this.#grix;
    return this.#moving !== undefined || diagram.view.rotating || session.presenting.slides !== undefined;
  }
}
