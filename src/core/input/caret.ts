import { writtenText } from '../html/formulas';
import { getScrollLeft, getScrollTop, scrollToPosition } from '../page/scrolling';

/**
 * A selection as character offsets in an element's text; both below 0: at its end. A formula counts by its source,
 * so typesetting it moves nothing.
 */
export interface CaretPosition {
  start: number;
  end: number;
  /** The selection began behind a character, so it stays with the earlier text at a boundary. */
  after: boolean;
  scrollX: number;
  scrollY: number;
}

function countTo(element: Element, node: Node, offset: number, page: Document): number {
  const before = page.createRange();
  before.selectNodeContents(element);
  before.setEnd(node, offset);
  let count = 0;
  for (const text of writtenText(element)) {
    if (text === node) return count + offset;
    if (before.comparePoint(text, 0) > 0) break;
    count += text.length;
  }
  return count;
}

export function saveCaretPosition(element: Element, view: Window = window, page = document): CaretPosition {
  const position = {
    start: 0,
    end: 0,
    after: false,
    scrollX: getScrollLeft(element),
    scrollY: getScrollTop(element),
  };
  try {
    const selection = view.getSelection();
    if (!selection?.rangeCount) return position;
    const range = selection.getRangeAt(0);
    position.start = countTo(element, range.startContainer, range.startOffset, page);
    position.end = countTo(element, range.endContainer, range.endOffset, page);
    position.after = range.startContainer.nodeType === Node.TEXT_NODE && range.startOffset > 0;
  } catch {
    // Browsers refuse ranges across documents: the caret is then at the start.
  }
  return position;
}

export function rangeFromCaretPosition(
  element: Element,
  position: CaretPosition,
  page = document,
): Range | undefined {
  try {
    const range = page.createRange();
    range.selectNodeContents(element);
    if (position.start < 0 && position.end < 0) {
      range.collapse(false);
      return range;
    }
    let count = 0;
    let last: Text | undefined;
    let start: [Text, number] | undefined;
    let end: [Text, number] | undefined;
    for (const text of writtenText(element)) {
      last = text;
      const next = count + last.length;
      const reached = position.start < next || (position.after && position.start === next);
      if (!start && position.start >= count && reached) start = [last, position.start - count];
      if (start && position.end >= count && position.end <= next) end = [last, position.end - count];
      if (end) break;
      count = next;
    }
    if (last) {
      range.setStart(...(start ?? [last, last.length]));
      range.setEnd(...(end ?? [last, last.length]));
    } else {
      range.collapse(true);
    }
    return range;
  } catch {
    return undefined;
  }
}

/** Puts the selection back, unless the user is typing elsewhere. */
export function restoreCaretPosition(
  element: Element,
  position: CaretPosition,
  view: Window = window,
  page = document,
): void {
  try {
    const now = saveCaretPosition(element, view, page);
    if (now.start === position.start && now.end === position.end) return;
    const focused = page.activeElement;
    if (focused && focused !== page.body && focused !== element && !element.contains(focused)) return;
    const range = rangeFromCaretPosition(element, position, page);
    const selection = view.getSelection();
    if (range && selection) {
      selection.removeAllRanges();
      selection.addRange(range);
    }
    scrollToPosition(element, position.scrollX, position.scrollY);
  } catch {
    // The element may have left the page meanwhile.
  }
}

/** Replaces the selection by markup, which must be the page's own or cleaned, and puts the caret behind it. */
export function insertHtmlAtSelection(html: string, view: Window = window, page = document): void {
  const selection = view.getSelection();
  if (!selection?.rangeCount) return;
  const range = selection.getRangeAt(0);
  const nodes = range.createContextualFragment(html);
  const last = nodes.lastChild;
  range.deleteContents();
  range.insertNode(nodes);
  if (!last) return;
  const caret = page.createRange();
  caret.setStartAfter(last);
  selection.removeAllRanges();
  selection.addRange(caret);
}

export function caretToStart(input: HTMLInputElement | HTMLTextAreaElement): void {
  input.focus();
  input.setSelectionRange(0, 0);
  input.scrollLeft = 0;
  input.scrollTop = 0;
}
