import type { Grix } from '../component';
import { showCsvExportDialog } from './csv/csvExportDialog';
import { showCsvImportDialog } from './csv/csvImportDialog';
import { showTextDocumentExportDialog } from './document/textDocumentDialog';
import { publishExchangeFunctions } from './hostFunctions';
import type { JsonGraph } from './json/graph';
import { type GraphImportOptions, importJsonGraph } from './json/importJsonGraph';
import { showJsonExportDialog, showJsonImportDialog } from './json/jsonDialogs';
import { type OutlineMode, showOutlinedTextDialog } from './outline/outlinedTextDialog';
import { showAnalyzeTextDialog } from './text/analysis/analyzeTextDialog';
import { showPseudocodeDialog } from './text/pseudocode/pseudocodeDialog';
import { showWikipediaCompletionDialog, showWikipediaImportDialog } from './web/articles/articlesDialog';
import { addPicturesToItems } from './web/itemPictures';
import { ClickedPages } from './web/page/clickedPages';
import { showWebPageImportDialog } from './web/page/webPageDialog';
import { showWikidataImportDialog } from './web/query/wikidataDialog';
import { getRepositoryPreviewFile } from './web/repositoryPreview';
import { showXmlImportDialog } from './xml/xmlImportDialog';

export type { JsonGraph } from './json/graph';

/** Import and export: what people bring along, and what they take out again. */
export class Exchange {
  readonly clickedPages: ClickedPages;
  readonly #grix: Grix;

  constructor(grix: Grix) {
    this.#grix = grix;
    this.clickedPages = new ClickedPages(grix);
  }

  publishWindowFunctions(): void {
    publishExchangeFunctions(this.#grix);
  }

  /** Brings a graph into the open knowledge base and shows it; false when not all of it could be stored. */
  importJsonGraph(graph: JsonGraph, options: GraphImportOptions): Promise<boolean> {
    return importJsonGraph(this.#grix, graph, options);
  }

  /** The dialogs that take a file, a drop where it is wanted, or a text. */
  showCsvImportDialog(withDropArea: boolean, text?: string): void {
    showCsvImportDialog(this.#grix, withDropArea, text);
  }
  showJsonImportDialog(withDropArea: boolean, text?: string): void {
    showJsonImportDialog(this.#grix, withDropArea, text);
  }
  showXmlImportDialog(withDropArea: boolean, text?: string): void {
    showXmlImportDialog(this.#grix, withDropArea, text);
  }

  /** The dialogs that save through the host, or else as a download. */
  showCsvExportDialog(viaHost: boolean): void {
    showCsvExportDialog(this.#grix, viaHost);
  }
  showJsonExportDialog(viaHost: boolean): void {
    showJsonExportDialog(this.#grix, viaHost);
  }

  /** Texts and outlines become items; a drop area where files can be dropped. */
  showAnalyzeTextDialog(withDropArea: boolean, text?: string): void {
    showAnalyzeTextDialog(this.#grix, withDropArea, text);
  }
  showPseudocodeDialog(withDropArea: boolean): void {
    showPseudocodeDialog(this.#grix, withDropArea);
  }
  showOutlinedTextDialog(withDropArea: boolean, text?: string, mode?: OutlineMode): void {
    showOutlinedTextDialog(this.#grix, withDropArea, text, mode);
  }

  /** What the web knows; new items come below the given one, -1 for none. */
  showWebPageImportDialog(parent: number, address?: string): void {
    showWebPageImportDialog(this.#grix, parent, address);
  }
  showWikidataImportDialog(): void {
    showWikidataImportDialog(this.#grix);
  }
  /** With `complete` all items of the diagram are looked up in place of a search. */
  showWikipediaImportDialog(item: number, search = '', complete = false): void {
    if (complete) showWikipediaCompletionDialog(this.#grix, item);
    else showWikipediaImportDialog(this.#grix, item, search);
  }

  /** Looks up a picture for every item on the screen. */
  addPicturesToItems(): Promise<void> {
    return addPicturesToItems(this.#grix);
  }

  /** The address at which a picture of the repository can be shown; rejects with a sentence that says why not. */
  getRepositoryPreviewFile(record: number): Promise<string> {
    return getRepositoryPreviewFile(this.#grix, record);
  }

  showTextDocumentExportDialog(viaHost: boolean): void {
    showTextDocumentExportDialog(this.#grix, viaHost);
  }
}
