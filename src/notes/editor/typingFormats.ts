import type { NoteEditor } from './noteEditor';
import { getSelectionElement } from './selection';

/** Where text has a format already; what differs from that was switched for the letters to come. */
const isSet: Record<string, (element: Element, style: CSSStyleDeclaration) => boolean> = {
  bold: (_, { fontWeight }) => Number(fontWeight) >= 600,
  italic: (_, { fontStyle }) => fontStyle !== 'normal',
  underline: (element) => element.closest('u, a[href], [style*="underline"]') !== null,
  strikeThrough: (element) =>
    element.closest('s, strike, del, .tvl-checked, [style*="line-through"]') !== null,
  superscript: (element) => element.closest('sup') !== null,
  subscript: (element) => element.closest('sub') !== null,
};

/** Does work that moves the caret, and keeps the formats that were switched on or off for what is typed next. */
export function keepTypingFormats(editor: NoteEditor, work: () => void): void {
  const { document: page, window, range } = editor;
  const switched: [name: string, isOn: boolean][] = [];
  if (range?.collapsed) {
    const element = getSelectionElement(page);
    const style = window.getComputedStyle(element);
    for (const [name, test] of Object.entries(isSet)) {
      const isOn = page.queryCommandState(name);
      if (isOn !== test(element, style)) switched.push([name, isOn]);
    }
  }
  work();
  for (const [name, isOn] of switched) {
    if (page.queryCommandState(name) !== isOn) page.execCommand(name);
  }
}
