import type { Grix } from '../../../component';
import {
  cleanHtml,
  escapeHtml,
  getSetting,
  hasFormula,
  makeElement,
  renderMath,
  translate,
} from '../../../core';
import { getHighlightTerms, highlightItemNames } from '../../../notes';
import { makeClickable } from '../../../widgets';
import type { Wording } from '../../card';
import type { LearnCard } from '../../cards/learnCard';
import type { QuizQuestion } from '../../questions/question';
import type { LearnSession } from '../../session';
import { widthOfDiagram } from '../diagramBeside';
import { fixHighlightContrast } from '../highlights';
import { type LearnFrame, shortLabel } from '../learnFrame';
import type { ContextPictures } from './contextPicture';

/** What a question is shown in. */
export interface Quiz {
  readonly grix: Grix;
  readonly session: LearnSession;
  readonly frame: LearnFrame;
  readonly pictures: ContextPictures;
  /** Asks what comes next. */
  next(forward?: boolean): void;
}

/** Right and wrong, as signs beside their words. */
export const signs = { right: '✓', wrong: '✕' } as const;

/** Long texts are set smaller, so that they can be read at one glance. */
export const sizeOf = (text: string): string =>
  text.length <= 40 ? 'short' : text.length <= 160 ? 'medium' : 'long';

export function setWording(element: HTMLElement, { text, html }: Wording): void {
  element.dataset.size = sizeOf(text);
  element.innerHTML = html ?? escapeHtml(text);
  if (element.isConnected) fixHighlightContrast(element);
  if (hasFormula(element.textContent ?? '')) void renderMath(element);
}

/** One question on the screen, from its first look to its answer. */
export abstract class QuizScreen {
  readonly element = makeElement('tvl-quiz');
  protected readonly quiz: Quiz;
  protected readonly question: QuizQuestion;
  protected readonly asked = makeElement('tvl-question');
  /** What one can press to go on, at the lower edge. */
  protected readonly foot = makeElement('tvl-quiz-foot');
  /** Stores what was answered; also when the frame closes before that. */
  #record: (() => void) | undefined;
  #then: (() => void) | undefined;
  #context: HTMLElement | undefined;
  /** The picture there shows the answer, or will. */
  #contextTells = false;
  #timer: ReturnType<typeof setTimeout> | undefined;

  constructor(quiz: Quiz, question: QuizQuestion) {
    this.quiz = quiz;
    this.question = question;
    this.setWording(this.asked, question.question);
  }

  /** True when it used the key. */
  abstract press(key: string, isTyping: boolean): boolean;
  /** It stands on the page now. */
  arrive(): void {}

