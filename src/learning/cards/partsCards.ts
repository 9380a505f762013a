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

/** Asks for what belongs to an item. */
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
    return this.#wrongNames.pick(parts[0]!, this.#right, nephews, [item, ...parts]);
  }
  override get focusItemId(): number {
    return this.id;
  }
}

/**
 * What is drawn below an item, and what relations of the same names lead to: in a diagram everything stands below one
 * item only. In one around it, an item has what stands above it among its children: that doesn't count.
 */
function findParts(item: LearnItem, relations: Relations): LearnItem[] {
  const down = relations.of(item).filter(({ record, ends }) => ends[0] === item && record.f === item.id);
  const drawn = down.filter(({ ends: [, part] }) => part.parent === item && part.usable);
  if (new Set(drawn.map(({ ends }) => ends[1])).size < fewest) return [];
  const names = new Set(drawn.map(({ key }) => key));
  const parts = new Set(down.filter(({ key }) => names.has(key)).map(({ ends }) => ends[1]));
  return [...new Set([...item.children, ...parts])].filter((part) => part.usable && parts.has(part));
}

export function* makePartsCards(
  items: LearnItems,
  relations: Relations,
  wrongNames: WrongNames,
  isLearned: IsLearned,
): Generator<LearnCard | undefined> {
  for (const item of items.usable) {
    yield;
    if (item.children.length < fewest) continue;
    const all = findParts(item, relations);
    const parts = [...new Map(all.map((part) => [part.key, part])).values()];
    if (parts.length < fewest) continue;
    const right = new RightNames([item, ...relations.neighboursOf(item)]);
    const isWanted = parts.length <= most && wrongNames.exist(right, item);
    const card = new PartsCard(item, parts, right, wrongNames);
    if (isWanted || isLearned(card)) yield card;
  }
}
