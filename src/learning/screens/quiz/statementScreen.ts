/*
 * Shows a statement with two answers, true and false, and judges the first choice. The result goes
 * to the session at once; then the cells are marked and the answer is revealed. A right choice
 * moves on by itself after a short pause, while a wrong one stays with the solution and a button
 * to continue. Clicks and keys share one path, so choosing again after the answer simply goes on.
 */
import { makeElement, translate } from '../../../core';
import { makeClickable } from '../../../widgets';
import type { QuizQuestion } from '../../questions/question';
import { toPlainText } from '../../texts/markup';
import { isGoOnKey, isLetter, type Quiz, QuizScreen, signs } from './quizScreen';

/**
 * Milliseconds that a right answer stays on the screen.
 */
const rightTime = 700;

/** Something is claimed: true or false? */
export class StatementScreen extends QuizScreen {
  /**
   * The order matters: marking takes index 0 for true and 1 for false.
   */
  readonly #cells: [yes: HTMLElement, no: HTMLElement];
  #isAnswered = false;

  constructor(quiz: Quiz, question: QuizQuestion) {
    super(quiz, question);
    const html = question.statement!.html;
    this.asked.classList.add('tvl-tf-statement');
    // Replaces the wording the base constructor has set. The html is what appears; the question's
    // text here decides just the size.
    this.setWording(this.asked, { text: question.question.text, html });
    const cell = (key: string, text: string, answer: boolean) => {
      const element = makeElement('tvl-answer tvl-tf-answer');
      const label = makeElement('tvl-answer-text', translate(text));
      label.dataset.size = 'short';
      element.append(makeElement('tvl-answer-key', key), label, makeElement('tvl-answer-mark'));
      makeClickable(element, () => this.#choose(answer));
      return element;
    };
    this.#cells = [cell('1', 'mi_tf_true', true), cell('2', 'mi_tf_false', false)];
    const answers = makeElement('tvl-answers tvl-answers-two');
    answers.append(...this.#cells);
    this.element.append(this.asked, answers, this.foot);
    this.hint(quiz.frame.label('mi_tf_hint'), toPlainText(html));
  }

  #mark(answer: boolean, isRight: boolean, word: string): void {
    const cell = this.#cells[answer ? 0 : 1];
    cell.classList.add(isRight ? 'tvl-answer-correct' : 'tvl-answer-wrong');
    cell.querySelector('.tvl-answer-mark')!.textContent =
      `${isRight ? signs.right : signs.wrong} ${translate(word)}`;
  }

  /**
   * A second choice, during the pause or after a mistake, counts as going on and records nothing
   * more. As goOn ends the pause first, its timer can't skip another question.
   */
  #choose(answer: boolean): void {
    if (this.#isAnswered) {
      this.goOn();
      return;
    }
    this.#isAnswered = true;
    const { isTrue, correctHtml } = this.question.statement!;
    const isRight = answer === isTrue;
    this.element.classList.add('tvl-answered');
    this.#mark(answer, isRight, isRight ? 'mi_right' : 'mi_wrong');
    this.quiz.session.recordAnswer(this.question, isRight);
    this.reveal();
    if (isRight) {
      this.hint(translate('mi_right'));
      this.pause(rightTime, () => this.goOn());
      return;
    }
    // After a mistake both cells carry a mark: if a false statement was taken for true, the first
    // gets the wrong sign and the second the right one.
    this.#mark(isTrue, true, 'mi_right_answer');
    // A true statement is its own solution, so the corrected text is added for false ones alone.
    if (!isTrue) {
      const correct = makeElement('tvl-tf-correct');
      const full = makeElement('tvl-tf-solution');
      this.setWording(full, { text: '', html: correctHtml });
      correct.append(translate('mi_tf_correct_is'), full);
      this.foot.before(correct);
    }
    const right = isTrue
      ? `${translate('mi_right_answer')}: ${translate('mi_tf_true')}`
      : `${translate('mi_tf_correct_is')} ${toPlainText(correctHtml)}`;
    this.hint(this.quiz.frame.label('mi_continue_hint'), right);
    this.foot.append(this.mainButton('mi_multi_continue', () => this.goOn()));
  }

  /**
   * Before the answer, the space bar, Enter and "d" are left unused. Afterwards 1, 2 and the
   * arrows go on too, by way of #choose.
   */
  press(key: string): boolean {
    if (key === '1' || key === 'ArrowLeft') this.#choose(true);
    else if (key === '2' || key === 'ArrowRight') this.#choose(false);
    else if (this.#isAnswered && isGoOnKey(key)) this.goOn();
    else if (this.#isAnswered && isLetter(key, 'd')) return this.showInDiagram();
    else return false;
    return true;
  }
}
