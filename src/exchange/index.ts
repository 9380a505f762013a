// Style sheets come with the page, whatever loads later: their order counts.
import './dialogs/dialogs.css';
import './dialogs/fields.css';

import type { ImportDataReply, ImportedData } from '../../protocol';
import type { Grix } from '../component';
import { exportFormats, importFormats } from './formats';
import { publishExchangeFunctions } from './hostFunctions';
import type { JsonGraph } from './json/graph';
import type { GraphImportOptions } from './json/importJsonGraph';
import type { OutlineMode } from './outline/outlineReading';

export { formatEntries } from './formats';
export type { JsonGraph } from './json/graph';
export { exchangeOffers } from './offers';
export { noteFields, noteOf } from './text/noteFields';

/** Import and export: what people bring along, and what they take out again. */
export class Exchange {
  readonly #grix: Grix;

  constructor(grix: Grix) {
    this.#grix = grix;
  }

  publishWindowFunctions(): void {
    publishExchangeFunctions(this.#grix);
  }

  /** Brings a graph into the open knowledge base and shows it; false when not all of it could be stored. */
  async importJsonGraph(graph: JsonGraph, options: GraphImportOptions): Promise<boolean> {
    const { importJsonGraph } = await import('./json/importJsonGraph');
    return importJsonGraph(this.#grix, graph, options);
  }

  /**
   * Stores records as `knowledge.readAll` gives them, of this knowledge base or another one, as one undo step. Shows and
   * tells nothing.
   */
  async importRecords(data: ImportedData, label: string): Promise<ImportDataReply> {
    const { importRecords } = await import('./transfer/importRecords');
    return importRecords(this.#grix, data, label);
  }

  /** Saves through the host, or else as a download. */
  async showExportDialog(format: keyof typeof exportFormats, viaHost: boolean): Promise<void> {
    const { showExportDialog } = await exportFormats[format].load();
    await showExportDialog(this.#grix, viaHost);
  }

  /** Takes a file, a drop where it is wanted, or a text. */
  async showImportDialog(
    format: keyof typeof importFormats,
    withDropArea: boolean,
    text?: string,
  ): Promise<void> {
    const { showImportDialog } = await importFormats[format].load();
    showImportDialog(this.#grix, withDropArea, text);
  }

  /** Texts and outlines become items; a drop area where files can be dropped. */
  async showAnalyzeTextDialog(withDropArea: boolean, text?: string): Promise<void> {
    const { showAnalyzeTextDialog } = await import('./textAnalysis/analyzeTextDialog');
    showAnalyzeTextDialog(this.#grix, withDropArea, text);
  }
  async showPseudocodeDialog(withDropArea: boolean): Promise<void> {
    const { showPseudocodeDialog } = await import('./pseudocode/pseudocodeDialog');
    showPseudocodeDialog(this.#grix, withDropArea);
  }
  async showOutlinedTextDialog(withDropArea: boolean, text?: string, mode?: OutlineMode): Promise<void> {
    // It has a page that is written like a note.
    await this.#grix.notes.loadEditor();
    const { showOutlinedTextDialog } = await import('./outline/outlinedTextDialog');
    showOutlinedTextDialog(this.#grix, withDropArea, text, mode);
  }

  /** The dialog that takes a text, for rooms that do something else with it than import it. */
  loadTextDialogs() {
    return import('./dialogs/textDialogs');
  }

  /** What the web knows; new items come below the given one, -1 for none. */
  async showWebPageImportDialog(parent: number, address?: string): Promise<void> {
    const { showWebPageImportDialog } = await import('./web/page/webPageDialog');
    showWebPageImportDialog(this.#grix, parent, address);
  }
  async showWikidataImportDialog(): Promise<void> {
    const { showWikidataImportDialog } = await import('./web/query/wikidataDialog');
    showWikidataImportDialog(this.#grix);
  }
  /** With `complete` all items of the diagram are looked up in place of a search. */
  async showWikipediaImportDialog(item: number, search = '', complete = false): Promise<void> {
    const dialogs = await import('./web/articles/articlesDialog');
    if (complete) dialogs.showWikipediaCompletionDialog(this.#grix, item);
    else dialogs.showWikipediaImportDialog(this.#grix, item, search);
  }

  /** Looks up a picture for every item on the screen. */
  async addPicturesToItems(): Promise<void> {
    const { addPicturesToItems } = await import('./web/itemPictures');
    return addPicturesToItems(this.#grix);
  }

  /** The address at which a picture of the repository can be shown; rejects with a sentence that says why not. */
  async getRepositoryPreviewFile(record: number): Promise<string> {
    const { getRepositoryPreviewFile } = await import('./web/repositoryPreview');
    return getRepositoryPreviewFile(this.#grix, record);
  }
}
