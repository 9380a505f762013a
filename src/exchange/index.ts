// Style sheets come with the page, whatever loads later: their order counts.
import './dialogs/dialogs.css';
import './dialogs/fields.css';

import type { ImportDataReply, ImportedData } from '../../protocol';
import type { Grix } from '../component';
import { publishExchangeFunctions } from './hostFunctions';
import type { JsonGraph } from './json/graph';
import type { GraphImportOptions } from './json/importJsonGraph';
import type { OutlineMode } from './outline/outlinedTextDialog';

export type { JsonGraph } from './json/graph';
export { exchangeOffers } from './offers';
export { noteFields, noteOf } from './transfer/noteFields';

const exchanges = () => import('./exchanges');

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
  importJsonGraph(graph: JsonGraph, options: GraphImportOptions): Promise<boolean> {
    return exchanges().then((all) => all.importJsonGraph(this.#grix, graph, options));
  }

  /**
   * Stores records as `knowledge.readAll` gives them, of this knowledge base or another one, as one undo step. Shows and
   * tells nothing.
   */
  importRecords(data: ImportedData, label: string): Promise<ImportDataReply> {
    return exchanges().then((all) => all.importRecords(this.#grix, data, label));
  }

  /** The dialogs that take a file, a drop where it is wanted, or a text. */
  showCsvImportDialog(withDropArea: boolean, text?: string): void {
    this.#open((all) => all.showCsvImportDialog(this.#grix, withDropArea, text));
  }
  showJsonImportDialog(withDropArea: boolean, text?: string): void {
    this.#open((all) => all.showJsonImportDialog(this.#grix, withDropArea, text));
  }
  showXmlImportDialog(withDropArea: boolean, text?: string): void {
    this.#open((all) => all.showXmlImportDialog(this.#grix, withDropArea, text));
  }

  /** The dialogs that save through the host, or else as a download. */
  showCsvExportDialog(viaHost: boolean): void {
    this.#open((all) => all.showCsvExportDialog(this.#grix, viaHost));
  }
  showJsonExportDialog(viaHost: boolean): void {
    this.#open((all) => all.showJsonExportDialog(this.#grix, viaHost));
  }

  /** Texts and outlines become items; a drop area where files can be dropped. */
  showAnalyzeTextDialog(withDropArea: boolean, text?: string): void {
    this.#open((all) => all.showAnalyzeTextDialog(this.#grix, withDropArea, text));
  }
  showPseudocodeDialog(withDropArea: boolean): void {
    this.#open((all) => all.showPseudocodeDialog(this.#grix, withDropArea));
  }
  showOutlinedTextDialog(withDropArea: boolean, text?: string, mode?: OutlineMode): void {
    // It has a page that is written like a note.
    void this.#grix.notes
      .loadEditor()
      .then(() => this.#open((all) => all.showOutlinedTextDialog(this.#grix, withDropArea, text, mode)));
  }

  /** The dialog that takes a text, for rooms that do something else with it than import it. */
  loadTextDialogs() {
    return import('./dialogs/textDialogs');
  }

  /** What the web knows; new items come below the given one, -1 for none. */
  showWebPageImportDialog(parent: number, address?: string): void {
    this.#open((all) => all.showWebPageImportDialog(this.#grix, parent, address));
  }
  showWikidataImportDialog(): void {
    this.#open((all) => all.showWikidataImportDialog(this.#grix));
  }
  /** With `complete` all items of the diagram are looked up in place of a search. */
  showWikipediaImportDialog(item: number, search = '', complete = false): void {
    this.#open((all) => {
      if (complete) all.showWikipediaCompletionDialog(this.#grix, item);
      else all.showWikipediaImportDialog(this.#grix, item, search);
    });
  }

  /** Looks up a picture for every item on the screen. */
  addPicturesToItems(): Promise<void> {
    return exchanges().then((all) => all.addPicturesToItems(this.#grix));
  }

  /** The address at which a picture of the repository can be shown; rejects with a sentence that says why not. */
  getRepositoryPreviewFile(record: number): Promise<string> {
    return exchanges().then((all) => all.getRepositoryPreviewFile(this.#grix, record));
  }

  showTextDocumentExportDialog(viaHost: boolean): void {
    this.#open((all) => all.showTextDocumentExportDialog(this.#grix, viaHost));
  }

  #open(show: (all: typeof import('./exchanges')) => void): void {
    void exchanges().then(show);
  }
}
