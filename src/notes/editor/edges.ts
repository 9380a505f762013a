import { caretBox, emptyParagraph, revealCaret, setCaretToStart } from './caret';
import { leavesIn } from './lines';
import { isText } from './nodes';
import type { NoteEditor } from './noteEditor';

/** Blocks that would keep the caret for good if they were the first or the last of a text. */
const closed = 'table, pre, blockquote, hr';

/** Opens a line in front of a text that begins with such a block, or behind one that ends with it. */
function openLine(editor: NoteEditor, isBehind: boolean): boolean {
  const { body, document: page } = editor;
  const block = isBehind ? body.lastElementChild : body.firstElementChild;
  if (!block?.matches(closed)) return false;
  const paragraph = emptyParagraph(page);
  editor.change(() => {
    if (isBehind) block.after(paragraph);
    else block.before(paragraph);
  });
  setCaretToStart(page, paragraph);
  revealCaret(page);
  return true;
}

/** Lets the caret out of tables, quotes and code at the ends of the text, by arrows and by clicks beside them. */
export function bindEdges(editor: NoteEditor): void {
  editor.listen('keydown.tvlEdges', (event) => {
    const { key, shiftKey, ctrlKey, metaKey, altKey } = event;
    const before = editor.range;
    if (
      !/^Arrow/.test(key) ||
      shiftKey ||
      ctrlKey ||
      metaKey ||
      altKey ||
      !editor.editable ||
      !before?.collapsed
    )
      return;
    const isBehind = key === 'ArrowDown' || key === 'ArrowRight';
    const edge = isBehind ? editor.body.lastElementChild : editor.body.firstElementChild;
    if (!edge?.matches(closed) || !edge.contains(before.startContainer)) return;
    const { startContainer, startOffset } = before;
    const top = caretBox(editor.document)?.top ?? 0;
    // Whether there is a line to go to, the browser knows best.
    setTimeout(() => {
      const { range, document: page } = editor;
      const isStill = range?.startContainer === startContainer && range.startOffset === startOffset;
      const isVertical = key === 'ArrowDown' || key === 'ArrowUp';
      const step = (caretBox(page)?.top ?? 0) - top;
      const isBeside = range?.startContainer === editor.body;
      if (isStill || isBeside || (isVertical && (isBehind ? step <= 0 : step >= 0)))
        openLine(editor, isBehind);
    });
  });

  editor.listen('mousedown.tvlEdges', (event) => {
    const { body, document: page } = editor;
    const last = body.lastElementChild;
    if (!editor.editable || event.button !== 0 || !last) return undefined;
    if (event.target !== body && event.target !== page.documentElement) return undefined;
    if (event.clientY <= last.getBoundingClientRect().bottom || !openLine(editor, true)) return undefined;
    editor.focus();
    return false;
  });

  // Three clicks select a paragraph, and the browser the beginning of the next one with it.
  editor.listen('mouseup.tvlEdges', ({ detail }) => {
    const { body, range } = editor;
    if (detail < 3 || !range || range.collapsed || range.endOffset > 0) return;
    const last = leavesIn(body, range).at(-1)!;
    if (last.contains(range.endContainer)) return;
    if (isText(last)) range.setEnd(last, last.length);
    else range.setEndAfter(last);
    editor.select(range);
  });
}
