/*
 * Keeps the widths of table columns in the col elements of a single colgroup, as shares in percent
 * or as em, with the table's own width set to match. Dragging a border measures the columns on the
 * screen once, at the start, and writes new widths from those measures at each move. Long tables
 * go through the same measuring and writing without a drag. When columns come or go, or a loaded
 * colgroup doesn't fit its table, the stored widths are adjusted without measuring, or dropped
 * where they can't be matched to columns.
 */
import { closestIn } from '../nodes';
import type { NoteEditor } from '../noteEditor';
import { buildTableGrid, colSpan, findCellInGrid, maxRowLength, type TableGrid } from './tableGrid';

/**
 * Pixels to either side of a cell's edge that still count as the border.
 */
const columnBorderTolerance = 4;
/**
 * In pixels; limits a drag and is also the least that is assumed for a column that can't be
 * measured.
 */
const minColumnWidth = 24;
const defaultFontSize = 14;

/** Notes flow with their pane, so tables take shares of it; texts of dialogs are shown at any size and keep their letters. */
const getEditorWidthUnit = ({ frame }: NoteEditor): '%' | 'em' => (frame.closest('.textnote') ? '%' : 'em');

/**
 * Two decimals are kept, so a third of 100 becomes 33.33.
 */
const round = (value: number): number => Math.round(value * 100) / 100;

/**
 * Looks at direct children, so the groups of a table nested in a cell are not touched.
 */
const groupsOf = (table: HTMLTableElement): Element[] =>
  [...table.children].filter(({ localName }) => localName === 'colgroup');

/**
 * Goes back to automatic layout by content; a width of the table itself stays.
 */
function dropWidths(table: HTMLTableElement): void {
  for (const group of groupsOf(table)) group.remove();
  table.style.tableLayout = '';
}

/**
 * The style wins over the older attribute, whose bare number has no unit and so is not taken for
 * em.
 */
const widthOf = (col: Element): string =>
  (col as HTMLElement).style.width || (col.getAttribute('width') ?? '');

function setWidth(col: Element, width: number, unit: '%' | 'em'): void {
  (col as HTMLElement).style.width = `${round(width)}${unit}`;
  col.removeAttribute('width');
}

function setTableWidthFromColumns(table: HTMLTableElement, cols: Element[]): void {
  const sum = cols.reduce((total, col) => total + (Number.parseFloat(widthOf(col)) || 0), 0);
  if (sum > 0) table.style.width = `${round(sum)}em`;
}

/** The table's columns as elements, exactly as many as it has. */
function ensureColgroup(table: HTMLTableElement, count: number): Element[] {
  // An existing group is kept if it is the sole one and fits. Otherwise new cols without widths
  // replace all groups, so the caller has to set each width.
  const groups = groupsOf(table);
  const cols = [...(groups[0]?.children ?? [])];
  if (groups.length === 1 && cols.length === count) return cols;
  for (const group of groups) group.remove();
  const group = table.ownerDocument.createElement('colgroup');
  group.append(...Array.from({ length: count }, () => table.ownerDocument.createElement('col')));
  table.prepend(group);
  return [...group.children];
}

/** Widths in percent that sum to 100, and the table grown or shrunk as its columns did. */
function shareWidths(table: HTMLTableElement, cols: Element[], widths: number[], factor: number): void {
  const sum = widths.reduce((total, width) => total + width, 0);
  for (const [i, col] of cols.entries()) setWidth(col, (100 * widths[i]!) / sum, '%');
  const { width } = table.style;
  // A width in another unit, or none, is left alone. With a factor of 1.5, 60% becomes 90%, but
  // 80% stops at 100%.
  if (width.endsWith('%')) table.style.width = `${round(Math.min(100, Number.parseFloat(width) * factor))}%`;
}

