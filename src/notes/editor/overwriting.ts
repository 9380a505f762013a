import { removeEmptyFormats, revealCaret, showBlanksAtCaret } from './caret';
import { deleteSelection, spansLines } from './deleting';
import { blockOf, leavesIn } from './lines';
import { isText } from './nodes';
import type { NoteEditor } from './noteEditor';
import { HOLD } from './noteHtml';
import { setCaret } from './selection';
import { switchedFormats } from './typingFormats';

/** A link that is written anew. At its end browsers would go on behind it; here it takes all up to the first blank. */
let openLink: Text | undefined;

/** Where an input method writes in a format. */
let held: Text | undefined;

/** What is typed at the end of the link stands behind it from now on. */
export function closeLink(): void {
  openLink = undefined;
}

function openLinkAt(text: Text): void {
  openLink = text.parentElement?.closest('a[href]') ? text : undefined;
}

function isInOpenLink(editor: NoteEditor): boolean {
  const { range } = editor;
  if (!range?.collapsed || range.startContainer !== openLink) return false;
  return range.startOffset === openLink.length && switchedFormats(editor).length === 0;
}

/** Whether words behind a link are selected with it: what is written then is no longer what was linked. */
function passesLink({ link, range }: NoteEditor): boolean {
  if (!link || !range) return false;
  const rest = range.cloneRange();
  rest.setStartAfter(link);
  return /\S/.test(String(rest));
}

/**
 * Leaves only the first piece of a selection, whose format goes on in what is written. Undefined when the browser
 * writes over it well, as over a part of a plain text.
 */
function selectFirstPiece(editor: NoteEditor): Text | undefined {
  const { body, document: page, range } = editor;
  if (!range || !String(range) || spansLines(editor)) return undefined;
  const { startContainer, startOffset, endContainer, endOffset } = range;
  if (startContainer === endContainer && isText(startContainer)) {
    const isPlain = startContainer.parentNode === blockOf(body, startContainer);
    if (isPlain && endOffset - startOffset < startContainer.length) return undefined;
  }
  // A selection may begin at the end of the text before the word that is meant.
  const pieces = leavesIn(body, range).filter(
    (leaf) => !isText(leaf) || leaf.length > (leaf === startContainer ? startOffset : 0),
  );
  if (!pieces.length || !pieces.every(isText)) return undefined;
  const [first, ...others] = pieces as [Text, ...Text[]];
  const start = first === startContainer ? startOffset : 0;
  const end = first === endContainer ? endOffset : first.length;
  for (const text of others) {
    if (text === endContainer && endOffset < text.length) text.deleteData(0, endOffset);
    else text.remove();
  }
  if (others.length) removeEmptyFormats(blockOf(body, first));
  page.getSelection()?.setBaseAndExtent(first, start, first, end);
  return first;
}

/** Takes what is selected at the end of a link out of it. */
function leaveLink({ body, document: page, range }: NoteEditor, text: Text): Text {
  const link = text.parentElement?.closest('a[href]');
  if (!link || !range) return text;
  const behind = range.cloneRange();
  behind.collapse(false);
  behind.setEndAfter(link);
  if (String(behind)) return text;
  const selected = range.cloneRange();
  selected.setEnd(link, link.childNodes.length);
  link.after(selected.extractContents());
  let left = link.nextSibling!;
  while (left.firstChild) left = left.firstChild;
  removeEmptyFormats(blockOf(body, link));
  page.getSelection()?.setBaseAndExtent(left, 0, left, (left as Text).length);
  return left as Text;
}

/**
 * Writes over formatted text, such as a linked or a bold word, where browsers lose the link or the blanks beside it.
 * False when the browser does it well.
 */
export function overwrite(editor: NoteEditor, data: string): boolean {
  if (!data) return false;
  const { document: page } = editor;
  const isLinked = /^\S(?:.*\S)?$/.test(data) && !passesLink(editor);
  let text = isLinked && isInOpenLink(editor) ? openLink : selectFirstPiece(editor);
  if (!text) return false;
  if (!isLinked) text = leaveLink(editor, text);
  const { startOffset, endOffset } = editor.range!;
  const shown = text.parentElement?.closest('pre') ? data : data.replace(/^ | $/g, '\u00a0');
  text.replaceData(startOffset, endOffset - startOffset, shown);
  setCaret(page, text, startOffset + data.length);
  revealCaret(page);
  openLinkAt(text);
  return true;
}

/** Before an input method writes: keeps what it puts together in the format that it writes over. */
export function holdFormat(editor: NoteEditor): void {
  const isLinked = !passesLink(editor);
  let text = isInOpenLink(editor) ? openLink : selectFirstPiece(editor);
  if (text && !isLinked) text = leaveLink(editor, text);
  if (!text || editor.range!.endOffset < text.length) return;
  text.appendData(HOLD);
  held = text;
}

/** Once an input method has written. */
export function releaseFormat(editor: NoteEditor): void {
  const { body, document: page } = editor;
  const text = held;
  held = undefined;
  const end = text?.data.lastIndexOf(HOLD) ?? -1;
  // Another text may have come meanwhile.
  if (!text || end < 0 || !body.contains(text)) return;
  if (text.length > 1) {
    text.deleteData(end, 1);
    openLinkAt(text);
  } else {
    // Nothing was written: the format goes like any that loses its text.
    page.getSelection()?.setBaseAndExtent(text, 0, text, 1);
    deleteSelection(editor);
    showBlanksAtCaret(page);
  }
}
