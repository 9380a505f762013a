import type { StringTable } from '../../core';

export const strings = {
  export_as_text_document: {
    en: 'Export as Text Document',
    de: 'Als Textdokument exportieren',
    es: 'Exportar como documento de texto',
  },
  export_text_document: {
    en: 'Export as HTML Text Document',
    de: 'Als HTML-Textdokument exportieren',
    es: 'Exportar como documento de texto HTML',
  },
  create_table_of_contents: {
    en: 'Create Table of Contents',
    de: 'Inhaltsverzeichnis erstellen',
    es: 'Crear un índice',
  },
  highlight_items: { en: 'Highlight Items', de: 'Elemente hervorheben', es: 'Resaltar los elementos' },
  formatted_with_images: {
    en: 'Formatted with Images',
    de: 'Formatiert mit Bildern',
    es: 'Con formato e imágenes',
  },
  numbered: { en: 'Numbered', de: 'Nummeriert', es: 'Numerado' },
} satisfies StringTable;
