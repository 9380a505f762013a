import { escapeHtml, translate } from '../../core';
import { type TargetKind, targetKinds, type Wording } from '../card';
import { areInLine, isWithin, type LearnItem, type LearnItems } from '../items';
import { showsName } from '../texts/blanks';
import { findSharedWords } from '../texts/sharedWords';
import type { CardFamily, CardType } from './cardTypes';
import { type IsLearned, LearnCard } from './learnCard';
import { Namesakes } from './namesakes';
import { mostWrongAnswers, nearestByLength } from './nearest';
import type { Reading, Relations } from './relations';
import { RightNames, type WrongNames } from './wrongNames';

/** Puts an answer where the question leaves room for it. */
function fillQuestionBlank(question: string, answer: string): string {
  if (question.endsWith('→ ?')) return question.slice(0, -1) + answer;
  if (question.startsWith('? — ')) return answer + question.slice(1);
  if (question.includes('— ? →')) return question.replace('— ? →', () => `— ${answer} →`);
  return `${question}  →  ${answer}`;
}

/** A card about a relation. */
abstract class CardOfRelation extends LearnCard {
  readonly reading: Reading;

  constructor(reading: Reading, direction = 0) {
    super(direction);
    this.reading = reading;
  }

  override get kind(): TargetKind {
    return targetKinds.relation;
  }
  override get id(): number {
    return this.reading.record.r;
  }
  get subjects(): readonly LearnItem[] {
    return this.reading.ends;
  }
  override get isAdded(): boolean {
    return this.reading.record.lx === 1 || super.isAdded;
  }
  override get needsAll(): boolean {
    return !this.reading.label;
  }
  override fillIn(answer: string): string | undefined {
    const { text } = this.front;
    return text.includes('→') ? escapeHtml(fillQuestionBlank(text, answer)) : undefined;
  }
}

/** Where wrong answers come from: neither a right name, nor an item in line with the stem. */
interface Choice {
  right: RightNames;
  stem: LearnItem | undefined;
}

/** Asks for one end of a relation. */
class EndCard extends CardOfRelation {
  readonly #family: CardFamily;
  readonly #cards: RelationCards;
  readonly #right: RightNames;
  readonly #stem: LearnItem | undefined;

  constructor(
    reading: Reading,
    family: CardFamily,
    direction: number,
    cards: RelationCards,
    { right, stem }: Choice,
  ) {
    super(reading, direction);
    this.#family = family;
    this.#cards = cards;
    this.#right = right;
    this.#stem = stem;
  }

