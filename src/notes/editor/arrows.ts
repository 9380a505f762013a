import { caretBox, revealCaret, setCaretToEnd, setCaretToStart, tableAround } from './caret';
import { openLine } from './edges';
import { nextLeaf } from './lines';
import type { NoteEditor } from './noteEditor';
import { getSelectionElement, setCaret } from './selection';
import { colSpan, getTableSelection, rowSpan } from './tables/tableGrid';

const isRightToLeft = ({ window, document: page }: NoteEditor): boolean =>
  window.getComputedStyle(getSelectionElement(page)).direction === 'rtl';

/** Puts the caret into the first or last line of a cell, below or above where it was. */
function enterCell({ document: page }: NoteEditor, cell: Element, isDown: boolean, x: number): void {
  cell.scrollIntoView({ block: 'nearest' });
  const { top, bottom, left, right } = cell.getBoundingClientRect();
  const inset = Number.parseFloat(page.defaultView!.getComputedStyle(cell).paddingTop) + 5;
  const place = page.caretRangeFromPoint(
    Math.min(Math.max(x, left + 2), right - 2),
    isDown ? top + inset : bottom - inset,
  );
  if (place && cell.contains(place.startContainer)) setCaret(page, place.startContainer, place.startOffset);
  else if (isDown) setCaretToStart(page, cell);
  else setCaretToEnd(page, cell);
}

/** Up and down in a table lead to the row above or below, where the browser would go from cell to cell. */
function leaveCell(editor: NoteEditor, isDown: boolean, x: number, before: Range): void {
  const { body, document: page } = editor;
  const { table, grid, start, row, column } = getTableSelection(body, before)!;
  const next = grid[isDown ? row + rowSpan(start) : row - 1];
  const target = next?.[column] ?? next?.[column + colSpan(start) - 1] ?? next?.at(-1);
  if (target) {
    enterCell(editor, target, isDown, x);
    return;
  }
  const leaf = nextLeaf(body, table, isDown ? 'nextSibling' : 'previousSibling');
  if (!leaf) openLine(editor, isDown);
  else if (isDown) setCaretToStart(page, leaf);
  else setCaretToEnd(page, leaf);
}

/** Lets arrows move through tables by rows, and out of tables, quotes and code that begin or end the text. */
export function bindArrows(editor: NoteEditor): void {
  editor.listen('keydown.tvlArrows', (event) => {
    const { body, document: page, range } = editor;
    const { key, shiftKey, ctrlKey, metaKey, altKey } = event;
    const hasModifier = shiftKey || ctrlKey || metaKey || altKey;
    if (!/^Arrow/.test(key) || hasModifier || event.isComposing || !editor.editable || !range?.collapsed)
      return undefined;
    const isVertical = key === 'ArrowDown' || key === 'ArrowUp';
    const isForward = key === 'ArrowDown' || key === (isRightToLeft(editor) ? 'ArrowLeft' : 'ArrowRight');
    const edge = isForward ? body.lastElementChild : body.firstElementChild;
    const isAtEdge = edge?.matches('table, pre, blockquote') && edge.contains(range.startContainer);
    const cell = isVertical ? editor.cell : null;
    if (!isAtEdge && !cell) return undefined;

    const before = range.cloneRange();
    const { top = 0, left = 0 } = caretBox(page) ?? {};
    // Whether there is another line to go to, the browser knows best.
    const direction = isForward ? 'forward' : 'backward';
    page.getSelection()?.modify('move', direction, isVertical ? 'line' : 'character');
    const { startContainer, startOffset } = editor.range ?? before;
    const step = (caretBox(page)?.top ?? 0) - top;
    const isStill = startContainer === before.startContainer && startOffset === before.startOffset;
    const hasNoLine = isVertical && (isForward ? step <= 0 : step >= 0);
    if (cell && (hasNoLine || isStill || !cell.contains(startContainer)))
      leaveCell(editor, isForward, left, before);
    else if (
      isAtEdge &&
      (isStill || hasNoLine || startContainer === body || tableAround(startContainer) === edge)
    )
      openLine(editor, isForward);
    revealCaret(page);
    return false;
  });
}
