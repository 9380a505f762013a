import type { SavedRange } from './history';
import { keyLetter } from './keys';
import { isText } from './nodes';
import type { NoteEditor } from './noteEditor';
import { removeDecoration } from './noteHtml';
import { getImageFiles } from './pictures/imageFiles';
import { plainText } from './plainText';

const plainPasteTime = 1000;

/** Elements that what is copied out of them needs to stay what it is. */
const context =
  'b, strong, i, em, u, s, strike, sub, sup, span, font, code, a, ul, ol, pre, table, tbody, thead, tr';

/** What is selected, in a document where nothing runs or loads and without what only dresses it here. */
export function copySelection({ body, range }: NoteEditor): HTMLElement {
  const page = document.implementation.createHTMLDocument('');
  if (!range || range.collapsed) return page.body;
  let content: Node = page.importNode(range.cloneContents(), true);
  const root = range.commonAncestorContainer;
  for (
    let around = isText(root) ? root.parentElement : (root as Element);
    around && around !== body;
    around = around.parentElement
  ) {
    // Words of one item are no list, and words of one line of code are no code block.
    if (around.matches('td, th, li')) break;
    if (!around.matches(context) || (around.localName === 'pre' && !content.textContent?.includes('\n')))
      continue;
    const copy = page.importNode(around, false);
    copy.append(content);
    content = copy;
  }
  page.body.append(content);
  removeDecoration(page.body);
  return page.body;
}

/** HTML with nothing but a picture in it stands beside the picture itself. */
const isOnlyImage = (html: string): boolean =>
  /<img\b/i.test(html) && !/\S/.test(html.replace(/<!--[\s\S]*?(?:-->|$)|<[^>]*(?:>|$)|&nbsp;/g, ''));

/** The place under a point of the frame. */
function placeAt(page: Document, x: number, y: number): SavedRange | null {
  const position = page.caretPositionFromPoint?.(x, y);
  const range = position ? null : page.caretRangeFromPoint?.(x, y);
  const node = position?.offsetNode ?? range?.startContainer;
  const offset = position?.offset ?? range?.startOffset ?? 0;
  return node ? { start: node, startOffset: offset, end: node, endOffset: offset } : null;
}

/** Puts the caret at a place, which stays what it was whatever the work takes out around it. */
function moveCaret(editor: NoteEditor, { start, startOffset }: SavedRange, work: () => void): void {
  const marker = editor.document.createElement('wbr');
  const range = editor.document.createRange();
  range.setStart(start, startOffset);
  range.insertNode(marker);
  work();
  range.setStartBefore(marker);
  range.collapse(true);
  editor.select(range);
  marker.remove();
}

/** Binds copying, pasting and dropping. */
export function bindClipboard(editor: NoteEditor): void {
  const { history } = editor;
  let plainUntil = 0;
  let dragged: SavedRange | null = null;

  editor.listen('keydown.tvlClipboard', (event) => {
    if (!(event.ctrlKey || event.metaKey) || !event.shiftKey || event.altKey || keyLetter(event) !== 'v')
      return;
    plainUntil = performance.now() + plainPasteTime;
  });

  editor.listen('copy.tvlClipboard cut.tvlClipboard', (event) => {
    const { clipboardData, type } = event as ClipboardEvent;
    const content = copySelection(editor);
    if (!content.hasChildNodes() || !clipboardData) return undefined;
    clipboardData.setData('text/html', content.innerHTML);
    clipboardData.setData('text/plain', plainText(content));
    if (type === 'cut' && editor.editable) editor.deleteSelection();
    return false;
  });

  editor.listen('paste.tvlClipboard', (event) => {
    if (!editor.editable) return undefined;
    const isPlain = performance.now() < plainUntil;
    plainUntil = 0;
    const { clipboardData } = event;
    if (!clipboardData) return undefined;
    const html = clipboardData.getData('text/html');
    const text = clipboardData.getData('text/plain');
    const files = getImageFiles(clipboardData);
    if (isPlain && text) editor.insertText(text);
    else if (files.length && (!html || isOnlyImage(html))) void editor.insertImages(files);
    else editor.paste(html, text);
    return false;
  });

  editor.listen('dragstart.tvlClipboard', () => {
    dragged = editor.saveSelection();
  });
  editor.listen('dragend.tvlClipboard', () => {
    dragged = null;
  });
  editor.listen('drop.tvlClipboard', (event) => {
    const { dataTransfer } = event;
    if (!editor.editable || !dataTransfer) return undefined;
    const place = placeAt(editor.document, event.clientX, event.clientY);
    const files = getImageFiles(dataTransfer);
    const [html, text] = ['text/html', 'text/plain'].map((type) => dataTransfer.getData(type)) as [
      string,
      string,
    ];
    if (files.length && !dragged) {
      void editor.insertImages(files, place);
      return false;
    }
    history.commit();
    const source = event.ctrlKey || event.altKey ? null : dragged;
    dragged = null;
    editor.focus();
    editor.restoreSelection(source);
    if (source && place && editor.range?.comparePoint(place.start, place.startOffset) === 0) return false;
    const content = source ? copySelection(editor).innerHTML : html;
    editor.change(() => {
      if (source && place) moveCaret(editor, place, () => editor.deleteSelection());
      else editor.restoreSelection(place);
      editor.paste(content, text);
    });
    return false;
  });
}
