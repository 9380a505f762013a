import type { Grix } from '../component';

/** How panels offer a format. */
interface Format<Dialog> {
  /** Class of the entry. */
  id: string;
  /** Key of its text. */
  text: string;
  /** In place of the icon that all have. */
  icon?: number;
  load: () => Promise<Dialog>;
}
type ExportFormat = Format<{ showExportDialog(grix: Grix, viaHost: boolean): Promise<void> }>;
type ImportFormat = Format<{ showImportDialog(grix: Grix, withDropArea: boolean, text?: string): void }>;

/** What the knowledge base can be saved as; a new format is a folder and an entry here. Panels keep this order. */
export const exportFormats = {
  document: {
    id: 'id-export-text-document',
    text: 'export_as_text_document',
    icon: 436,
    load: () => import('./document/textDocumentDialog'),
  },
  csv: {
    id: 'id-export-csv-data',
    text: 'export_csv_data',
    load: () => import('./csv/csvExportDialog'),
  },
  json: {
    id: 'id-export-json-data',
    text: 'export_json_data',
    load: () => import('./json/jsonDialogs'),
  },
} satisfies Record<string, ExportFormat>;

/** Files that can be imported, in the same way. */
export const importFormats = {
  xml: {
    id: 'id-import-xml-data',
    text: 'import_xml_data',
    load: () => import('./xml/xmlImportDialog'),
  },
  csv: {
    id: 'id-import-csv-data',
    text: 'import_csv_data',
    load: () => import('./csv/csvImportDialog'),
  },
  json: {
    id: 'id-import-json-data',
    text: 'import_json_data',
    load: () => import('./json/jsonDialogs'),
  },
} satisfies Record<string, ImportFormat>;

/** Their entries, with the icons that a panel has for exports and imports. What is saved becomes a download. */
export const formatEntries = (grix: Grix, exportIcon: number, importIcon: number) => [
  ...Object.values<ExportFormat>(exportFormats).map(({ id, text, icon = exportIcon, load }) => ({
    id,
    text,
    icon,
    run: async () => (await load()).showExportDialog(grix, false),
  })),
  ...Object.values<ImportFormat>(importFormats).map(({ id, text, icon = importIcon, load }) => ({
    id,
    text,
    icon,
    run: async () => (await load()).showImportDialog(grix, true),
  })),
];
