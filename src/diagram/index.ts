import type { Grix } from '../component';
import { Drawing } from './drawing/drawing';
import { resetForDatabase } from './loading/databaseReset';
import { LayoutDriver } from './loading/layoutDriver';
import { LoadingCycle } from './loading/loadingCycle';
import type { Load } from './loading/mapRequest';
import { navigateToItem } from './loading/navigation';
import { NoteLoading } from './loading/noteLoading';
import { type RefreshOptions, ViewRefresh } from './loading/refresh';
import { replaceDiagram } from './loading/replaceDiagram';
import { RotationAnimation } from './loading/rotation';
import { type ScreenshotOptions, takeScreenshot } from './loading/screenshot';
import { Transition } from './loading/transition';
import { Diagram } from './model/diagram';
import type { LaidOutReply } from './records';
import { DiagramView } from './view';

export { scrollTargets } from './loading/refresh';
export type { DiagramItem } from './model/diagramItem';
export type { DiagramRelation } from './model/diagramRelation';
export type { HitResult } from './model/hitResult';
export { display, type LabelSwitches, layoutIds } from './view';

/** The diagram: its view state, loading, layouts, drawing and gestures. */
export class DiagramRoom {
  readonly view: DiagramView;
  readonly drawing: Drawing;
  readonly #grix: Grix;
  readonly #cycle: LoadingCycle;
  readonly #notes: NoteLoading;
  readonly #refresh: ViewRefresh;
  readonly #rotation: RotationAnimation;
  readonly #transition: Transition;

  constructor(grix: Grix) {
    this.#grix = grix;
    this.view = new DiagramView(grix);
    this.drawing = new Drawing(grix, grix.container);
    this.#cycle = new LoadingCycle(grix);
    this.#notes = new NoteLoading(grix);
    this.#transition = new Transition(grix);
    this.#refresh = new ViewRefresh(grix, new LayoutDriver(grix), this.#transition);
    this.#rotation = new RotationAnimation(grix);
  }

  /** The scrolling page, and the surface in it that is as large as the diagram. */
  get page(): HTMLElement {
    return this.drawing.elements.page;
  }
  get surface(): HTMLElement {
    return this.drawing.elements.surface;
  }

  createDiagram(): Diagram {
    return new Diagram(this.#grix);
  }

  /**
   * Loads the diagram around a root; below 0 around the current one. Resolves when it is on the screen, or the
   * newer load that took its place. Asks about an unsaved note first.
   */
  async load(load: Partial<Load> = {}): Promise<void> {
    const { root = -1 } = load;
    const complete: Load = {
      select: -1,
      search: '',
      duration: 0,
      scroll: false,
      force: false,
      ...load,
      root: root < 0 ? this.#grix.core.session.root : root,
    };
    const replacesNote = complete.search !== '' || complete.root !== this.#grix.core.session.root;
    if (await this.#notes.confirmSaveTextNote(replacesNote)) await this.#cycle.requestMap(complete);
  }

  resetForDatabase(contentId: string, force: boolean): number {
    return resetForDatabase(this.#grix, contentId, force);
  }

  /** All settings are taken from the knowledge base again with the next load. */
  forgetSettings(): void {
    this.view.forgetSettings();
    this.#cycle.forgetSettings();
  }

  skipInitialView(): void {
    this.#cycle.skipInitialView();
  }

  navigateToItem(id: number, loadAsRoot?: boolean): Promise<void> {
    return navigateToItem(this.#grix, id, loadAsRoot);
  }

  /**
   * Puts the present reply on the screen again. The target is an item to bring into view or one of
   * `scrollTargets`. Resolves when the last frame is drawn or a newer refresh took over.
   */
  refreshDiagramView(
    duration: number,
    target: number,
    scroll: boolean,
    relayout: boolean,
    options?: RefreshOptions,
  ): Promise<void> {
    return this.#refresh.refresh(duration, target, scroll, relayout, options);
  }

  /** The next refresh moves everything from where it is now. Call it before the view's values change. */
  startFromPresent(): void {
    const { reply } = this.view;
    if (reply) replaceDiagram(this.#grix, reply, reply);
  }

  /** Ends a transition with its final frame, and the rotation. */
  stopAnimation(): void {
    this.#transition.stop();
    this.#rotation.stop();
  }
  startRotationAnimation(): Promise<void> {
    return this.#rotation.start();
  }
  stopRotationAnimation(): void {
    this.#rotation.stop();
  }

  /** A picture of the diagram or a part of it. */
  getScreenshot(options?: ScreenshotOptions): Promise<HTMLCanvasElement> {
    return takeScreenshot(this.#grix, options);
  }

  /** The HTML of an item's note, "" when it has none; rejects when it could not be read. */
  fetchTextNote(id: number): Promise<string> {
    return this.#notes.fetchTextNote(id);
  }
  loadTextNote(id: number, force?: boolean): Promise<void> {
    return this.#notes.loadTextNote(id, force);
  }
  /** Saves a changed note or asks whether to; false when it could not be saved. */
  confirmSaveTextNote(condition?: boolean): Promise<boolean> {
    return this.#notes.confirmSaveTextNote(condition);
  }

  measureItemExtents(reply: LaidOutReply, largestChildCount: number): void {
    this.drawing.measureItemExtents(reply, largestChildCount);
  }
  drawFrame(progress = 1000): void {
    this.drawing.drawFrame(progress);
  }
}
