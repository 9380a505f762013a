import type { Grix } from '../component';
import { listen } from '../core';
import { tvltooltip } from '../widgets';

const delay = 300;

const shown = (root: ParentNode, selector: string): HTMLElement[] =>
  [...root.querySelectorAll<HTMLElement>(selector)].filter((element) => element.checkVisibility());

/** Hides the bars beside items and relations a moment after the pointer left: it may be on its way to them. */
export class ContextToolbars {
  readonly #grix: Grix;
  #timer: number | undefined;
  /** Where the mouse is. After a touch it is nowhere. */
  #pointer: PointerEvent | undefined;

  constructor(grix: Grix) {
    this.#grix = grix;
    listen(
      document,
      'pointermove.tvlContextToolbar pointerdown.tvlContextToolbar',
      (event) => {
        const pointer = event as PointerEvent;
        this.#pointer = pointer.pointerType === 'mouse' ? pointer : undefined;
      },
      { capture: true, passive: true },
    );
  }

  /** Asked with every move of the pointer: live lists spare the search through all labels. */
  get visible(): boolean {
    const { element } = this.#grix;
    return ['itemtoolbar', 'relationtoolbar'].some((name) =>
      element.getElementsByClassName(name)[0]?.checkVisibility(),
    );
  }

  cancelHide(): void {
    clearTimeout(this.#timer);
    this.#timer = undefined;
  }

  /** Hides the bars, unless the pointer is over them when the time is up. The first of several calls counts. */
  scheduleHide(): void {
    if (!this.visible) {
      this.cancelHide();
      this.closePopups();
      return;
    }
    this.#timer ??= window.setTimeout(() => {
      this.#timer = undefined;
      const pointer = this.#pointer;
      const { diagram, element } = this.#grix;
      if (pointer && diagram.isPointerOverPopup(pointer)) return;
      this.closePopups();
      // What lies under the pointer now gets its own bar.
      const target = pointer?.target;
      if (target instanceof HTMLCanvasElement && element.contains(target)) diagram.onMouseMove(pointer!);
    }, delay);
  }

  /** Closing the tooltip takes the frames and bars with it. */
  closePopups(): void {
    for (const popup of shown(document, '.tvl-format-popup')) popup.style.display = 'none';
    tvltooltip.close();
  }

  hideNow(): void {
    this.cancelHide();
    for (const bar of shown(this.#grix.element, '.itemtoolbar')) bar.style.display = 'none';
    tvltooltip.close();
  }
}
