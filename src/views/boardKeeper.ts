import type { Change, Keeper } from '../knowledge';
import type { Workspace } from '../workspace';

/** Keeps cards on the boards that are shown, whoever changes the knowledge base. */
export class BoardKeeper implements Keeper {
  readonly #grix: Workspace;

  constructor(grix: Workspace) {
    this.#grix = grix;
  }

  get isNeeded(): boolean {
    return this.#grix.views.whiteboards.shown.length > 0;
  }

  async around<Stored>(change: Change, store: () => Promise<Stored>): Promise<Stored> {
    const { newItem, newRelation } = change;
    const { board, whiteboards } = this.#grix.views;
    if (newItem) return board?.aroundNew ? board.aroundNew(newItem, store) : store();
    if (!newRelation) await whiteboards.board.pinDetached(change);
    const stored = await store();
    if (newRelation) await whiteboards.board.unpin(...newRelation);
    return stored;
  }
}
