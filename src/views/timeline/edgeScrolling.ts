import { followSpeed, getAutoScrollSpeed } from '../../core';
import type { TimeRange } from './timeRange';

/** Milliseconds that a frame may count at most. */
const longestStep = 50;

/** While something is dragged, the line moves on when the pointer comes near its ends. */
export class EdgeScrolling {
  readonly #range: TimeRange;
  #step: () => void = () => {};
  #x = 0;
  #velocity = 0;
  #last = 0;
  #frame = 0;

  constructor(range: TimeRange) {
    this.#range = range;
  }

  /** @param step moves what is dragged along; called after the range has moved */
  follow(x: number, step: () => void): void {
    this.#x = x;
    this.#step = step;
    if (this.#frame) return;
    this.#last = 0;
    this.#frame = requestAnimationFrame((time) => this.#advance(time));
  }

  stop(): void {
    cancelAnimationFrame(this.#frame);
    this.#frame = 0;
    this.#velocity = 0;
  }

  #advance(time: number): void {
    this.#frame = 0;
    const passed = this.#last ? Math.min(time - this.#last, longestStep) : 0;
    this.#last = time;
    const target = getAutoScrollSpeed(this.#x, this.#range.width);
    this.#velocity = followSpeed(this.#velocity, target, passed);
    if (this.#velocity !== 0) {
      this.#range.moveBy((this.#velocity * passed) / 1000);
      this.#step();
    }
    // The step may have ended it.
    if ((this.#velocity !== 0 || target !== 0) && !this.#frame)
      this.#frame = requestAnimationFrame((next) => this.#advance(next));
  }
}
