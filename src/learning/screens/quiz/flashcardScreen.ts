import { makeElement, translate } from '../../../core';
import { makeClickable } from '../../../widgets';
import type { Rating } from '../../card';
import type { QuizQuestion } from '../../questions/question';
import { formatInterval } from '../../scheduling/formatInterval';
import { joinPartPictures, pictureOf } from './pictures';
import { isGoOnKey, isLetter, placeOfKey, type Quiz, QuizScreen } from './quizScreen';

const ratings: [rating: Rating, text: string][] = [
  [1, 'mi_rate_again'],
  [2, 'mi_rate_hard'],
  [3, 'mi_rate_good'],
  [4, 'mi_rate_easy'],
];

/** The user thinks of the answer, looks at it, and says how well he knew it. */
export class FlashcardScreen extends QuizScreen {
  readonly #answer = makeElement('tvl-answer tvl-flashcard-hidden', translate('mi_show_answer'));
  #isShown = false;

  constructor(quiz: Quiz, question: QuizQuestion) {
    super(quiz, question);
    if (question.askName) this.asked.prepend(...pictureOf(quiz.grix, question.card));
    makeClickable(this.#answer, () => this.#show());
    this.element.append(this.asked, this.#answer, this.foot);
    this.hint(quiz.frame.label('mi_flashcard_hint'), question.question.text);
  }

  #show(): void {
    if (this.#isShown) return;
    this.#isShown = true;
    const { question, quiz } = this;
    const { revealed, askName } = question;
    const answer = makeElement('tvl-answer tvl-answer-shown');
    this.setWording(answer, revealed.solution);
    if (!askName) answer.prepend(...pictureOf(quiz.grix, question.card));
    const pictures = this.asked.querySelectorAll(':scope > .tvl-quiz-picture');
    this.setWording(this.asked, revealed.question);
    this.asked.prepend(...pictures);
    joinPartPictures(this.asked, answer);
    this.markNames(answer);
    this.#answer.replaceWith(answer);
    const row = makeElement('tvl-rating-cell');
    row.append(...ratings.map(([rating, text]) => this.#ratingButton(rating, text)));
    this.foot.append(...this.noteButton(answer), row);
    this.hint(quiz.frame.label('mi_rate_hint'), revealed.solution.text);
    this.reveal();
    answer.scrollIntoView({ block: 'nearest' });
  }

  #ratingButton(rating: Rating, text: string): HTMLElement {
    const button = makeElement(`tvl-rating-btn tvl-rating-${rating}`);
    const days = this.quiz.session.previewInterval(this.question, rating);
    const label = makeElement('tvl-rating-label', translate(text));
    button.append(makeElement('tvl-rating-interval', formatInterval(days)), label);
    label.prepend(makeElement('tvl-answer-key', String(rating)));
    makeClickable(button, () => this.#rate(rating));
    return button;
  }

  #rate(rating: Rating): void {
    this.quiz.session.rateQuestion(this.question, rating);
    this.goOn();
  }

  press(key: string): boolean {
    if (!this.#isShown) {
      if (!isGoOnKey(key)) return false;
      this.#show();
      return true;
    }
    if (isLetter(key, 'd')) return this.showInDiagram();
    const [rating] = isGoOnKey(key) ? [3 as const] : (ratings[placeOfKey(key)] ?? []);
    if (!rating) return false;
    this.#rate(rating);
    return true;
  }
}
