import type { Grix } from '../../component';
import { ajaxForCPP, animateScrollTo, defaultAnimationTime, nativeHost, uniqueValues } from '../../core';
import type { Diagram } from '../model/diagram';
import type { DiagramItem } from '../model/diagramItem';
import { display } from '../view';

export interface SelectOptions {
  /** Brings the selected item to the middle of the page. */
  scroll?: boolean;
  /** Shift, and Control or Command, were held: while editing the item joins the selection. */
  range?: boolean;
  toggle?: boolean;
  /** False: an item that is selected already leaves a multiple selection. */
  additive?: boolean;
  /** False: the note pane keeps its note. */
  loadNote?: boolean;
}

/** What the user has chosen: items, the last one being the primary, or one relation. */
export class Selection {
  readonly #grix: Grix;
  /** Every click adds to the selection. */
  multiSelect = false;

  constructor(grix: Grix) {
    this.#grix = grix;
  }

  get #diagram(): Diagram | undefined {
    return this.#grix.diagram.view.diagram;
  }

  isSelected(id: number): boolean {
    return this.#diagram?.selectedItemIds.includes(id) ?? false;
  }

  /** Selects an item or a relation, -1 for none; relations only while editing. Tells whether that changed anything. */
  select(itemId: number, relationId = -1, options: SelectOptions = {}): boolean {
    const { diagram: room, shell, notes } = this.#grix;
    const { view } = room;
    const diagram = this.#diagram;
    if (!diagram) return false;
    const known = diagram.getItem(itemId);
    const item = known?.disappearing ? undefined : known;
    const relation = view.editMode ? relationId : -1;
    const before = diagram.selectedItemIds;
    diagram.selectedItemIds = item ? this.#with(item, options) : [];
    const itemsChanged = before.join() !== diagram.selectedItemIds.join();
    const relationChanged = relation !== diagram.selectedRelationId;
    diagram.selectedRelationId = relation;
    if (itemsChanged || relationChanged) {
      this.#show(diagram, relationChanged);
      shell.updateSideGalleries();
    }
    if (options.scroll && view.displayMode === display.diagram) {
      const target = item ?? diagram.items[diagram.getRelation(relation)?.fromItem ?? -1];
      if (target && target.after.radius > 0) {
        this.scrollToKeepVisible(target.after.x, target.after.y, -1, defaultAnimationTime);
      }
    }
    if (item && notes.pane?.followsSelection && options.loadNote !== false) void room.loadTextNote(item.id);
    return itemsChanged || relationChanged;
  }

  #with({ id }: DiagramItem, { range, toggle, additive = true }: SelectOptions): number[] {
    const selected = this.#diagram!.selectedItemIds;
    const several = this.#grix.diagram.view.editMode && (this.multiSelect || range || toggle);
    if (!several) return [id];
    if (!selected.includes(id)) return [...selected, id];
    return additive ? selected : selected.filter((other) => other !== id);
  }

  /** Frames around items are moved by themselves; only relations need a new picture. */
  #show(diagram: Diagram, relationChanged: boolean): void {
    const { drawing } = this.#grix.diagram;
    if (relationChanged) drawing.drawFrame(1000, { keepOverlays: true });
    else {
      drawing.selection.update(diagram, 1000, undefined);
      drawing.labels.markSelected(diagram.selectedItemIds);
    }
  }

  /**
   * As a click does: with Shift the siblings up to the nearest selected one come along. While clicks hide items it
   * does that, too.
   */
  clickItem(id: number, range: boolean, toggle: boolean, additive = false): void {
    if (range) this.addSiblingRange(id);
    if (nativeHost() === 'desktop') {
      ajaxForCPP({ action: 'onitemselected', i: id, r: -1, search: '', setasroot: 0, redraw: 1 });
    } else this.select(id, -1, { range, toggle, additive });
    const { diagram } = this.#grix;
    if (diagram.view.hideItemsMode) void diagram.toggleItemHidden(id);
  }

  addSiblingRange(id: number): void {
    const diagram = this.#diagram;
    if (!diagram || !this.#grix.diagram.view.editMode || this.isSelected(id)) return;
    diagram.selectedItemIds = [...diagram.selectedItemIds, ...this.getSiblingRange(id)];
  }

  /** The siblings between an item and the nearest selected one before it; none when no sibling is selected. */
  getSiblingRange(id: number): number[] {
    const records = this.#grix.diagram.view.reply?.i ?? [];
    const start = records.findIndex(({ i }) => i === id);
    if (start < 0) return [];
    const range: number[] = [];
    const before = [...records.slice(start + 1), ...records.slice(0, start)].reverse();
    for (const { i, p } of before) {
      if (p !== records[start].p) continue;
      if (this.isSelected(i)) return range;
      range.push(i);
    }
    return [];
  }

  /** What a command works on. A selected relation stands for the item at its start. */
  getSelectedItemIDs(extra?: number): number[] {
    const { selectedItemIds = [] } = this.#diagram ?? {};
    const ids = selectedItemIds.length ? [...selectedItemIds] : this.#startOfRelation();
    return uniqueValues(extra === undefined ? ids : [...ids, extra]);
  }

  #startOfRelation(): number[] {
    const diagram = this.#diagram;
    const relation = diagram?.getRelation(diagram.selectedRelationId);
    const start = relation && diagram?.items[relation.fromItem];
    return start ? [start.id] : [];
  }

  /** Parents of the items; the items themselves where there are none. */
  getParentIDs(ids: number[]): number[] {
    const parents = ids
      .map((id) => this.#grix.diagram.view.findItem(id)?.parentId ?? -1)
      .filter((id) => id >= 0);
    return parents.length ? uniqueValues(parents) : ids;
  }

  getCurrentItemID(): number {
    return this.getSelectedItemIDs().at(-1) ?? this.#grix.core.session.root;
  }

  /** The parent of a new sibling of the current item. */
  getInsertParentID(): number {
    const current = this.getCurrentItemID();
    const parent = this.#grix.diagram.view.findItem(current)?.parentId ?? -1;
    return parent >= 0 ? parent : current;
  }

  /** The primary item's place among its siblings, -1 when it has no parent. */
  getSelectedOrder(): number {
    const item = this.#grix.diagram.view.findItem(this.#diagram?.selectedItemIds.at(-1) ?? -1);
    return item && item.parentId >= 0 ? item.sequence : -1;
  }

  /** Scrolls until a point of the surface keeps the distance from the page's edges; -1 puts it in the middle. */
  scrollToKeepVisible(x: number, y: number, margin: number, duration: number): void {
    const { page } = this.#grix.diagram;
    const along = (start: number, size: number, place: number) => {
      const room = margin < 0 ? size / 2 : Math.min(margin, size / 2);
      return Math.min(Math.max(start, place + room - size), place - room);
    };
    const left = along(page.scrollLeft, page.clientWidth, x);
    const top = along(page.scrollTop, page.clientHeight, y);
    animateScrollTo(page, left, top, duration);
  }
}
