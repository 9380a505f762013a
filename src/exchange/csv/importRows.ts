import type { Grix } from '../../component';
import { cancelRequested, HostError, setCancelRequested, withWaitScreen } from '../../core';
import { ImportTransfer } from '../transfer/importTransfer';
import { endProgress } from '../transfer/progress';
import { readAllData } from '../transfer/readAllData';
import type { ImportRecords } from '../transfer/records';
import { finishCsvImport } from '../transfer/showImported';
import { type RowOptions, RowRecords } from './rowRecords';

export interface RowImportOptions extends RowOptions {
  undoText: string;
  /** Where the undo step begins, when something was changed before the import that belongs to it. */
  undoPosition?: number;
  /** May change the records before they are sent. */
  recordsHook?: (records: ImportRecords) => void;
}

/**
 * Brings the rows of a table into the open knowledge base as one undo step and shows the first item. False when
 * not everything could be stored: the user was told, and sees what is there.
 */
export async function importRows(
  grix: Grix,
  rows: readonly string[][],
  options: RowImportOptions,
): Promise<boolean> {
  try {
    return await withWaitScreen(() => run(grix, rows, options));
  } catch (error) {
    if (error instanceof HostError) return false;
    throw error;
  }
}

async function run(
  grix: Grix,
  rows: readonly string[][],
  { undoText, undoPosition = -1, recordsHook, ...options }: RowImportOptions,
): Promise<boolean> {
  setCancelRequested(false);
  const stored = await readAllData(grix, { id: 0, in: 0, iu: 0, rn: 1, rb: 0, rd: 0 });
  const reader = new RowRecords(options);
  await reader.read(stored, rows);
  if (cancelRequested) return false;
  recordsHook?.(reader.records);
  const transfer = new ImportTransfer(grix, undoText, 0);
  await transfer.send(reader.records);
  endProgress();
  await new Promise<void>((resolve) => grix.core.combineUndoActions(undoPosition, undoText, resolve));
  await finishCsvImport(grix, transfer.first);
  return transfer.succeeded;
}
