import type { Filter } from './filter';
import { everyLevel } from './relations';
import type { Store } from './store';
import type { Reached, WalkLimits } from './walk';

/** A relation between two items of a selection. */
export interface InnerRelation {
  id: number;
  f: number;
  t: number;
  /** Indexes of the two ends. */
  start: number;
  end: number;
  name: string;
  back: string;
  cat: number;
  tags: string;
  level: number;
  props: string;
}

type InnerRow = [
  start: number,
  id: number,
  f: number,
  t: number,
  tab: number,
  name: string,
  back: string,
  cat: number,
  tags: string,
  level: number,
  props: string,
];

/** Up to this many relations out of a selection are looked at one by one, which is quicker than counting them. */
const mostLookedAt = 5000;

/** Each end of a relation with the other one. */
const ends = [
  ['f', 't'],
  ['t', 'f'],
] as const;

/** The relations of the items that a walk reached: those among them, and the number that leads out. */
export class Selection {
  /** Relations among the items that only their level hides. */
  readonly hidden: number[] = [];
  /** For each item: relations out of the selection that are barred, and all others. */
  readonly barred: number[];
  readonly more: number[];
  readonly #reached: Reached[];
  readonly #indexes: Map<number, number>;
  readonly #shown = new Map<number, InnerRelation>();

  constructor(store: Store, reached: Reached[], limits: WalkLimits, filter: Filter) {
    this.#reached = reached;
    this.#indexes = new Map(reached.map((item, index) => [item.id, index]));
    this.barred = reached.map(() => 0);
    this.more = reached.map(() => 0);
    const ids = JSON.stringify(reached.map((item) => item.id));
    const isPassed = (tab: number) => tab > 0 && !limits.tableRelations;

    const countsTables = !limits.tableRelations && store.value('SELECT 1 FROM relation WHERE tab>0 LIMIT 1');
    this.#countRelations(store, ids, Boolean(countsTables));
    const tables = countsTables ? 'AND r.tab=0' : '';
    const isLong = this.more.reduce((sum, count) => sum + count, 0) > mostLookedAt;
    const isCounted = filter.active && isLong;
    if (isCounted) this.#countBarredByFilter(store, ids, filter, tables);
    // The filter does not keep the root away, but its relations were counted by it.
    const isRootBarred = isCounted && filter.barsItem(reached[0]!.id);

    const inner = store.tuples<InnerRow>(
      `SELECT j.key, r.id, r.f, r.t, r.tab, r.name, r.back, r.cat, r.tags, r.level, r.props
       FROM json_each(?) j CROSS JOIN relation r ON r.f=j.value WHERE r.t IN (SELECT value FROM json_each(?))`,
      ids,
      reached.length > 1 ? ids : '[]',
    );
    for (const [start, id, f, t, tab, name, back, cat, tags, level, props] of inner) {
      if (isPassed(tab)) continue;
      const end = this.#indexes.get(t)!;
      const isBarred = filter.active && filter.barsRelation(id, cat, tags);
      // The counts are of what leads out of the selection.
      (isCounted && (isBarred || (isRootBarred && end === 0)) ? this.barred : this.more)[start]!--;
      (isCounted && (isBarred || (isRootBarred && start === 0)) ? this.barred : this.more)[end]!--;
      if (isBarred) continue;
      const isHidden = level < Math.max(reached[start]!.level, reached[end]!.level) && !limits.everything;
      if (isHidden) this.hidden.push(id);
      else this.#shown.set(id, { id, f, t, start, end, name, back, cat, tags, level, props });
    }
    this.hidden.sort((one, two) => one - two);
    this.#lookForBarred(store, ids, filter, tables, filter.active && !isLong);
  }

  #countRelations(store: Store, ids: string, withoutTables: boolean): void {
    for (const [end] of ends) {
      const passed = withoutTables ? ` - (SELECT count(*) FROM relation WHERE ${end}=j.value AND tab>0)` : '';
      const counts = store.column(
        `SELECT (SELECT count(*) FROM relation WHERE ${end}=j.value)${passed} FROM json_each(?) j`,
        ids,
      );
      for (const [index, count] of counts.entries()) this.more[index]! += count;
    }
  }

  #countBarredByFilter(store: Store, ids: string, filter: Filter, tables: string): void {
    for (const [end, other] of ends) {
      const { sql, values } = filter.condition('r', 'i');
      const counts = store.column(
        `SELECT (SELECT count(*) FROM relation r CROSS JOIN item i ON i.id=r.${other}
           WHERE r.${end}=j.value AND ${sql} ${tables}) FROM json_each(?) j`,
        ...values,
        ids,
      );
      for (const [index, count] of counts.entries()) if (count) this.#bar(index, count);
    }
  }

  /**
   * Looks at the relations out of the selection one by one: at all of them, or at those that a level may hide
   * when the filter's are counted already. An item out of the selection would stand one level below the one
   * that it is joined to.
   */
  #lookForBarred(store: Store, ids: string, filter: Filter, tables: string, all: boolean): void {
    for (const [end, other] of ends) {
      const [index, condition] = all ? ['rel', '1'] : ['level', `r.level<${everyLevel}`];
      const rows = store.tuples<
        [index: number, id: number, level: number, other: number, cat: number, tags: string]
      >(
        `SELECT j.key, r.id, r.level, r.${other}, r.cat, r.tags
         FROM json_each(?) j CROSS JOIN relation r INDEXED BY ${index}_${end} ON r.${end}=j.value
         WHERE ${condition} ${tables}`,
        ids,
      );
      for (const [index, id, level, item, cat, tags] of rows) {
        if (this.#indexes.has(item)) continue;
        const isHidden = level <= this.#reached[index]!.level;
        if (!isHidden && !all) continue;
        const isFiltered = filter.active && (filter.barsRelation(id, cat, tags) || filter.barsItem(item));
        if (all ? isHidden || isFiltered : !isFiltered) this.#bar(index, 1);
      }
    }
  }

  #bar(index: number, count: number): void {
    this.barred[index]! += count;
    this.more[index]! -= count;
  }

  /**
   * The relations to show: first those that brought in the items, in the order of the items; then on request,
   * by id, the others between parent and child, or all others.
   */
  relations(further: 'none' | 'children' | 'all'): InnerRelation[] {
    const bringing = this.#reached
      .filter(({ relation }) => relation >= 0)
      .map(({ relation }) => this.#shown.get(relation)!);
    if (further === 'none') return bringing;
    const others = new Map(this.#shown);
    for (const { id } of bringing) others.delete(id);
    const isChild = ({ start, end }: InnerRelation) =>
      this.#reached[start]!.parent === end || this.#reached[end]!.parent === start;
    return [
      ...bringing,
      ...[...others.values()]
        .filter((relation) => further === 'all' || isChild(relation))
        .sort((one, two) => one.id - two.id),
    ];
  }
}
