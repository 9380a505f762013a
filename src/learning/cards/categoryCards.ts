import type { ItemCategoryRecord } from '../../../protocol';
import { translate } from '../../core';
import type { Wording } from '../card';
import type { LearnItem, LearnItems } from '../items';
import { readingKey } from '../texts/answerTexts';
import { showsName } from '../texts/blanks';
import { readLabel } from '../texts/markup';
import type { CardType } from './cardTypes';
import { CardOfItem } from './itemCards';
import type { IsLearned, LearnCard } from './learnCard';

/** In a list of words nearly all are of one category: asking for it teaches nothing. */
const nearlyAll = 0.9;
const fewItems = 10;

/** The categories that are asked. */
class Categories {
  readonly #names: ReadonlyMap<number, string>;
  readonly #keys: ReadonlyMap<number, string>;
  /** By what they read like, in the order in which items have them. */
  readonly #used = new Map<string, string>();
  /** Whether it says something about an item to know its category. */
  readonly areTelling: boolean;

  constructor(records: readonly ItemCategoryRecord[], items: LearnItems) {
    this.#names = new Map(records.map(({ ti, tn }) => [ti, readLabel(tn).text]));
    this.#keys = new Map([...this.#names].map(([id, name]) => [id, readingKey(name)]));
    const counts = new Map<string, number>();
    for (const { record } of items.usable) {
      const key = this.#keys.get(record.ti);
      if (!key) continue;
      if (!this.#used.has(key)) this.#used.set(key, this.nameOf(record.ti));
      counts.set(key, (counts.get(key) ?? 0) + 1);
    }
    const all = [...counts.values()].reduce((sum, count) => sum + count, 0);
    this.areTelling = all < fewItems || Math.max(...counts.values()) < nearlyAll * all;
  }

  nameOf(id: number): string {
    return this.#names.get(id) ?? '';
  }

  /** The names of those that an item hasn't, neither as its category nor as a tag. */
  *findOthers({ record: { ti, tg } }: LearnItem): Generator<string> {
    const right = [ti, ...(tg ?? [])].map((id) => this.#keys.get(id));
    for (const [key, name] of this.#used) if (!right.includes(key)) yield name;
  }
}

/** Asks for the category of an item. */
class CategoryCard extends CardOfItem {
  readonly #categories: Categories;

  constructor(item: LearnItem, categories: Categories) {
    super(item);
    this.#categories = categories;
  }

  get cardType(): CardType {
    return 'category';
  }
  protected makeFront(): Wording {
    return { text: translate('mi_cat_question', { name: this.item.name }) };
  }
  protected makeBack(): Wording {
    return { text: this.#categories.nameOf(this.item.record.ti) };
  }
  protected override findWrongAnswers(): string[] {
    return [...this.#categories.findOthers(this.item)];
  }
  override get hints(): string[] {
    return [this.item.name];
  }
}

export function* makeCategoryCards(
  items: LearnItems,
  records: readonly ItemCategoryRecord[],
  isLearned: IsLearned,
): Generator<LearnCard | undefined> {
  const categories = new Categories(records, items);
  for (const item of items.usable) {
    yield;
    const name = categories.nameOf(item.record.ti);
    // "Rocky planets" is no question about the category "Planet".
    if (!name || showsName(item.name, [name])) continue;
    const isWanted = categories.areTelling && !categories.findOthers(item).next().done;
    const card = new CategoryCard(item, categories);
    if (isWanted || isLearned(card)) yield card;
  }
}
