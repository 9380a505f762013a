import type { AllDataReply, DiagramProperties } from '../../../protocol';
import type { Grix } from '../../component';
import { cancelRequested, endProgress, HostError, setCancelRequested, withWaitScreen } from '../../core';
import { ImportTransfer } from '../transfer/importTransfer';
import { prepareView } from '../transfer/prepareView';
import type { Import, ImportRecords } from '../transfer/records';
import { finishCsvImport, tellKept, tellOutOfSight } from '../transfer/showImported';
import { MatchedRecords } from './matchedRecords';

export interface MatchedImportOptions {
  undoText: string;
  /** Names are matched as they stand: letter case, blanks and markup count. */
  exactNames?: boolean;
  /** How the result is shown; part of the same undo step. */
  view?: DiagramProperties;
  /** May change the records before they are sent. */
  recordsHook?: (records: ImportRecords) => void;
  /** The texts of what is stored are needed. */
  withTexts?: { description: boolean; note: boolean; relationDescription: boolean };
}

type Fill = (records: MatchedRecords, stored: AllDataReply) => Promise<void>;

/** Brings items that are known by name into the open knowledge base as one undo step and shows the first. */
export function importMatched(grix: Grix, options: MatchedImportOptions, fill: Fill): Import {
  const { undoText, view } = options;
  let undoPosition = -1;
  let matched: MatchedRecords | undefined;
  let transfer = new ImportTransfer(grix, undoText, 0);

  const run = async () => {
    setCancelRequested(false);
    if (view && undoPosition < 0) undoPosition = await prepareView(grix, view, undoText);
    matched ??= await matchRecords(grix, options, fill);
    if (!matched) return false;
    const { records, texts } = matched;
    await transfer.send(records);
    endProgress();
    await grix.knowledge.steps.join(undoPosition, undoText).catch(() => {});
    await finishCsvImport(grix, transfer.first);
    const { succeeded, isUndone, isComplete } = transfer;
    if (isComplete && !tellKept(texts)) tellOutOfSight(grix, records, transfer);
    if (isUndone) {
      // From the beginning, then.
      [undoPosition, matched, transfer] = [-1, undefined, new ImportTransfer(grix, undoText, 0)];
    }
    return succeeded;
  };
  return async () => {
    try {
      return await withWaitScreen(run);
    } catch (error) {
      if (error instanceof HostError) return false;
      throw error;
    }
  };
}

/** Undefined when the user cancels. */
async function matchRecords(
  grix: Grix,
  { exactNames = false, recordsHook, withTexts }: MatchedImportOptions,
  fill: Fill,
): Promise<MatchedRecords | undefined> {
  const { description = false, note = false, relationDescription = false } = withTexts ?? {};
  const itemTexts = { id: Number(description), in: Number(note), iu: 0 };
  const wanted = { ...itemTexts, rn: 1, rb: 1, rd: Number(relationDescription) };
  const stored = await grix.knowledge.readAll(wanted);
  const matched = new MatchedRecords(exactNames);
  await matched.readStored(stored);
  await fill(matched, stored);
  await matched.finish();
  if (cancelRequested) return undefined;
  recordsHook?.(matched.records);
  return matched;
}
