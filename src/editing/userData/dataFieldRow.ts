/*
 * Builds one row of a data form: a label, an input from `createFieldInput` and a place for a
 * message. The row asks that input for its state: its texts tell whether something was changed,
 * and `misread` which input can't be read. Leaving or changing a field may set a mark, while
 * typing can only clear it.
 */
import {
  formatMonthYear,
  formatNumber,
  formatTime,
  listen,
  makeDate,
  makeElement,
  translate,
} from '../../core';
import type { UserDataField } from './definitions';
import { createFieldInput, type FieldInput } from './fieldInputs';
import { getDefinitionLabel } from './valueTexts';

/**
 * Counts on over all rows, which keeps the ids apart: the third row has the field tvl-ud-3 and the
 * message tvl-ud-3-message.
 */
let rows = 0;

/**
 * Functions, so that a text is translated, and its example formatted, only when it is shown.
 */
const messages = {
  date: () => translate('ud_date_invalid', { year: 1750, month: formatMonthYear(makeDate(1750, 2)) }),
  number: () => translate('ud_number_invalid', { number: formatNumber(2.5, 1) }),
  time: () => translate('ud_time_invalid', { time: formatTime(9, 30) }),
};
/**
 * Becomes part of the frame's class: a number gets tvl-property-page-text-input, and so does a key
 * without a definition.
 */
const frames = { date: 'date', choice: 'select', number: 'text', text: 'text', flag: 'text' } as const;

/** One field of the form: its name, what is filled in, and a word when that can't be read. */
export class DataFieldRow {
  readonly element = document.createElement('div');
  readonly key: string;
  readonly label: string;
  readonly definition: UserDataField | null;
  readonly input: FieldInput;
  readonly #first: string;
  readonly #message = document.createElement('div');

  constructor(key: string, definition: UserDataField | null, value: unknown) {
    this.key = key;
    this.definition = definition;
    this.label = definition ? getDefinitionLabel(definition) : key;
    this.element.className = 'tvl-ud-generated tvl-ud-row';
    this.element.dataset.udkey = key;
    const label = makeElement('tvl-property-page-field-label', this.label, 'label');
    const frame = document.createElement('div');
    frame.className = `tvl-property-page-${frames[definition?.type ?? 'text']}-input`;
    this.input = createFieldInput(frame, definition, value);
    const { field } = this.input;
    label.htmlFor = field.id = `tvl-ud-${++rows}`;
    this.#message.className = 'tvl-ud-message';
    this.#message.id = `${field.id}-message`;
    this.element.append(label, frame, this.#message);
    // Needs the finished input. It keeps what the input made of the value, not the value itself,
    // so a different notation alone is no change.
    this.#first = this.#text;
    // Unlike blur, focusout bubbles, so one listener on the row serves all inputs in it.
    listen(this.element, 'focusout change', () => this.#validate(true));
    listen(this.element, 'input', () => this.#validate(false));
    // What somebody else has stored may be no date, and then no timeline shows it.
    this.#validate(true);
  }

  get #text(): string {
    // One string can be compared by value. Typing the first text again makes the row unchanged.
    return JSON.stringify(this.input.texts);
  }
  get isChanged(): boolean {
    return this.#text !== this.#first;
  }
  get isFilled(): boolean {
    return this.input.read() !== undefined;
  }

  /** A text is marked when one has left it, and no longer than it takes to mend it. */
  #validate(mark: boolean): void {
    const { field, misread } = this.input;
    if (misread && !mark) return;
    // A misread input other than the main field gets the message for a time, whatever the type of
    // the definition.
    const type = misread === field ? this.definition?.type : 'time';
    const message = misread ? messages[type as keyof typeof messages]() : '';
    this.#message.textContent = message;
    // Goes through all inputs, so a mark left on one disappears when another is misread or none
    // is.
    for (const input of this.element.querySelectorAll('input')) {
      const isReadable = input !== misread;
      input.classList.toggle('tvl-ud-invalid', !isReadable);
      input.ariaInvalid = String(!isReadable);
      input.title = isReadable ? '' : message;
      if (isReadable) input.removeAttribute('aria-describedby');
      else input.setAttribute('aria-describedby', this.#message.id);
    }
  }
}
