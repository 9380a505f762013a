import type { ItemProperties, ItemReply, MapResponse } from '../../../protocol';
import type { Grix } from '../../component';
import {
  buildOnStored,
  canEditProperties,
  changedFields,
  defaultAnimationTime,
  parseProperties,
  requestAction,
  setOrDeleteField,
  type TypedRequest,
  withFields,
  withWaitScreen,
} from '../../core';
import type { DiagramItem } from '../../diagram';
import { editItem } from './itemEditing';

/** What is to change, by its names in the request. */
export type ChangedFields<Action extends 'updateitem' | 'updaterelation'> = Omit<
  TypedRequest<Action>,
  'action' | 'id' | 'undotext' | 'undoproperties' | 'database'
>;

/** What is left out stays; -1 keeps the category. */
export type ItemFields = ChangedFields<'updateitem'>;

export interface ChangeOptions {
  /** False leaves loading the diagram to the caller. */
  reload?: boolean;
}

/** Hosts expect these fields always: neither the category nor the note changes. */
const unchanged: ItemFields = {
  itemtemplateid: -1,
  textnoterecordid: -1,
  textnotehtml: '',
  textnotetext: '',
  textnotename: '',
  textnotedescription: '',
};

/** Opens existing items for editing, and sends what is changed in them. */
export class Items {
  readonly #grix: Grix;

  constructor(grix: Grix) {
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
    options?: ChangeOptions,
  ): Promise<void> {
    const { database } = this.#grix.core.session;
    const store = async ({ d: ground }: MapResponse) => {
      const fields = await change(await requestAction({ action: 'getitem', id, database }));
      if (fields) await this.updateItem(id, { ...fields, ground }, undoText, options);
    };
    return withWaitScreen(() => buildOnStored(this.#grix, 'updateitem', store));
  }

  updateItem(id: number, fields: ItemFields, undoText: string, options: ChangeOptions = {}): Promise<void> {
    const { core, diagram } = this.#grix;
    return withWaitScreen(async () => {
      const undo = core.undoFields(undoText);
      await requestAction({ action: 'updateitem', id, ...unchanged, ...fields, ...undo });
      if (options.reload !== false) await diagram.load({ root: -1, select: id });
      const namedCategory = fields.itemtemplatename && Number(fields.itemtemplateid ?? -1) < 0;
      if (namedCategory) core.changes.categories.announce('items');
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

  /** Of a text that was made from a loaded record only what was changed, in what is stored now. */
  async #withOthersChanges(id: number, text: string, record?: DiagramItem['record']): Promise<string> {
    const { database } = this.#grix.core.session;
    const { r, o } = await requestAction({ action: 'getitem', id, database });
    if (!record || !r || o === record.o) return text;
    return withFields(o, changedFields(record.properties, parseProperties(text) ?? {})) ?? o;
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
    const { core, diagram } = this.#grix;
    return withWaitScreen(async () => {
      const undo = core.undoFields(undoText);
      const { changeCounter } = core.session;
      const records = ids.map((id) => diagram.view.drawn?.getItem(id)?.record);
      const merge = (text: string, index: number) =>
        this.#withOthersChanges(ids[index]!, text, records[index]);
      const stored = buildOnStored(this.#grix, 'updateitems', async ({ d: ground }) => {
        // Another tab may have changed the same items since they were loaded.
        const texts =
          ground === changeCounter ? itemproperties : await Promise.all(itemproperties.map(merge));
        await requestAction({ action: 'updateitems', ids, itemproperties: texts, ground, ...undo });
      });
      await this.#orTakeBack(ids, stored);
      if (options.reload === false) return;
      await diagram.load({ root: -1, select, duration: defaultAnimationTime, force: true });
    });
  }
}
