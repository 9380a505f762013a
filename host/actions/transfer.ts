/*
 * Exports the knowledge base as lists of records and takes such lists in again. An export reads
 * the fixed columns plus those that the filter flags ask for. An import checks the shape of the
 * whole request first, then feeds one Import object inside a single changeInRun call: categories,
 * then items, then relations. The order matters, because each record may refer to earlier ones by
 * the ids used in the request, and the maps in Import turn those into real ids. The reply hands
 * the maps back.
 */
import type {
  DataFilter,
  DataItem,
  DataRelation,
  IdMap,
  ImportedData,
  ImportedItem,
  ImportedRelation,
  ItemCategoryRecord,
  RelationCategoryRecord,
} from '../../protocol';
import { Failure } from '../failure';
import {
  categoryByName,
  chosenTags,
  hasCategory,
  itemKind,
  parseTags,
  relationKind,
  updateCategory,
} from '../store/categories';
import { insertItem, updateItem, writeNote } from '../store/items';
import { inListOrder } from '../store/listOrder';
import { type Ends, placeAtEnd } from '../store/places';
import { everyLevel, insertRelation, updateRelation } from '../store/relations';
import type { Store } from '../store/store';
import { type Action, changeInRun } from './action';

const getalldata: Action<'getalldata'> = (store, fields) => {
  const filter = fields.record<DataFilter>('jsonfilter');
  // Builds the optional part of a SELECT. The request only switches entries on or off; the SQL
  // text itself comes from the tables below. With id set, the items query gains descr under the
  // key d, and without it the reply has no such key.
  const wanted = (columns: [keyof DataFilter, string, string][]) =>
    columns.filter(([flag]) => filter[flag]).map(([, key, column]) => `, ${column} ${key}`);
  const itemColumns = wanted([
    ['id', 'd', 'descr'],
    ['in', 'a', "coalesce((SELECT html FROM note WHERE item=item.id), '')"],
    ['iu', 'u', 'url'],
    ['io', 'o', 'props'],
  ]);
  const relationColumns = wanted([
    ['rn', 'n', 'name'],
    ['rb', 'b', 'back'],
    ['rd', 'd', 'descr'],
    ['ro', 'o', 'props'],
    ['rv', 'v', 'level'],
  ]);
  // With a list of item ids the export holds no items, just the relations that touch one of them
  // at either end. An empty list still counts as a list and so gives no relations.
  const of = filter.of && JSON.stringify(filter.of);
  const among = 'IN (SELECT value FROM json_each(?))';
  const items = store.all<Omit<DataItem, 'tg'> & { tg: string }>(
    `SELECT id i, cat ti, name n, tags tg${itemColumns.join('')} FROM item ${of ? 'WHERE 0' : ''} ORDER BY id`,
  );
  // The two places are read for inListOrder and taken out again before the reply.
  const relations = store.all<Omit<DataRelation, 'tg'> & Ends & { tg: string }>(
    `SELECT id r, cat tr, f, t, fpos, tpos, tags tg${relationColumns.join('')} FROM relation
     ${of ? `WHERE f ${among} OR t ${among}` : ''} ORDER BY id`,
    ...(of ? [of, of] : []),
  );
  return {
    n: 0,
    it: store.all<ItemCategoryRecord>(
      'SELECT id ti, name tn, props o FROM category WHERE kind=0 ORDER BY id',
    ),
    rt: store.all<RelationCategoryRecord>(
      'SELECT id tr, name tn, props o FROM category WHERE kind=1 ORDER BY id',
    ),
    i: items.map((item) => ({ ...item, tg: parseTags(item.tg) })),
    r: (filter.rs ? inListOrder(relations) : relations).map(({ fpos: _, tpos: __, ...relation }) => ({
      ...relation,
      tg: parseTags(relation.tg),
    })),
  };
};

/** A text of imported data; undefined where there is none, so that a stored one is kept. */
function text(value: unknown): string | undefined {
  return value === undefined || value === null ? undefined : String(value);
}

/** Takes in the records of one request and remembers which real id each sent id became. */
class Import {
  readonly itemCategories: IdMap = {};
  readonly relationCategories: IdMap = {};
  readonly items: IdMap = {};
  readonly relations: IdMap = {};
  readonly #store: Store;

  constructor(store: Store) {
    this.#store = store;
  }

  addCategory(
    kind: number,
    sent: number,
    name: string | undefined,
    properties: string | undefined,
    update: boolean,
  ) {
    const store = this.#store;
    const ids = kind === itemKind ? this.itemCategories : this.relationCategories;
    // Only an id that is stored already can be updated in place; in other cases the name decides
    // which category the sent id stands for.
    if (update && hasCategory(store, kind, sent)) {
      updateCategory(store, sent, name, properties);
      ids[sent] = sent;
      return;
    }
    const id = categoryByName(store, kind, name ?? '', properties);
    // Fills in properties only where the category has none, so an import without the update flag
    // doesn't overwrite existing ones.
    if (properties) store.run("UPDATE category SET props=? WHERE id=? AND props=''", properties, id);
    ids[sent] = id;
  }

