import { blockOf, nextInLine } from './lines';
import { isText } from './nodes';
import type { NoteEditor } from './noteEditor';
import { getSelectionElement } from './selection';

/** Where text has a format already; what differs from that was switched for the letters to come. */
const isSet: Record<string, (element: Element, style: CSSStyleDeclaration) => boolean> = {
  bold: (_, { fontWeight }) => Number(fontWeight) >= 600,
  italic: (_, { fontStyle }) => fontStyle !== 'normal',
  underline: (element) =>
    element.closest('u, a[href]:not([href^="itemid:" i]), [style*="underline"]') !== null,
  strikeThrough: (element) =>
    element.closest('s, strike, del, .tvl-checked, [style*="line-through"]') !== null,
  superscript: (element) => element.closest('sup') !== null,
  subscript: (element) => element.closest('sub') !== null,
};

/** Formats that were switched on or off at the caret for what is typed next. */
export function switchedFormats({
  document: page,
  window,
  range,
}: NoteEditor): [name: string, isOn: boolean][] {
  if (!range?.collapsed) return [];
  const element = getSelectionElement(page);
  const style = window.getComputedStyle(element);
  return Object.entries(isSet)
    .map(([name, test]): [string, boolean, boolean] => [
      name,
      page.queryCommandState(name),
      test(element, style),
    ])
    .filter(([, isOn, wasOn]) => isOn !== wasOn)
    .map(([name, isOn]) => [name, isOn]);
}

/** Does work that moves the caret, and keeps the formats that were switched on or off for what is typed next. */
export function keepTypingFormats(editor: NoteEditor, work: () => void): void {
  const { document: page } = editor;
  const switched = switchedFormats(editor);
  work();
  for (const [name, isOn] of switched) {
    if (page.queryCommandState(name) !== isOn) page.execCommand(name);
  }
}

/**
 * Writes between a word and a blank where a format was switched: Firefox would take the word away. False when the
 * browser does it well.
 */
export function writeBeforeBlank(editor: NoteEditor, data: string): boolean {
  const { body, document: page, range } = editor;
  const node = range?.startContainer;
  if (!range?.collapsed || !isText(node)) return false;
  const isBehind = range.startOffset === node.length;
  const next = isBehind ? nextInLine(blockOf(body, node), node, 'nextSibling') : node;
  if (!isText(next) || !next.data.startsWith(' ') || !(isBehind || range.startOffset === 0)) return false;
  if (switchedFormats(editor).length === 0) return false;
  const { length } = next;
  next.replaceData(0, 1, '\u00a0');
  page.execCommand('insertText', false, data);
  if (/\S$/.test(data)) next.replaceData(next.length - length, 1, ' ');
  return true;
}
