import { Control } from '../registry';
import './propertySheet.css';

type CommitProperty = (cancelled: boolean, value: string) => void;

/** A list of labelled fields that commit by Enter or when they are left, and report Escape as a cancel. */
export class PropertySheet extends Control {
  constructor(element: HTMLElement, { id = '' }: { id?: string } = {}) {
    super(element, id, 'tvl-property-sheet');
  }

  /** @param html markup of the string table */
  adddescription(html: string): void {
    const description = document.createElement('div');
    description.className = 'tvl-property-sheet-description';
    description.innerHTML = html;
    this.element.append(description);
  }

  /** @param type "int" for whole numbers between the bounds, anything else for text */
  addinput(
    value: string | number,
    minimum: number,
    maximum: number,
    type: string,
    callback: CommitProperty,
  ): HTMLInputElement {
    const whole = type === 'int';
    const input = document.createElement('input');
    input.type = whole ? 'number' : 'text';
    if (whole) {
      input.min = String(minimum);
      input.max = String(maximum);
    }
    input.value = String(value);
    const name = this.element.lastElementChild?.matches('.tvl-property-sheet-description')
      ? this.element.lastElementChild.textContent
      : null;
    if (name) input.setAttribute('aria-label', name);
    const field = document.createElement('div');
    field.className = 'tvl-property-sheet-input';
    field.append(input);
    this.element.append(field);

    const commit = (cancelled: boolean) => {
      if (whole) {
        const number = Number.parseInt(input.value, 10) || 0;
        input.value = String(Math.min(maximum, Math.max(minimum, number)));
      }
      callback(cancelled, input.value);
    };
    input.addEventListener('blur', () => commit(false));
    input.addEventListener('keydown', (event) => {
      if (event.isComposing || ![10, 13, 27].includes(event.keyCode)) return;
      event.preventDefault();
      event.stopPropagation();
      commit(event.keyCode === 27);
    });
    return input;
  }
}
