import type { Filter } from './filter';
import type { Store } from './store';

export interface WalkLimits {
  items: number;
  levels: number;
  /** Children of one item on the levels 1, 2, 3, and 4 and below. */
  children: number[];
  tableRelations: boolean;
}

/** An item that the walk reached. */
export interface Reached {
  id: number;
  /** Index of the parent, -1 for the root. */
  parent: number;
  level: number;
  children: number;
  /** Order number in the parent's list: 10, 20, 30 … */
  sequence: number;
  /** The relation by which it came in, -1 for the root. */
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
];

/** A list is read in pages, so that a long one costs no more than what is taken from it. */
const pageSize = 200;

const page = `SELECT id, t, tab, level, cat, tags, fpos AS pos FROM relation WHERE f=? AND fpos>?
  UNION ALL SELECT id, f, tab, level, cat, tags, tpos FROM relation WHERE t=? AND tpos>?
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

/** Goes from the root over relations in both directions, level by level, until a limit is reached. */
export function walk(store: Store, root: number, limits: WalkLimits, filter: Filter): Reached[] {
  const reached: Reached[] = [{ id: root, parent: -1, level: 0, children: 0, sequence: 0, relation: -1 }];
  const seen = new Set([root]);
  for (let index = 0; index < reached.length && reached.length < limits.items; index++) {
    const item = reached[index]!;
    if (item.level >= limits.levels) break;
    const level = item.level + 1;
    const most = limits.children[Math.min(level, limits.children.length) - 1]!;
    let rank = 0;
    for (const row of listOf(store, item.id)) {
      const [relation, other, tab, shownTo, category, tags] = row;
      rank++;
      if (seen.has(other) || shownTo < level || (tab && !limits.tableRelations)) continue;
      if (filter.active && (filter.barsRelation(relation, category, tags) || filter.barsItem(other)))
        continue;
      seen.add(other);
      reached.push({ id: other, parent: index, level, children: 0, sequence: rank * 10, relation });
      item.children++;
      if (item.children >= most || reached.length >= limits.items) break;
    }
  }
  return reached;
}
