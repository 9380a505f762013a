import type { ItemFormat, RelationProperties, SymbolValue } from '../../protocol';
import type { Grix } from '../component';
import type { DiagramItem, DiagramRelation } from '../diagram';
import type { Toolbar } from '../widgets';
import { EmptyState } from './emptyState/emptyState';
import { FormatChanges } from './formats/formatChanges';
import { ItemFormatButtons } from './formats/itemFormatButtons';
import { RelationFormatButtons } from './formats/relationFormatButtons';
import { type CopiedItem, ItemClipboard } from './items/itemClipboard';
import { type CreatedItem, ItemCreation, type NewItem } from './items/itemCreation';
import { ItemEditing } from './items/itemEditing';
import { ItemShifts } from './items/itemShifts';
import { type ChangeOptions, type ItemFields, ItemUpdates } from './items/itemUpdates';
import { launchFileOrUrl } from './items/launching';
import { RelationEditing } from './relations/relationEditing';
import { type RelationFields, RelationUpdates } from './relations/relationUpdates';
import { hideNewRelationBar, showToolbarAt, showToolbarButton } from './toolbars/contextBars';
import { EditOverlays } from './toolbars/editOverlays';
import { Zoom } from './zoom';

export type { CreatedItem, NewItem } from './items/itemCreation';
export type { ChangeOptions, ItemFields } from './items/itemUpdates';
export type { RelationFields } from './relations/relationUpdates';

/**
 * How items, relations and their categories come to be and change. What changes something resolves when the
 * diagram shows it, and rejects when the host refused or failed: the user was told then.
 */
export class Editing {
  readonly #creation: ItemCreation;
  readonly #items: ItemUpdates;
  readonly #itemEditing: ItemEditing;
  readonly #relations: RelationUpdates;
  readonly #relationEditing: RelationEditing;
  readonly #emptyState: EmptyState;
  readonly #zoom: Zoom;
  readonly #clipboard: ItemClipboard;
  readonly #shifts: ItemShifts;
  readonly #overlays: EditOverlays;
  readonly #formats: FormatChanges;
  #itemFormatButtons: ItemFormatButtons | undefined;
  #relationFormatButtons: RelationFormatButtons | undefined;
  readonly #grix: Grix;

  constructor(grix: Grix) {
    this.#creation = new ItemCreation(grix);
    this.#items = new ItemUpdates(grix);
    this.#itemEditing = new ItemEditing(grix);
    this.#relations = new RelationUpdates(grix);
    this.#relationEditing = new RelationEditing(grix);
    this.#emptyState = new EmptyState(grix);
    this.#zoom = new Zoom(grix);
    this.#clipboard = new ItemClipboard(grix);
    this.#shifts = new ItemShifts(grix);
    this.#overlays = new EditOverlays(grix);
    this.#formats = new FormatChanges(grix);
    this.#grix = grix;
  }

  /**
   * Makes an item at once when it has a text, else opens the item dialog for it. Undefined while the dialog is
   * open.
   */
  createItem(item: NewItem): Promise<CreatedItem | undefined> {
    return this.#creation.createItem(item);
  }
  /** Whether a new child of the item would lie beyond what is drawn, and is to be shown around it. */
  isBeyondView(parent: number): boolean {
    return this.#creation.isBeyondView(parent);
  }
  /** Opens the item dialog; at the point of the diagram page when one is given. */
  editItem(id: number, x?: number, y?: number): Promise<void> {
    return this.#itemEditing.editItem(id, x, y);
  }
  updateItem(id: number, fields: ItemFields, undoText: string, options?: ChangeOptions): Promise<void> {
    return this.#items.updateItem(id, fields, undoText, options);
  }
  /** Sets one property of a loaded item; null removes it. */
  setItemProperty(
    id: number,
    key: string,
    value: unknown,
    undoText: string,
    options?: ChangeOptions,
  ): Promise<void> {
    return this.#items.setItemProperty(id, key, value, undoText, options);
  }
  /** The same, but adds the item to the two lists for one `updateItemsProperties`. */
  queueItemProperty(id: number, key: string, value: unknown, ids: number[], properties: string[]): void {
    this.#items.queueItemProperty(id, key, value, ids, properties);
  }
  /** Stores the properties of many items as one step. */
  updateItemsProperties(
    ids: number[],
    properties: string[],
    select: number,
    undoText: string,
    options?: ChangeOptions,
  ): Promise<void> {
    return this.#items.updateItemsProperties(ids, properties, select, undoText, options);
  }

