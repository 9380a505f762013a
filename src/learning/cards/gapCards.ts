import { escapeHtml, stripHtmlMarker } from '../../core';
import type { Wording } from '../card';
import type { LearnItem, LearnItems } from '../items';
import { answerMatches, isCapitalized, isLongAnswer, isSentence, readingKey } from '../texts/answerTexts';
import { saysEnough, showsName } from '../texts/blanks';
import { isFunctionWord } from '../texts/functionWords';
import { readLabel } from '../texts/markup';
import type { CardType } from './cardTypes';
import { type ClozeGap, extractClozeGaps } from './clozeGaps';
import { CardOfItem } from './itemCards';
import type { LearnCard } from './learnCard';
import { nearestByLength } from './nearest';
import { findOtherNumbers, isLikeNumber, numberKindOf } from './otherNumbers';

const mostWrongWords = 6;
/** So many words of descriptions are enough to choose from. */
const enoughWords = 400;

interface GappedItem {
  item: LearnItem;
  description: string;
  gaps: ClozeGap[];
}

/** Texts by what they read like. */
type Texts = Map<string, string>;
const toTexts = (texts: Iterable<string>): Texts => {
  const all: Texts = new Map();
  for (const text of texts) {
    const key = readingKey(text);
    if (!all.has(key)) all.set(key, text);
  }
  return all;
};

const splitWords = (text: string): string[] => text.split(/[\s,.;:!?()[\]"„“”«»]+/).filter(Boolean);

/** Words that could stand in a gap: the other gaps, the names of items, and words of descriptions. */
class GapWords {
  readonly #items: LearnItems;
  readonly #gapped: readonly GappedItem[];
  #sources: Texts[] | undefined;

  constructor(items: LearnItems, gapped: readonly GappedItem[]) {
    this.#items = items;
    this.#gapped = gapped;
  }

  /** They are collected when the first gap is asked. */
  get sources(): readonly Texts[] {
    this.#sources ??= this.#collect();
    return this.#sources;
  }

  #collect(): Texts[] {
    const gaps = toTexts(this.#gapped.flatMap((each) => each.gaps.map(({ answer }) => answer.text)));
    const isName = (name: string) => name.length > 2 && !name.startsWith('#') && !isSentence(name);
    const names = toTexts(this.#items.usable.map(({ name }) => name).filter(isName));
    const isInflected = (word: string) =>
      ['es', 'en', 'em', 'er', 's', 'e', 'n'].some((ending) => {
        if (word.length <= ending.length + 3 || !word.endsWith(ending)) return false;
        const stem = word.slice(0, -ending.length);
        return gaps.has(stem) || names.has(stem);
      });
    const words: string[] = [];
    for (const { record } of this.#items.usable) {
      if (words.length >= enoughWords) break;
      for (const word of splitWords(readLabel(record.dt ?? '').text)) {
        const isOrdinary =
          word.length > 3 && !/^['‘’]?#/.test(word) && /\D/.test(word) && !isFunctionWord(word);
        if (isOrdinary && !isInflected(readingKey(word))) words.push(word);
      }
    }
    return [gaps, names, toTexts(words)];
  }
}

function findWrongWords({ item, description, gaps }: GappedItem, answer: string, words: GapWords): string[] {
  const taken = new Set([
    item.key,
    ...gaps.flatMap((gap) => [gap.answer.text, ...gap.texts]).map(readingKey),
  ]);
  const inDescription = new Set(splitWords(description).map(readingKey));
  const isLong = isLongAnswer(answer);
  const kind = numberKindOf(answer);
  // A number among words, a word among numbers, or another unit would stand out.
  const isAlike = (text: string) =>
    isLongAnswer(text) === isLong &&
    numberKindOf(text) === kind &&
    (kind !== 'digits' || isLikeNumber(text, answer));
  const chosen: string[] = [];
  for (const [index, source] of words.sources.entries()) {
    const alike: string[] = [];
    const others: string[] = [];
    for (const [key, text] of source) {
      const isFree = !taken.has(key) && (index === 0 || !inDescription.has(key));
      if (!isFree || !isAlike(text)) continue;
      (isCapitalized(text) === isCapitalized(answer) ? alike : others).push(text);
    }
    for (const group of [alike, others]) {
      for (const text of nearestByLength(group, answer.length, (each) => each)) {
        if (chosen.length === mostWrongWords) return chosen;
        // What can be read beside the gap is no choice.
        if (showsName(description, [text])) continue;
        chosen.push(text);
        taken.add(readingKey(text));
      }
    }
  }
  if (kind === 'none') return chosen;
  for (const text of findOtherNumbers(answer)) {
    if (chosen.length < mostWrongWords && !taken.has(readingKey(text)) && !showsName(description, [text]))
      chosen.push(text);
  }
  return chosen;
}

const gapMark = /(<b class="tvl-gap-mark"[^>]*>)\?(<\/b>)/g;

/** Asks for a highlighted passage of a description. */
class GapCard extends CardOfItem {
  readonly #gapped: GappedItem;
  readonly #words: GapWords;

  constructor(gapped: GappedItem, direction: number, words: GapWords) {
    super(gapped.item, direction);
    this.#gapped = gapped;
    this.#words = words;
  }

  get #gap(): ClozeGap {
    return this.#gapped.gaps[this.direction]!;
  }
  get cardType(): CardType {
    return 'gap';
  }
  protected makeFront(): Wording {
    const { name } = this.item;
    const { question, texts } = this.#gap;
    if (hidesName(this.#gapped, texts)) return question;
    return { text: `${name}: ${question.text}`, html: `<h3>${escapeHtml(name)}</h3>${question.html}` };
  }
  protected makeBack(): Wording {
    const { answer } = this.#gap;
    return this.alwaysFlashcard ? answer : { text: answer.text };
  }
  override get alwaysFlashcard(): boolean {
    return isLongAnswer(this.#gap.answer.text);
  }
  protected override findWrongAnswers(): string[] {
    return findWrongWords(this.#gapped, this.#gap.answer.text, this.#words);
  }
  override fillIn(answer: string): string {
    return this.front.html!.replace(gapMark, (_, open, close) => open + escapeHtml(answer) + close);
  }
  override get noteId(): number {
    return this.item.record.a;
  }
}

/** The name stands over the question, unless it gives the answer away. */
const hidesName = ({ item, description }: GappedItem, texts: readonly string[]): boolean =>
  showsName(item.name, texts) || answerMatches(item.name, description);

export function* makeGapCards(items: LearnItems): Generator<LearnCard | undefined> {
  const gapped: GappedItem[] = [];
  for (const item of items.usable) {
    yield;
    const html = stripHtmlMarker((item.record.dt ?? '').trim());
    const gaps = html ? extractClozeGaps(html) : [];
    if (gaps.length) gapped.push({ item, description: readLabel(item.record.dt).text, gaps });
  }
  const words = new GapWords(items, gapped);
  for (const each of gapped) {
    for (const [direction, { texts, question }] of each.gaps.entries()) {
      if (!hidesName(each, texts) || saysEnough(question)) yield new GapCard(each, direction, words);
    }
  }
}
