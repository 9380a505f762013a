import type { Grix } from '../../component';
import { animateScrollTo, hideOverlay, type Point, showOverlay } from '../../core';

/** Ease in and out. */
const eased = (part: number): number => (part < 0.5 ? 2 * part * part : -1 + (4 - 2 * part) * part);

interface Run {
  frame: number;
  finish(): void;
}

/** Moves the drawn diagram from its old to its new geometry; at most one such run at a time. */
export class Transition {
  readonly #grix: Grix;
  #run: Run | undefined;
  /** Milliseconds that the last frame took to draw. */
  #frameTime = 0;

  constructor(grix: Grix) {
    this.#grix = grix;
  }

  get running(): boolean {
    return this.#run !== undefined;
  }

  /** Resolves when the last frame is drawn, or when the run is stopped. */
  animate(duration: number, scrollTarget?: Point, ease = true): Promise<void> {
    this.#release();
    const { view, page } = this.#grix.diagram;
    const count = view.diagram?.items.length ?? 0;
    const total = duration * Math.min(2, 1 + count / 100);
    const headStart = this.#frameTime > 0 && total > this.#frameTime ? this.#frameTime : 0;
    const covered = !view.rotating;
    if (covered) showOverlay(0);
    if (scrollTarget) animateScrollTo(page, scrollTarget.x, scrollTarget.y, duration);
    return new Promise((resolve) => {
      const started = performance.now() - headStart;
      const run: Run = {
        frame: 0,
        finish: () => {
          if (covered) hideOverlay();
          resolve();
        },
      };
      const step = () => {
        const part = Math.min((performance.now() - started) / total, 1);
        this.#draw(Math.floor(1000 * (ease ? eased(part) : part) + 0.5));
        if (part < 1) run.frame = requestAnimationFrame(step);
        else this.#release();
      };
      this.#run = run;
      run.frame = requestAnimationFrame(step);
    });
  }

  /** Ends a run at once with its final frame. */
  stop(): void {
    if (!this.#run) return;
    this.#release();
    this.#draw(1000);
  }

  #release(): void {
    const run = this.#run;
    this.#run = undefined;
    if (!run) return;
    cancelAnimationFrame(run.frame);
    run.finish();
  }

  #draw(progress: number): void {
    const started = performance.now();
    this.#grix.diagram.drawFrame(progress);
    this.#frameTime = performance.now() - started;
  }
}
