import type { Wording } from '../card';
import { getNoLearnItems, type LearnItem, type LearnItems, type LearnReply } from '../items';
import { answerMatches, isSentence } from '../texts/answerTexts';
import { readLabel } from '../texts/markup';
import type { CardType } from './cardTypes';
import { LearnCard } from './learnCard';

/** A card about an item. */
export abstract class CardOfItem extends LearnCard {
  readonly item: LearnItem;

  constructor(item: LearnItem, direction = 0) {
    super(direction);
    this.item = item;
  }

  override get id(): number {
    return this.item.id;
  }
  get subjects(): readonly LearnItem[] {
    return this.item.alone;
  }
}

const hasPicture = ({ html = '' }: Wording): boolean => /<img\b/i.test(html);
const isEmpty = (wording: Wording): boolean => !wording.text && !hasPicture(wording);

/** A picture in which something is covered is asked as it is. */
const hasCoveredPicture = ({ html = '' }: Wording): boolean =>
  (html.match(/<img\b[^>]*/gi) ?? []).some((tag) => /\btvl-io-img\b/i.test(tag));

/** Asks for the description of an item by its name, and for its name by its description. */
export class ItemCard extends CardOfItem {
  readonly #front: Wording;
  readonly #back: Wording;

  constructor(item: LearnItem, front: Wording, back: Wording) {
    super(item);
    this.#front = front;
    this.#back = back;
  }

  get cardType(): CardType {
    return 'description';
  }
  protected makeFront(): Wording {
    return this.#front;
  }
  protected makeBack(): Wording {
    return this.#back;
  }
  override get oneWay(): boolean {
    return this.alwaysFlashcard;
  }
  override get alwaysFlashcard(): boolean {
    const front = this.#front;
    return !front.text || isSentence(front.text) || hasCoveredPicture(front);
  }
  override get isOnlyBrowsed(): boolean {
    return isEmpty(this.#back);
  }
  override get noteId(): number {
    return this.item.record.a;
  }
  override get focusItemId(): number {
    return this.id;
  }
}

export function* makeItemCards(items: LearnItems, reply: LearnReply): Generator<LearnCard | undefined> {
  const excluded = getNoLearnItems(reply);
  for (const item of items.all) {
    yield;
    if (excluded.has(item.id)) continue;
    const { n, dt, a } = item.record;
    const back = readLabel(dt ?? '');
    // Whoever only browses sees notes, too.
    if (isEmpty(back) && !(a >= 0)) continue;
    const front = readLabel(n);
    if (!isEmpty(front) && !answerMatches(front.text, back.text)) yield new ItemCard(item, front, back);
  }
}
