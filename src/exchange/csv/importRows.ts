import type { Grix } from '../../component';
import type { itemFields } from './columns';
import { importMatched, type MatchedImportOptions } from './importMatched';
import { RowReader, type RowReading } from './rowReader';

export type RowOptions = Omit<MatchedImportOptions, 'withTexts'> & RowReading;

/** Imports the rows of a table; false when not all could be stored. */
export function importRows(grix: Grix, rows: readonly string[][], options: RowOptions): Promise<boolean> {
  const header = options.withHeader ? (rows[0] ?? []) : [];
  const has = (keyword: keyof typeof itemFields) =>
    header.some((cell) => cell.trim().toLowerCase() === keyword);
  const withTexts = { description: has('$itemdescription'), note: has('$itemnote') };
  return importMatched(grix, { ...options, withTexts }, (records, stored) =>
    new RowReader(records, stored, options).read(rows),
  );
}
