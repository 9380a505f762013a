import type { ItemProperties, ItemReply } from '../../../protocol';
import {
  canEditProperties,
  defaultAnimationTime,
  setOrDeleteField,
  withFields,
  withWaitScreen,
} from '../../core';
import type { ItemFields } from '../../knowledge';
import type { Workspace } from '../../workspace';
import { editItem } from './itemEditing';

export interface ChangeOptions {
  /** False leaves loading the diagram to the caller. */
  reload?: boolean;
}

/** Opens existing items for editing, and sends what is changed in them. */
export class Items {
  readonly #grix: Workspace;

  constructor(grix: Workspace) {
    this.#grix = grix;
  }

  /** Opens the item dialog; at the point of the diagram page when one is given. */
  editItem(id: number, x?: number, y?: number): Promise<void> {
    return editItem(this.#grix, id, x, y);
  }

  /** Changes an item by what it has now: `change` says what is to be stored, if anything. */
  changeItem(
    id: number,
    change: (stored: ItemReply) => ItemFields | undefined | Promise<ItemFields | undefined>,
    undoText: string,
    options: ChangeOptions = {},
  ): Promise<void> {
    return withWaitScreen(async () => {
      const isChanged = await this.#grix.knowledge.items.change(id, change, undoText);
      if (isChanged && options.reload !== false) await this.#grix.diagram.load({ root: -1, select: id });
    });
  }

  updateItem(id: number, fields: ItemFields, undoText: string, options: ChangeOptions = {}): Promise<void> {
    return withWaitScreen(async () => {
      await this.#grix.knowledge.items.update(id, fields, undoText);
      if (options.reload !== false) await this.#grix.diagram.load({ root: -1, select: id });
    });
  }

  /** The item's properties as text with one of them changed; null when they are not loaded or can't be read. */
  #withProperty(id: number, key: string, value: unknown): string | null {
    const item = this.#grix.diagram.view.drawn?.getItem(id);
    if (!item || !canEditProperties(item.record.o)) return null;
    const properties: ItemProperties = { ...item.properties };
    setOrDeleteField(properties as Record<string, unknown>, key, value);
    item.properties = properties;
    return JSON.stringify(properties);
  }

  /** What was refused must not be stored with the next change. */
  async #orTakeBack(ids: readonly number[], change: Promise<unknown>): Promise<void> {
    try {
      await change;
    } catch (error) {
      for (const id of ids) {
        const item = this.#grix.diagram.view.drawn?.getItem(id);
        if (item) item.properties = item.record.properties;
      }
      throw error;
    }
  }

  /** Sets one property of a loaded item; null removes it. */
  async setItemProperty(
    id: number,
    key: string,
    value: unknown,
    undoText: string,
    options?: ChangeOptions,
  ): Promise<void> {
    if (this.#withProperty(id, key, value) === null) return;
    const change = ({ o }: ItemReply) => {
      const itemproperties = withFields(o, { [key]: value ?? undefined });
      return itemproperties === null ? undefined : { itemproperties };
    };
    await this.#orTakeBack([id], this.changeItem(id, change, undoText, options));
  }

  /** The same, but adds the item to the two lists for one `updateItemsProperties`. */
  queueItemProperty(id: number, key: string, value: unknown, ids: number[], properties: string[]): void {
    const text = this.#withProperty(id, key, value);
    if (text === null) return;
    ids.push(id);
    properties.push(text);
  }

  /** Stores the properties of many items as one step. */
  updateItemsProperties(
    ids: number[],
    itemproperties: string[],
    select: number,
    undoText: string,
    options: ChangeOptions = {},
  ): Promise<void> {
    const { diagram, knowledge } = this.#grix;
    return withWaitScreen(async () => {
      await this.#orTakeBack(ids, knowledge.items.updateProperties(ids, itemproperties, undoText));
      if (options.reload === false) return;
      await diagram.load({ root: -1, select, duration: defaultAnimationTime, force: true });
    });
  }
}
