import { emptyParagraph, revealCaret, setCaretToStart } from './caret';
import { isLayoutSpace, leavesIn } from './lines';
import { isElement, isText } from './nodes';
import type { NoteEditor } from './noteEditor';

/** Blocks that would keep the caret for good if they were the first or the last of a text. */
const closed = 'table, pre, blockquote, hr';

/** Opens a line in front of a text that begins with such a block, or behind one that ends with it. */
export function openLine(editor: NoteEditor, isBehind: boolean): boolean {
  const { body, document: page } = editor;
  const nodes = [...body.childNodes].filter((node) => !isLayoutSpace(node));
  const block = nodes.at(isBehind ? -1 : 0);
  if (!isElement(block) || !block.matches(closed)) return false;
  const paragraph = emptyParagraph(page);
  editor.change(() => {
    if (isBehind) block.after(paragraph);
    else block.before(paragraph);
  });
  setCaretToStart(page, paragraph);
  revealCaret(page);
  return true;
}

/** Lets clicks beside a table, a quote or code at the end write behind it, and three clicks select one paragraph. */
export function bindEdges(editor: NoteEditor): void {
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
