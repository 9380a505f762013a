import { makeElement, translate } from '../../../core';
import { makeClickable } from '../../../widgets';
import type { QuizQuestion } from '../../questions/question';
import { isGoOnKey, isLetter, placeOfKey, type Quiz, QuizScreen, signs } from './quizScreen';

/** Several answers are right: the user ticks them all. */
export class PartsScreen extends QuizScreen {
  readonly #cells: HTMLElement[];
  #isChecked = false;

  constructor(quiz: Quiz, question: QuizQuestion) {
    super(quiz, question);
    this.#cells = question.multiOptions.map(({ text }, place) => {
      const cell = makeElement('tvl-answer tvl-multi-answer');
      const label = makeElement('tvl-answer-text tvl-multi-text');
      this.setWording(label, { text });
      cell.append(makeElement('tvl-multi-box'), label, makeElement('tvl-answer-mark'));
      cell.append(makeElement('tvl-answer-key', String(place + 1)));
      makeClickable(cell, () => this.#toggle(place));
      cell.role = 'checkbox';
      cell.ariaChecked = 'false';
      return cell;
    });
    const answers = makeElement('tvl-answers');
    answers.append(...this.#cells);
    this.element.append(this.asked, answers, this.foot);
    this.foot.append(this.mainButton('mi_multi_check', () => this.#press()));
    this.hint(quiz.frame.label('mi_multi_hint'), question.question.text);
  }

  #isTicked(place: number): boolean {
    return this.#cells[place]!.ariaChecked === 'true';
  }

  #toggle(place: number): void {
    if (this.#isChecked) this.goOn();
    else this.#cells[place]!.ariaChecked = String(!this.#isTicked(place));
  }

  #press(): void {
    if (this.#isChecked) {
      this.goOn();
      return;
    }
    this.#isChecked = true;
    const { question, quiz } = this;
    this.element.classList.add('tvl-answered');
    let isRight = true;
    for (const [place, { correct }] of question.multiOptions.entries()) {
      const cell = this.#cells[place]!;
      const isTicked = this.#isTicked(place);
      if (isTicked !== correct) isRight = false;
      if (!isTicked && !correct) continue;
      cell.classList.add(correct ? 'tvl-answer-correct' : 'tvl-answer-wrong');
      cell.classList.toggle('tvl-answer-missed', !isTicked);
      const word = !isTicked ? 'mi_missed' : correct ? 'mi_right' : 'mi_wrong';
      cell.querySelector('.tvl-answer-mark')!.textContent =
        `${correct ? signs.right : signs.wrong} ${translate(word)}`;
    }
    quiz.session.recordAnswer(question, isRight);
    const right = question.multiOptions.filter(({ correct }) => correct).map(({ text }) => text);
    if (isRight) this.hint(translate('mi_right'));
    else this.hint(translate('mi_wrong'), `${translate('mi_right_answer')}: ${right.join(', ')}`);
    this.foot.replaceChildren(this.mainButton('mi_multi_continue', () => this.#press()));
    this.reveal();
  }

  press(key: string): boolean {
    const place = placeOfKey(key);
    if (place >= 0 && place < this.#cells.length) this.#toggle(place);
    else if (isGoOnKey(key)) this.#press();
    else if (this.#isChecked && isLetter(key, 'd')) return this.showInDiagram();
    else return false;
    return true;
  }
}
