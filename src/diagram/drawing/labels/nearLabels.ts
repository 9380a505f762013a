import type { DiagramPage } from '../canvas/diagramPage';
import type { ItemLabel, ItemLabels } from './itemLabels';

/** So far around the window, in page pixels, labels have their elements, and farther away they lose them. */
const near = 400;
const far = 1200;
/** Milliseconds at a time in which elements are made that are not seen yet. */
const slice = 6;

/** Milliseconds without a scroll after which the page rests. */
const pause = 120;

/** Gives labels near the window their elements: those in sight at once, the others when nothing else is to be done. */
export class NearLabels {
  readonly #elements: DiagramPage;
  readonly #labels: ItemLabels;
  #waiting: ItemLabel[] = [];
  #timer = 0;
  /** Called when all have their elements. */
  onComplete: () => void = () => {};

  constructor(elements: DiagramPage, labels: ItemLabels) {
    this.#elements = elements;
    this.#labels = labels;
  }

  /** Called when labels have come to rest somewhere else. Those in sight get their elements one by one. */
  *settle(): Generator<void> {
    const seen = this.#sort();
    this.#goOn(0);
    for (const label of seen) {
      this.#labels.show(label);
      yield;
    }
  }

  /** The page has scrolled. New elements would hold it up: they wait until it rests. */
  follow(): void {
    this.#goOn(pause, () => {
      const seen = this.#sort();
      this.#waiting.push(...seen);
    });
  }

  stop(): void {
    clearTimeout(this.#timer);
    this.#waiting = [];
  }

  /** Gives the labels in sight that lack something; others near the window wait, and far ones lose their elements. */
  #sort(): ItemLabel[] {
    const { page } = this.#elements;
    const [left, top] = [page.scrollLeft, page.scrollTop];
    const [right, bottom] = [left + page.clientWidth, top + page.clientHeight];
    this.#waiting = [];
    const seen: ItemLabel[] = [];
    for (const label of this.#labels.all()) {
      const across = Math.max(left - label.left - label.width, label.left - right);
      // Chips stand above a card, and its pointer below.
      const down = Math.max(top - label.top - label.height, label.top - bottom) - 40;
      const distance = Math.max(across, down);
      if (distance < near) {
        if (!label.outdated && !label.moved) continue;
        // An element that is still where its label was may stand in the window.
        const isUrgent = distance < 0 || label.made?.root.isConnected;
        (isUrgent ? seen : this.#waiting).push(label);
      } else if (distance > far || label.moved) this.#labels.hide(label);
    }
    return seen;
  }

  /** Moves on for a moment with what still lacks its element. */
  #goOn(delay: number, begin?: () => void): void {
    clearTimeout(this.#timer);
    this.#timer = window.setTimeout(() => {
      begin?.();
      const end = performance.now() + slice;
      while (this.#waiting.length && performance.now() < end) this.#labels.show(this.#waiting.pop()!);
      if (this.#waiting.length) this.#goOn(0);
      else this.onComplete();
    }, delay);
  }
}
