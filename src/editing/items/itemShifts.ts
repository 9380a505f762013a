import type { ItemShift } from '../../../protocol';
import { type Point, translate } from '../../core';
import type { Workspace } from '../../workspace';

/** Places that the user gave to items in the present layout, and the way back to those of the layout. */
export class ItemShifts {
  readonly #grix: Workspace;

  constructor(grix: Workspace) {
    this.#grix = grix;
  }

  /** Whether an item was moved; -1: whether any item has a place of its own. */
  has(id: number): boolean {
    const { drawn: diagram } = this.#grix.diagram.view;
    if (id < 0) return diagram?.items.some((item) => item.getShift()) ?? false;
    const shift = diagram?.getItem(id)?.getShift();
    return !!shift && (shift.x !== 0 || shift.y !== 0);
  }

  /**
   * Stores, by item id, the places of items after some were moved so many pixels, and shows the diagram with them.
   * `dragged` is selected then.
   */
  async store(
    dragged: number,
    places: ReadonlyMap<number, unknown>,
    moved: ReadonlySet<number>,
    way: Point,
  ): Promise<void> {
    const { diagram, editing } = this.#grix;
    const { reply, shiftKey } = diagram.view;
    const changes = new Map<number, string>();
    for (const [id, place] of places) editing.items.queueItemProperty(changes, id, shiftKey, place);
    if (!changes.size) return;
    // The diagram that comes takes the items up where they were dropped.
    for (const record of reply?.i ?? []) {
      if (!moved.has(record.i)) continue;
      record.x += way.x;
      record.y += way.y;
    }
    try {
      await editing.items.updateItemsProperties(changes, dragged, translate('move_item'));
    } catch {
      // The user was told; what was not stored must not stay in the drawn items either.
      await diagram.load({ force: true });
    }
  }

  /** Puts an item back where it was before, or where the layout has it. */
  async reset(id: number): Promise<void> {
    const changes = new Map<number, string>();
    this.queueReset(changes, id);
    if (changes.size)
      await this.#grix.editing.items.updateItemsProperties(changes, id, translate('reset_item_shift'));
  }

  /** Adds it to what will be changed together; `entirely` also forgets where the item stood before it was moved. */
  queueReset(changes: Map<number, string>, id: number, entirely = false): void {
    const { diagram, editing } = this.#grix;
    const { view } = diagram;
    const item = view.drawn?.getItem(id);
    const shift = item?.getShift();
    if (!item || !shift) return;
    const keepsPlace = !entirely && (!!shift.ox || !!shift.oy);
    const place: ItemShift | null = keepsPlace ? { ...shift, x: 0, y: 0 } : null;
    const places = item.properties?.[view.shiftKey] as object;
    const value = view.isFlowchart() ? place : { ...places, [item.shiftPlace]: place };
    editing.items.queueItemProperty(changes, id, view.shiftKey, value);
  }

  async resetAll(): Promise<void> {
    const { diagram, editing } = this.#grix;
    const { view } = diagram;
    const changes = new Map<number, string>();
    for (const item of view.drawn?.items ?? []) {
      const stored = item.properties?.[view.shiftKey];
      if (!stored) continue;
      const { [item.shiftPlace]: here, ...elsewhere } = stored;
      // Only the places on this board go.
      const isShared = view.rootIsGround() && Object.keys(elsewhere).length > 0;
      if (isShared && !here) continue;
      editing.items.queueItemProperty(changes, item.id, view.shiftKey, isShared ? elsewhere : null);
    }
    if (changes.size) await editing.items.updateItemsProperties(changes, -1, translate('reset_all_shifts'));
  }
}
