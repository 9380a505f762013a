import type { Grix } from '../component';
import { showCsvExportDialog } from './csv/csvExportDialog';
import { showCsvImportDialog } from './csv/csvImportDialog';
import { publishExchangeFunctions } from './hostFunctions';
import type { JsonGraph } from './json/graph';
import { type GraphImportOptions, importJsonGraph } from './json/importJsonGraph';
import { showJsonExportDialog, showJsonImportDialog } from './json/jsonDialogs';
import { showXmlImportDialog } from './xml/xmlImportDialog';

export type { JsonGraph } from './json/graph';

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
}
