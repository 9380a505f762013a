import type { MapResponse } from '../../protocol';
import { findFormulas, htmlToText, inPieces } from '../core';
import type { Wording } from './card';
import type { LearnCard } from './cards/learnCard';
import type { LearnItem } from './items';
import type { LearnData } from './learnData';
import type { QuizQuestion } from './questions/question';
import { shuffle } from './random';
import { distinctFirst } from './scheduling/queue';
import type { LearnSession } from './session';
import { readLabel } from './texts/markup';

export interface ExamQuestion {
  readonly quiz: QuizQuestion;
  readonly options: readonly Wording[];
  /** Names of what its item belongs to; "" for none, as where nothing is connected with it. */
  readonly branch: string;
  readonly category: string;
  /** Place of the chosen option, -1 while there is none. */
  answer: number;
}

export interface GroupResult {
  name: string;
  right: number;
  total: number;
}

export const isRight = ({ answer, quiz }: ExamQuestion): boolean => answer === quiz.rightPosition;

const mostOptions = 6;
const longestExplanation = 240;
const enoughFailures = 10;
const minute = 60_000;

/** The item below the root under which an item stands. */
function branchOf(item: LearnItem): LearnItem {
  let branch = item;
  // Parents may stand in a ring.
  const passed = new Set<LearnItem>();
  while (branch.parent?.parent && !passed.has(branch)) {
    passed.add(branch);
    branch = branch.parent;
  }
  return branch;
}

/**
 * Makes the questions of one exam; undefined for cards that can't be asked. Where thousands of items are called the same,
 * or described the same, finding that out for each would take long: after some failures it goes for all that read so.
 */
function makeAsker(data: LearnData, session: LearnSession): (card: LearnCard) => QuizQuestion | undefined {
  const optionCount = Math.min(mostOptions, Math.max(2, session.options.answerCount));
  const failed = new Set<string>();
  let failures = 0;
  return (card) => {
    if (!session.isInScope(card)) return undefined;
    const sides = [`${card.family}?${card.front.text}`, `${card.family}!${card.back.text}`];
    if (failures >= enoughFailures && sides.some((side) => failed.has(side))) return undefined;
    const question = data.makeExamQuestion(card, optionCount);
    if (question) return question;
    failures++;
    for (const side of sides) failed.add(side);
    return undefined;
  };
}

/**
 * Those later that are about the same as one that is asked, because one question may answer the other: a second one about
 * something comes when there is nothing else, and a third one when there are two about everything.
 */
function* othersFirst(
  cards: readonly LearnCard[],
  asked: ReadonlyMap<string, number>,
  texts: ReadonlySet<string>,
): Generator<LearnCard> {
  let left = cards;
  for (let most = 1; left.length; most++) {
    const later: LearnCard[] = [];
    for (const card of distinctFirst(left, texts)) {
      if ((asked.get(card.siblingKey) ?? 0) >= most) later.push(card);
      else yield card;
    }
    left = later;
  }
}

/** The beginning of a text, without half a formula. */
function shorten(text: string): string {
  if (text.length <= longestExplanation) return text;
  const end = longestExplanation - 3;
  const cut = [...findFormulas(text)].find((formula) => formula.start < end && formula.end > end);
  return `${text.slice(0, cut?.start ?? end)}…`;
}

function* makeQuestions(
  data: LearnData,
  session: LearnSession,
  categories: ReadonlyMap<number, string>,
): Generator<ExamQuestion | undefined> {
  const ask = makeAsker(data, session);
  const asked = new Map<string, number>();
  const texts = new Set<string>();
  for (const card of othersFirst(shuffle(session.cards), asked, texts)) {
    const quiz = ask(card);
    if (!quiz) {
      yield;
      continue;
    }
    asked.set(card.siblingKey, (asked.get(card.siblingKey) ?? 0) + 1);
    texts.add(card.front.text);
    const item = card.subjects[0]!;
    const branch = branchOf(item);
    yield {
      quiz,
      options: quiz.options.toSpliced(quiz.rightPosition, 0, quiz.solution),
      branch: branch.parent || branch.children.length ? branch.name : '',
      category: categories.get(item.record.ti) ?? '',
      answer: -1,
    };
  }
}

