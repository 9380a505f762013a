import type { OtherTabsStep, UndoFields, UndoView } from '../../protocol';
import type { Grix } from '../component';
import { defaultAnimationTime } from './constants';
import { parseProperties } from './properties';
import { requestAction, sendAction } from './sendAction';
import { stripHtmlTags } from './text';
import { translate } from './translate';
import { HostError } from './transports';
import { withWaitScreen } from './waitScreen';

/** What every changing request carries. */
export type UndoStep = Required<Pick<UndoFields, 'undotext' | 'undoproperties' | 'database'>>;

interface Conflict {
  /** Name of the element that someone else changed: plain text or HTML, with or without marker. */
  n?: string;
}

/** Dialogs, from the widgets, which stand above this room. */
export interface Messages {
  showMessage(message: { title: string; content: string; width?: number }): Promise<void>;
  askQuestion(question: {
    title: string;
    content: string;
    yes: string;
    no: string;
    place: 'top left';
  }): Promise<boolean>;
}

interface Outcome {
  conflict?: Conflict;
  /** Nothing was undone yet: it is what another tab did. */
  others?: OtherTabsStep;
}

const isLeft = (error: unknown): boolean => error instanceof HostError && error.kind === 'left';

/** Everything that an element's step left behind. */
type StepResult = unknown[];

/**
 * Runs one step per element, one after another, and joins what they changed into one undo step. `next` is called
 * once by each step.
 */
export function runTasksInUndoBracket<T>(
  elements: readonly T[] | null | undefined,
  stepId: number | null,
  description: string,
  runStep: (element: T, description: string, next: (...results: StepResult) => void) => void,
  done: (results: StepResult[]) => void,
  send: typeof sendAction,
  database: string,
): void {
  if (!elements?.length) {
    done([]);
    return;
  }
  const run = (position: number) => {
    const results: StepResult[] = [];
    const join = () => {
      if (position < 0) done(results);
      else
        send(
          { action: 'combineundoactionsupto', undostepid: position, description, database },
          () => done(results),
          () => {
            done(results);
            return true;
          },
        );
    };
    const step = () => {
      const index = results.length;
      if (index === elements.length) {
        join();
        return;
      }
      runStep(elements[index]!, description, (...result) => {
        if (results.length !== index) return;
        results.push(result);
        step();
      });
    };
    step();
  };
  if (stepId !== null) run(stepId);
  else
    send(
      { action: 'getnextundopos', database },
      (reply) => run(toPosition(reply)),
      () => done([]),
    );
}

function toPosition(reply: unknown): number {
  const position = Number.parseInt(String(reply), 10);
  return position >= 0 ? position : -1;
}

/** Undo steps: their fields, joining several changes into one, undoing and redoing. */
export class UndoSteps {
  readonly #grix: Grix;
  /** This page has stored something since `takeChanged` was asked. */
  #changed = false;
  /** Where the newest step began that joins several changes, and whether it is still the newest. */
  #joined: { position: number; newest: boolean } = { position: -1, newest: false };
  /** Changes that are becoming one step at the moment. */
  #unfinished: Promise<unknown> | undefined;
  /** Items still to be shown as columns of the table view. */
  #tableViewRoots: number[] | null = null;

  constructor(grix: Grix) {
    this.#grix = grix;
  }

