import { makeElement, translate } from '../../../core';
import { makeClickable } from '../../../widgets';
import { ItemCard } from '../../cards/itemCards';
import type { QuizQuestion } from '../../questions/question';
import { clearHighlights } from '../highlights';
import { hidePartPictures, joinPartPictures, pictureOf } from './pictures';
import { isGoOnKey, isLetter, placeOfKey, type Quiz, QuizScreen, signs, sizeOf } from './quizScreen';

/** A right answer stands so long that one can say it was a guess, a wrong one until the right one is marked. */
const guessTime = 1500;
const wrongTime = 750;

/** One right answer among wrong ones. */
export class ChoiceScreen extends QuizScreen {
  readonly #cells: HTMLElement[];
  #chosen = -1;
  /** The right answer is marked, and the user goes on by himself. */
  #isSolved = false;

  constructor(quiz: Quiz, question: QuizQuestion) {
    super(quiz, question);
    const { options, rightPosition, solution } = question;
    const texts = options.toSpliced(rightPosition, 0, solution);
    this.#cells = texts.map((wording, place) => {
      const cell = makeElement('tvl-answer');
      const text = makeElement('tvl-answer-text');
      this.setWording(text, wording);
      cell.append(makeElement('tvl-answer-key', String(place + 1)), text, makeElement('tvl-answer-mark'));
      makeClickable(cell, () => this.#choose(place));
      return cell;
    });
    this.#setAlike();
    hidePartPictures(this.asked, this.#cells);
    this.#addPictures();
    const answers = makeElement('tvl-answers');
    const longest = Math.max(...texts.map(({ text }) => text.length));
    answers.classList.toggle('tvl-answers-long', longest > 70);
    answers.append(...this.#cells);
    this.element.append(this.asked, answers, this.foot);
    this.hint(translate('quiz_item'), question.question.text);
  }

  /** With the name that is asked, or with each description that can be chosen; never where it shows only one. */
  #addPictures(): void {
    const { grix } = this.quiz;
    const { askName, optionCards, rightPosition } = this.question;
    if (!(this.card instanceof ItemCard)) return;
    if (askName) {
      this.asked.prepend(...pictureOf(grix, this.card));
      return;
    }
    const pictures = optionCards.toSpliced(rightPosition, 0, this.card).map((card) => pictureOf(grix, card));
    if (pictures.length !== this.#cells.length || pictures.some((own) => !own.length)) return;
    for (const [place, text] of this.#texts.entries()) text.prepend(...pictures[place]!);
  }

  get #texts(): HTMLElement[] {
    return this.#cells.map((cell) => cell.querySelector<HTMLElement>('.tvl-answer-text')!);
  }

  /** Neither another size nor something highlighted may make an answer stand out. */
  #setAlike(): void {
    const texts = this.#texts;
    const [longest] = texts.map(({ textContent }) => textContent).sort((a, b) => b.length - a.length);
    for (const text of texts) {
      text.dataset.size = sizeOf(longest!);
      clearHighlights(text);
    }
  }

  #mark(place: number, isRight: boolean, word: string): void {
    const cell = this.#cells[place]!;
    cell.classList.add(isRight ? 'tvl-answer-correct' : 'tvl-answer-wrong');
    cell.querySelector('.tvl-answer-mark')!.textContent =
      `${isRight ? signs.right : signs.wrong} ${translate(word)}`;
  }

  #choose(place: number): void {
    if (this.#isSolved) {
      this.goOn();
      return;
    }
    if (this.skipPause()) return;
    this.#chosen = place;
    const isRight = place === this.question.rightPosition;
    this.element.classList.add('tvl-answered');
    this.#mark(place, isRight, isRight ? 'mi_right' : 'mi_wrong');
    this.answer(() => this.quiz.session.recordAnswer(this.question, isRight));
    if (isRight) {
      this.hint(translate('mi_right'));
      this.addLink('tvl-was-guessed', 'mi_was_guessed', () => this.#guessed());
      this.reveal();
      this.pause(guessTime, () => this.goOn());
    } else {
      this.hint(translate('mi_wrong'));
      this.pause(wrongTime, () => this.#solve());
    }
  }

  #guessed(): void {
    this.stopPause();
    this.answer(() => this.quiz.session.recordAnswer(this.question, false));
    this.#solve();
  }

  /** Marks the right answer and shows everything in full. */
  #solve(): void {
    const { revealed, rightPosition } = this.question;
    this.#isSolved = true;
    this.quiz.frame.links.querySelector('.tvl-was-guessed')?.remove();
    const pictures = this.asked.querySelectorAll(':scope > .tvl-quiz-picture');
    this.setWording(this.asked, revealed.question);
    this.asked.prepend(...pictures);
    const text = this.#texts[rightPosition]!;
    const own = text.querySelectorAll(':scope > .tvl-quiz-picture');
    this.setWording(text, revealed.solution);
    this.#setAlike();
    joinPartPictures(this.asked, text);
    text.prepend(...own);
    if (this.#chosen !== rightPosition) this.#mark(rightPosition, true, 'mi_right_answer');
    const answer = `${translate('mi_right_answer')}: ${revealed.solution.text}`;
    this.hint(this.quiz.frame.label('mi_continue_hint'), answer);
    this.foot.append(this.mainButton('mi_multi_continue', () => this.goOn()));
    this.reveal();
    this.#cells[rightPosition]!.scrollIntoView({ block: 'nearest' });
  }

  press(key: string): boolean {
    const place = placeOfKey(key);
    const isAnswered = this.#chosen >= 0;
    if (place >= 0 && place < this.#cells.length) this.#choose(place);
    else if (isAnswered && isLetter(key, 'd')) return this.showInDiagram();
    else if (
      isAnswered &&
      isLetter(key, 'g') &&
      !this.#isSolved &&
      this.#chosen === this.question.rightPosition
    )
      this.#guessed();
    else if (isAnswered && isGoOnKey(key)) this.#choose(-1);
    else return false;
    return true;
  }
}
