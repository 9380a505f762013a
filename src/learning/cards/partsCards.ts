import type { MapRelationRecord } from '../../../protocol';
import { translate } from '../../core';
import type { Wording } from '../card';
import type { LearnItem, LearnItems } from '../items';
import type { CardType } from './cardTypes';
import { CardOfItem } from './itemCards';
import type { IsLearned, LearnCard } from './learnCard';
import type { Relations } from './relations';
import { RightNames, type WrongNames } from './wrongNames';

/** More parts are a list, and one is none. */
const fewest = 2;
const most = 8;

/** Asks for the children of an item. */
class PartsCard extends CardOfItem {
  readonly #parts: readonly LearnItem[];
  readonly #right: RightNames;
  readonly #wrongNames: WrongNames;

  constructor(item: LearnItem, parts: readonly LearnItem[], right: RightNames, wrongNames: WrongNames) {
    super(item);
    this.#parts = parts;
    this.#right = right;
    this.#wrongNames = wrongNames;
  }

  get cardType(): CardType {
    return 'parts';
  }
  override get parts(): readonly LearnItem[] {
    return this.#parts;
  }
  protected makeFront(): Wording {
    return { text: translate('mi_parts_question', { name: this.item.name }) };
  }
  protected makeBack(): Wording {
    return { text: this.parts.map(({ name }) => name).join(', ') };
  }
  protected override findWrongAnswers(): string[] {
    const { item, parts } = this;
    const nephews = (item.parent?.children ?? []).flatMap(({ children }) => children);
    return this.#wrongNames.pick(parts[0]!, this.#right, nephews, item);
  }
  override get focusItemId(): number {
    return this.id;
  }
}

export function* makePartsCards(
  items: LearnItems,
  records: readonly MapRelationRecord[],
  relations: Relations,
  wrongNames: WrongNames,
  isLearned: IsLearned,
): Generator<LearnCard | undefined> {
  const downwards = new Set(records.map(({ f, t }) => `${f} ${t}`));
  for (const item of items.usable) {
    yield;
    if (item.children.length < fewest) continue;
    // In a diagram around it, an item has what stands above it among its children.
    const children = item.children.filter((child) => child.usable && downwards.has(`${item.id} ${child.id}`));
    const parts = [...new Map(children.map((child) => [child.key, child])).values()];
    if (parts.length < fewest) continue;
    const right = new RightNames([item, ...children, ...relations.neighboursOf(item)]);
    const isWanted = parts.length <= most && wrongNames.exist(right, item);
    const card = new PartsCard(item, parts, right, wrongNames);
    if (isWanted || isLearned(card)) yield card;
  }
}
