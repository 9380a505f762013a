import type { Grix } from '../../component';
import { cancelScrollAnimation, hideOverlay, type Point, showOverlay } from '../../core';
import { interpolate } from '../model/flight';

/** Ease in and out. */
const eased = (part: number): number => (part < 0.5 ? 2 * part * part : -1 + (4 - 2 * part) * part);

interface Run {
  frame: number;
  scrollTarget: Point | undefined;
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

  /**
   * Resolves when the last frame is drawn, or when the run is stopped. The page scrolls in step with the items, so
   * that each goes its way without a detour.
   */
  animate(duration: number, scrollTarget?: Point, ease = true): Promise<void> {
    this.cancel();
    const { view, page } = this.#grix.diagram;
    const count = view.drawn?.items.length ?? 0;
    const total = duration * Math.min(2, 1 + count / 100);
    const headStart = this.#frameTime > 0 && total > this.#frameTime ? this.#frameTime : 0;
    const covered = !view.rotating;
    if (covered) showOverlay(0);
    const root = document.documentElement;
    root.classList.add('tvl-moving');
    if (scrollTarget) cancelScrollAnimation(page);
    const scrollStart = { x: page.scrollLeft, y: page.scrollTop };
    return new Promise((resolve) => {
      const started = performance.now() - headStart;
      const run: Run = {
        frame: 0,
        scrollTarget,
        finish: () => {
          root.classList.remove('tvl-moving');
          if (covered) hideOverlay();
          resolve();
        },
      };
      const step = () => {
        const part = Math.min((performance.now() - started) / total, 1);
        // The last frame is drawn once, when it is time.
        const progress = part < 1 ? Math.min(999, Math.round(1000 * (ease ? eased(part) : part))) : 1000;
        if (scrollTarget) {
          const along = (axis: 'x' | 'y') => interpolate(scrollStart[axis], scrollTarget[axis], progress);
          page.scrollTo(along('x'), along('y'));
        }
        this.#draw(progress);
        if (part < 1) run.frame = requestAnimationFrame(step);
        else this.cancel();
      };
      this.#run = run;
      run.frame = requestAnimationFrame(step);
    });
  }

  /** Ends a run at once with its final frame. */
  stop(): void {
    if (!this.#run) return;
    const { scrollTarget } = this.#run;
    this.cancel();
    if (scrollTarget) this.#grix.diagram.page.scrollTo(scrollTarget.x, scrollTarget.y);
    this.#draw(1000);
  }

  /** Ends a run without a frame: another one follows. */
  cancel(): void {
    const run = this.#run;
    this.#run = undefined;
    if (!run) return;
    cancelAnimationFrame(run.frame);
    run.finish();
  }

  #draw(progress: number): void {
    const started = performance.now();
    this.#grix.diagram.drawing.drawFrame(progress);
    this.#frameTime = performance.now() - started;
  }
}
