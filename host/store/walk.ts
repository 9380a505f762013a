import type { Filter } from './filter';
import type { Store } from './store';

export interface WalkLimits {
  items: number;
  levels: number;
  /** Children of one item on the levels 1, 2, 3, and 4 and below. */
  children: number[];
  tableRelations: boolean;
  /** Relations of every level, and also the items that none connects with the root. */
  everything: boolean;
}

/** An item that the walk reached. */
export interface Reached {
  id: number;
  /** Index of the parent, -1 for a root. */
  parent: number;
  level: number;
  children: number;
  /** Order number in the parent's list: 10, 20, 30 … */
  sequence: number;
  /** The relation by which it came in, -1 for a root. */
  relation: number;
}

type ListRow = [
  id: number,
  other: number,
  tab: number,
  level: number,
  cat: number,
  tags: string,
  pos: number,
  leads: number,
];

/** A list is read in pages, so that a long one costs no more than what is taken from it. */
const pageSize = 200;

const page = `SELECT id, t, tab, level, cat, tags, fpos AS pos, 1 FROM relation WHERE f=? AND fpos>?
  UNION ALL SELECT id, f, tab, level, cat, tags, tpos, 0 FROM relation WHERE t=? AND tpos>?
  ORDER BY pos LIMIT ${pageSize}`;

function* listOf(store: Store, item: number): Generator<ListRow> {
  let last = -Number.MAX_VALUE;
  for (;;) {
    const rows = store.tuples<ListRow>(page, item, last, item, last);
    yield* rows;
    if (rows.length < pageSize) return;
    last = rows.at(-1)![6];
  }
}

/** What a walk found. */
interface Walk {
  reached: Reached[];
  /** Order numbers of relations, by id, in the lists of the items from which they lead. */
  sequences: Map<number, number>;
}

/** Those that no one has seen yet by the time they are asked for. */
function* findUnseen(store: Store, seen: ReadonlySet<number>, filter: Filter): Generator<number, undefined> {
  for (const id of store.column('SELECT id FROM item ORDER BY id'))
    if (!seen.has(id) && !(filter.active && filter.barsItem(id))) yield id;
}

/**
 * Goes from the root over relations in both directions, level by level, until a limit is reached; then, where wanted,
 * from the first of the items that are left.
 */
export function walk(store: Store, root: number, limits: WalkLimits, filter: Filter): Walk {
  const reached: Reached[] = [];
  const sequences = new Map<number, number>();
  const seen = new Set<number>();
  const begin = (id: number) => {
    seen.add(id);
    reached.push({ id, parent: -1, level: 0, children: 0, sequence: 0, relation: -1 });
  };
  begin(root);
  const left = limits.everything ? findUnseen(store, seen, filter) : undefined;
  for (let index = 0; reached.length < limits.items; index++) {
    if (index === reached.length) {
      const next = left?.next();
      if (!next || next.done) break;
      begin(next.value);
    }
    const item = reached[index]!;
    if (item.level >= limits.levels) continue;
    const level = item.level + 1;
    const most = limits.children[Math.min(level, limits.children.length) - 1]!;
    let rank = 0;
    for (const row of listOf(store, item.id)) {
      const [relation, other, tab, shownTo, category, tags, , leads] = row;
      rank++;
      if (leads) sequences.set(relation, rank * 10);
      const isHidden = shownTo < level && !limits.everything;
      if (seen.has(other) || isHidden || (tab && !limits.tableRelations)) continue;
      if (filter.active && (filter.barsRelation(relation, category, tags) || filter.barsItem(other)))
        continue;
      seen.add(other);
      reached.push({ id: other, parent: index, level, children: 0, sequence: rank * 10, relation });
      item.children++;
      if (item.children >= most || reached.length >= limits.items) break;
    }
  }
  return { reached, sequences };
}