  /**
   * Changes a format of items, or of their categories where they take it from there; without ids of what is
   * selected. Null brings back what is automatic.
   */
  setItemFormat<Key extends keyof ItemFormat>(
    key: Key,
    value: ItemFormat[Key] | null,
    undoText: string,
    ids?: number[],
  ): Promise<void> {
    return this.#formats.setItemFormat(key, value, undoText, ids);
  }
  /** Makes the step from some symbols to others on all of the items; what else they show stays. */
  changeItemSymbols(
    ids: readonly number[],
    before: readonly SymbolValue[],
    after: readonly SymbolValue[],
    undoText: string,
  ): Promise<void> {
    return this.#formats.changeSymbols(ids, before, after, undoText);
  }
  /**
   * The same as `setItemFormat` for a relation. `ownToo` also writes what it takes from its category to the
   * relation itself.
   */
  setRelationFormat<Key extends keyof RelationProperties>(
    key: Key,
    value: RelationProperties[Key] | null,
    ownToo: boolean,
    undoText: string,
    id?: number,
  ): Promise<void> {
    return this.#formats.setRelationFormat(key, value, ownToo, undoText, id);
  }
  /** Applies one of the options "id-solid-line", "id-dotted-line" and "id-invisible-line". */
  applyRelationLineStyle(option: string, id: number): Promise<void> {
    return this.#formats.applyRelationLineStyle(option, id);
  }
  /** The format buttons of the bars beside items and relations; brought up to date whenever a bar opens. */
  addItemFormatButtons(bar: Toolbar): void {
    this.#itemFormatButtons = new ItemFormatButtons(this.#grix, bar);
  }
  addRelationFormatButtons(bar: Toolbar): void {
    this.#relationFormatButtons = new RelationFormatButtons(this.#grix, bar);
  }
  updateItemFormatButtons(item: DiagramItem | undefined): void {
    this.#itemFormatButtons?.update(item);
  }
  updateRelationFormatButtons(relation: DiagramRelation | undefined): void {
    this.#relationFormatButtons?.update(relation);
  }

  copyItems(ids: readonly number[]): Promise<boolean> {
    return this.#clipboard.copy(ids);
  }
  cutItems(ids: readonly number[]): Promise<void> {
    return this.#clipboard.cut(ids);
  }
  hasCopiedItems(): boolean {
    return this.#clipboard.items.length > 0;
  }
  getCopiedItems(): readonly CopiedItem[] {
    return this.#clipboard.items;
  }
  /** Who pastes right after copying means what is still being read. */
  async whenCopied(): Promise<void> {
    await this.#clipboard.copied;
  }

  /** Whether the item was moved from its place in the present layout; -1: whether any item was. */
  hasItemShift(id: number): boolean {
    return this.#shifts.has(id);
  }
  /** With lists the change is only queued for `updateItemsProperties`; `entirely` also forgets the place. */
  resetItemShift(id: number, ids?: number[], properties?: string[], entirely?: boolean): Promise<void> {
    return this.#shifts.reset(id, ids, properties, entirely);
  }
  resetAllShifts(): Promise<void> {
    return this.#shifts.resetAll();
  }

  showRelationDialog(id: number): Promise<void> {
    return this.#relationEditing.showRelationDialog(id);
  }
  updateRelation(
    id: number,
    fields: RelationFields,
    undoText: string,
    options?: ChangeOptions,
  ): Promise<void> {
    return this.#relations.updateRelation(id, fields, undoText, options);
  }
  /** Sets one property of a loaded relation; null removes it. Category properties go along when given. */
  setRelationProperty(
    id: number,
    key: string,
    value: unknown,
    categoryProperties: string | null,
    undoText: string,
  ): Promise<void> {
    return this.#relations.setRelationProperty(id, key, value, categoryProperties, undoText);
  }
  /** On an open board its items are pinned first, unless `direct` is set. */
  deleteRelation(id: number, options?: ChangeOptions & { direct?: boolean }): Promise<void> {
    return this.#relations.deleteRelation(id, options);
  }

  /** Places a bar in the visible part of the diagram page: its top, or else its bottom, at the point. */
  showToolbarAt(toolbar: HTMLElement, x: number, y: number, below: boolean): void {
    showToolbarAt(this.#grix, toolbar, x, y, below);
  }
  /** Shows or hides a command of the item's or the relation's bar, wherever it stands there. */
  showToolbarButton(selector: string, ofItem: boolean, shown: boolean): void {
    showToolbarButton(this.#grix, selector, ofItem, shown);
  }
  hideNewRelationBar(): void {
    hideNewRelationBar(this.#grix);
  }
  /** Cover the interface while something edits. */
  showEditOverlays(): void {
    this.#overlays.show(true);
  }
  hideEditOverlays(): void {
    this.#overlays.show(false);
  }

  /** The panel over a knowledge base without items. */
  showEmptyState(): void {
    this.#emptyState.show();
  }
  /** `forget`: a panel that the user closed comes back whole the next time. */
  hideEmptyState(forget = false): void {
    this.#emptyState.hide(forget);
  }
  /** True when the panel was open and is collapsed now. */
  collapseEmptyState(): boolean {
    return this.#emptyState.collapse();
  }
  startFirstItem(): Promise<void> {
    return this.#emptyState.startFirstItem();
  }

  /** Multiplies the zoom, 0 sets it back to 1. Quick steps in a row are drawn once, at their end. */
  zoomBy(factor: number): void {
    this.#zoom.zoomBy(factor);
  }
  setZoom(zoom: number, duration?: number): Promise<void> {
    return this.#zoom.setZoom(zoom, duration);
  }
  /** Sets how far apart the items stand; 1 is usual. */
  setStretch(stretch: number, duration?: number): Promise<void> {
    return this.#zoom.setStretch(stretch, duration);
  }

  /** Opens an address outside the page. */
  launchFileOrUrl(address: string, isFile: boolean): void {
    launchFileOrUrl(address, isFile);
  }
}