/** Keeps the widths in step after a column came or went. */
export function updateColgroup(
  table: HTMLTableElement,
  oldCount: number,
  index: number,
  isInsert: boolean,
  source: number,
): void {
  const groups = groupsOf(table);
  if (groups.length !== 1) return;
  const group = groups[0]!;
  const cols = [...group.children];
  // The cols can't be matched to the columns by index, so their widths would land on the wrong
  // ones.
  if (cols.length !== oldCount) {
    dropWidths(table);
    return;
  }
  // Has to be found out before a new col without a width joins the group. If not all are in em,
  // the numbers serve as mere weights, whatever their units.
  const isInEm = cols.every((col) => widthOf(col).endsWith('em'));
  // A missing, zero or negative width counts as an even share: 25 among four columns.
  const widths = cols.map((col) => Math.max(0, Number.parseFloat(widthOf(col)) || 0) || 100 / cols.length);
  const sum = widths.reduce((total, width) => total + width, 0);
  // A new column takes the width of its source, with the index held within the existing ones; a
  // removed column gives up its own.
  const changed = isInsert ? widths[Math.min(Math.max(source, 0), widths.length - 1)]! : widths[index]!;
  if (isInsert) {
    const col = table.ownerDocument.createElement('col');
    group.insertBefore(col, cols[index] ?? null);
    widths.splice(index, 0, changed);
  } else {
    cols[index]?.remove();
    widths.splice(index, 1);
  }
  const now = [...group.children];
  if (now.length === 0) return;
  if (isInEm) {
    for (const [i, col] of now.entries()) setWidth(col, widths[i]!, 'em');
    setTableWidthFromColumns(table, now);
  } else {
    // Two columns of 50 and a copy of one give a factor of 150 / 100: each col gets 33.33%, and a
    // table of 60% grows to 90%.
    shareWidths(table, now, widths, (sum + (isInsert ? changed : -changed)) / sum);
  }
}

/** Mends tables of a loaded text whose widths don't fit their columns. */
export function repairColumnGroups(content: ParentNode): void {
  for (const table of content.querySelectorAll('table')) {
    const groups = groupsOf(table);
    const count = maxRowLength(buildTableGrid(table));
    const cols = [...(groups[0]?.children ?? [])];
    if (groups.length !== 1 || count === 0 || cols.length === count) continue;
    // Nothing tells how wide the columns without a col should be, so the browser lays out the
    // table anew. Surplus cols, by contrast, are cut off at the end.
    if (cols.length < count) {
      dropWidths(table);
      continue;
    }
    const kept = cols.slice(0, count);
    const widths = cols.map((col) => Math.max(0, Number.parseFloat(widthOf(col)) || 0));
    for (const col of cols.slice(count)) col.remove();
    if (widthOf(cols[0]!).endsWith('em')) {
      setTableWidthFromColumns(table, kept);
      continue;
    }
    const remaining = widths.slice(0, count).reduce((sum, width) => sum + width, 0);
    const all = widths.reduce((sum, width) => sum + width, 0);
    if (remaining > 0) shareWidths(table, kept, widths, remaining / all);
  }
}

interface Border {
  table: HTMLTableElement;
  grid: TableGrid;
  /** Column to the left of the border. */
  column: number;
}

/**
 * Tries the right edge first. The left edge belongs to the column before, so that of the first
 * column is no border to drag.
 */
function findColumnBorder(editor: NoteEditor, x: number, y: number): Border | null {
  const { body, document: page } = editor;
  const cell = closestIn(body, page.elementFromPoint(x, y), 'td, th');
  const table = cell?.closest('table');
  if (!cell || !table) return null;
  const { left, right } = cell.getBoundingClientRect();
  const isRight = Math.abs(right - x) <= columnBorderTolerance;
  if (!isRight && Math.abs(x - left) > columnBorderTolerance) return null;
  const grid = buildTableGrid(table);
  const place = findCellInGrid(grid, cell)!.column;
  // A cell that spans columns ends with the last of them: from column 1 with a span of 2, the
  // border is that of column 2.
  if (isRight) return { table, grid, column: place + colSpan(cell) - 1 };
  return place > 0 ? { table, grid, column: place - 1 } : null;
}

/** Widths of the columns on the screen. */
function measureColumns({ table, grid }: Border): number[] {
  const widths = Array.from({ length: maxRowLength(grid) }, (_, column) => {
    // A cell across several columns doesn't tell the width of any one of them, so a cell of this
    // column alone is looked for in all rows.
    const cell = grid.map((cells) => cells[column]).find((other) => other && colSpan(other) === 1);
    return cell?.getBoundingClientRect().width;
  });
  const known = widths.reduce<number>((sum, width) => sum + (width ?? 0), 0);
  const unknown = widths.filter((width) => width === undefined).length;
  // Columns that have only spanning cells divide what is left: 400 wide with 300 known leaves 50
  // for each of two. Without such columns the result of this division goes unused.
  const share = Math.max(minColumnWidth, (table.getBoundingClientRect().width - known) / unknown);
  return widths.map((width) => width ?? share);
}