  get cardType(): CardType {
    return 'connection';
  }
  override get family(): CardFamily {
    return this.#family;
  }
  get #known(): LearnItem {
    return this.reading.ends[this.direction]!;
  }
  get #asked(): LearnItem {
    return this.reading.ends[1 - this.direction]!;
  }
  protected makeFront(): Wording {
    const { label } = this.reading;
    const { name } = this.#known;
    if (!label && this.family === 'relations') {
      const key = this.direction ? 'mi_flow_question_previous' : 'mi_flow_question_next';
      return { text: translate(key, { step: name }) };
    }
    const shown = label || translate('mi_rel_unlabeled');
    const text = this.direction
      ? translate('mi_rel_question_backward', { to: name, label: shown })
      : translate('mi_rel_question_forward', { from: name, label: shown });
    return { text };
  }
  protected makeBack(): Wording {
    return { text: this.#asked.name };
  }
  override get acceptedAnswers(): string[] {
    const { direction, reading } = this;
    const known = this.#known;
    const ends = this.#cards.relations
      .of(known)
      .filter((each) => !reading.key || (each.key === reading.key && each.ends[direction] === known))
      .map((each) => each.ends[each.ends[0] === known ? 1 : 0]!);
    return [...new Set(ends)].filter(({ usable }) => usable).map(({ name }) => name);
  }
  get #alongChain(): LearnItem[] {
    return this.#cards.relations.alongChain(this.#known, this.reading.key, this.direction);
  }
  override get notWrong(): string[] {
    return this.#alongChain.filter(({ usable }) => usable).map(({ name }) => name);
  }
  protected override findWrongAnswers(): string[] {
    const { relations, wrongNames } = this.#cards;
    const { direction, reading } = this;
    const namesakes = this.#cards.findNamesakes(reading, direction);
    const alike = relations.withLabel(reading.key).map(({ ends }) => ends[1 - direction]!);
    const right = this.#right.and(this.#alongChain);
    const names = wrongNames.pick(this.#asked, right, namesakes ?? alike, this.#stem?.alone ?? []);
    return namesakes ? names.filter((each) => namesakes.some(({ name }) => name === each)) : names;
  }
  override get hints(): string[] {
    return [this.#known.name, this.reading.label];
  }
  override get focusItemId(): number {
    return this.#asked.id;
  }
}

/** Asks how two items are related. */
class LabelCard extends CardOfRelation {
  readonly #relations: Relations;

  constructor(reading: Reading, relations: Relations) {
    super(reading);
    this.#relations = relations;
  }

  get cardType(): CardType {
    return 'label';
  }
  protected makeFront(): Wording {
    const [from, to] = this.hints as [string, string];
    return { text: translate('mi_rel_question_label', { from, to }) };
  }
  protected makeBack(): Wording {
    return { text: this.reading.label };
  }
  protected override findWrongAnswers(): string[] {
    const { ends, key } = this.reading;
    const { labels } = this.#relations;
    const [reader, other] = ends;
    const said = ends.flatMap((end) => this.#relations.of(end));
    // Whoever explores a crater of Mars explores Mars.
    const isImplied = ({ ends: [one, two] }: Reading) =>
      one === reader ? areInLine(two, other) : two === other && isWithin(one, reader);
    const implied = said.filter(isImplied).map((each) => each.key);
    const right = new Set([...this.#relations.keysBetween(ends), ...implied]);
    const isTrue = (each: string) =>
      right.has(each) || this.#relations.alongChain(reader, each, 0).includes(other);
    const near = said.map((each) => each.key);
    const chosen = new Set<string>();
    for (const source of [near, labels.keys()]) {
      for (const each of nearestByLength(source, key.length, (text) => text)) {
        if (chosen.size < mostWrongAnswers && labels.has(each) && !isTrue(each)) chosen.add(each);
      }
    }
    return [...chosen].map((each) => labels.get(each)!);
  }
  override get hints(): string[] {
    return this.reading.ends.map(({ name }) => name);
  }
  override get relationId(): number {
    return this.id;
  }
}

/** Whether a text names an item; most don't, which their keys tell sooner. */
const tells = (text: string, key: string, item: LearnItem): boolean =>
  key.includes(item.key) && showsName(text, [item.name]);

/** What follows "2 Read" in a numbered list can be seen. */
function areNumberedInTurn(one: LearnItem, other: LearnItem): boolean {
  const [a, b] = [one, other].map(({ name }) => Number(/^\d+(?=\D)/.exec(name)?.[0] ?? Number.NaN));
  return Math.abs(a! - b!) === 1;
}

/** The cards of relations: each is asked from both ends, and for its name. */
export class RelationCards {
  readonly relations: Relations;
  readonly wrongNames: WrongNames;
  readonly #items: LearnItems;
  readonly #related = new Map<LearnItem, RightNames>();
  readonly #relatedAlike = new Map<string, RightNames>();
  readonly #ends = new Map<string, ReadonlySet<LearnItem>>();
  #namesakes: Namesakes | undefined;

  constructor(items: LearnItems, relations: Relations, wrongNames: WrongNames) {
    this.#items = items;
    this.relations = relations;
    this.wrongNames = wrongNames;
  }

  /** All items at the starts of the relations of a name, or with 1 at their ends. */
  #endsOf(key: string, direction: number): ReadonlySet<LearnItem> {
    const name = `${direction} ${key}`;
    const ends =
      this.#ends.get(name) ?? new Set(this.relations.withLabel(key).map((each) => each.ends[direction]!));
    this.#ends.set(name, ends);
    return ends;
  }

  /**
   * Who reads "Boole's Logic" knows "George Boole" by the word that both have. Then only what has it, too, and is of the
   * same sort, is a wrong answer. Undefined where the question tells nothing.
   */
  findNamesakes(reading: Reading, direction: number): LearnItem[] | undefined {
    const { key } = reading;
    const [known, asked] = [reading.ends[direction]!, reading.ends[1 - direction]!];
    const shared = findSharedWords(`${known.key} ${key}`, asked.key);
    if (!shared.length) return undefined;
    // "The Moon" has all of "Moons".
    if (showsName(known.name, [asked.name])) return [];
    const { ti } = asked.record;
    const ends = this.#endsOf(key, 1 - direction);
    this.#namesakes ??= new Namesakes(this.#items.usable);
    return this.#namesakes
      .find(shared)
      .filter((item) => ends.has(item) || (ti >= 0 && item.record.ti === ti));
  }

  /**
   * Wrong answers are neither related to the known end by any of the names, or else by this one (many relations are true
   * in both directions), nor do they stand above or below the end that is asked.
   */
  #findChoice(
    known: LearnItem,
    key: string,
    asked: LearnItem,
    among: readonly LearnItem[] | undefined,
  ): Choice | undefined {
    const related =
      this.#related.get(known) ?? new RightNames([known, ...this.relations.neighboursOf(known)]);
    this.#related.set(known, related);
    if (this.wrongNames.exist(related, asked, among)) return { right: related, stem: asked };
    const name = `${known.id} ${key}`;
    const alike = this.#relatedAlike.get(name) ?? new RightNames(this.#findAlike(known, key));
    this.#relatedAlike.set(name, alike);
    return !among && this.wrongNames.exist(alike, asked) ? { right: alike, stem: asked } : undefined;
  }

  #findAlike(known: LearnItem, key: string): LearnItem[] {
    const alike = this.relations.of(known).filter((reading) => reading.key === key);
    return alike.flatMap(({ ends }) => ends);
  }

  #makeEnd(reading: Reading, direction: number, isFlow: boolean, isLearned: IsLearned): EndCard | undefined {
    const { ends, label, key } = reading;
    const [known, asked] = direction ? [ends[1], ends[0]] : ends;
    // "Moons of Mars" gives the answer "Mars" away.
    if (tells(known.name, known.key, asked) || tells(label, key, asked)) return undefined;
    const choice = this.#findChoice(known, key, asked, this.findNamesakes(reading, direction));
    const usual = { right: this.#related.get(known)!, stem: undefined };
    const family = label || isFlow ? 'relations' : 'unlabeled';
    const card = new EndCard(reading, family, direction, this, choice ?? usual);
    return choice || isLearned(card) ? card : undefined;
  }

  *make(isFlow: boolean, isLearned: IsLearned): Generator<LearnCard | undefined> {
    const { relations } = this;
    for (const reading of relations.readings) {
      yield;
      const { ends, label, key } = reading;
      const [reader, other] = ends;
      if (!reader.usable || !other.usable) continue;
      // What only has a number is asked as if it had no name; who has learned the number goes on with it.
      const isNumber = label !== '' && !relations.labels.has(key);
      const unnamed = isNumber ? { ...reading, label: '', key: '' } : reading;
      for (const direction of areNumberedInTurn(reader, other) ? [] : [0, 1]) {
        const card = this.#makeEnd(unnamed, direction, isFlow, isLearned);
        const isKept = isNumber && card && isLearned(card);
        const wanted = isKept ? this.#makeEnd(reading, direction, isFlow, isLearned) : card;
        if (wanted) yield wanted;
      }
      if (!label || ends.some((end) => end.key.includes(key) && showsName(end.name, [label]))) continue;
      const right = new Set(relations.keysBetween(ends));
      const isWanted = !isNumber && relations.labels.size > right.size;
      const card = new LabelCard(reading, relations);
      if (isWanted || isLearned(card)) yield card;
    }
  }
}
