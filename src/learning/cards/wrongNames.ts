import { areInLine, type LearnItem, type LearnItems } from '../items';
import { mostWrongAnswers, nearestByLength } from './nearest';

/** The names that are no wrong answers to a question: the right ones, and those that it mentions. */
export class RightNames {
  readonly #keys: ReadonlySet<string>;
  #others: LearnItem[] | undefined;

  constructor(items: readonly LearnItem[], more: Iterable<string> = []) {
    this.#keys = new Set([...items.map(({ key }) => key), ...more]);
  }

  and(items: readonly LearnItem[]): RightNames {
    return items.length ? new RightNames(items, this.#keys) : this;
  }

  has({ key }: LearnItem): boolean {
    return this.#keys.has(key);
  }

  /** All other items. */
  getOthers(items: readonly LearnItem[]): readonly LearnItem[] {
    this.#others ??= items.filter((item) => !this.has(item));
    return this.#others;
  }
}

/** Nearly always one of so many items is a wrong answer. */
const fewItems = 16;

/** Finds the names of other items that could be the answer. */
export class WrongNames {
  readonly #items: LearnItems;
  readonly #few: readonly LearnItem[];
  readonly #neighboursOf: (item: LearnItem) => Iterable<LearnItem>;
  readonly #byCategory = new Map<number, LearnItem[]>();

  constructor(items: LearnItems, neighboursOf: (item: LearnItem) => Iterable<LearnItem>) {
    this.#items = items;
    const step = Math.max(1, Math.floor(items.usable.length / fewItems));
    this.#few = items.usable.filter((_, index) => index % step === 0);
    this.#neighboursOf = neighboursOf;
    for (const item of items.usable) {
      const { ti } = item.record;
      if (ti < 0) continue;
      const members = this.#byCategory.get(ti);
      if (members) members.push(item);
      else this.#byCategory.set(ti, [item]);
    }
  }

  /** Whether `pick` would find any, of all items or among some, without making the list. */
  exist(right: RightNames, stem: LearnItem | undefined, among?: readonly LearnItem[]): boolean {
    const isFree = (item: LearnItem) => !stem || !areInLine(item, stem);
    if (among) return among.some((item) => !right.has(item) && isFree(item));
    if (this.#few.some((item) => !right.has(item) && isFree(item))) return true;
    if (stem && !this.#items.hasOutside(stem)) return false;
    return right.getOthers(this.#items.usable).some(isFree);
  }

  /**
   * Names for the one that is asked: first the preferred ones, then those of its category, of its surroundings, and all
   * others. What stands above or below one of the stems in the tree might be right in a way, too, and is left out.
   */
  pick(
    asked: LearnItem,
    right: RightNames,
    preferred: Iterable<LearnItem>,
    stems: readonly LearnItem[],
  ): string[] {
    const names = new Map<string, string>();
    for (const source of this.#sources(asked, preferred)) {
      const fitting: LearnItem[] = [];
      for (const item of source) {
        if (item.usable && !right.has(item) && !stems.some((stem) => areInLine(item, stem)))
          fitting.push(item);
      }
      for (const { key, name } of nearestByLength(fitting, asked.name.length, (item) => item.name)) {
        if (names.size === mostWrongAnswers) return [...names.values()];
        if (!names.has(key)) names.set(key, name);
      }
    }
    return [...names.values()];
  }

  *#sources(asked: LearnItem, preferred: Iterable<LearnItem>): Generator<Iterable<LearnItem>> {
    yield preferred;
    yield this.#byCategory.get(asked.record.ti) ?? [];
    yield asked.parent?.children ?? [];
    yield new Set([...this.#neighboursOf(asked)].flatMap((item) => [...this.#neighboursOf(item)]));
    yield this.#items.usable;
  }
}
