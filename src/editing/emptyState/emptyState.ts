import type { Grix } from '../../component';

/** The panel over a knowledge base without items, and the way from it to the first one. */
export class EmptyState {
  readonly #grix: Grix;

  constructor(grix: Grix) {
    this.#grix = grix;
  }

  show(): void {}
  hide(): void {}
  collapse(): boolean {
    return false;
  }
  async startFirstItem(): Promise<void> {
    await this.#grix.editing.createItem({ parent: -1 });
  }
}
