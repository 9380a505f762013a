import { escapeHtml } from '../../core';
import { cardStates, type Wording } from '../card';
import { ItemCard } from '../cards/itemCards';
import type { LearnCard } from '../cards/learnCard';
import { randomBelow, shuffle } from '../random';
import { normalizeAnswerText } from '../texts/answerTexts';
import { collectNameVariants, saysEnough, showsName } from '../texts/blanks';
import { hideAnswer, type Lookalikes } from './lookalikes';
import type { QueuedCard, QuizQuestion, Statement } from './question';

export interface QuestionOptions {
  /** Answers to choose from, the right one among them. */
  answerCount: number;
  /** Which kinds of questions may come, beside those that ask to choose. */
  flashcards: boolean;
  typing: boolean;
  trueFalse: boolean;
}

/** Days from which on a card is known well enough to be asked without help. */
const wellKnown = 7;
const longestTyped = 40;

const emptyParts = {
  accepted: [],
  options: [],
  optionCards: [],
  rightPosition: 0,
  multiOptions: [],
  statement: undefined,
};

type Asked = Pick<QuizQuestion, 'askName' | 'question' | 'solution' | 'revealed'>;
type Kind = Pick<QuizQuestion, 'kind'>;

/** So many right answers are shown together. */
const mostShown = 6;

/** Whoever answers freely may give any of the right answers. */
function acceptAll(asked: Asked, right: readonly Wording[]): Asked & Pick<QuizQuestion, 'accepted'> {
  const others = right.filter(({ text }) => text !== asked.solution.text);
  const all = [asked.solution, ...others];
  const accepted = all.map(({ text }) => text);
  if (!others.length) return { ...asked, accepted };
  const shown = all.slice(0, mostShown);
  if (shown.length < all.length) shown.push({ text: '…' });
  const toHtml = ({ text, html }: Wording) => `<div>${html ?? escapeHtml(text)}</div>`;
  const solution = {
    text: shown.map(({ text }) => text).join(' / '),
    html: shown.some(({ html }) => html) ? shown.map(toHtml).join('') : undefined,
  };
  return { ...asked, solution, accepted, revealed: { ...asked.revealed, solution } };
}

/** An item card from one of its sides; without a question where the other side is all that it says. */
function askItem(card: LearnCard, wantsName: boolean): Asked {
  const { front, back } = card;
  const ask = (askName: boolean): Asked => {
    const [full, solution] = askName ? [front, back] : [back, front];
    return { askName, question: hideAnswer(card, askName), solution, revealed: { question: full, solution } };
  };
  const asked = ask(wantsName);
  return saysEnough(asked.question) || !card.front.text ? asked : ask(!wantsName);
}

function askGenerated({ front, back }: LearnCard): Asked {
  return { askName: true, question: front, solution: back, revealed: { question: front, solution: back } };
}

/** Decides how a card is asked now, and with which wrong answers. */
export class QuestionMaker {
  readonly #options: QuestionOptions;
  readonly #lookalikes: Lookalikes;

  constructor(options: QuestionOptions, lookalikes: Lookalikes) {
    this.#options = options;
    this.#lookalikes = lookalikes;
  }

  /** Shows a card without asking it. */
  browse(entry: QueuedCard): QuizQuestion {
    return { ...askGenerated(entry.card), ...emptyParts, kind: 'browse', entry, card: entry.card };
  }

