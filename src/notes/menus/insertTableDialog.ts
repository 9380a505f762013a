/*
 * Asks for a number of rows and columns and has the editor insert a table of that size. The
 * selection is saved before the dialog opens. OK only records the size; the table goes in when the
 * dialog closes, after focus and selection are restored.
 */
import { translate } from '../../core';
import { Dialog } from '../../widgets';
import type { NoteEditor } from '../editor/noteEditor';
import './menuDialogs.css';

/** Nobody fills more, and browsers take long to lay them out. */
const mostCells = 10_000;
const mostColumns = 256;

/** Whole numbers within limits; anything else counts as 1. */
function tableSize(rowText: string, columnText: string): { rows: number; columns: number } {
  // Empty text, 0 and letters end at 1 through the fallback, negative numbers through the maximum;
  // 2.7 becomes 2.
  const read = (text: string) => Math.max(1, Math.trunc(Number(text)) || 1);
  const columns = Math.min(mostColumns, read(columnText));
  // Columns are limited first and rows share what remains: 500 rows by 300 columns become 39 by
  // 256.
  return { columns, rows: Math.min(Math.floor(mostCells / columns), read(rowText)) };
}

export function showInsertTableDialog(editor: NoteEditor): void {
  const saved = editor.saveSelection();
  const form = document.createElement('form');
  const addField = (text: string, className: string, value: number) => {
    const field = document.createElement('input');
    Object.assign(field, { type: 'number', min: 1, value, className });
    const label = document.createElement('label');
    label.append(translate(text), field);
    form.append(label);
    return field;
  };
  const rowField = addField('row_count', 'tvl-rowcount', 3);
  const columnField = addField('column_count', 'tvl-columncount', 2);
  let size: ReturnType<typeof tableSize> | undefined;
  new Dialog({
    id: 'tvl-insert-table-dialog',
    title: translate('insert_table'),
    content: form,
    width: 260,
    buttons: [
      {
        text: translate('ok'),
        click: () => {
          size = tableSize(rowField.value, columnField.value);
        },
      },
      { text: translate('cancel') },
    ],
    onclose: () => {
      editor.focus();
      editor.restoreSelection(saved);
      // Without OK the size is still undefined and the text stays as it was.
      if (size) editor.insertTable(size.rows, size.columns);
    },
  });
}
