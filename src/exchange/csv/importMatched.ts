import type { AllDataReply } from '../../../protocol';
import type { Grix } from '../../component';
import { cancelRequested, endProgress, HostError, setCancelRequested, withWaitScreen } from '../../core';
import { ImportTransfer } from '../transfer/importTransfer';
import { readAllData } from '../transfer/readAllData';
import type { ImportRecords } from '../transfer/records';
import { finishCsvImport } from '../transfer/showImported';
import { MatchedRecords } from './matchedRecords';

export interface MatchedImportOptions {
  undoText: string;
  /** Names are matched as they stand: letter case, blanks and markup count. */
  exactNames?: boolean;
  /** Where the undo step begins, when something was changed before the import that belongs to it. */
  undoPosition?: number;
  /** May change the records before they are sent. */
  recordsHook?: (records: ImportRecords) => void;
  /** The texts of stored items are needed: descriptions, notes. */
  withTexts?: { description: boolean; note: boolean };
}

/**
 * Brings items that are known by name into the open knowledge base as one undo step and shows the first. False when
 * not everything could be stored: the user was told, and sees what is there.
 */
export async function importMatched(
  grix: Grix,
  options: MatchedImportOptions,
  fill: (records: MatchedRecords, stored: AllDataReply) => Promise<void>,
): Promise<boolean> {
  try {
    return await withWaitScreen(() => run(grix, options, fill));
  } catch (error) {
    if (error instanceof HostError) return false;
    throw error;
  }
}

async function run(
  grix: Grix,
  { undoText, exactNames = false, undoPosition = -1, recordsHook, withTexts }: MatchedImportOptions,
  fill: (records: MatchedRecords, stored: AllDataReply) => Promise<void>,
): Promise<boolean> {
  setCancelRequested(false);
  const { description = false, note = false } = withTexts ?? {};
  const wanted = { id: Number(description), in: Number(note), iu: 0, rn: 1, rb: 0, rd: 0 };
  const stored = await readAllData(grix, wanted);
  const matched = new MatchedRecords(exactNames);
  await matched.readStored(stored);
  await fill(matched, stored);
  if (cancelRequested) return false;
  recordsHook?.(matched.records);
  const transfer = new ImportTransfer(grix, undoText, 0);
  await transfer.send(matched.records);
  endProgress();
  await new Promise<void>((resolve) => grix.core.combineUndoActions(undoPosition, undoText, resolve));
  await finishCsvImport(grix, transfer.first);
  return transfer.succeeded;
}