  /** Shows where in the diagram the answer stands. The picture comes later, into a place that waits for it. */
  showContext(isRevealed = false): void {
    if (isRevealed && this.#contextTells) return;
    const isWanted = () => this.element.isConnected && this.#contextTells === isRevealed;
    const draw = this.quiz.pictures.plan(this.question, isRevealed, isWanted);
    if (!draw) return;
    this.#contextTells = isRevealed;
    const place = this.#placeForContext();
    place.classList.toggle('tvl-learn-context', isRevealed);
    place.classList.remove('tvl-learn-later');
    const put = (canvas?: HTMLCanvasElement) => {
      if (!isWanted()) return;
      if (canvas) place.append(canvas);
      else if (!place.childElementCount) place.remove();
    };
    draw().then(put, () => put());
  }

  /** Where a picture comes with the answer, nothing has to move for it. */
  keepPlaceForContext(): void {
    if (this.#context || !this.quiz.pictures.plan(this.question, true, () => false)) return;
    this.#placeForContext().classList.add('tvl-learn-later');
  }

  #placeForContext(): HTMLElement {
    if (!this.#context?.isConnected) {
      this.#context = makeElement('tvl-learn-occlusion');
      this.#context.addEventListener('click', () => this.showInDiagram());
      this.asked.before(this.#context);
    }
    return this.#context;
  }

  /** The pause, if there is one, ends at once; what was answered counts. */
  settle(): void {
    this.stopPause();
    const record = this.#record;
    this.#record = undefined;
    record?.();
  }

  /** Another knowledge base is open: what was answered here is not for it. */
  forget(): void {
    this.#record = undefined;
    this.stopPause();
  }

  protected get card(): LearnCard {
    return this.question.card;
  }

  protected answer(record: () => void): void {
    this.#record = record;
  }

  protected goOn(forward = true): void {
    this.settle();
    this.quiz.next(forward);
  }

  protected pause(time: number, then: () => void): void {
    this.stopPause();
    this.#then = then;
    this.#timer = setTimeout(() => this.skipPause(), time);
  }
  /** False when there is no pause. */
  protected skipPause(): boolean {
    const then = this.#then;
    this.stopPause();
    then?.();
    return then !== undefined;
  }
  protected stopPause(): void {
    clearTimeout(this.#timer);
    this.#then = undefined;
  }

  protected hint(text: string, heard?: string): void {
    this.quiz.frame.tell(text, heard);
  }

  protected setWording(element: HTMLElement, wording: Wording): void {
    const isDate = this.card.cardType === 'date' && element !== this.asked;
    // Lines end between two dates, not inside of one.
    setWording(element, isDate ? { text: wording.text.replace(/(?<!–) /g, '\u00a0') } : wording);
  }

  /** Marks the names of items in an answer; among answers to choose from that would be a hint. */
  protected markNames(element: HTMLElement): void {
    highlightItemNames(element, getHighlightTerms(this.quiz.grix));
    // A line in the item's colour is enough where one is to read.
    for (const { style } of element.querySelectorAll<HTMLElement>('.autohilite')) {
      style.cssText = `box-shadow:inset 0 -2px ${style.backgroundColor}`;
    }
  }

  /** The answer is there: the diagram may show it. */
  protected reveal(): void {
    const { frame } = this.quiz;
    const ids = this.card.shownItemIds;
    frame.reveal(ids);
    const isBeside = widthOfDiagram() > 0;
    // Beside the questions the answer is seen already; a picture that asked for it still has to tell it.
    if (this.#context || (!isBeside && getSetting('memorizelearncontext'))) this.showContext(true);
    if (isBeside) return;
    this.addLink('tvl-show-in-diagram', 'mi_show_in_diagram', () => this.showInDiagram());
  }

  protected addLink(className: string, text: string, press: () => void): void {
    const { links } = this.quiz.frame;
    if (links.querySelector(`.${className}`)) return;
    const link = makeElement(className, shortLabel(text));
    makeClickable(link, press);
    links.append(link);
  }

  /** What would have come after the pause waits until the user is back. */
  protected showInDiagram(): boolean {
    const { frame } = this.quiz;
    if (!frame.links.querySelector('.tvl-show-in-diagram')) return false;
    const then = this.#then;
    this.stopPause();
    frame.showInDiagram(this.card.shownItemIds, () => then?.());
    return true;
  }

  protected button(className: string, text: string, press: () => void): HTMLElement {
    const button = makeElement(`tvl-quiz-button ${className}`, text);
    makeClickable(button, press);
    return button;
  }
  protected mainButton(text: string, press: () => void): HTMLElement {
    return this.button('tvl-quiz-main', translate(text), press);
  }

  /** Shows the item's note in place of the answer, and the answer again. */
  protected noteButton(answer: HTMLElement): HTMLElement[] {
    if (this.card.noteId < 0) return [];
    const { notes } = this.quiz.grix.knowledge;
    const note = makeElement('tvl-answer-textnote');
    note.hidden = true;
    let loaded: Promise<void> | undefined;
    const load = async () => {
      const { html } = await notes.read(this.card.id);
      const template = document.createElement('template');
      template.innerHTML = cleanHtml(html);
      for (const frame of template.content.querySelectorAll('iframe')) frame.setAttribute('sandbox', '');
      note.replaceChildren(template.content);
      fixHighlightContrast(note);
      await renderMath(note);
    };
    answer.after(note);
    const button = this.button('tvl-toggle-note', translate('mi_show_notes'), async () => {
      loaded ??= load();
      await loaded.catch((error) => {
        loaded = undefined;
        throw error;
      });
      note.hidden = !note.hidden;
      answer.hidden = !note.hidden;
      button.textContent = translate(note.hidden ? 'mi_show_notes' : 'mi_show_description');
    });
    return [button];
  }
}

/** The place of a digit key, from 0; -1 for other keys. */
export const placeOfKey = (key: string): number => (/^[1-9]$/.test(key) ? Number(key) - 1 : -1);
export const isGoOnKey = (key: string): boolean => key === ' ' || key === 'Enter';
export const isLetter = (key: string, letter: string): boolean => key.toLowerCase() === letter;
