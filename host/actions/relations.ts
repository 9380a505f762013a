/*
 * Answers the requests that read, create, change, delete and sort relations, each of which joins
 * an item at f to an item at t. Handlers take their values from the request fields, check the ids
 * against the store and leave the writing to the store functions. A relation has a separate place
 * in the list of each of its two items, fpos and tpos, so changing an end or sorting a list also
 * means working out places. The handlers that write are wrapped in changing; getrelation isn't.
 */
import { Failure } from '../failure';
import { deleteRelation, insertItem } from '../store/items';
import { type Ends, placeAtEnd, placeBehind, placesOf, setPlace } from '../store/places';
import { everyLevel, insertRelation, isTableName, shownName, updateRelation } from '../store/relations';
import { type Action, changing } from './action';
import {
  elementsToDelete,
  namedTags,
  relationFields,
  requireElement,
  updateOwnCategory,
} from './elementFields';

const getrelation: Action<'getrelation'> = (store, fields) => {
  const relation = store.get<{
    f: number;
    t: number;
    name: string;
    back: string;
    descr: string;
    cat: number;
    category: string;
    tags: string;
    props: string;
  }>(
    `SELECT r.f, r.t, r.name, r.back, r.descr, r.cat, coalesce(c.name, '') category, r.tags, r.props
     FROM relation r LEFT JOIN category c ON c.id=r.cat WHERE r.id=?`,
    fields.int('id'),
  );
  // A missing relation is answered with r 0 and -1 for the ids, not with a failure.
  if (!relation) {
    return { r: 0, fr: -1, to: -1, n: '', b: '', nt: 0, bt: 0, t: '', ti: -1, tn: '', tg: [], o: '' };
  }
  return {
    r: 1,
    fr: relation.f,
    to: relation.t,
    n: shownName(relation.name),
    b: shownName(relation.back),
    nt: isTableName(relation.name) ? 1 : 0,
    bt: isTableName(relation.back) ? 1 : 0,
    t: relation.descr,
    ti: relation.cat,
    tn: relation.category,
    tg: namedTags(store, relation.tags),
    o: relation.props,
  };
};

/**
 * A negative idto asks for a new item named by nameto, which may be empty but not absent. Both
 * checks come before insertItem, so a refused request leaves no item without its relation behind.
 */
const newrelation: Action<'newrelation'> = changing((store, fields) => {
  const none = { r: -1, i: -1 };
  const start = fields.int('idfrom');
  const wanted = fields.int('idto');
  const name = fields.text('nameto');
  if (!store.exists('item', start) || wanted === start) return none;
  if (wanted >= 0 ? !store.exists('item', wanted) : name === undefined) return none;
  const end = wanted >= 0 ? wanted : insertItem(store, { name });
  const sequence = fields.int('sequencefrom');
  const fpos = sequence < 0 ? undefined : placeBehind(store, start, sequence, -1);
  return { r: insertRelation(store, { f: start, t: end, fpos }, relationFields(store, fields)), i: end };
});

const updaterelation: Action<'updaterelation'> = changing((store, fields) => {
  const id = fields.int('id');
  if (id < 0) return {};
  requireElement(store, 'relation', id);
  const old = store.get<Ends>('SELECT f, fpos, t, tpos FROM relation WHERE id=?', id)!;
  // A negative idfrom or idto keeps the stored end. The stored ends are also handed to placeAtEnd,
  // so they have to be read before the row is updated.
  const f = fields.int('idfrom') < 0 ? old.f : fields.int('idfrom');
  const t = fields.int('idto') < 0 ? old.t : fields.int('idto');
  requireElement(store, 'item', f);
  requireElement(store, 'item', t);
  if (f === t) throw new Failure(409, 'An item can’t be joined to itself.');
  const fpos = placeAtEnd(store, id, old, f, fields.int('sequencefrom'));
  const tpos = placeAtEnd(store, id, old, t, fields.int('sequenceto'));
  const level = fields.int('visibleuptolevel');
  updateRelation(store, id, {
    ...relationFields(store, fields),
    f,
    t,
    fpos,
    tpos,
    level: level < 1 ? undefined : Math.min(level, everyLevel),
  });
  updateOwnCategory(store, 'relation', id, fields);
  return {};
});

const deleterelation: Action<'deleterelation'> = changing((store, fields) => {
  for (const id of elementsToDelete(fields)) deleteRelation(store, id);
  return { all: 1 };
});

/**
 * Numbers inside names compare by value, so Part 2 comes before Part 10.
 */
const collator = new Intl.Collator(undefined, { numeric: true });

const sortrelations: Action<'sortrelations'> = changing((store, fields) => {
  const item = fields.int('id');
  const places = placesOf(store, item);
  const names = new Map(
    store
      .all<{ id: number; plain: string }>(
        'SELECT id, plain FROM item WHERE id IN (SELECT value FROM json_each(?))',
        JSON.stringify(places.map((place) => place.other)),
      )
      .map(({ id, plain }) => [id, plain]),
  );
  const direction = fields.flag('descending') ? -1 : 1;
  // The sort is stable and direction only turns the sign, so equal names keep their present order
  // in both directions. With b, a and c at places 10, 20 and 30, a gets 10, b gets 20 and c stays
  // at 30.
  const sorted = places.toSorted(
    (one, two) => direction * collator.compare(names.get(one.other) ?? '', names.get(two.other) ?? ''),
  );
  // The relations share out the places that the list has, so those that stay where they are aren't written.
  for (const [index, { id }] of sorted.entries()) setPlace(store, item, id, places[index]!.pos);
  return {};
});

export const relationActions = { getrelation, newrelation, updaterelation, deleterelation, sortrelations };
