import { newGuid, translate } from '../../core';
import type { CreatedItem } from '../../knowledge';
import type { Workspace } from '../../workspace';
import type { ItemDialog, ItemEntry } from './itemDialog';

/** Sends the item with a mark by which the host knows it again. */
type Send = (once: string) => Promise<CreatedItem | undefined>;

/** The new items of a dialog. One may be made although the answer gets lost, and must not be made twice then. */
export class SentItem {
  readonly #grix: Workspace;
  /** The mark of an item that was sent without an answer. */
  #once: string | undefined;

  constructor(grix: Workspace) {
    this.#grix = grix;
  }

  async make(entry: ItemEntry, dialog: ItemDialog, send: Send): Promise<CreatedItem | undefined> {
    const isSentAgain = this.#once !== undefined;
    this.#once ??= newGuid();
    let made = await send(this.#once);
    if (made && isSentAgain && !(await this.#update(made.itemId, entry, dialog)))
      made = await send(newGuid());
    this.#once = undefined;
    return made;
  }

  /** Stores what was changed in the dialog since the item was sent first; false when it is gone already. */
  async #update(id: number, { category, ...texts }: ItemEntry, dialog: ItemDialog): Promise<boolean> {
    const { items } = this.#grix.knowledge;
    const { r, o } = await items.get(id);
    if (!r) return false;
    const fields = {
      ...texts,
      itemtemplateid: category.id,
      itemtemplatename: category.name,
      itemproperties: dialog.mergeUserData(o) ?? o,
    };
    await items.update(id, fields, translate('new_item'));
    return true;
  }
}