  make(entry: QueuedCard): QuizQuestion {
    const { card } = entry;
    const own = { ...emptyParts, entry, card };
    if (card.alwaysFlashcard) return { ...own, ...this.#askOpen(card, true), kind: 'flashcard' };
    const isItem = card instanceof ItemCard;
    if (this.#options.flashcards && this.#isWellKnown(entry)) {
      const isTyped = this.#options.typing && this.#canType(card);
      const askName = !isItem || (!isTyped && Math.random() < 0.5);
      const asked = this.#askOpen(card, askName);
      return { ...own, ...asked, kind: isTyped && asked.askName === askName ? 'typing' : 'flashcard' };
    }
    if (entry.step === 0) return { ...own, ...askGenerated(card), kind: 'memorize' };
    return { ...own, ...(isItem ? this.#chooseItem(card, entry.step) : this.#chooseGenerated(card)) };
  }

  /** The card with answers to choose from; undefined when it can't be asked so. Names are asked by descriptions. */
  makeChoice(card: LearnCard): QuizQuestion | undefined {
    const entry = { card, step: 2, failures: 0 };
    const isItem = card instanceof ItemCard;
    if (!isItem && (card.alwaysFlashcard || card.parts.length)) return undefined;
    // Questions of their own have descriptions as answers.
    const chosen = isItem
      ? this.#chooseItem(card, card.alwaysFlashcard ? 1 : 2)
      : this.#chooseGenerated(card);
    return chosen.kind === 'choice' ? { ...emptyParts, entry, card, ...chosen } : undefined;
  }

  #isWellKnown({ card, step, failures }: QueuedCard): boolean {
    return step === 1 && !failures && card.state === cardStates.review && card.stability >= wellKnown;
  }

  #canType(card: LearnCard): boolean {
    const { text } = card instanceof ItemCard ? card.front : card.back;
    return !card.parts.length && text.length <= longestTyped && normalizeAnswerText(text) !== '';
  }

  #askOpen(card: LearnCard, wantsName: boolean): ReturnType<typeof acceptAll> {
    if (!(card instanceof ItemCard)) {
      const right = card.acceptedAnswers.map((text) => ({ text }));
      return acceptAll(askGenerated(card), right);
    }
    const asked = askItem(card, wantsName);
    const twins = this.#lookalikes.findTwins(card, asked.askName);
    return acceptAll(
      asked,
      twins.map(({ front, back }) => (asked.askName ? back : front)),
    );
  }

  #chooseItem(card: ItemCard, step: number): Asked & Partial<QuizQuestion> & Kind {
    const asked = askItem(card, step < 2);
    const chosen = this.#lookalikes.choose(card, asked.askName, this.#options.answerCount - 1);
    if (!chosen) return { ...this.#askOpen(card, asked.askName), kind: 'flashcard' };
    const { solution, options, cards } = chosen;
    const rightPosition = randomBelow(options.length + 1);
    return { ...asked, kind: 'choice', solution, options, optionCards: cards, rightPosition };
  }

  #chooseGenerated(card: LearnCard): Asked & Partial<QuizQuestion> & Kind {
    const asked = askGenerated(card);
    if (card.parts.length && card.wrongAnswers.length)
      return { ...asked, kind: 'parts', multiOptions: this.#mixParts(card) };
    const wrong = this.#pickDistractors(card);
    if (!wrong.length) return { ...this.#askOpen(card, true), kind: 'flashcard' };
    const statement =
      this.#options.trueFalse && Math.random() < 0.25 ? makeStatement(card, wrong) : undefined;
    if (statement) return { ...asked, kind: 'statement', statement };
    const options: Wording[] = wrong.map((text) => ({ text }));
    return { ...asked, kind: 'choice', options, rightPosition: randomBelow(options.length + 1) };
  }

  /** Wrong answers by chance, the better ones likelier; where the right one has words of the question, they do, too. */
  #pickDistractors(card: LearnCard): string[] {
    const count = Math.max(0, this.#options.answerCount - 1);
    const names = card.hints.flatMap(collectNameVariants);
    const isHinted = showsName(card.back.text, names);
    const fitting = isHinted ? card.wrongAnswers.filter((text) => showsName(text, names)) : card.wrongAnswers;
    return shuffle(fitting.slice(0, 2 * count)).slice(0, count);
  }

  #mixParts({ parts, wrongAnswers }: LearnCard): { text: string; correct: boolean }[] {
    const total = Math.max(4, this.#options.answerCount + 2);
    const right = shuffle(parts).slice(0, Math.max(1, Math.ceil(total / 2)));
    const wrong = shuffle(wrongAnswers.slice(0, 2 * total)).slice(0, total - right.length);
    return shuffle([
      ...right.map(({ name }) => ({ text: name, correct: true })),
      ...wrong.map((text) => ({ text, correct: false })),
    ]);
  }
}

/** What a card claims with a right or a wrong answer; undefined where it can't. */
function makeStatement(card: LearnCard, wrong: readonly string[]): Statement | undefined {
  const isTrue = Math.random() < 0.5;
  const correctHtml = card.fillIn?.(card.back.text);
  const html = isTrue ? correctHtml : card.fillIn?.(wrong[randomBelow(wrong.length)]!);
  return correctHtml && html ? { html, isTrue, correctHtml } : undefined;
}
