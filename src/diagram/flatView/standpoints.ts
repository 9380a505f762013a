import { getStoredString, tryToStore } from '../../core';
import type { Workspace } from '../../workspace';
import { comingFrom, type DrawnPlace, type Standpoint } from '../layouts';
import type { LaidOutReply } from '../records';

/** So many diagrams are remembered for each knowledge base. */
const most = 50;

interface Drawn {
  turn: number;
  /** The newest relation of that time. */
  newest?: number;
  /** Where items hang that have another parent than the host gives them. Earlier versions knew one place for each. */
  parents: [item: number, places: DrawnPlace | readonly DrawnPlace[]][];
}

/**
 * Remembers how diagrams were drawn: whoever comes back to an item, or opens the page again, finds the picture that
 * was there. A diagram that was not seen yet is turned as it was seen from where the user comes.
 */
export class Standpoints {
  readonly #grix: Workspace;
  #database = '';
  /** What is stored of them, as far as this page knows. */
  #text = '';
  /** By the root. */
  #known = new Map<number, Drawn>();
  /** The last diagram, also while another view has the screen. */
  #last: LaidOutReply | undefined;

  constructor(grix: Workspace) {
    this.#grix = grix;
  }

  get #storageKey(): string {
    return `db_${this.#database}_standpoints`;
  }

  find(root: number, previous: LaidOutReply | undefined): Standpoint {
    this.#enterDatabase();
    const known = this.#known.get(root);
    if (!known) return previous ? comingFrom(previous, root) : { places: new Map() };
    const last = this.#last?.places;
    const isSame = this.#last?.i[0].i === root;
    const places = new Map(isSame ? last : known.parents.map(([id, kept]) => [id, [kept].flat()]));
    const prefer = (id: number, place: DrawnPlace) => places.set(id, [place, ...(places.get(id) ?? [])]);
    // What was moved around another root since then is there now, too.
    const { newest = Number.POSITIVE_INFINITY } = known;
    for (const [id, [place]] of (!isSame && last) || [])
      if (place?.relation && place.relation > newest) prefer(id, place);
    for (const { id, parentId, sequence } of this.#grix.diagram.view.newItems)
      prefer(id, { parent: parentId, sequence });
    return { places, heading: { turn: known.turn } };
  }

  keep(reply: LaidOutReply, turn: number): void {
    const root = reply.i[0].i;
    this.#last = reply;
    this.#known.delete(root);
    this.#known.set(root, {
      turn,
      newest: reply.r.reduce((newest, { r }) => Math.max(newest, r), 0),
      parents: reply.keptPlaces ?? [],
    });
    if (this.#known.size > most) this.#known.delete(this.#known.keys().next().value!);
    const text = JSON.stringify([...this.#known]);
    if (this.#database && tryToStore(this.#storageKey, text)) this.#text = text;
  }

  #enterDatabase(): void {
    const { databaseid } = this.#grix.core.browseHistory;
    const isOther = databaseid !== this.#database;
    this.#database = databaseid;
    if (isOther) this.#last = undefined;
    const text = databaseid && getStoredString(this.#storageKey, '');
    if (!isOther && text === this.#text) return;
    this.#text = text;
    this.#known = new Map();
    try {
      const stored = JSON.parse(text || '[]') as [number, Drawn][];
      const readable = stored.filter(
        ([, { turn, parents }]) => Number.isFinite(turn) && Array.isArray(parents),
      );
      this.#known = new Map(readable);
    } catch {
      // What can't be read is forgotten: the diagram is drawn as it is by itself.
    }
  }
}
