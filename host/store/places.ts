import type { Store } from './store';

/** A relation in the ordered list of one item, whichever end the item stands at. No place is taken twice. */
interface Place {
  id: number;
  /** The item at the other end. */
  other: number;
  pos: number;
}

const list = `SELECT id, t AS other, fpos AS pos FROM relation WHERE f=?
  UNION ALL SELECT id, f, tpos FROM relation WHERE t=? ORDER BY pos LIMIT ?`;

/** The ordered list of an item, or its beginning. */
export function placesOf(store: Store, item: number, count = -1): Place[] {
  return store.all<Place>(list, item, item, count);
}

export function endOfList(store: Store, item: number): number {
  const last = store.value<number | null>(
    'SELECT max((SELECT coalesce(max(fpos),0) FROM relation WHERE f=?), (SELECT coalesce(max(tpos),0) FROM relation WHERE t=?))',
    item,
    item,
  );
  return Math.floor(last ?? 0) + 1;
}

export function setPlace(store: Store, item: number, relation: number, pos: number): void {
  store.run('UPDATE relation SET fpos=? WHERE id=? AND f=? AND fpos<>?', pos, relation, item, pos);
  store.run('UPDATE relation SET tpos=? WHERE id=? AND t=? AND tpos<>?', pos, relation, item, pos);
}

/**
 * The place for a relation that shall stand behind the last other one whose order number (10, 20, 30 …) is
 * at most `sequence`. `relation` is -1 while it is not in the list yet.
 */
export function placeBehind(store: Store, item: number, sequence: number, relation: number): number {
  const rank = Math.floor(sequence / 10);
  const places = placesOf(store, item, rank + 2);
  const others = places.filter((place) => place.id !== relation);
  const reached = places.slice(0, rank).filter((place) => place.id !== relation).length;
  const before = others[reached - 1];
  const after = others[reached];
  const now = places.find((place) => place.id === relation);
  const isBetween = (pos: number) => (!before || pos > before.pos) && (!after || pos < after.pos);
  if (now && isBetween(now.pos)) return now.pos;
  if (!after) return Math.floor(before?.pos ?? 0) + 1;
  if (!before) return Math.ceil(after.pos) - 1;
  // Fifteen digits survive the undo history's texts exactly.
  const middle = Number(((before.pos + after.pos) / 2).toPrecision(15));
  if (isBetween(middle)) return middle;
  const all = placesOf(store, item).filter((place) => place.id !== relation);
  for (const [index, place] of all.entries()) {
    setPlace(store, item, place.id, index < reached ? index + 1 : index + 2);
  }
  return reached + 1;
}

/** The two ends of a relation and its places in their lists. */
export interface Ends {
  f: number;
  fpos: number;
  t: number;
  tpos: number;
}

/** The place at an end: the wished one, else the one it has in that item's list, else behind all others. */
export function placeAtEnd(store: Store, id: number, old: Ends, item: number, sequence: number): number {
  if (sequence >= 0) return placeBehind(store, item, sequence, id);
  if (item === old.f) return old.fpos;
  return item === old.t ? old.tpos : endOfList(store, item);
}
