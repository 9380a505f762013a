/*
 * Holds the table view's wording in English, German and Spanish, under the keys that the column
 * code hands to `translate`.
 */
import type { StringTable } from '../../core';

/**
 * `tv_more` needs the same three placeholder names in each language, as `TableColumn` passes
 * `count`, `panel` and `section`; `satisfies` checks the shape yet keeps the exact keys in the
 * type.
 */
export const strings = {
  '2d': { en: '2D', de: '2D', es: '2D' },
  show_table_view: { en: 'Show Table View', de: 'Tabelle anzeigen', es: 'Mostrar la tabla' },
  column_width: { en: 'Column Width', de: 'Spaltenbreite', es: 'Ancho de columna' },
  tv_open_all_columns: {
    en: 'Open the columns of all elements',
    de: 'Spalten aller Elemente öffnen',
    es: 'Abrir las columnas de todos los elementos',
  },
  tv_more: {
    en: 'Not listed: {{count}} more. The limits are under “{{panel}}”, “{{section}}”.',
    de: 'Nicht aufgeführt: {{count}} weitere. Die Grenzen stehen unter „{{panel}}“, „{{section}}“.',
    es: 'Sin mostrar: {{count}} más. Los límites están en «{{panel}}», «{{section}}».',
  },
  tv_close_column: { en: 'Close column', de: 'Spalte schließen', es: 'Cerrar columna' },
} satisfies StringTable;