/** Whether any card of a session can be asked in an exam. Looks for one without holding up the page, while wanted. */
export async function hasExamQuestions(
  data: LearnData,
  session: LearnSession,
  isWanted: () => boolean,
): Promise<boolean> {
  const ask = makeAsker(data, session);
  let isFound = false;
  function* untilFound() {
    for (const card of session.cards) {
      if (isFound || !isWanted()) return;
      yield card;
    }
  }
  await inPieces(untilFound(), (card) => {
    isFound = ask(card) !== undefined;
  });
  return isFound;
}

/**
 * Questions that are answered in any order and graded together at the end. Nothing of it is stored: it has no part in
 * when cards come back.
 */
export class LearnExam {
  readonly questions: readonly ExamQuestion[];
  /** When time is up; 0 without a limit. */
  readonly end: number;
  readonly #data: LearnData;
  #current = 0;
  #isSubmitted = false;
  #itemsByName: ReadonlyMap<string, LearnItem> | undefined;

  private constructor(data: LearnData, questions: readonly ExamQuestion[], minutes: number) {
    this.#data = data;
    this.questions = questions;
    this.end = minutes ? Date.now() + minutes * minute : 0;
  }

  /** Chooses the questions without holding up the page; there may be fewer than wanted. */
  static async make(
    data: LearnData,
    session: LearnSession,
    { it }: Pick<MapResponse, 'it'>,
    count: number,
    minutes: number,
  ): Promise<LearnExam> {
    const categories = new Map(it.map(({ ti, tn }) => [ti, htmlToText(tn).trim()]));
    const questions: ExamQuestion[] = [];
    function* untilEnough() {
      for (const question of makeQuestions(data, session, categories)) {
        yield question;
        if (questions.length >= count) return;
      }
    }
    await inPieces(untilEnough(), (question) => {
      if (question) questions.push(question);
    });
    return new LearnExam(data, questions, minutes);
  }

  get current(): number {
    return this.#current;
  }
  get question(): ExamQuestion {
    return this.questions[this.#current]!;
  }
  get isLast(): boolean {
    return this.#current === this.questions.length - 1;
  }
  get answeredCount(): number {
    return this.questions.filter(({ answer }) => answer >= 0).length;
  }
  get isSubmitted(): boolean {
    return this.#isSubmitted;
  }
  /** Whole seconds until time is up. */
  get secondsLeft(): number {
    return Math.max(0, Math.round((this.end - Date.now()) / 1000));
  }

  /** Goes forward or back; false where there is nothing more. */
  move(steps: number): boolean {
    const next = Math.min(this.questions.length - 1, Math.max(0, this.#current + steps));
    const isMoved = next !== this.#current;
    this.#current = next;
    return isMoved;
  }

  choose(option: number): void {
    if (!this.#isSubmitted) this.question.answer = option;
  }

  submit(): void {
    this.#isSubmitted = true;
  }

  get wrongQuestions(): ExamQuestion[] {
    return this.questions.filter((question) => !isRight(question));
  }

  /** The weakest first. */
  resultsBy(group: 'branch' | 'category'): GroupResult[] {
    const groups = new Map<string, GroupResult>();
    for (const question of this.questions) {
      const name = question[group];
      const result = groups.get(name) ?? { name, right: 0, total: 0 };
      groups.set(name, result);
      result.total++;
      if (isRight(question)) result.right++;
    }
    return [...groups.values()].sort((a, b) => a.right / a.total - b.right / b.total);
  }

  /** What the wrong answer that was chosen would have meant: the description of the item of that name, or "". */
  explain({ answer, options }: ExamQuestion): string {
    const chosen = options[answer]?.text.toLowerCase();
    if (!chosen) return '';
    this.#itemsByName ??= new Map(this.#data.items.usable.map((item) => [item.name.toLowerCase(), item]));
    const item = this.#itemsByName.get(chosen);
    return item ? shorten(readLabel(item.record.dt ?? '').text) : '';
  }
}
