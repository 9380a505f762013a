/*
 * Shows question and solution together, with nothing to guess. When browsing, the buttons and
 * arrow keys lead back and forth and no answer is recorded; otherwise going on records the card as
 * answered rightly. The screen is built in the constructor, but the answer is revealed on arrival,
 * after the quiz has put it into the frame.
 */
import { makeElement, translate } from '../../../core';
import type { QuizQuestion } from '../../questions/question';
import { joinPartPictures, pictureOf } from './pictures';
import { isGoOnKey, isLetter, type Quiz, QuizScreen } from './quizScreen';

/** Question and answer together: a new card to remember, or one among all to leaf through. */
export class StudyScreen extends QuizScreen {
  readonly #browses: boolean;
  readonly #answer = makeElement('tvl-answer tvl-answer-shown');

  constructor(quiz: Quiz, question: QuizQuestion) {
    super(quiz, question);
    this.#browses = question.kind === 'browse';
    this.asked.prepend(...pictureOf(quiz.grix, question.card));
    this.setWording(this.#answer, question.solution);
    joinPartPictures(this.asked, this.#answer);
    this.element.append(this.asked, this.#answer, this.foot);
    // The answer must be in the element by now: the note is inserted right after it, which does
    // nothing for a node without a parent.
    const notes = this.noteButton(this.#answer);
    const both = `${question.question.text}: ${question.solution.text}`;
    if (this.#browses) {
      this.foot.append(
        this.button('tvl-browse-prev', `‹ ${translate('mi_exam_prev')}`, () => this.goOn(false)),
        ...notes,
        this.button('tvl-browse-next tvl-quiz-main', `${translate('mi_exam_next')} ›`, () => this.goOn()),
      );
      this.hint(quiz.frame.label('mi_browse_hint'), both);
    } else {
      this.element.prepend(makeElement('tvl-memorize-badge', translate('mi_memorize_badge')));
      this.foot.append(
        ...notes,
        this.mainButton('mi_multi_continue', () => this.#learned()),
      );
      this.hint(quiz.frame.label('mi_memorize_hint'), both);
    }
  }

  /**
   * Runs after a place for the picture may have been reserved, so that reveal can find and fill
   * it.
   */
  override arrive(): void {
    this.reveal();
    this.markNames(this.#answer);
    // Without a description the note is what there is to see.
    if (this.#browses && !this.question.solution.text)
      this.foot.querySelector<HTMLElement>('.tvl-toggle-note')?.click();
  }

  /**
   * The answer is recorded before the session is asked for the next question.
   */
  #learned(): void {
    this.quiz.session.recordAnswer(this.question, true);
    this.goOn();
  }

  press(key: string): boolean {
    if (isLetter(key, 'd')) return this.showInDiagram();
    // The comparison gives the direction: ArrowRight passes true and goes forward, ArrowLeft
    // passes false and goes back.
    if (this.#browses && (key === 'ArrowLeft' || key === 'ArrowRight')) this.goOn(key === 'ArrowRight');
    else if (!isGoOnKey(key)) return false;
    else if (this.#browses) this.goOn();
    else this.#learned();
    return true;
  }
}
