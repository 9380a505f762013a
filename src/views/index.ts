// Style sheets come with the page, whatever loads later: their order counts.
import './kanban/axisDialogs.css';
import './kanban/axes/axisBar.css';
import './cardGrid/gridMoves.css';
import './scene/sceneView.css';
import './table/presentedCells.css';
import './table/tableView.css';

import { whenScrolled } from '../core';
import { type Board, display, type LaidOutReply, layoutIds, type ShownView } from '../diagram';
import type { SettingChanges } from '../knowledge';
import type { Workspace } from '../workspace';
import { BoardKeeper } from './boardKeeper';
import { boards } from './boards';
import {
  type ChangeOptions,
  changeSettings,
  type Reload,
  type SettingValues,
  setDiagramProperties,
  storeDiagramProperties,
} from './changeSettings';
import { HidingItems } from './hidingItems';
import type { Kanban } from './kanban/kanban';
import { Limits } from './limits';
import { Places } from './places/places';
import { SceneView } from './scene/sceneView';
import { SharedLabels } from './sharedLabels';
import { StoredSettings } from './storedSettings';
import { TableRoots } from './table/tableRoots';
import type { TableView } from './table/tableView';
import { TimelinePanel } from './timeline/timelinePanel';
import { viewSettings } from './viewSettings';
import { ViewSwitching } from './viewSwitching';
import { Whiteboards } from './whiteboard/whiteboards';

export { boards } from './boards';
export type { SettingValues } from './changeSettings';
export type { Place } from './places/places';
export type { ScreenArea } from './places/screenArea';
export type { ItemScreenRecord, ReportedItems, ViewReport } from './places/viewReport';
export { offersImmersiveView } from './scene/immersiveSupport';
export { SceneView } from './scene/sceneView';
export {
  allViewSettings,
  largestLimit,
  limitNames,
  type SettingValue,
  type ViewSetting,
  type ViewSettingName,
  viewSettings,
} from './viewSettings';

/** The ways in which a knowledge base is shown, and the settings that it remembers of them. */
export class Views {
  /** Hides items with a click, while its mode is on. */
  readonly hiding: HidingItems;
  /** The items with which the columns of the table begin. */
  readonly tableRoots: TableRoots;
  /** The panel under the diagram with what has a date. */
  readonly timeline: TimelinePanel;
  /** Items on which others lie as cards, where the user puts them. */
  readonly whiteboards: Whiteboards;
  /** How much is loaded and shown. */
  readonly limits: Limits;
  /** Keeps cards on their boards, whoever changes the knowledge base. */
  readonly keeper: BoardKeeper;
  /** Brings what is stored with the knowledge base to the view. */
  readonly storedSettings: StoredSettings;
  /** What labels carry, where all who share a knowledge base are to see the same. */
  readonly sharedLabels: SharedLabels;
  /** Where things are seen, and what brings them into sight. */
  readonly places: Places;
  /** Goes from one view or layout to another. */
  readonly switching: ViewSwitching;
  readonly #grix: Workspace;
  /** Those that were loaded, by their layout. */
  readonly #boards = new Map<number, Board>();
  #table: TableView | undefined;

  constructor(grix: Workspace) {
    this.#grix = grix;
    this.hiding = new HidingItems(grix);
    this.tableRoots = new TableRoots(grix);
    this.timeline = new TimelinePanel(grix);
    this.whiteboards = new Whiteboards(grix);
    this.#boards.set(layoutIds.whiteboard, this.whiteboards.board);
    this.limits = new Limits(grix);
    this.keeper = new BoardKeeper(grix);
    this.storedSettings = new StoredSettings(grix);
    this.sharedLabels = new SharedLabels(grix);
    this.places = new Places(grix);
    this.switching = new ViewSwitching(grix);
  }

