import { writtenText } from '../html/formulas';

/** The part of an element's text from one character to another. A formula counts by its source. */
export function findTextRange(element: Element, start: number, end: number): Range {
  const range = element.ownerDocument.createRange();
  range.selectNodeContents(element);
  range.collapse(false);
  let count = 0;
  let begun = false;
  for (const text of writtenText(element)) {
    const next = count + text.length;
    if (!begun && start < next) {
      range.setStart(text, start - count);
      begun = true;
    }
    if (begun && end <= next) {
      range.setEnd(text, end - count);
      break;
    }
    count = next;
  }
  return range;
}

export function caretToStart(input: HTMLInputElement | HTMLTextAreaElement): void {
  input.focus();
  input.setSelectionRange(0, 0);
  input.scrollLeft = 0;
  input.scrollTop = 0;
}
