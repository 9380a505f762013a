import type { CommandName } from '../editor/commands';

/** A button of a floating bar. */
export interface FloatingButton {
  id: string;
  /** Key of its name. */
  title: string;
  /** Index of an icon, or markup of the program's own. */
  face: number | string;
  /** The command that it runs and whose state it shows. */
  command?: CommandName;
  separated?: boolean;
  /** Only where the host hands over the clipboard and hides its own menu. */
  native?: boolean;
}

const clipboard: FloatingButton[] = [
  { id: 'tvlCut', title: 'cut', face: 342, native: true },
  { id: 'tvlCopy', title: 'copy', face: 338, native: true },
  { id: 'tvlPaste', title: 'paste', face: 340, native: true, separated: true },
];

const letter = (id: CommandName, title: string, face: number): FloatingButton => ({
  id,
  title,
  face,
  command: id,
});

const textButtons: FloatingButton[] = [
  ...clipboard,
  letter('bold', 'bold', 39),
  letter('italic', 'italic', 41),
  letter('underline', 'underline', 43),
  { ...letter('strikeThrough', 'strike_through', 45), separated: true },
  { id: 'fontBigger', title: 'increase_font_size', face: 286, command: 'increaseFontSize' },
  { id: 'fontSmaller', title: 'decrease_font_size', face: 196, command: 'decreaseFontSize' },
  { id: 'foreColor', title: 'text_color', face: '<b class="tvl-color-mark">A</b>' },
  {
    id: 'hiliteColor',
    title: 'highlight_text',
    face: '<span class="tvl-color-mark">ab</span>',
    separated: true,
  },
  { id: 'h2', title: 'main_heading', face: 388, command: 'h2' },
  { id: 'ul', title: 'unordered_list', face: 272, command: 'insertUnorderedList' },
  { id: 'link', title: 'insert_hyperlink', face: 10 },
  { id: 'emoji', title: 'insert_emoji', face: 484 },
  { id: 'removeFormat', title: 'remove_format', face: 406, command: 'removeFormat' },
];

/** A table with a mark for what a tool adds, takes away or changes. */
function tableTool(mark: string, color: string, grid: string): string {
  const colored = mark && `<path stroke="${color}" stroke-width="3.4" d="${mark}"/>`;
  return `<svg viewBox="0 0 24 24" fill="none" stroke="currentColor" stroke-width="1.7" stroke-linecap="round" stroke-linejoin="round" focusable="false"><path d="${grid}"/>${colored}</svg>`;
}

const [added, removed, changed] = ['#4ade80', '#ff8a80', '#93c5fd'];
const frame = 'M4 5h16v14H4z';

const tableTools = {
  insertRowBefore: tableTool('M5 5h14', added!, 'M4 10h16v10H4zM4 15h16M12 10v10'),
  insertRowAfter: tableTool('M5 19h14', added!, 'M4 4h16v10H4zM4 9h16M12 4v10'),
  insertColBefore: tableTool('M5 5v14', added!, 'M10 4h10v16H10zM15 4v16M10 12h10'),
  insertColAfter: tableTool('M19 5v14', added!, 'M4 4h10v16H4zM9 4v16M4 12h10'),
  deleteRow: tableTool('M5 12h14', removed!, `${frame}M12 5v3M12 16v3`),
  deleteCol: tableTool('M12 6v12', removed!, `${frame}M4 12h4M16 12h4`),
  mergeCells: tableTool('M7 9h10', changed!, `${frame}M4 13h16M12 13v6`),
  splitCell: tableTool('M12 6.5v4', changed!, `${frame}M4 13h16`),
  toggleHeaderRow: tableTool('M6 7.5h12', changed!, `${frame}M4 11h16M12 11v8`),
  deleteTable: tableTool('M7 8l10 8M17 8L7 16', removed!, frame),
};

const tool = (id: keyof typeof tableTools, title: string, separated = false): FloatingButton => ({
  id,
  title,
  face: tableTools[id],
  command: id,
  separated,
});

const tableButtons: FloatingButton[] = [
  tool('insertRowBefore', 'insert_table_row_before'),
  tool('insertRowAfter', 'insert_table_row_after'),
  tool('insertColBefore', 'insert_table_col_before'),
  tool('insertColAfter', 'insert_table_col_after', true),
  tool('deleteRow', 'delete_table_row'),
  tool('deleteCol', 'delete_table_col', true),
  tool('mergeCells', 'merge_table_cells'),
  tool('splitCell', 'split_table_cell'),
  tool('toggleHeaderRow', 'table_header_row', true),
  tool('deleteTable', 'delete_table'),
];

const editButtons: FloatingButton[] = [
  { id: 'tvlPaste', title: 'paste', face: 340 },
  { id: 'tvlSelectAll', title: 'select_all', face: 472 },
];

/** The bars by kind: beside selected text, at the table around the caret, and at a caret that was tapped again. */
export const floatingBarButtons = { text: textButtons, table: tableButtons, edit: editButtons };
export type BarKind = keyof typeof floatingBarButtons;

/** The colours that the text bar offers for letters and behind them; the first one takes them away. */
export const swatches = {
  color: ['', '#dc2626', '#ea580c', '#ca8a04', '#16a34a', '#2563eb', '#9333ea', '#6b7280'],
  'background-color': ['', '#fef08a', '#bbf7d0', '#bfdbfe', '#fbcfe8', '#fed7aa', '#e9d5ff'],
};
export type ColorProperty = keyof typeof swatches;
