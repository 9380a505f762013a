import { itemKind, parseTags, relationKind } from './categories';
import type { Store } from './store';

/** The tag of items that are only shown when the filter allows it. */
const hiddenName = '#hidden';

/** A condition on rows, with its values. */
interface Condition {
  sql: string;
  values: string[];
}

const listed = '(SELECT value FROM json_each(?))';

/** Excluded categories: mode 0 leaves out what carries one of them, mode 1 what carries no other. */
class CategoryFilter {
  readonly #kind: number;
  readonly #excluded: Set<number>;
  readonly #onlyOthers: boolean;
  readonly #hidden: number | undefined;
  readonly #barsHidden: boolean;
  readonly active: boolean;

  constructor(kind: number, excluded: Set<number>, mode: number, hidden?: number) {
    this.#kind = kind;
    this.#hidden = hidden;
    this.#barsHidden = hidden !== undefined && excluded.has(hidden);
    this.#excluded = new Set([...excluded].filter((id) => id !== hidden));
    this.#onlyOthers = mode === 1;
    this.active = this.#barsHidden || this.#excluded.size > 0;
  }

  bars(category: number, tags: string): boolean {
    if (!this.active) return false;
    const carried = parseTags(tags);
    if (category >= 0) carried.push(category);
    if (this.#barsHidden && carried.includes(this.#hidden!)) return true;
    if (!this.#excluded.size) return false;
    return this.#onlyOthers
      ? carried.every((id) => this.#excluded.has(id) || id === this.#hidden)
      : carried.some((id) => this.#excluded.has(id));
  }

  /** The same rule for many elements at once: rows of their table under the name `row`. */
  condition(row: string): Condition[] {
    // Most elements have no tags: they are decided without looking into `member`.
    const carries = (categories: string) =>
      `(${row}.cat IN ${categories} OR ${row}.tags<>'[]' AND ${row}.id IN
        (SELECT owner FROM member WHERE tag=1 AND cat IN ${categories}))`;
    const conditions: Condition[] = [];
    const add = (sql: string, ids: unknown[]) =>
      conditions.push({ sql, values: [JSON.stringify(ids), JSON.stringify(ids)] });
    if (this.#barsHidden) add(carries(listed), [this.#hidden]);
    if (this.#excluded.size && this.#onlyOthers) {
      const others = `(SELECT id FROM category WHERE kind=${this.#kind} AND id NOT IN ${listed})`;
      add(`NOT ${carries(others)}`, [...this.#excluded, this.#hidden ?? -1]);
    } else if (this.#excluded.size) {
      add(carries(listed), [...this.#excluded]);
    }
    return conditions;
  }
}

interface Exclusions {
  items: Set<number>;
  itemCategories: Set<number>;
  relations: Set<number>;
  relationCategories: Set<number>;
  mode: number;
}

/** Decides which items and relations a walk passes over. */
export class Filter {
  readonly #store: Store;
  readonly #exclusions: Exclusions;
  readonly #itemCategories: CategoryFilter;
  readonly #relationCategories: CategoryFilter;
  readonly #items = new Map<number, boolean>();
  /** Whether anything can be barred at all. */
  readonly active: boolean;

  constructor(store: Store, exclusions: Exclusions) {
    this.#store = store;
    this.#exclusions = exclusions;
    const hidden = exclusions.itemCategories.size
      ? store.value('SELECT id FROM category WHERE kind=0 AND name=? ORDER BY id LIMIT 1', hiddenName)
      : undefined;
    this.#itemCategories = new CategoryFilter(itemKind, exclusions.itemCategories, exclusions.mode, hidden);
    this.#relationCategories = new CategoryFilter(
      relationKind,
      exclusions.relationCategories,
      exclusions.mode,
    );
    this.active =
      exclusions.items.size > 0 ||
      exclusions.relations.size > 0 ||
      this.#itemCategories.active ||
      this.#relationCategories.active;
  }

  barsItem(id: number): boolean {
    if (this.#exclusions.items.has(id)) return true;
    if (!this.#itemCategories.active) return false;
    let barred = this.#items.get(id);
    if (barred === undefined) {
      const item = this.#store.get<{ cat: number; tags: string }>(
        'SELECT cat, tags FROM item WHERE id=?',
        id,
      );
      barred = !item || this.#itemCategories.bars(item.cat, item.tags);
      this.#items.set(id, barred);
    }
    return barred;
  }

  barsRelation(id: number, category: number, tags: string): boolean {
    return this.#exclusions.relations.has(id) || this.#relationCategories.bars(category, tags);
  }

  /** Holds for relations (rows under the name `relation`) that are barred themselves or lead to a barred `item`. */
  condition(relation: string, item: string): Condition {
    const isListed = (row: string, excluded: Set<number>): Condition[] =>
      excluded.size ? [{ sql: `${row}.id IN ${listed}`, values: [JSON.stringify([...excluded])] }] : [];
    const conditions = [
      ...isListed(item, this.#exclusions.items),
      ...isListed(relation, this.#exclusions.relations),
      ...this.#itemCategories.condition(item),
      ...this.#relationCategories.condition(relation),
    ];
    return {
      sql: `(${conditions.map(({ sql }) => sql).join(' OR ')})`,
      values: conditions.flatMap(({ values }) => values),
    };
  }
}
