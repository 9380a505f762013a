import type { Grix } from '../component';
import { type InputEvent, isTouchEvent, type Point } from '../core';
import { Drawing } from './drawing/drawing';
import { setEditMode } from './interaction/editMode';
import { toggleItemHidden } from './interaction/hiddenItems';
import { hitTest } from './interaction/hitTest';
import { Interaction } from './interaction/interaction';
import type { ItemTexts } from './interaction/keyboardNavigation';
import { createRelation, type NewRelation } from './interaction/newRelation';
import { showNewRelationBar } from './interaction/newRelationBar';
import { updateOutOfSight } from './interaction/outOfSight';
import { placeIn } from './interaction/pointerPlace';
import { isPointerOverPopup } from './interaction/popupArea';
import { createSelectRelatedItemControl } from './interaction/relatedItemField';
import type { SelectOptions } from './interaction/selection';
import { layOutIn3D } from './layouts';
import { resetForDatabase } from './loading/databaseReset';
import { LayoutDriver } from './loading/layoutDriver';
import { LoadingCycle } from './loading/loadingCycle';
import type { Load } from './loading/mapRequest';
import { navigateToItem } from './loading/navigation';
import { NoteLoading } from './loading/noteLoading';
import { watchOtherWindows } from './loading/otherWindows';
import { type RefreshOptions, ViewRefresh } from './loading/refresh';
import { replaceDiagram } from './loading/replaceDiagram';
import { RotationAnimation } from './loading/rotation';
import { type ScreenshotOptions, takeScreenshot } from './loading/screenshot';
import { Transition } from './loading/transition';
import type { HitResult } from './model/hitResult';
import type { LaidOutReply } from './records';
import { DiagramView } from './view';

