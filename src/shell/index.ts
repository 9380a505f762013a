import type { Grix } from '../component';
import { buildSelectorHandles } from './toolbars/selectorHandles';

/** The interface around the diagram: galleries, toolbars, keyboard and modes. */
export class Shell {
  readonly #grix: Grix;

  constructor(grix: Grix) {
    this.#grix = grix;
  }

  buildSelectorHandles(): void {
    buildSelectorHandles(this.#grix);
  }
}
