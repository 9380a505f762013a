import type { ProgressRow } from '../../../protocol';
import { cardStates, type Memory, type TargetKind, targetKinds, type Wording } from '../card';
import type { LearnItem } from '../items';
import { type CardFamily, type CardType, cardTypes, findCardType } from './cardTypes';
import { type Key, readRow, toRow } from './memory';

/**
 * Whether a card was learned before. Such a card stays, as a flash card, when a new one would no longer be made, because
 * there are no other answers, say: nobody would get rid of it otherwise.
 */
export type IsLearned = (card: LearnCard) => boolean;

/**
 * Something that can be asked, with what the scheduling knows of it. There may be very many: what a question needs is
 * made when the card is asked.
 */
export abstract class LearnCard implements Memory {
  state: number = cardStates.new;
  stability = 0;
  difficulty = 0;
  dueTime = -1;
  lastReview = 0;
  reps = 0;
  lapses = 0;
  interval = -1;
  /** Relations: 0 forward, 1 backward; gaps: which of them; else 0. */
  readonly direction: number;
  #siblingKey: string | undefined;
  #front: Wording | undefined;
  #back: Wording | undefined;
  #wrongAnswers: readonly string[] | undefined;

  constructor(direction = 0) {
    this.direction = direction;
  }

  abstract get cardType(): CardType;
  /** The items that it is about: its item, or the start and the end of its relation. */
  abstract get subjects(): readonly LearnItem[];

  protected abstract makeFront(): Wording;
  protected abstract makeBack(): Wording;
  protected findWrongAnswers(): string[] {
    return [];
  }

  get family(): CardFamily {
    return cardTypes[this.cardType].family;
  }
  /** Under which it is stored. */
  get key(): Key {
    return [this.kind, this.id, cardTypes[this.cardType].number, this.direction];
  }
  get kind(): TargetKind {
    return targetKinds.item;
  }
  /** Of the item, or of the relation. */
  get id(): number {
    return this.subjects[0]!.id;
  }
  /** The question: the name of an item. */
  get front(): Wording {
    this.#front ??= this.makeFront();
    return this.#front;
  }
  /** The answer: the description of an item. */
  get back(): Wording {
    this.#back ??= this.makeBack();
    return this.#back;
  }

  get isNew(): boolean {
    return this.dueTime < 0;
  }
  /** Cards of one item, or of one relation, aren't asked on the same day. */
  get siblingKey(): string {
    this.#siblingKey ??= `${this.kind}:${this.id}`;
    return this.#siblingKey;
  }
  /** Its place when one walks through the tree. */
  get treeOrder(): number {
    return this.subjects[0]!.order;
  }
  /** It was loaded for the sake of others: no new card, and not counted. */
  get isAdded(): boolean {
    return this.subjects.some(({ record }) => record.lx);
  }
  /** In a scope only with all of its items. */
  get needsAll(): boolean {
    return false;
  }
  /** Has no answer but a note. */
  get isOnlyBrowsed(): boolean {
    return false;
  }

  /** Asked by its front only. */
  get oneWay(): boolean {
    return true;
  }
  /** Neither typed nor chosen from answers: the front is a question of its own, or the answer is long. */
  get alwaysFlashcard(): boolean {
    return false;
  }
  /** Wrong answers, the best first; those of an item's name or description are other cards. */
  get wrongAnswers(): readonly string[] {
    this.#wrongAnswers ??= this.findWrongAnswers();
    return this.#wrongAnswers;
  }
  /** What else is right: the other ends of relations that read the same. */
  get acceptedAnswers(): readonly string[] {
    return [];
  }
  /** What isn't asked for, but would be true, too: what follows from several relations. */
  get notWrong(): readonly string[] {
    return [];
  }
  /** Texts of the question that may hint at the right answer. */
  get hints(): readonly string[] {
    return [];
  }

  /** Its question with an answer in place, as markup, to be judged true or false; undefined where there is no place. */
  fillIn?(answer: string): string | undefined;

  /** The children of an item, where they are asked. */
  get parts(): readonly LearnItem[] {
    return [];
  }
  /** Note of the item, -1 for none. */
  get noteId(): number {
    return -1;
  }
  /** Items that show the answer in the diagram. */
  get shownItemIds(): number[] {
    return [...this.subjects, ...this.parts].map(({ id }) => id);
  }
  /** What a picture of the diagram has in its middle, -1 for none: an item, or the relation whose name is asked. */
  get focusItemId(): number {
    return -1;
  }
  get relationId(): number {
    return -1;
  }

  toRow(): ProgressRow {
    return toRow(this.key, this);
  }
}

/** A card of which only the state is wanted. */
class BareCard extends LearnCard {
  readonly subjects = [];
  readonly #key: Key;

  constructor(key: Key) {
    super(key[3]);
    this.#key = key;
  }

  override get key(): Key {
    return this.#key;
  }
  override get kind(): TargetKind {
    return this.#key[0] as TargetKind;
  }
  override get id(): number {
    return this.#key[1];
  }
  get cardType(): CardType {
    return findCardType(this.#key[2])!;
  }
  protected makeFront(): Wording {
    return { text: '' };
  }
  protected makeBack(): Wording {
    return { text: '' };
  }
}

/** A card of a key, with its stored state if it has one: for whoever has nothing to ask. */
export function makeLearnCard(key: Key, row?: ProgressRow): LearnCard {
  const card = new BareCard(key);
  return row ? Object.assign(card, readRow(row)) : card;
}
