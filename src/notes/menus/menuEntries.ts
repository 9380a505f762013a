/*
 * Holds the data from which menus are built: entries that tie a text and an icon to an editor
 * command, grouped by letters, sizes, paragraphs and tables, besides size choices and a palette.
 * The size choices name no command; their place in the list gives the level, so the first is 1 and
 * the medium one 4, and reordering them changes what they mean. The palette is one string split at
 * blanks, so the blank that ends each piece keeps its last colour apart from the next.
 */
import type { CommandName } from '../editor/commands';

/** An entry of a menu that runs a command of the editor. */
export interface MenuEntry {
  /**
   * Written out for each entry, since it doesn't follow from the command: "id-format-main-heading"
   * runs "h2".
   */
  id: string;
  /** Key of its text. */
  text: string;
  /** Resting icon; the highlighted one is the next. */
  icon: number;
  command: CommandName;
}

const entry = (id: string, text: string, icon: number, command: CommandName): MenuEntry => ({
  id,
  text,
  icon,
  command,
});

/**
 * The floating text bar lists these four commands with the same icon numbers on its own, so a
 * change here doesn't reach it.
 */
export const letterEntries = [
  entry('id-format-bold', 'bold', 39, 'bold'),
  entry('id-format-italic', 'italic', 41, 'italic'),
  entry('id-format-underline', 'underline', 43, 'underline'),
  entry('id-format-strike-through', 'strike_through', 45, 'strikeThrough'),
];

/**
 * Superscript and subscript share this group although they don't step the font size.
 */
export const sizeEntries = [
  entry('id-format-increase-font-size', 'increase_font_size', 286, 'increaseFontSize'),
  entry('id-format-decrease-font-size', 'decrease_font_size', 196, 'decreaseFontSize'),
  entry('id-format-superscript', 'superscript', 49, 'superscript'),
  entry('id-format-subscript', 'subscript', 47, 'subscript'),
];

/**
 * The headings start at h2: the main one is h2 and the sub-heading h3.
 */
export const paragraphEntries = [
  entry('id-format-main-heading', 'main_heading', 388, 'h2'),
  entry('id-format-sub-heading', 'sub_heading', 390, 'h3'),
  entry('id-format-quote', 'format_quote', 462, 'blockquote'),
  entry('id-format-code-block', 'format_code_block', 460, 'pre'),
  entry('id-format-checklist', 'format_checklist', 452, 'checklist'),
  entry('id-format-justify-left', 'justify_left', 278, 'justifyLeft'),
  entry('id-format-justify-center', 'justify_center', 280, 'justifyCenter'),
  entry('id-format-justify-right', 'justify_right', 282, 'justifyRight'),
  entry('id-format-justify-full', 'justify_full', 284, 'justifyFull'),
  entry('id-format-indent', 'indent', 274, 'indent'),
  entry('id-format-outdent', 'outdent', 276, 'outdent'),
  entry('id-format-ordered-list', 'ordered_list', 270, 'insertOrderedList'),
  entry('id-format-unordered-list', 'unordered_list', 272, 'insertUnorderedList'),
];

/**
 * Inserting before and after share an icon, 306 for rows and 308 for columns, so only the text
 * tells them apart. Inserting a whole table is absent because it needs a size, which a dialog asks
 * for.
 */
export const tableEntries = [
  entry('id-delete-table', 'delete_table', 314, 'deleteTable'),
  entry('id-insert-table-row-before', 'insert_table_row_before', 306, 'insertRowBefore'),
  entry('id-insert-table-row-after', 'insert_table_row_after', 306, 'insertRowAfter'),
  entry('id-delete-table-row', 'delete_table_row', 310, 'deleteRow'),
  entry('id-insert-table-col-before', 'insert_table_col_before', 308, 'insertColBefore'),
  entry('id-insert-table-col-after', 'insert_table_col_after', 308, 'insertColAfter'),
  entry('id-delete-table-col', 'delete_table_col', 312, 'deleteCol'),
  entry('id-toggle-table-header-row', 'table_header_row', 442, 'toggleHeaderRow'),
  entry('id-merge-table-cells', 'merge_table_cells', 438, 'mergeCells'),
  entry('id-split-table-cell', 'split_table_cell', 440, 'splitCell'),
];

/** The choices of sizes by level, from 1 on. */
export const sizeChoices = [
  ['id-ultra-small-font-size', 'font_ultra_small', 246],
  ['id-very-small-font-size', 'font_very_small', 248],
  ['id-small-font-size', 'font_small', 250],
  ['id-medium-font-size', 'medium', 252],
  ['id-large-font-size', 'font_large', 254],
  ['id-very-large-font-size', 'font_very_large', 256],
  ['id-ultra-large-font-size', 'font_ultra_large', 258],
] as const;

/** The colours that both menus of colours offer. */
export const palette = (
  '#000000 #ffffff #00ffff #7fdbff #39cccc #0074d9 #0000ff #000080 #00ff00 #2ecc40 #808000 #3d9970 #008080 ' +
  '#008000 #001f3f #ffff00 #ffdc00 #ffa500 #ff851b #ff4136 #ff0000 #85144b #f012be #b10dc9 #800080 #dddddd ' +
  '#c0c0c0 #aaaaaa #808080 #111111'
).split(' ');