  /** The real category: a record of this request before a stored one, -1 for neither. */
  #category(kind: number, sent: unknown): number {
    const ids = kind === itemKind ? this.itemCategories : this.relationCategories;
    const id = Number(sent ?? -1);
    return ids[id] ?? (hasCategory(this.#store, kind, id) ? id : -1);
  }

  /**
   * An absent category or tag list stays undefined, which is different from an unknown category:
   * that becomes -1. Tags are sent as ids of the request and pass through the same lookup as the
   * category.
   */
  #grouping(kind: number, category: unknown, tags: unknown) {
    return {
      cat: category === undefined ? undefined : this.#category(kind, category),
      tags: Array.isArray(tags)
        ? chosenTags(this.#store, kind, tags, (tag) => this.#category(kind, tag))
        : undefined,
    };
  }

  addItem(sent: ImportedItem, update: boolean): void {
    const store = this.#store;
    const item = {
      name: text(sent.n),
      descr: text(sent.d),
      url: text(sent.u),
      props: text(sent.o),
      ...this.#grouping(itemKind, sent.ti, sent.tg),
    };
    let id = Number(sent.i);
    // Without the update flag, or with an id that isn't stored, the item gets a new id, and the
    // map below ties the sent id to it.
    const isKnown = update && store.exists('item', id);
    if (isKnown) updateItem(store, id, item);
    else id = insertItem(store, item);
    // A text replaces the note, an empty string deletes the note of an updated item, and an absent
    // value leaves it alone.
    if (sent.a) writeNote(store, id, String(sent.a), text(sent.at));
    else if (isKnown && sent.a === '') store.run('DELETE FROM note WHERE item=?', id);
    this.items[sent.i] = id;
  }

  /**
   * Ids of this request win over stored ones. If sent item 7 was inserted as 52, a relation to 7
   * joins 52, even when the store has a 7 of its own.
   */
  #item(sent: unknown): number {
    const id = Number(sent ?? -1);
    return this.items[id] ?? (this.#store.exists('item', id) ? id : -1);
  }

  addRelation(sent: ImportedRelation, update: boolean): void {
    const store = this.#store;
    const level = Number(sent.v ?? 0);
    const relation = {
      name: text(sent.n),
      back: text(sent.b),
      descr: text(sent.d),
      props: text(sent.o),
      level: sent.v === undefined ? undefined : level >= 1 ? Math.min(level, everyLevel) : everyLevel,
      ...this.#grouping(relationKind, sent.tr, sent.tg),
    };
    const id = Number(sent.r);
    const old =
      update && id >= 0 ? store.get<Ends>('SELECT f, fpos, t, tpos FROM relation WHERE id=?', id) : undefined;
    // An update may leave out an end to keep it. For a new relation a missing end resolves to -1
    // and the relation is skipped.
    const f = old && sent.f === undefined ? old.f : this.#item(sent.f);
    const t = old && sent.t === undefined ? old.t : this.#item(sent.t);
    // A relation with an unresolved end, or with one item at both ends, is passed over without
    // failing the import. It gets no entry in the map, which is how the sender can tell.
    if (f < 0 || t < 0 || f === t) return;
    if (old) {
      const places = { fpos: placeAtEnd(store, id, old, f, -1), tpos: placeAtEnd(store, id, old, t, -1) };
      updateRelation(store, id, { ...relation, f, t, ...places });
    }
    this.relations[sent.r] = old ? id : insertRelation(store, { f, t }, relation);
  }
}

const importdata: Action<'importdata'> = (store, fields) => {
  const data = fields.record<ImportedData>('jsondata');
  // Runs before anything is written, so a malformed list leaves the store untouched. Absent lists
  // are fine.
  for (const list of [data.it, data.rt, data.i, data.r]) {
    if (list && !(Array.isArray(list) && list.every((record) => record && typeof record === 'object'))) {
      throw new Failure(400, 'The imported data must be lists of records.');
    }
  }
  const { result: done, position } = changeInRun(store, fields, data.u, () => {
    const into = new Import(store);
    const [items, relations] = [Number(data.uei) === 1, Number(data.uer) === 1];
    // Properties may come as tp or as o, the key that getalldata writes, so an export can be sent
    // back as it is. If both are there, tp wins.
    for (const { ti, tn, tp, o } of data.it ?? []) {
      into.addCategory(itemKind, ti, text(tn), text(tp ?? o), items);
    }
    for (const { tr, tn, tp, o } of data.rt ?? []) {
      into.addCategory(relationKind, tr, text(tn), text(tp ?? o), relations);
    }
    for (const item of data.i ?? []) into.addItem(item, items);
    for (const relation of data.r ?? []) into.addRelation(relation, relations);
    return into;
  });
  // The reply names the real id of the first sent item, or -1 if there were no items.
  const first = data.i?.[0];
  return {
    tit: done.itemCategories,
    trt: done.relationCategories,
    ti: done.items,
    tr: done.relations,
    i: first ? done.items[first.i]! : -1,
    u: position,
  };
};

export const transferActions = { getalldata, importdata };
