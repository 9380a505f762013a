import type { Grix } from '../../component';
import { getStoredString, tryToStore } from '../../core';
import { comingFrom, type DrawnParent, parentsIn, type Standpoint } from '../layouts';
import type { LaidOutReply } from '../records';

/** So many diagrams are remembered. */
const most = 50;

interface StoredStandpoint {
  root: number;
  turn: number;
  parents: [item: number, DrawnParent][];
}

/**
 * Remembers how diagrams were drawn: whoever comes back to an item, or opens the page again, finds the picture that
 * was there. A diagram that was not seen yet is turned as it was seen from where the user comes.
 */
export class Standpoints {
  readonly #grix: Grix;
  #database = '';
  readonly #known = new Map<number, Standpoint>();

  constructor(grix: Grix) {
    this.#grix = grix;
  }

  get #storageKey(): string {
    return `db_${this.#database}_standpoint`;
  }

  find(root: number, previous: LaidOutReply | undefined): Standpoint | undefined {
    this.#enterDatabase();
    return this.#known.get(root) ?? (previous && comingFrom(previous, root));
  }

  keep(reply: LaidOutReply, turn: number): void {
    const root = reply.i[0].i;
    this.#known.delete(root);
    this.#known.set(root, { parents: parentsIn(reply), heading: { turn } });
    if (this.#known.size > most) this.#known.delete(this.#known.keys().next().value!);
    const stored: StoredStandpoint = { root, turn, parents: reply.keptParents ?? [] };
    if (this.#database) tryToStore(this.#storageKey, JSON.stringify(stored));
  }

  #enterDatabase(): void {
    const { databaseid } = this.#grix.core.browseHistory;
    if (databaseid === this.#database) return;
    this.#database = databaseid;
    this.#known.clear();
    try {
      const { root, turn, parents } = JSON.parse(getStoredString(this.#storageKey, '')) as StoredStandpoint;
      if (Number.isFinite(turn)) this.#known.set(root, { parents: new Map(parents), heading: { turn } });
    } catch {
      // Nothing was stored, or nothing that can be read: the diagram is drawn as it is by itself.
    }
  }
}
