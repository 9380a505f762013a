import type { OtherTabsStep } from '../../protocol';
import { forgetAnswers } from './answers';
import { refreshDerived } from './derived';
import { type TrackedTable, trackedColumns } from './schema';
import type { Store } from './store';

/** A file is opened with at most this many steps to undo. */
const keptSteps = 200;

interface StepLabel {
  label: string;
  /** The view to return to when the step is undone. */
  before: string;
}

interface Step {
  pos: number;
  last: number;
  label: string;
  before: string;
  after: string;
}

/** Carries out one action as one undo step; when no row changed there is none, unless `always`. */
export function changeStep<Result>(
  store: Store,
  step: StepLabel,
  work: () => Result,
  options: { always?: boolean } = {},
): Result {
  return store.write(() => {
    const result = work();
    const position = store.meta('nextpos');
    const changed = store.column<string>('SELECT DISTINCT tbl FROM image WHERE pos=?', position);
    if (!changed.length && !options.always) return result;
    refreshDerived(store, position, position, changed);
    dropUndoneSteps(store);
    store.run(
      "INSERT INTO step(pos, last, label, before, after, undone) VALUES(?, ?, ?, ?, '', 0)",
      position,
      position,
      step.label,
      step.before,
    );
    store.run(
      "UPDATE meta SET v=CASE k WHEN 'counter' THEN v+1 ELSE ? END WHERE k IN ('nextpos','rec','counter')",
      position + 1,
    );
    store.authors.note(position);
    return result;
  });
}

function countChange(store: Store): void {
  store.run("UPDATE meta SET v=v+1 WHERE k='counter'");
}

function dropUndoneSteps(store: Store): void {
  if (!store.value('SELECT undone FROM step ORDER BY pos DESC LIMIT 1')) return;
  const first = store.value('SELECT min(pos) FROM step WHERE undone=1')!;
  store.run('DELETE FROM image WHERE pos BETWEEN ? AND (SELECT max(last) FROM step)', first);
  store.run('DELETE FROM step WHERE undone=1');
}

/** The position that `joinSteps` needs to join everything that comes from now on. */
export function nextUndoPosition(store: Store): number {
  return (store.value('SELECT last FROM step WHERE undone=0 ORDER BY pos DESC LIMIT 1') ?? -1) + 1;
}

/**
 * Makes one step of all steps from a position on. With `named` only those are joined that are called so already and that
 * the present page has made: what was done in between stays a step of its own.
 */
export function joinSteps(store: Store, position: number, label: string, named = false): void {
  if (position < 0) return;
  store.write(() => {
    let first: Step | undefined;
    // The position may lie in the middle of a step that was joined before.
    const steps = 'SELECT * FROM step WHERE undone=0 AND last>=? ORDER BY pos';
    for (const step of store.all<Step>(steps, position)) {
      if (named && (step.label !== label || store.authors.lastByOthers(step.pos, step.last))) {
        first = undefined;
      } else if (first) {
        store.run('UPDATE step SET last=? WHERE pos=?', step.last, first.pos);
        store.run('DELETE FROM step WHERE pos=?', step.pos);
      } else {
        first = step;
        store.run('UPDATE step SET label=? WHERE pos=?', label, step.pos);
      }
    }
  });
}

export function stepLabels(store: Store): { undo: string[]; redo: string[] } {
  return {
    undo: store.column<string>('SELECT label FROM step WHERE undone=0 ORDER BY pos DESC'),
    redo: store.column<string>('SELECT label FROM step WHERE undone=1 ORDER BY pos'),
  };
}

/** The next steps to undo or to redo, in that order. Those before `from` are never undone. */
function nextSteps(store: Store, undo: boolean, count: number, from = 0): Step[] {
  const which = undo ? 'undone=0 AND pos>=? ORDER BY pos DESC' : 'undone=1 AND pos>=? ORDER BY pos';
  return store.all<Step>(
    `SELECT pos, last, label, before, after FROM step WHERE ${which} LIMIT ?`,
    undo ? from : 0,
    Math.max(0, count),
  );
}

/** The first of the next steps that another page did or undid since, unless this page has seen it. */
export function stepOfOthers(
  store: Store,
  undo: boolean,
  count: number,
  seen: number,
  from?: number,
): OtherTabsStep | undefined {
  const steps = nextSteps(store, undo, count, from).map((step) => ({
    ...step,
    time: store.authors.lastByOthers(step.pos, step.last),
  }));
  const step = steps.find(({ time }) => time > seen);
  return step && { o: Math.max(...steps.map(({ time }) => time)), n: step.label, v: step.before };
}

