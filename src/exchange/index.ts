import type { Grix } from '../component';
import { importRows, type RowImportOptions } from './csv/importRows';
import type { JsonGraph } from './json/graph';
import { type GraphImportOptions, importJsonGraph } from './json/importJsonGraph';

export type { JsonGraph } from './json/graph';

/** Import and export: what people bring along, and what they take out again. */
export class Exchange {
  readonly #grix: Grix;

  constructor(grix: Grix) {
    this.#grix = grix;
  }

  /** Brings a graph into the open knowledge base and shows it; false when not all of it could be stored. */
  importJsonGraph(graph: JsonGraph, options: GraphImportOptions): Promise<boolean> {
    return importJsonGraph(this.#grix, graph, options);
  }

  /** The same for the rows of a table. */
  importRows(rows: readonly string[][], options: RowImportOptions): Promise<boolean> {
    return importRows(this.#grix, rows, options);
  }
}