function setColumnWidths(editor: NoteEditor, table: HTMLTableElement, pixels: number[]): void {
  const cols = ensureColgroup(table, pixels.length);
  const sum = pixels.reduce((total, width) => total + width, 0);
  const styleOf = (element: Element) => editor.window.getComputedStyle(element);
  if (getEditorWidthUnit(editor) === 'em') {
    // Pixels become multiples of the table's letters: 140 at a font size of 14 are 10em.
    const size = Number.parseFloat(styleOf(table).fontSize) || defaultFontSize;
    for (const [i, col] of cols.entries()) setWidth(col, pixels[i]! / size, 'em');
    setTableWidthFromColumns(table, cols);
  } else {
    const parent = table.parentElement!;
    const { paddingLeft, paddingRight } = styleOf(parent);
    // clientWidth includes the padding, which a width in percent doesn't refer to. Columns of 150
    // and 150 in a room of 600 get 50% each, and the table 50%.
    const available = parent.clientWidth - Number.parseFloat(paddingLeft) - Number.parseFloat(paddingRight);
    if (!(available > 0 && sum > 0)) return;
    for (const [i, col] of cols.entries()) setWidth(col, (100 * pixels[i]!) / sum, '%');
    table.style.width = `${round(100 * Math.min(1, sum / available))}%`;
  }
  // With the automatic layout, contents could still push the columns wider than their cols say.
  table.style.tableLayout = 'fixed';
}

/** Rows from which on the browser takes long to find the widths of a table, which it does at every key. */
const longTable = 100;

/** Long tables keep the widths that their columns have now, as if their borders had been dragged. */
export function settleLongTables(editor: NoteEditor, nodes: Iterable<Node>): void {
  for (const table of nodes) {
    if (!(table as Partial<HTMLTableElement>).rows || !table.isConnected) continue;
    const { rows, scrollWidth, parentElement } = table as HTMLTableElement;
    // A table wider than its parent is passed over: as shares it would be squeezed to 100%.
    if (rows.length < longTable || scrollWidth > parentElement!.clientWidth) continue;
    const grid = buildTableGrid(table as HTMLTableElement);
    const widths = measureColumns({ table: table as HTMLTableElement, grid, column: 0 });
    setColumnWidths(editor, table as HTMLTableElement, widths);
  }
}

/** Lets the borders between columns be dragged. */
export function bindColumnResize(editor: NoteEditor): void {
  // Holds the pointer's position and the widths from the start of the drag; undefined while none
  // is going on.
  let drag: (Border & { x: number; widths: number[] }) | undefined;
  const end = () => {
    if (!drag) return;
    drag = undefined;
    editor.document.documentElement.style.cursor = '';
    editor.history.commit();
  };
  editor.listen(
    'mousedown.tvlColumns',
    (event) => {
      const border =
        event.button === 0 && editor.editable ? findColumnBorder(editor, event.clientX, event.clientY) : null;
      if (!border) return;
      event.preventDefault();
      event.stopImmediatePropagation();
      // Closes the step before, so that the drag, committed at its end, is one of its own.
      editor.history.commit();
      editor.history.touch();
      editor.tell('typed');
      drag = { ...border, x: event.clientX, widths: measureColumns(border) };
    },
    { capture: true },
  );
  editor.listen('mousemove.tvlColumns', (event) => {
    const root = editor.document.documentElement;
    // The button may have been released outside the window, where no mouseup was heard. The move
    // then goes on as one without a drag.
    if (drag && event.buttons === 0) end();
    if (!drag) {
      const isOver =
        event.buttons === 0 && editor.editable && findColumnBorder(editor, event.clientX, event.clientY);
      root.style.cursor = isOver ? 'col-resize' : '';
      return;
    }
    event.preventDefault();
    const { table, column, x, widths } = drag;
    // Reckoned from the widths at the start, not from the last move, so that rounding doesn't add
    // up and the border stays with the pointer.
    const pixels = [...widths];
    const [own, next] = [widths[column]!, widths[column + 1]];
    const wanted = Math.max(minColumnWidth, own + event.clientX - x);
    // The two neighbours keep their sum: with 100 and 80, dragging by 100 to the right stops at
    // 156 and leaves 24. The last column has no neighbour, so it changes the sum of all widths
    // instead.
    pixels[column] = next === undefined ? wanted : Math.min(wanted, own + next - minColumnWidth);
    if (next !== undefined) pixels[column + 1] = own + next - pixels[column];
    editor.history.touch();
    setColumnWidths(editor, table, pixels);
  });
  editor.listen('mouseup.tvlColumns', end);
}
