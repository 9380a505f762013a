import type { Grix } from '../../component';
import { HostError, requestAction, translate } from '../../core';
import type { CreatedItem } from './itemCreation';
import type { ItemDialog, ItemEntry } from './itemDialog';

/** A new item on its way. It may be made although the answer gets lost, and must not be made twice then. */
export class SentItem {
  readonly #grix: Grix;
  readonly #parent: number;
  readonly #name: string;
  /** Newer items were made since. */
  readonly #newest: number;

  constructor(grix: Grix, parent: number, { itemname }: ItemEntry, last = -1) {
    this.#grix = grix;
    this.#parent = parent;
    this.#name = itemname;
    this.#newest = Math.max(last, ...(grix.diagram.view.reply?.i.map(({ i }) => i) ?? []));
  }

  /** The item, if there is one, with what was changed in its dialog since it was sent. */
  async complete({ category, ...texts }: ItemEntry, dialog: ItemDialog): Promise<CreatedItem | undefined> {
    const { core, diagram, editing } = this.#grix;
    const { reply } = diagram.view;
    await diagram.load();
    if (diagram.view.reply === reply) throw new HostError('unreachable', 'Nobody knows whether it was made.');
    const made = diagram.view.drawn?.items.find(
      ({ id, parentId, record }) => id > this.#newest && parentId === this.#parent && record.n === this.#name,
    );
    if (!made) return undefined;
    const { o } = await requestAction({ action: 'getitem', id: made.id, database: core.session.database });
    const fields = {
      ...texts,
      itemtemplateid: category.id,
      itemtemplatename: category.name,
      itemproperties: dialog.mergeUserData(o) ?? o,
    };
    await editing.items.updateItem(made.id, fields, translate('new_item'), { reload: false });
    return { itemId: made.id, relationId: -1, noteRecordId: -1 };
  }
}
