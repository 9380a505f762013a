import type { Grix } from '../../component';

/** Clear covers over the diagram and all panels: while something edits, nothing beneath them reacts. */
export class EditOverlays {
  readonly #grix: Grix;
  #timer = 0;

  constructor(grix: Grix) {
    this.#grix = grix;
    // Who presses beside a dialog goes on typing in it.
    const keepFocus = (event: Event) => {
      if ((event.target as Element).matches('.editoverlay')) event.preventDefault();
    };
    grix.element.addEventListener('mousedown', keepFocus, { capture: true });
  }

  /** Takes effect after the event that asked for it; the last of several calls counts. */
  show(on: boolean): void {
    clearTimeout(this.#timer);
    this.#timer = window.setTimeout(() => {
      for (const overlay of this.#grix.element.querySelectorAll<HTMLElement>('.editoverlay')) {
        overlay.style.display = on ? 'block' : 'none';
      }
    }, 1);
  }
}
