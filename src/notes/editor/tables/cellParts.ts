import { holdOpen, tableAround } from '../caret';
import { placeInLine } from '../lines';
import { closestIn } from '../nodes';
import { buildTableGrid, createTableCell, maxRowLength, setSpanAttribute } from './tableGrid';

/** What is selected of the cells of a table. */
type CellParts = Map<Element, Range>;

/** Firefox may select up to a row or behind it: its cells are meant. */
export function intoCells(range: Range): Range {
  const { startContainer, startOffset, endContainer, endOffset } = range;
  const start = tableAround(startContainer) && placeInLine(startContainer, startOffset, false);
  const end = tableAround(endContainer) && placeInLine(endContainer, endOffset, true);
  // Not a copy: of one that ends in a table Firefox deletes what the selection held, wherever it is set to end.
  const inner = startContainer.ownerDocument!.createRange();
  inner.setStart(...(start || ([startContainer, startOffset] as const)));
  inner.setEnd(...(end || ([endContainer, endOffset] as const)));
  return inner;
}

/** The outermost table around a node, inside of an element. */
function tableIn(around: HTMLElement, node: Node | null): Element | null {
  const table = closestIn(around, node, 'table');
  return table && (tableIn(around, table.parentNode) ?? table);
}

/**
 * Divides what is selected, in its order. Where it leaves the cell in which it begins or ends, it holds parts of the cells
 * of that table; all else is one piece.
 */
export function divideByCells(body: HTMLElement, ranges: Range[]): (CellParts | Range)[] {
  const tables = new Map<Element, CellParts>();
  const pieces = new Set<CellParts | Range>();
  for (const selected of ranges) {
    const around = closestIn(body, selected.commonAncestorContainer, 'td, th, caption') ?? body;
    const range = intoCells(selected);
    const { startContainer, startOffset, endContainer, endOffset } = range;
    const [first, last] = [tableIn(around, startContainer), tableIn(around, endContainer)];
    const addCells = (table: Element) => {
      const parts = tables.get(table) ?? new Map<Element, Range>();
      tables.set(table, parts);
      pieces.add(parts);
      for (const cell of table.querySelectorAll('td, th, caption')) {
        if (cell.closest('table') !== table || !range.intersectsNode(cell)) continue;
        const part = range.cloneRange();
        part.selectNodeContents(cell);
        if (cell.contains(startContainer)) part.setStart(startContainer, startOffset);
        if (cell.contains(endContainer)) part.setEnd(endContainer, endOffset);
        parts.set(cell, part);
      }
    };
    if (first) addCells(first);
    if (!first || first !== last) {
      const outside = range.cloneRange();
      if (first) outside.setStartAfter(first);
      if (last) outside.setEndBefore(last);
      pieces.add(outside);
    }
    if (last && last !== first) addCells(last);
  }
  return [...pieces];
}

/** The smallest table around these parts. What isn't selected in it is left empty, so that every cell keeps its column. */
export function copyCells(parts: CellParts): HTMLElement {
  const table = [...parts.keys()][0]!.closest('table')!;
  const copy = table.cloneNode(false) as HTMLTableElement;
  const caption = table.caption && parts.get(table.caption);
  if (caption) copy.createCaption().append(caption.cloneContents());
  const grid = buildTableGrid(table);
  const rows = [...table.rows].filter((_, y) => grid[y]!.some((cell) => parts.has(cell)));
  const cellsOf = (row: HTMLTableRowElement) => grid[row.rowIndex]!;
  const columns = [...Array(maxRowLength(grid)).keys()].filter((x) =>
    rows.some((row) => parts.has(cellsOf(row)[x]!)),
  );
  const copied = new Set<Element>();
  let section: Node | undefined;
  for (const [y, row] of rows.entries()) {
    if (row.parentNode !== rows[y - 1]?.parentNode)
      section = copy.appendChild(row.parentNode!.cloneNode(false));
    const line = section!.appendChild(row.cloneNode(false)) as HTMLElement;
    for (const x of columns) {
      const cell = cellsOf(row)[x];
      if (cell && copied.has(cell)) continue;
      const other = createTableCell(table.ownerDocument, cell);
      line.append(other);
      if (!cell) continue;
      copied.add(cell);
      setSpanAttribute(other, 'colspan', columns.filter((column) => cellsOf(row)[column] === cell).length);
      setSpanAttribute(other, 'rowspan', rows.filter((below) => cellsOf(below)[x] === cell).length);
      const part = parts.get(cell);
      if (!part) continue;
      other.replaceChildren(part.cloneContents());
      holdOpen(other);
    }
  }
  return copy;
}