export { tableRelationNames } from './interaction/newRelation';
export { loadAfterDeletion } from './interaction/outOfSight';
export { scrollTargets } from './loading/refresh';
export type { DiagramItem } from './model/diagramItem';
export type { DiagramRelation } from './model/diagramRelation';
export type { HitResult } from './model/hitResult';
export { clampZoom } from './model/zoomLimits';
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
  readonly #interaction: Interaction;

  constructor(grix: Grix) {
    this.#grix = grix;
    this.view = new DiagramView(grix);
    this.drawing = new Drawing(grix, grix.container);
    this.#notes = new NoteLoading(grix);
    this.#cycle = new LoadingCycle(grix, this.#notes);
    this.#transition = new Transition(grix);
    this.#refresh = new ViewRefresh(grix, new LayoutDriver(grix), this.#transition);
    this.#rotation = new RotationAnimation(grix);
    this.#interaction = new Interaction(grix);
  }

  /** The scrolling page, and the surface in it that is as large as the diagram. */
  get page(): HTMLElement {
    return this.drawing.elements.page;
  }
  get surface(): HTMLElement {
    return this.drawing.elements.surface;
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
    const replacesNote = this.#notes.isBroughtBy(complete);
    if (!(await this.#notes.confirmSaveTextNote(replacesNote))) return;
    await this.#cycle.requestMap(complete);
    updateOutOfSight(this.#grix);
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

  /**
   * Gives the items of a reply their places and sizes for the 3D view, and the relations of concept maps one bend.
   * Rejects with an `AbortError` when a newer layout took over.
   */
  computeLayout3D(reply: LaidOutReply): Promise<void> {
    return layOutIn3D(reply, this.view);
  }

  /** Centres the root item at once, as far as the page scrolls. */
  scrollToRootItem(): void {
    this.#refresh.scrollToRootItem();
  }

  /** The next refresh moves everything from where it is now. Call it before the view's values change. */
  startFromPresent(): void {
    const { reply } = this.view;
    if (reply) replaceDiagram(this.#grix, reply);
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
  finishRotationAnimation(): void {
    this.#rotation.finish();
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

  /** Called once, when the frames and bars on the diagram page are there. */
  bindPointerEvents(): void {
    this.#interaction.bindPointerEvents();
    watchOtherWindows(this.#grix);
  }
  /** What lies under the pointer; undefined for the background. */
  hitTest(event: Event, skipRelations = false): HitResult | undefined {
    const { diagram } = this.view;
    const touch = isTouchEvent(event);
    const labelOf = (id: number) => this.drawing.labels.get(id);
    const place = placeIn(this.drawing.elements.textLayer, event);
    return diagram && hitTest(diagram, labelOf, place, { touch, skipRelations });
  }
  /** Shows what belongs to the item or relation under the pointer. */
  onMouseMove(event: MouseEvent, clicked = false): void {
    this.#interaction.hover.onMouseMove(event, clicked);
  }
  /** Nothing is under the pointer any more. */
  clearHover(): void {
    this.#interaction.hover.onHover(undefined);
  }
  isPointerOverPopup(event: Event): boolean {
    return isPointerOverPopup(this.#grix, event);
  }
  /** Whether the event lies in the item's picture and opened its attachments. */
  openItemImageAttachments(id: number, event: Event): boolean {
    return this.#interaction.itemHover.openItemImageAttachments(id, event);
  }

  /** Also for a moment after the drop, while its click is on the way. */
  isDraggingItem(): boolean {
    return this.#interaction.gestures.isMoving('item');
  }
  isDraggingRelation(): boolean {
    return this.#interaction.gestures.isMoving('relation');
  }
  /** End a drag where the pointer is, or, without an event, take it back. */
  onItemDragEnd(event?: InputEvent): void {
    this.#interaction.itemDrag.end(event);
  }
  onRelationDragEnd(event?: InputEvent): void {
    this.#interaction.relationDrag.end(event);
  }
  /** A new relation can be drawn from the element; its data, or those around it, name the item. */
  bindRelationDrag(element: HTMLElement): void {
    this.#interaction.relationDrag.bind(element);
  }
  setEditMode(on: boolean): void {
    setEditMode(this.#grix, on);
  }

  /** Every click adds to the selection. */
  get multiSelect(): boolean {
    return this.#interaction.selection.multiSelect;
  }
  set multiSelect(on: boolean) {
    this.#interaction.selection.multiSelect = on;
  }
  /** Selects an item or a relation, -1 for none. Tells whether that changed anything. */
  select(itemId: number, relationId = -1, options?: SelectOptions): boolean {
    return this.#interaction.selection.select(itemId, relationId, options);
  }
  /** Selects an item as a click on it does; `additive` never takes it out of a multiple selection. */
  clickItem(itemId: number, range: boolean, toggle: boolean, additive = false): void {
    this.#interaction.selection.clickItem(itemId, range, toggle, additive);
  }
  /** The item's bar, for the next change from where it stood. */
  reopenItemToolbar(itemId: number, before: Point): void {
    this.#interaction.itemHover.reopenToolbar(itemId, before);
  }
  /** What a command works on: the selected items, or the start of the selected relation, and one more. */
  getSelectedItemIDs(extra?: number): number[] {
    return this.#interaction.selection.getSelectedItemIDs(extra);
  }
  /** The item selected last, else the root. */
  getCurrentItemID(): number {
    return this.#interaction.selection.getCurrentItemID();
  }

  /** Commands of toolbars and keys. Those that give a flag say whether there was something to do. */
  moveSelectionByKey(keyCode: number, extend: boolean, alongTree: boolean): boolean {
    return this.#interaction.keyboard.moveSelection(keyCode, extend, alongTree);
  }
  selectRootItem(): boolean {
    return this.#interaction.keyboard.selectRoot();
  }
  selectAllItems(): boolean {
    return this.#interaction.commands.selectAll();
  }
  deleteSelection(): boolean {
    return this.#interaction.keyboard.deleteSelection();
  }
  newItemByKeyboard(asChild: boolean): boolean {
    return this.#interaction.keyboard.newItem(asChild);
  }
  newSibling(texts?: ItemTexts): void {
    this.#interaction.keyboard.newSibling(texts);
  }
  deleteItems(ids: number[], undoText: string): Promise<void> {
    return this.#interaction.commands.deleteItems(ids, undoText);
  }
  pasteItems(asChildren: boolean): Promise<void> {
    return this.#interaction.commands.pasteItems(asChildren);
  }
  sortRelations(descending: boolean): Promise<void> {
    return this.#interaction.commands.sortRelations(descending);
  }
  /** Whether the item's children, or without any its siblings, were last sorted from A to Z. */
  isSortedAscending(id: number): boolean {
    return this.#interaction.commands.isSortedAscending(id);
  }
  /** Hides an item by its tag, or shows it again. */
  toggleItemHidden(id: number, redraw?: boolean): Promise<void> {
    return toggleItemHidden(this.#grix, id, redraw);
  }

  /** Joins two items, or an item and a new one. */
  createRelation(relation: NewRelation): Promise<void> {
    return createRelation(this.#grix, relation);
  }
  showNewRelationBar(itemId: number, sequence: number): void {
    showNewRelationBar(this.#grix, itemId, sequence);
  }
  createSelectRelatedItemControl(container: HTMLElement): void {
    createSelectRelatedItemControl(this.#grix, container);
  }
  /** The next layout begins anew and does not keep items where they stood. */
  forgetPlaces(): void {
    for (const record of this.view.reply?.i ?? []) {
      delete record.seedX;
      delete record.seedY;
      delete record.layoutOrder;
    }
  }
}
