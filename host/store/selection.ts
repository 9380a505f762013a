import type { Filter } from './filter';
import { everyLevel } from './relations';
import type { Store } from './store';
import type { Reached, WalkLimits } from './walk';

interface InnerRelation {
  id: number;
  f: number;
  t: number;
  tab: number;
  level: number;
  cat: number;
  tags: string;
}

/** The relations of the items that a walk reached: those among them, and the number that leads out. */
export class Selection {
  /** Relations among the items that only their level hides. */
  readonly hidden: number[] = [];
  /** For each item: relations out of the selection that are barred, and all others. */
  readonly barred: number[];
  readonly more: number[];
  readonly #reached: Reached[];
  readonly #indexes: Map<number, number>;
  readonly #shown: InnerRelation[] = [];

  constructor(store: Store, reached: Reached[], limits: WalkLimits, filter: Filter) {
    this.#reached = reached;
    this.#indexes = new Map(reached.map((item, index) => [item.id, index]));
    this.barred = reached.map(() => 0);
    this.more = reached.map(() => 0);
    const ids = JSON.stringify(reached.map((item) => item.id));
    const isPassed = (tab: number) => tab > 0 && !limits.tableRelations;

    const inner = store.all<InnerRelation>(
      `SELECT r.id, r.f, r.t, r.tab, r.level, r.cat, r.tags FROM json_each(?) j CROSS JOIN relation r ON r.f=j.value
       WHERE r.t IN (SELECT value FROM json_each(?))`,
      ids,
      reached.length > 1 ? ids : '[]',
    );
    for (const relation of inner) {
      if (isPassed(relation.tab)) continue;
      const start = this.#indexes.get(relation.f)!;
      const end = this.#indexes.get(relation.t)!;
      this.more[start]!--;
      this.more[end]!--;
      if (filter.active && filter.barsRelation(relation.id, relation.cat, relation.tags)) continue;
      if (relation.level < Math.max(reached[start]!.level, reached[end]!.level))
        this.hidden.push(relation.id);
      else this.#shown.push(relation);
    }
    this.hidden.sort((one, two) => one - two);

    for (const end of ['f', 't']) {
      const counts = store.column(
        `SELECT (SELECT count(*) FROM relation WHERE ${end}=j.value)${
          limits.tableRelations ? '' : ` - (SELECT count(*) FROM relation WHERE ${end}=j.value AND tab>0)`
        } FROM json_each(?) j`,
        ids,
      );
      for (const [index, count] of counts.entries()) this.more[index]! += count;
    }
    const isLimited = store.value(`SELECT 1 FROM relation WHERE level<${everyLevel} LIMIT 1`) !== undefined;
    if (filter.active || isLimited) this.#countBarred(store, ids, isPassed, filter);
  }

  #countBarred(store: Store, ids: string, isPassed: (tab: number) => boolean, filter: Filter): void {
    const rows = store.eachTuple<
      [index: number, other: number, id: number, tab: number, level: number, category: number, tags: string]
    >(
      `SELECT j.key, r.t, r.id, r.tab, r.level, r.cat, r.tags
       FROM json_each(?) j CROSS JOIN relation r ON r.f=j.value
       UNION ALL SELECT j.key, r.f, r.id, r.tab, r.level, r.cat, r.tags
       FROM json_each(?) j CROSS JOIN relation r ON r.t=j.value`,
      ids,
      ids,
    );
    for (const [index, other, id, tab, level, category, tags] of rows) {
      if (isPassed(tab) || this.#indexes.has(other)) continue;
      const isHidden = level <= this.#reached[index]!.level;
      if (isHidden || filter.barsRelation(id, category, tags) || filter.barsItem(other)) {
        this.barred[index]!++;
        this.more[index]!--;
      }
    }
  }

  /** By id, the relations that brought in no item: between parent and child, and on request all others. */
  furtherRelations(crossLinks: boolean): number[] {
    const bringing = new Set(this.#reached.map((item) => item.relation));
    return this.#shown
      .filter(({ id, f, t }) => !bringing.has(id) && (crossLinks || this.#isParentAndChild(f, t)))
      .map(({ id }) => id)
      .sort((one, two) => one - two);
  }

  #isParentAndChild(one: number, two: number): boolean {
    const [first, second] = [this.#indexes.get(one)!, this.#indexes.get(two)!];
    return this.#reached[first]!.parent === second || this.#reached[second]!.parent === first;
  }
}
