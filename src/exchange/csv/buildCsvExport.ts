/*
 * Asks the knowledge base only for the optional fields that were chosen, then lets CsvTable build
 * the rows and writeCsv join them.
 */
import type { Grix } from '../../component';
import { CsvTable, type CsvTableOptions } from './csvTable';
import { type Separator, writeCsv } from './writeCsv';

interface CsvExportOptions extends CsvTableOptions {
  separator: Separator;
}

/** The open knowledge base as CSV. Rejects when it could not be read. */
export async function buildCsvExport(grix: Grix, options: CsvExportOptions): Promise<string> {
  // Relation categories need no flag: CsvTable takes their names from the reply's `rt` list.
  const data = await grix.knowledge.readAll({
    id: Number(options.itemDescription),
    in: Number(options.itemNote),
    iu: Number(options.itemUrl),
    rn: Number(options.relationName),
    rb: Number(options.relationBackName),
    rd: Number(options.relationDescription),
    rs: 1,
  });
  return writeCsv(await new CsvTable(data, options).build(), options.separator);
}
