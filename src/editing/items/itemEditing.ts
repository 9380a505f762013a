import type { Grix } from '../../component';

/** Opens the item dialog for an existing item and saves what was changed in it. */
export class ItemEditing {
  readonly #grix: Grix;

  constructor(grix: Grix) {
    this.#grix = grix;
  }

  async editItem(_id: number, _x?: number, _y?: number): Promise<void> {}
}
