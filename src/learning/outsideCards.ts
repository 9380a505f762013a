import type { MapRelationRecord, ProgressRow } from '../../protocol';
import type { Grix } from '../component';
import { leaveToCaller, requestAction } from '../core';
import { roomFor } from '../knowledge';
import { targetKinds } from './card';
import type { LearnItemRecord, LearnReply } from './items';
import { findDue } from './scheduling/learnedToday';

/** So many due cards are looked after, whatever the size of a unit. */
const fewest = 10;
const most = 25;
/** Of what surrounds one of them. */
const neighbours = 40;

interface Place {
  kind: number;
  id: number;
  due: number;
}

/** Adds what surrounds an item to a reply. Items that were not there are marked: they give no new cards. */
export class ReplyMerger {
  readonly #target: LearnReply;
  readonly #places: Map<number, number>;
  readonly #relations: Set<number>;

  constructor(target: LearnReply) {
    this.#target = target;
    this.#places = new Map(target.i.map(({ i }, index) => [i, index]));
    this.#relations = new Set(target.r.map(({ r }) => r));
  }

  hasItem(id: number): boolean {
    return this.#places.has(id);
  }
  /** What a card is about is there. */
  has({ kind, id }: Pick<Place, 'kind' | 'id'>): boolean {
    return kind === targetKinds.relation ? this.#relations.has(id) : this.#places.has(id);
  }

  merge(loaded: LearnReply, root: number): void {
    const isAbove = ({ f, t }: MapRelationRecord) => t === root && f !== root;
    const above = new Set(loaded.r.filter(isAbove).map(({ f }) => f));
    const added: [LearnItemRecord, LearnItemRecord][] = [];
    for (const record of loaded.i) {
      if (this.#places.has(record.i)) continue;
      const copy = { ...record, lx: 1 };
      this.#places.set(record.i, this.#target.i.length);
      this.#target.i.push(copy);
      added.push([copy, record]);
    }
    for (const [copy, { i, p }] of added) {
      const parent = i === root || above.has(i) ? undefined : loaded.i[p];
      copy.p = parent ? this.#places.get(parent.i)! : -1;
    }
    for (const relation of loaded.r) {
      if (this.#relations.has(relation.r)) continue;
      this.#relations.add(relation.r);
      this.#target.r.push(relation);
    }
    const known = new Set(this.#target.it.map(({ ti }) => ti));
    this.#target.it.push(...loaded.it.filter(({ ti }) => !known.has(ti)));
  }
}

/** The items and relations with due cards that a reply lacks, the most urgent first. */
function findPlaces(rows: Iterable<ProgressRow>, merger: ReplyMerger): Place[] {
  const places = new Map<string, Place>();
  for (const { 0: kind, 1: id, 7: due } of rows) {
    if (merger.has({ kind, id })) continue;
    const key = `${kind}:${id}`;
    places.set(key, { kind, id, due: Math.min(due, places.get(key)?.due ?? due) });
  }
  return [...places.values()].sort((a, b) => a.due - b.due);
}

/**
 * Brings due cards whose items are not in a diagram into its reply, as many as a unit may ask. What was loaded is kept,
 * for the same cards are missing in the next reply, too.
 */
export class OutsideCards {
  readonly #grix: Grix;
  readonly #loaded = new Map<number, Promise<LearnReply | undefined>>();
  readonly #starts = new Map<number, Promise<number>>();

  constructor(grix: Grix) {
    this.#grix = grix;
  }

  /** Resolves with the number of due cards that are still outside. What can't be loaded stays there. */
  async add(reply: LearnReply, rows: ReadonlyMap<unknown, ProgressRow>, unitSize: number): Promise<number> {
    if (!rows.size || !reply.i.length) return 0;
    const due = findDue(rows.values(), Date.now());
    const merger = new ReplyMerger(reply);
    const places = findPlaces(due, merger);
    for (const place of places.slice(0, Math.min(most, Math.max(fewest, unitSize)))) {
      if (merger.has(place)) continue;
      const item = place.kind === targetKinds.relation ? await this.#startOf(place.id) : place.id;
      if (item < 0 || (place.kind !== targetKinds.relation && merger.hasItem(item))) continue;
      const loaded = await this.#load(item);
      if (loaded) merger.merge(loaded, item);
    }
    return [...due].filter(([kind, id]) => !merger.has({ kind, id })).length;
  }

  #startOf(relation: number): Promise<number> {
    const ask = async () => {
      const { r, fr } = await this.#grix.knowledge.relations.get(relation);
      return r === 1 ? fr : -1;
    };
    const start = this.#starts.get(relation) ?? ask().catch(() => -1);
    this.#starts.set(relation, start);
    return start;
  }

  #load(id: number): Promise<LearnReply | undefined> {
    const loaded = this.#loaded.get(id) ?? this.#ask(id).catch(() => undefined);
    this.#loaded.set(id, loaded);
    return loaded;
  }

  async #ask(id: number): Promise<LearnReply | undefined> {
    const { core, diagram, session } = this.#grix;
    const { filter } = core;
    const request = {
      action: 'map',
      id,
      search: '',
      ...roomFor(neighbours, 1),
      crosslinks: 1,
      tablerelations: diagram.view.tableRelations,
      hierarchical: 0,
      bookmarks: 0,
      expanded: 1,
      displaymode: 0,
      imagecache: '[]',
      ...filter.toRequest(),
      textnoterecordid: -1,
      updatetextnote: 0,
      database: session.database,
    } as const;
    const reply = await requestAction(request, leaveToCaller);
    return reply.n === 0 && Array.isArray(reply.i) ? reply : undefined;
  }
}
