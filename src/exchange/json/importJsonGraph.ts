import type { Grix } from '../../component';
import { cancelRequested, endProgress, HostError, setCancelRequested, withWaitScreen } from '../../core';
import { ImportTransfer } from '../transfer/importTransfer';
import { inPieces } from '../transfer/progress';
import { readAllData } from '../transfer/readAllData';
import { type ImportedItemRecord, type ImportedRelationRecord, noRecords } from '../transfer/records';
import { finishJsonImport } from '../transfer/showImported';
import type { JsonGraph } from './graph';
import { type GraphMatching, GraphRecords } from './graphRecords';
import { type FindId, mapItemReferences } from './itemReferences';
import { storeGraphDiagram } from './storeGraphDiagram';

export type GraphIds = ReadonlyMap<string, number>;

export interface GraphImportOptions extends GraphMatching {
  undoText: string;
  /** The first imported item does not become the root. */
  stayOnCurrentRoot?: boolean;
  /** Where the undo step of the import begins; by default here. */
  nextUndoPos?: number;
  /** Runs in place of showing the result and calls `show` itself. Ids of the graph are texts. */
  onFinished?: (show: () => Promise<void>, itemIds: GraphIds, relationIds: GraphIds) => unknown;
}

/**
 * Brings a graph into the open knowledge base as one undo step and shows it. False when not everything could be
 * stored: the user was told, and sees what is there.
 */
export async function importJsonGraph(
  grix: Grix,
  graph: JsonGraph,
  options: GraphImportOptions,
): Promise<boolean> {
  try {
    return await withWaitScreen(() => run(grix, graph, options));
  } catch (error) {
    if (error instanceof HostError) return false;
    throw error;
  }
}

async function run(grix: Grix, graph: JsonGraph, options: GraphImportOptions): Promise<boolean> {
  const { core } = grix;
  const { undoText, mergeProperties, applyCategoryUserDataType, stayOnCurrentRoot, onFinished } = options;
  setCancelRequested(false);
  const position =
    options.nextUndoPos ?? (await new Promise<number>((resolve) => core.getNextUndoPos(resolve)));
  const withProperties = mergeProperties || applyCategoryUserDataType ? 1 : 0;
  const stored = await readAllData(grix, {
    id: 0,
    in: 0,
    iu: 0,
    io: withProperties,
    rn: 1,
    rb: 0,
    rd: 0,
    ro: mergeProperties ? 1 : 0,
  });
  const reader = new GraphRecords(stored, options);
  await reader.read(stored, graph);
  if (cancelRequested) return false;

  const transfer = new ImportTransfer(grix, undoText, 1);
  await send(transfer, reader);
  for (const [ids, arrived] of [
    [reader.itemIds, transfer.ids.items],
    [reader.relationIds, transfer.ids.relations],
    [reader.itemCategories.ids, transfer.ids.itemCategories],
    [reader.relationCategories.ids, transfer.ids.relationCategories],
  ] as const) {
    for (const [id, temporary] of ids) ids.set(id, arrived.get(temporary) ?? temporary);
  }
  const succeeded = transfer.succeeded && (await storeGraphDiagram(grix, graph.diagram, reader, undoText));
  endProgress();
  await new Promise<void>((resolve) => core.combineUndoActions(position, undoText, resolve));
  const show = () => finishJsonImport(grix, stayOnCurrentRoot ? -1 : transfer.first);
  if (succeeded && onFinished) await onFinished(show, reader.itemIds, reader.relationIds);
  else await show();
  return succeeded;
}

const isTemporary: FindId = (id) => (Number(id) < -1 ? 0 : undefined);

/**
 * Links between items and places beside them name ids of the graph. Until the real ones are known they name
 * nothing; then those records are changed once more.
 */
async function send(transfer: ImportTransfer, { records, itemIds }: GraphRecords): Promise<void> {
  const waiting = noRecords();
  const prepare = <T extends ImportedItemRecord | ImportedRelationRecord>(list: T[], later: T[]) =>
    inPieces(list, (record) => {
      Object.assign(
        record,
        mapItemReferences(record, (id) => itemIds.get(id)),
      );
      if (Object.keys(mapItemReferences(record, isTemporary)).length) later.push(record);
    });
  await prepare(records.i, waiting.i);
  await prepare(records.r, waiting.r);
  const isWaiting = waiting.i.length + waiting.r.length > 0;
  await transfer.send(records, isWaiting);
  if (!isWaiting) return;

  const { items, relations } = transfer.ids;
  const realId: FindId = (id) => items.get(Number(id));
  const changes = noRecords();
  for (const record of waiting.i) {
    const i = items.get(record.i);
    if (i !== undefined) changes.i.push({ i, ...mapItemReferences(record, realId) });
  }
  for (const record of waiting.r) {
    const r = relations.get(record.r);
    if (r !== undefined) changes.r.push({ r, ...mapItemReferences(record, realId) });
  }
  await transfer.send(changes);
}