  /** The board that is shown; none in other layouts and other views. */
  get board(): Board | undefined {
    const { displayMode, layout } = this.#grix.diagram.view;
    return displayMode > display.diagram ? undefined : this.#boards.get(layout);
  }
  /** What shows the present layout, or another one, as a board. */
  async loadBoard(layout = this.#grix.diagram.view.layout): Promise<Board | undefined> {
    const Kind = await boards.find((kind) => kind.layout === layout)?.load();
    if (Kind && !this.#boards.has(layout)) this.#boards.set(layout, new Kind(this.#grix));
    return this.#boards.get(layout);
  }
  /** There once it was loaded, as for the first board. */
  get kanban(): Kanban | undefined {
    return this.#boards.get(layoutIds.kanban) as Kanban | undefined;
  }
  async loadKanban(): Promise<Kanban> {
    return (await this.loadBoard(layoutIds.kanban)) as Kanban;
  }

  async loadTable(): Promise<void> {
    const { TableView } = await import('./table/tableView');
    if (this.#table) return;
    this.#table = new TableView(this.#grix);
    this.add(this.#table);
  }
  /** Whoever changes to a display mode waits for what shows it. */
  async prepare(mode: unknown): Promise<void> {
    if (!this.#table && viewSettings.displayMode.read(mode) === display.table) await this.loadTable();
  }

  /** Takes over the stored settings that came with what was loaded; a whiteboard is shown as one. */
  adaptTo(reply: LaidOutReply): void {
    this.storedSettings.take(reply.p);
    this.whiteboards.adaptTo(reply);
    this.sharedLabels.apply();
  }

  /** Takes a view among those that can be shown; the first one is the usual one. */
  add(view: ShownView): void {
    this.switching.add(view);
  }
  /** The view that has the screen. */
  get shown(): ShownView {
    return this.switching.shown;
  }
  /** The 3D view while it has the screen. */
  get scene(): SceneView | undefined {
    return this.shown instanceof SceneView ? this.shown : undefined;
  }
  /** The table while it has the screen. */
  get table(): TableView | undefined {
    return this.shown === this.#table ? this.#table : undefined;
  }

  /**
   * Shows the knowledge base with other values of view settings, and keeps them there where it may be edited. Rejects,
   * with the old values back, when they could not be stored.
   */
  changeSettings(values: SettingValues, options?: ChangeOptions): Promise<void> {
    return changeSettings(this.#grix, values, options);
  }
  /** Stores other settings with the knowledge base, as an undo step, and loads the diagram; null removes one. */
  setDiagramProperties(changes: SettingChanges, undoText: string, reload?: Reload): Promise<void> {
    return setDiagramProperties(this.#grix, changes, undoText, reload);
  }
  /** The same without a load; `viewBefore` is the view to which undoing returns. */
  storeDiagramProperties(changes: SettingChanges, undoText: string, viewBefore?: string): Promise<void> {
    return storeDiagramProperties(this.#grix, changes, undoText, viewBefore);
  }

  /** Records one turn of what is shown as a video, once the user has said how large; false when he did not. */
  async showRecordVideoDialog(onStart: () => void): Promise<boolean> {
    if (this.scene) {
      const { showRecordVideoDialog3D } = await import('./recording/recordScene');
      return showRecordVideoDialog3D(this.#grix, onStart);
    }
    const { showRecordVideoDialog } = await import('./recording/recordDiagram');
    return showRecordVideoDialog(this.#grix, onStart);
  }
  /** Saves what is shown as a 3D model: as a download when it gets a file name, else by the host. */
  async exportDiagramAs3DModel(fileName?: string): Promise<void> {
    const { exportDiagramAs3DModel } = await import('./scene/modelExport/exportModel');
    await exportDiagramAs3DModel(this.#grix, fileName);
  }

  /**
   * Resolves when all that was asked for is on the screen, and nothing moves any more but a view that turns by itself.
   * Comes to an end in a page that nobody sees, too.
   */
  async whenStill(): Promise<void> {
    const { diagram, editing } = this.#grix;
    await editing.zoom.settle();
    await diagram.follower.catchUp();
    await diagram.whenDrawn();
    await this.shown.whenStill?.();
    await whenScrolled(diagram.page);
  }
}