  get #database(): string {
    return this.#grix.core.session.database;
  }

  /** Roots of the open table columns; outside the table view the current root. */
  getTableViewRootIDs(): number[] | number {
    const { views, core } = this.#grix;
    return views.shown.columns?.roots ?? core.session.root;
  }

  /** Takes the next root from the queue, which a list replaces; a number is the answer of an empty queue. */
  takeNextTableViewRoot(roots?: number[] | number): number {
    let root = -1;
    if (Array.isArray(roots)) this.#tableViewRoots = [...roots];
    else if (roots !== undefined) root = roots < 0 ? this.#grix.core.session.root : roots;
    return this.#tableViewRoots?.shift() ?? root;
  }

  /** The columns that follow the first one when a table is to show others than before. */
  takeTableViewRoots(): number[] | null {
    const roots = this.#tableViewRoots;
    this.#tableViewRoots = null;
    return roots;
  }

  /** The view to which undoing the next step returns. */
  getUndoProperties(): string {
    const roots = this.getTableViewRootIDs();
    const view: UndoView = {
      ri: this.#grix.core.session.root,
      tvri: Array.isArray(roots) && roots.length ? roots : null,
    };
    return JSON.stringify(view);
  }

  /** What every changing request carries: `{ action: 'deleteitem', id, ...undoFields(label) }`. */
  undoFields(undotext: string, undoproperties = this.getUndoProperties()): UndoStep {
    this.#changed = true;
    this.#joined.newest = false;
    return { undotext, undoproperties, database: this.#database };
  }

  /** Whether this page has stored something since it was asked; undone and redone steps don't count. */
  takeChanged(): boolean {
    const changed = this.#changed;
    this.#changed = false;
    return changed;
  }

  getNextUndoPos(callback: (position: number) => void): void {
    sendAction(
      { action: 'getnextundopos', database: this.#database },
      (reply) => callback(toPosition(reply)),
      () => callback(-1),
    );
  }

  combineUndoActions(position: number, description: string, callback: () => void): void {
    if (position < 0) {
      callback();
      return;
    }
    const request = { undostepid: position, description, database: this.#database };
    sendAction({ action: 'combineundoactionsupto', ...request }, callback, () => {
      callback();
      return true;
    });
  }

  /**
   * Does several changes as one undo step. When one fails, those before it are joined all the same, the diagram
   * is loaded again and the failure is passed on; the user was told. Steps that can't be joined are done, too.
   */
  async inOneUndoStep<T>(description: string, work: () => Promise<T>): Promise<T> {
    const done = this.#join(description, work);
    const unfinished = Promise.allSettled([this.#unfinished, done]);
    this.#unfinished = unfinished;
    try {
      return await done;
    } finally {
      void unfinished.then(() => {
        if (this.#unfinished === unfinished) this.#unfinished = undefined;
      });
    }
  }

  async #join<T>(description: string, work: () => Promise<T>): Promise<T> {
    const position = toPosition(await requestAction({ action: 'getnextundopos', database: this.#database }));
    const join = async () => {
      if (position < 0) return;
      const request = { undostepid: position, description, database: this.#database };
      try {
        await requestAction({ action: 'combineundoactionsupto', ...request }, () => true);
        this.#joined = { position, newest: true };
      } catch (error) {
        if (isLeft(error)) throw error;
      }
    };
    let result: T;
    try {
      result = await work();
    } catch (error) {
      if (!isLeft(error)) {
        await join();
        await this.#grix.diagram.load({ root: -1 });
      }
      throw error;
    }
    await join();
    return result;
  }

  /** Does something that belongs to the newest step, which this page has made: it is undone together with it. */
  async inNewestUndoStep(work: (description: string) => Promise<unknown>): Promise<void> {
    const database = this.#database;
    const [description = ''] = this.#grix.core.session.undoLabels;
    const { position, newest } = this.#joined;
    const next = toPosition(await requestAction({ action: 'getnextundopos', database }));
    const undostepid = newest ? position : next - 1;
    await work(description);
    if (undostepid < 0) return;
    await requestAction({ action: 'combineundoactionsupto', undostepid, description, database });
    this.#joined = { position: undostepid, newest: true };
  }

  /** Undoes or redoes steps and shows what was there then. */
  async undoRedo(undo: boolean, steps: number, callback?: () => void): Promise<void> {
    const { undoLabels, redoLabels, stay } = this.#grix.core.session;
    const { pane } = this.#grix.notes;
    let hasSteps = (undo ? undoLabels : redoLabels).length > 0;
    if (this.#unfinished) {
      // Who undoes a change that is still going on means all of it.
      await this.#unfinished;
      hasSteps = (undo || hasSteps) && this.#grix.core.session.stay === stay;
    }
    // A note that is on its way to the host is the newest step.
    if (hasSteps && (!pane.isSaving || (await pane.saveAll()))) {
      const { root } = this.#grix.core.session;
      const view = this.getUndoProperties();
      let outcome: Outcome = {};
      do {
        const seen = outcome.others?.o ?? 0;
        outcome = await withWaitScreen(() => this.#travel(undo, steps, view, seen));
      } while (outcome.others && (await this.#askForOthers(outcome.others, undo)));
      if (outcome.others) await this.#grix.diagram.load({ root, scroll: true });
      if (outcome.conflict) this.#explain(outcome.conflict, undo);
    }
    callback?.();
  }

  /** What another tab did is shown in place of undoing it. */
  async #travel(undo: boolean, steps: number, undoproperties: string, seen: number): Promise<Outcome> {
    const { core, diagram, views, notes } = this.#grix;
    const request = { undo: undo ? 1 : 0, steps, undoproperties, seen, database: this.#database };
    this.#changed = false;
    this.#joined.newest = false;
    let reply: unknown;
    try {
      reply = await requestAction({ action: 'undoredo', ...request });
    } catch {
      return {};
    }
    const others = reply as Partial<OtherTabsStep> | undefined;
    if (others?.o) {
      const root = parseProperties<UndoView>(others.v)?.ri ?? core.session.root;
      await diagram.load({ root, duration: defaultAnimationTime, scroll: true, force: true });
      return { others: others as OtherTabsStep };
    }
    const { uc: conflict, up } = (typeof reply === 'object' && reply ? reply : { up: reply }) as {
      uc?: Conflict;
      up?: unknown;
    };
    // Boards that can't be listed must not keep the view from being rebuilt.
    await views.whiteboards.refresh().catch(() => {});
    const then = parseProperties<UndoView>(typeof up === 'string' ? up : '');
    let root = then?.ri ?? core.session.root;
    this.#tableViewRoots = null;
    if (Array.isArray(then?.tvri)) {
      const first = this.takeNextTableViewRoot(then.tvri);
      if (first >= 0) root = first;
    }
    core.forgetBookmarks();
    for (const kind of ['items', 'relations'] as const) core.changes.categories.announce(kind);
    core.session.itemImageCache.clear();
    diagram.forgetSettings();
    diagram.skipInitialView();
    await diagram.load({ root, duration: defaultAnimationTime, scroll: true, force: true });
    // Whoever is writing goes on with that.
    if (notes.pane.followsSelection && !notes.pane.changes) await diagram.notes.loadTextNote(root);
    return conflict ? { conflict } : {};
  }

  /** The diagram shows it already: the question stands beside it. */
  #askForOthers({ n }: OtherTabsStep, undo: boolean): Promise<boolean> {
    const step = n || translate('nameless_step');
    return this.#grix.core.askQuestion({
      title: translate(undo ? 'undo' : 'redo'),
      content: translate(undo ? 'undo_of_other_tab' : 'redo_of_other_tab', { step }),
      yes: translate(undo ? 'undo' : 'redo'),
      no: translate('cancel'),
      place: 'top left',
    });
  }

  #explain(conflict: Conflict, undo: boolean): void {
    const name = stripHtmlTags(conflict.n ?? '').trim();
    const text = name ? translate('undo_conflict_item', { name }) : translate('undo_conflict');
    this.#grix.core.showMessage({
      title: translate(undo ? 'undo_conflict_title' : 'redo_conflict_title'),
      content: text,
      width: 460,
    });
  }
}
