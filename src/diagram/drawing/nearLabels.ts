import type { DiagramPage } from './diagramPage';
import type { ItemLabel, ItemLabels } from './itemLabels';

/** So far around the window, in page pixels, labels have their elements, and farther away they lose them. */
const near = 400;
const far = 1200;
/** Milliseconds at a time in which elements are made that are not seen yet. */
const slice = 6;

/** Gives labels near the window their elements: those in sight at once, the others when nothing else is to be done. */
export class NearLabels {
  readonly #elements: DiagramPage;
  readonly #labels: ItemLabels;
  #waiting: ItemLabel[] = [];
  #timer = 0;

  constructor(elements: DiagramPage, labels: ItemLabels) {
    this.#elements = elements;
    this.#labels = labels;
  }

  /** Called when labels or the page have come to rest somewhere else. */
  follow(): void {
    const { page } = this.#elements;
    const [left, top] = [page.scrollLeft, page.scrollTop];
    const [right, bottom] = [left + page.clientWidth, top + page.clientHeight];
    this.#waiting = [];
    for (const label of this.#labels.all()) {
      const across = Math.max(left - label.left - label.width, label.left - right);
      // Chips stand above a card, and its pointer below.
      const down = Math.max(top - label.top - label.height, label.top - bottom) - 40;
      const distance = Math.max(across, down);
      if (distance < 0) {
        if (label.outdated || label.moved) this.#labels.show(label);
      } else if (distance < near) {
        if (label.outdated || label.moved) this.#waiting.push(label);
      }
      // The element of one that has moved would stay behind, and may stand in the window.
      else if (distance > far || label.moved) this.#labels.hide(label);
    }
    if (this.#waiting.length) this.#timer ||= window.setTimeout(() => this.#go());
  }

  /** Moves on for a moment with what is not seen yet. */
  #go(): void {
    this.#timer = 0;
    const end = performance.now() + slice;
    while (this.#waiting.length && performance.now() < end) this.#labels.show(this.#waiting.pop()!);
    if (this.#waiting.length) this.#timer = window.setTimeout(() => this.#go());
  }

  stop(): void {
    this.#waiting = [];
  }
}
