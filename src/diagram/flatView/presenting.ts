import { cancelScrollAnimation, type Point, type PresentationFocus, runInFrames } from '../../core';
import { standsStill } from '../../widgets';
import type { Workspace } from '../../workspace';
import { whenIdle } from '../drawing/whenIdle';

/** Milliseconds to a neighbour, and to whatever is far away. */
const shortest = 520;
const longest = 900;
const farAway = 1600;
/** Milliseconds of the way that the first frame shows. */
const firstStep = 30;

/** Sets out at once and lands softly. */
const eased = (part: number): number => 1 - (1 - part) ** 3 * (1 + 3 * part);

/** Leads the page from item to item. */
export class Presenting {
  readonly #grix: Workspace;
  #stop = () => {};
  #wished: PresentationFocus | undefined;

  constructor(grix: Workspace) {
    this.#grix = grix;
  }

  /** Resolves when the page has come there, or sets out for something else. */
  present(focus: PresentationFocus | undefined): Promise<void> {
    this.#stop();
    const { drawing, page, view } = this.#grix.diagram;
    const { spotlight, background } = drawing;
    this.#wished = undefined;
    const moves = view.animateTransitions !== 0 && !standsStill();
    cancelScrollAnimation(page);
    const middle = spotlight.turnTo(focus, moves);
    if (background.style === 'image-from-root') background.refresh(false, true);
    const from: Point = { x: page.scrollLeft, y: page.scrollTop };
    const to = middle
      ? { x: middle.x - page.clientWidth / 2, y: middle.y - page.clientHeight / 2 }
      : { ...from };
    const way = Math.hypot(to.x - from.x, to.y - from.y);
    if (!way) return Promise.resolve();
    const duration = moves ? shortest + (longest - shortest) * Math.min(1, way / farAway) : 0;
    return new Promise((resolve) => {
      let start: number | undefined;
      const stopFrames = runInFrames((now) => {
        start ??= now - firstStep;
        const part = duration && now !== Number.POSITIVE_INFINITY ? Math.min(1, (now - start) / duration) : 1;
        const share = eased(part);
        page.scrollTo(from.x + (to.x - from.x) * share, from.y + (to.y - from.y) * share);
        if (part === 1) resolve();
        return part < 1;
      });
      this.#stop = () => {
        stopFrames();
        resolve();
      };
    });
  }

  /** Makes what will be shown next when there is nothing else to do. */
  prepare(focus: PresentationFocus): void {
    this.#wished = focus;
    whenIdle(() => {
      if (this.#wished === focus) this.#grix.diagram.drawing.spotlight.prepare(focus);
    });
  }
}
