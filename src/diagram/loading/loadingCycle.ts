import type { MapResponse } from '../../../protocol';
import type { Grix } from '../../component';
import {
  hasFormula,
  htmlToText,
  loadTypesetter,
  parseRecordProperties,
  requestAction,
  withWaitScreen,
} from '../../core';
import type { LaidOutReply } from '../records';
import { display } from '../view';
import { applyDiagramSettings } from './diagramSettings';
import { type Load, loadRequest, settingsRequest } from './mapRequest';
import { noteOf } from './noteLoading';
import { replaceDiagram } from './replaceDiagram';

/**
 * The road by which a knowledge base reaches the screen. One load runs at a time; of those asked for meanwhile
 * only the newest follows. A load that fails leaves everything as it was, and the user is told.
 */
export class LoadingCycle {
  readonly #grix: Grix;
  #waiting: Load | undefined;
  #running: Promise<void> | undefined;
  #settingsKnown = false;
  #skipInitialView = false;

  constructor(grix: Grix) {
    this.#grix = grix;
  }

  /** Another knowledge base was opened: its settings are read before its first diagram. */
  forgetSettings(): void {
    this.#settingsKnown = false;
    this.#waiting = undefined;
  }

  /** The next first load doesn't jump to the saved initial view. */
  skipInitialView(): void {
    this.#skipInitialView = true;
  }

  /** Resolves when this load, or the newer one that took its place, is on the screen. */
  requestMap(load: Load): Promise<void> {
    this.#waiting = load;
    this.#running ??= this.#run().finally(() => {
      this.#running = undefined;
    });
    return this.#running;
  }

  async #run(): Promise<void> {
    while (this.#waiting) {
      const { diagram, shell } = this.#grix;
      shell.resetSearch();
      diagram.onRelationDragEnd();
      diagram.stopAnimation();
      await withWaitScreen(() => this.#perform());
    }
  }

  async #perform(): Promise<void> {
    const { session } = this.#grix.core;
    if (!this.#settingsKnown) await this.#readSettings();
    const load = this.#waiting;
    if (!load) return;
    this.#waiting = undefined;
    const { view } = this.#grix.diagram;
    const visit = session.leavings;
    const withNote = this.#wantsNote(load);
    let reply: MapResponse;
    try {
      reply = await requestAction(loadRequest(this.#grix, load, withNote));
    } catch {
      return;
    }
    // Labels are measured with their formulas in place.
    if (reply.i?.some(({ n, dt }) => hasFormula(`${n} ${dt}`))) await loadTypesetter();
    if (visit !== session.leavings || reply.n !== 0) return;
    view.repliesReceived++;
    await this.#show(load, parseReply(reply), withNote);
  }

  async #readSettings(): Promise<void> {
    const { core, diagram, shell } = this.#grix;
    const visit = core.session.leavings;
    this.#settingsKnown = true;
    try {
      const reply = await requestAction(settingsRequest(this.#grix));
      if (visit !== core.session.leavings || reply.n !== 0) return;
      applyDiagramSettings(diagram.view, core.session, reply.p);
      core.readBookmarks(reply.bm);
    } catch {
      return;
    }
    const skip = this.#skipInitialView;
    this.#skipInitialView = false;
    const initialRoot = skip ? -1 : (shell.applyInitialView?.() ?? -1);
    if (initialRoot >= 0 && this.#waiting)
      this.#waiting = { ...this.#waiting, root: initialRoot, select: -1 };
  }

  #wantsNote(load: Load): boolean {
    const { notes, core, diagram } = this.#grix;
    if (!notes.pane?.followsSelection || diagram.view.displayMode === display.table) return false;
    const changes = load.search !== '' || load.root !== core.session.root || !diagram.view.diagram;
    return changes && (load.root < 0 || load.root !== notes.pane.itemId);
  }

  async #show(load: Load, reply: LaidOutReply, withNote: boolean): Promise<void> {
    const { core, diagram, shell, editing, notes } = this.#grix;
    const { view } = diagram;
    core.session.setChangeCounter(reply.d);
    core.session.setUndoLabels(reply.ui, reply.ri);
    view.hiddenRelations = reply.hl ?? view.hiddenRelations;
    applyDiagramSettings(view, core.session, reply.p);
    core.readBookmarks(reply.bm);
    replaceDiagram(this.#grix, view.reply, reply);

    const root = reply.i[0];
    if (root) {
      core.session.setRoot(root.i);
      core.addToBrowseHistory(root.i, htmlToText(root.n));
    }
    const select = load.select < 0 && root ? root.i : load.select;
    await diagram.refreshDiagramView(load.duration, select, load.scroll, load.force);
    if (withNote) notes.pane?.show(noteOf(reply));
    if (!root && view.editMode) editing.showEmptyState();
    else editing.hideEmptyState(root !== undefined);
    shell.updateSideGalleries();
  }
}

function parseReply(response: MapResponse): LaidOutReply {
  const reply = response as unknown as LaidOutReply;
  parseRecordProperties(reply);
  return reply;
}
