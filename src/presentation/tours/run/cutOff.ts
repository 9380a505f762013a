import type { Grix } from '../../../component';
import {
  getStoredString,
  parseProperties,
  putBackEntries,
  type StoredEntries,
  setSetting,
  tryToStore,
} from '../../../core';

/** What is needed to take a tour back whose page was closed in the middle of it. */
interface Trace {
  /** So many steps could be undone before. */
  steps: number;
  /** All steps of the tour are called so. */
  name: string;
  entries: StoredEntries;
}

const traceKey = (databaseid: string): string => `db_${databaseid}_tour`;
const lockOf = (databaseid: string): string => `tavrel tour ${databaseid}`;

/** Leaves a trace that stays until the tour is taken back. */
export function leaveTrace(databaseid: string, trace: Trace, over: Promise<void>): void {
  if (!databaseid || !tryToStore(traceKey(databaseid), JSON.stringify(trace))) return;
  // Other pages see by it that somebody still plays.
  void navigator.locks?.request(lockOf(databaseid), () => over);
}

export const forgetTrace = (databaseid: string): void => putBackEntries({ [traceKey(databaseid)]: null });

/**
 * Takes a tour back that was cut off, unless another page still plays it. When anything else was changed since, all stays
 * as it is: the user can still undo it.
 */
export async function takeBackCutOff(grix: Grix): Promise<void> {
  const { databaseid } = grix.core.browseHistory;
  const take = async (lock?: unknown) => {
    const trace = parseProperties<Trace>(getStoredString(traceKey(databaseid), ''));
    if (lock === null || !trace) return;
    forgetTrace(databaseid);
    await takeBack(grix, trace);
  };
  if (navigator.locks) await navigator.locks.request(lockOf(databaseid), { ifAvailable: true }, take);
  else await take();
}

async function takeBack(grix: Grix, { steps, name, entries }: Trace): Promise<void> {
  const { core, diagram, session, editing } = grix;
  const { undoLabels, loadedDatabase, stay } = session;
  const own = undoLabels.slice(0, Math.max(0, undoLabels.length - steps));
  if (own.some((label) => label !== name)) return;
  if (own.length) await editing.undo.undoRedo(true, own.length);
  if (session.stay !== stay) return;
  setSetting('browsealwaysload', entries.browsealwaysload === '1');
  putBackEntries(entries);
  core.openRecords(loadedDatabase);
  await diagram.load({ root: core.browseHistory.getCurrentHistoryRoot(), scroll: true, force: true });
}
