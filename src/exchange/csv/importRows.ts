import type { Grix } from '../../component';
import type { StoredTexts } from '../text/storedTexts';
import type { Import } from '../transfer/records';
import { tellKept } from '../transfer/showImported';
import type { itemFields, relationFields } from './columns';
import { importMatched, type MatchedImportOptions } from './importMatched';
import { RowReader, type RowReading } from './rowReader';

type RowOptions = Omit<MatchedImportOptions, 'withTexts'> & RowReading;

/** Brings the rows of a table into the open knowledge base. */
export function importRows(grix: Grix, rows: readonly string[][], options: RowOptions): Import {
  const header = options.withHeader ? (rows[0] ?? []) : [];
  const has = (keyword: keyof typeof itemFields | keyof typeof relationFields) =>
    header.some((cell) => cell.trim().toLowerCase() === keyword);
  const withTexts = {
    description: has('$itemdescription'),
    note: has('$itemnote'),
    relationDescription: has('$relationdescription'),
  };
  let texts: StoredTexts | undefined;
  const run = importMatched(grix, { ...options, withTexts }, (records, stored) => {
    texts = records.texts;
    return new RowReader(records, stored, options).read(rows);
  });
  return async () => {
    const succeeded = await run();
    if (succeeded && texts) tellKept(texts);
    return succeeded;
  };
}
