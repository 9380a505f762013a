import type { ItemProperties } from '../../../protocol';
import type { Grix } from '../../component';
import {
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

  /**
   * Another tab may have changed the same items since they were loaded: of the texts only what was changed here is
   * stored.
   */
  async #withOthersChanges(ids: readonly number[], texts: string[]): Promise<string[]> {
    const { core, diagram } = this.#grix;
    const { changeCounter, database } = core.session;
    const { d } = await diagram.askForSettings('updateitems');
    if (d === changeCounter) return texts;
    const merge = async (id: number, text: string): Promise<string> => {
      const record = diagram.view.drawn?.getItem(id)?.record;
      const { r, o } = await requestAction({ action: 'getitem', id, database });
      if (!record || !r || o === record.o) return text;
      return withFields(o, changedFields(record.properties, parseProperties(text) ?? {})) ?? o;
    };
    return Promise.all(ids.map((id, index) => merge(id, texts[index]!)));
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
    const itemproperties = this.#withProperty(id, key, value);
    if (itemproperties === null) return;
    await this.#orTakeBack([id], this.updateItem(id, { itemproperties }, undoText, options));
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
      const store = async () => {
        const properties = await this.#withOthersChanges(ids, itemproperties);
        await requestAction({ action: 'updateitems', ids, itemproperties: properties, ...undo });
      };
      await this.#orTakeBack(ids, store());
      if (options.reload === false) return;
      await diagram.load({ root: -1, select, duration: defaultAnimationTime, force: true });
    });
  }
}
