import type { Grix } from '../../component';

/** Opens the relation dialog and saves what was changed in it. */
export class RelationEditing {
  readonly #grix: Grix;

  constructor(grix: Grix) {
    this.#grix = grix;
  }

  async showRelationDialog(_id: number): Promise<void> {}
}
