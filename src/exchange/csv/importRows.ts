/*
 * Looks in the header for text columns, so that only the stored texts they may replace are
 * requested, then lets a row reader fill the matched import.
 */
import type { Grix } from '../../component';
import type { Import } from '../transfer/records';
import type { itemFields, relationFields } from './columns';
import { importMatched, type MatchedImportOptions } from './importMatched';
import { RowReader, type RowReading } from './rowReader';

type RowOptions = Omit<MatchedImportOptions, 'withTexts'> & RowReading;

/** Brings the rows of a table into the open knowledge base. */
export function importRows(grix: Grix, rows: readonly string[][], options: RowOptions): Import {
  const header = options.withHeader ? (rows[0] ?? []) : [];
  // " $ItemNote " counts as '$itemnote'.
  const has = (keyword: keyof typeof itemFields | keyof typeof relationFields) =>
    header.some((cell) => cell.trim().toLowerCase() === keyword);
  const withTexts = {
    description: has('$itemdescription'),
    note: has('$itemnote'),
    relationDescription: has('$relationdescription'),
  };
  // Each call needs a new reader, since one gathers state from its rows: after an undone import,
  // matching starts over.
  return importMatched(grix, { ...options, withTexts }, (records, stored) =>
    new RowReader(records, stored, options).read(rows),
  );
}
