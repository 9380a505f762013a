import { cancelScrollAnimation, hideOverlay, isPageSeen, type Point, showOverlay } from '../../core';
import type { Workspace } from '../../workspace';
import { runFor } from '../drawing/whenIdle';
import { interpolate } from '../model/flight';

/** Ease in and out. */
const eased = (part: number): number => (part < 0.5 ? 2 * part * part : -1 + (4 - 2 * part) * part);

/** Milliseconds of the way that the first frame shows which moves. */
const firstStep = 16;

/** Milliseconds that it may take to get ready, and those of each frame meanwhile. */
const longestStart = 150;
const slice = 10;

interface Run {
  frame: number;
  scrollTarget: Point | undefined;
  /** Where the page seems to be, for it has gone to its goal at once. */
  place: Point | undefined;
  finish(): void;
}

const placeOf = ({ scrollLeft, scrollTop }: Element): Point => ({ x: scrollLeft, y: scrollTop });

/** Moves the drawn diagram from its old to its new geometry; at most one such run at a time. */
export class Transition {
  readonly #grix: Workspace;
  #run: Run | undefined;
  /** Milliseconds that the last frame took to draw. */
  #frameTime = 0;

  constructor(grix: Workspace) {
    this.#grix = grix;
    document.addEventListener('visibilitychange', () => this.#endUnseen());
  }

  /** Behind other windows no frame comes, and whoever waits for the last one would wait for ever. */
  #endUnseen(): void {
    if (!isPageSeen()) this.stop();
  }

  /**
   * Resolves when the last frame is drawn, or when the run is stopped. The page scrolls in step with the items, so
   * that each goes its way without a detour.
   */
  animate(duration: number, scrollTarget?: Point, ease = true): Promise<void> {
    this.cancel();
    const { view, page, drawing } = this.#grix.diagram;
    const count = view.drawn?.items.length ?? 0;
    const total = duration * Math.min(2, 1 + count / 100);
    const covered = !view.rotating;
    if (covered) showOverlay(0);
    const root = document.documentElement;
    root.classList.add('tvl-moving');
    if (scrollTarget) cancelScrollAnimation(page);
    const start = placeOf(page);
    return new Promise((resolve) => {
      const headStart = total > this.#frameTime ? this.#frameTime : 0;
      let started = scrollTarget ? undefined : performance.now() - headStart;
      let end: Point | undefined;
      let ready: Generator<void> | undefined;
      let deadline = 0;
      const run: Run = {
        frame: 0,
        scrollTarget,
        place: undefined,
        finish: () => {
          root.classList.remove('tvl-moving');
          if (covered) hideOverlay();
          resolve();
        },
      };
      const step = () => {
        if (scrollTarget && !end) {
          deadline ||= performance.now() + longestStart;
          ready ??= drawing.setOut(start, scrollTarget);
          if (runFor(slice, ready) || performance.now() > deadline) {
            Object.assign(start, placeOf(page));
            page.scrollTo(scrollTarget.x, scrollTarget.y);
            end = placeOf(page);
            // This frame takes longer than others and shows what is there: no part of the way is left out for it.
            show(0);
          }
          run.frame = requestAnimationFrame(step);
          return;
        }
        started ??= performance.now() - firstStep;
        const part = Math.min((performance.now() - started) / total, 1);
        const now = Math.round(1000 * (ease ? eased(part) : part));
        show(part < 1 || !view.rotating ? Math.min(999, now) : 1000);
        if (part < 1) {
          run.frame = requestAnimationFrame(step);
          return;
        }
        if (end) drawing.lookAt(end);
        run.place = end;
        if (view.rotating) this.cancel();
        else void drawing.comeToRest().then(() => this.#run === run && this.cancel());
      };
      const show = (progress: number) => {
        if (end) {
          const [x, y] = [interpolate(start.x, end.x, progress), interpolate(start.y, end.y, progress)];
          run.place = { x, y };
          drawing.lookAt(run.place);
        }
        this.#draw(progress);
      };
      this.#run = run;
      run.frame = requestAnimationFrame(step);
      this.#endUnseen();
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
    const { page, drawing } = this.#grix.diagram;
    drawing.lookAt();
    if (run.place) page.scrollTo(run.place.x, run.place.y);
    run.finish();
  }

  #draw(progress: number): void {
    const started = performance.now();
    this.#grix.diagram.drawing.drawFrame(progress);
    this.#frameTime = performance.now() - started;
  }
}
