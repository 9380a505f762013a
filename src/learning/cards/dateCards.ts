import { isRecord, translate } from '../../core';
import type { Wording } from '../card';
import { type LearnItem, type LearnItems, readItemProperties } from '../items';
import type { CardType } from './cardTypes';
import { CardOfItem } from './itemCards';
import type { LearnCard } from './learnCard';
import { mostWrongAnswers } from './nearest';
import {
  addToPartialDate,
  formatDateRange,
  formatLearnDate,
  isAsFine,
  type PartialDate,
  parsePartialDate,
} from './partialDate';

interface DatedItem {
  item: LearnItem;
  start: PartialDate;
  end: PartialDate | undefined;
  /** The dates are those of a life. */
  isLife: boolean;
}

/** How far the dates are apart that stand in for those of other items, the likeliest first. */
export const shifts = {
  y: [1, -1, 2, -3, 5, -5, 10, -10],
  m: [1, -2, 3, -4, 6, -6, 12, -12],
  d: [1, -2, 3, -5, 7, -10, 14, -30],
};
/** With fewer dates of other items, shifted ones are added. */
const enough = 6;

function readDates(item: LearnItem): DatedItem | undefined {
  const data = readItemProperties(item.record)?.ud;
  if (!isRecord(data)) return undefined;
  const begin = parsePartialDate(data.start);
  const start = begin ?? parsePartialDate(data.birth);
  const end = parsePartialDate(data.end) ?? parsePartialDate(data.death);
  if (!start) return undefined;
  const isSame = end && formatDateRange(start, end) === formatLearnDate(start, start.precision);
  return { item, start, end: isSame ? undefined : end, isLife: !begin };
}

/** "Cup of 1954" and "Euro 96" tell their year. */
function showsYear(name: string, { y }: PartialDate): boolean {
  const numbers: string[] = name.match(/\d+/g) ?? [];
  const short = String(y % 100).padStart(2, '0');
  // The year 0 is 1 BC.
  const year = y > 0 ? y : 1 - y;
  return numbers.includes(String(year)) || (y > 1000 && numbers.includes(short));
}

/** Dates of another age give the right one away; the further back, the wider an age is. */
function isSameAge({ y }: PartialDate, other: PartialDate): boolean {
  const age = Math.max(100, (new Date().getFullYear() - y) / 10);
  return Math.abs(y - other.y) <= age;
}

const placeOf = ({ y, m, d }: PartialDate): number => y * 400 + m * 32 + d;

/** Nobody takes the years of a life for those of a war, or a decade for a week. */
function lastsAlike(one: DatedItem, other: DatedItem): boolean {
  if (one.isLife !== other.isLife) return false;
  const [length, otherLength] = [one, other].map(({ start, end }) =>
    end ? placeOf(end) - placeOf(start) : 0,
  );
  return !one.end || (length! <= 4 * otherLength! && otherLength! <= 4 * length!);
}

/** Wrong answers that look like the right one: dates of other items, the nearest first, then shifted ones. */
function findOtherDates(asked: DatedItem, all: readonly DatedItem[]): string[] {
  const { item, start, end } = asked;
  const like = { start, end };
  const taken = new Set([formatDateRange(start, end), formatLearnDate(start, start.precision)]);
  if (end) taken.add(formatLearnDate(end, end.precision));
  const canBeWritten = (other: DatedItem) =>
    isAsFine(other.start, start) && (!end || (other.end !== undefined && isAsFine(other.end, end)));
  for (const other of all) {
    // Of two things with one name, both dates are right.
    if (other.item.key === item.key && canBeWritten(other))
      taken.add(formatDateRange(other.start, other.end, like));
  }
  const texts: string[] = [];
  const add = (text: string) => {
    if (!taken.has(text)) texts.push(text);
    taken.add(text);
  };
  const isAlike = (other: DatedItem) =>
    canBeWritten(other) && isSameAge(start, other.start) && lastsAlike(asked, other);
  const distance = (other: DatedItem) => Math.abs(placeOf(other.start) - placeOf(start));
  for (const other of all.filter(isAlike).sort((a, b) => distance(a) - distance(b))) {
    if (texts.length === mostWrongAnswers) return texts;
    add(formatDateRange(other.start, other.end, like));
  }
  for (const shift of shifts[start.precision]) {
    if (texts.length >= enough) break;
    const move = (date: PartialDate) => addToPartialDate(date, start.precision, shift);
    add(formatDateRange(move(start), end && move(end), like));
  }
  return texts;
}

/** Asks when something was. */
class DateCard extends CardOfItem {
  readonly #dated: DatedItem;
  readonly #all: readonly DatedItem[];

  constructor(dated: DatedItem, all: readonly DatedItem[]) {
    super(dated.item);
    this.#dated = dated;
    this.#all = all;
  }

  get cardType(): CardType {
    return 'date';
  }
  protected makeFront(): Wording {
    const { isLife, end } = this.#dated;
    const question = !isLife ? 'mi_date_question' : end ? 'mi_date_question_life' : 'mi_date_question_birth';
    return { text: translate(question, { name: this.item.name }) };
  }
  protected makeBack(): Wording {
    return { text: formatDateRange(this.#dated.start, this.#dated.end) };
  }
  protected override findWrongAnswers(): string[] {
    return findOtherDates(this.#dated, this.#all);
  }
}

export function* makeDateCards(items: LearnItems): Generator<LearnCard | undefined> {
  const all: DatedItem[] = [];
  for (const item of items.usable) {
    yield;
    const dated = readDates(item);
    if (dated) all.push(dated);
  }
  for (const dated of all) {
    const { item, start, end } = dated;
    if (!showsYear(item.name, start) && !(end && showsYear(item.name, end))) yield new DateCard(dated, all);
  }
}