/** Takes the newest steps back and answers the view that was there before them. */
export function undoSteps(store: Store, count: number, view: string, from?: number): string {
  return store.write(() => {
    const steps = nextSteps(store, true, count, from);
    if (!steps.length) return '';
    const oldest = steps.at(-1)!;
    swapImages(store, oldest.pos, steps[0]!.last, 'DESC');
    let after = view;
    for (const step of steps) {
      store.run('UPDATE step SET undone=1, after=? WHERE pos=?', after, step.pos);
      after = step.before;
    }
    countChange(store);
    for (const { pos, last } of steps) store.authors.note(pos, last);
    store.runs.noteUndo(steps[0]!.last);
    forgetAnswers(store, oldest.pos, steps[0]!.last);
    return oldest.before;
  });
}

/** Repeats the steps undone last and answers the view that followed them. */
export function redoSteps(store: Store, count: number): string {
  return store.write(() => {
    const steps = nextSteps(store, false, count);
    if (!steps.length) return '';
    const newest = steps.at(-1)!;
    swapImages(store, steps[0]!.pos, newest.last, 'ASC');
    store.run('UPDATE step SET undone=0 WHERE pos BETWEEN ? AND ?', steps[0]!.pos, newest.pos);
    countChange(store);
    for (const { pos, last } of steps) store.authors.note(pos, last);
    return newest.after;
  });
}

/** Exchanges the rows as they stand with their kept images, one by one in the order of the changes. */
function swapImages(store: Store, first: number, last: number, order: 'ASC' | 'DESC'): void {
  const recording = store.meta('rec');
  store.setMeta('rec', null);
  const images = store.all<{ id: number; tbl: TrackedTable; row: number }>(
    `SELECT id, tbl, row FROM image WHERE pos BETWEEN ? AND ? ORDER BY id ${order}`,
    first,
    last,
  );
  for (const { id, tbl, row } of images) {
    const columns = trackedColumns[tbl];
    const now = store.value<string>(`SELECT json_array(${columns.join(',')}) FROM ${tbl} WHERE id=?`, row);
    const kept = store.value<string | null>('SELECT old FROM image WHERE id=?', id);
    if (!kept) {
      store.run(`DELETE FROM ${tbl} WHERE id=?`, row);
    } else {
      const values = JSON.parse(kept);
      if (now === undefined) {
        store.run(
          `INSERT INTO ${tbl}(${columns.join(',')}, id) VALUES(${columns.map(() => '?').join(',')}, ?)`,
          ...values,
          row,
        );
      } else {
        store.run(
          `UPDATE ${tbl} SET ${columns.map((column) => `${column}=?`).join(',')} WHERE id=?`,
          ...values,
          row,
        );
      }
    }
    store.run('UPDATE image SET old=? WHERE id=?', now ?? null, id);
  }
  refreshDerived(store, first, last);
  store.setMeta('rec', recording);
}

/** Forgets the oldest steps beyond the number that a file keeps. */
export function trimHistory(store: Store): void {
  const oldest = store.value(
    'SELECT pos FROM step WHERE undone=0 ORDER BY pos DESC LIMIT 1 OFFSET ?',
    keptSteps - 1,
  );
  if (oldest === undefined || store.value('SELECT min(pos) FROM step') === oldest) return;
  store.write(() => {
    store.run('DELETE FROM image WHERE pos<?', oldest);
    store.run('DELETE FROM step WHERE pos<?', oldest);
    dropUnusedFiles(store);
  });
}

const dataColumn = trackedColumns.record.indexOf('data');

/** Deletes the content of files that no record has, and that no step to undo or redo could bring back. */
function dropUnusedFiles(store: Store): void {
  store.run(
    `DELETE FROM bytes WHERE id NOT IN (SELECT data FROM record WHERE data IS NOT NULL)
       AND id NOT IN (SELECT old->>${dataColumn} FROM image WHERE tbl='record' AND old->>${dataColumn} IS NOT NULL)`,
  );
}

/** Forgets everything that could be undone or redone, and the files that only the history held. */
export function clearHistory(store: Store): void {
  store.write(() => {
    store.run('DELETE FROM step');
    store.run('DELETE FROM image');
    forgetAnswers(store);
    dropUnusedFiles(store);
  });
}
