import {
  defaultAnimationTime,
  HostError,
  parseProperties,
  showNotice,
  translate,
  withWaitScreen,
} from '../../core';
import { tvltooltip } from '../../widgets';
import type { Workspace } from '../../workspace';
import type { NewItem } from './itemCreation';
import { toNewNote } from './newNote';

/** An item as it will be made again. */
type CopiedItem = Omit<NewItem, 'parent'>;

/** Between pasted siblings there is room for others. */
const orderStep = 10;

/** Hundreds of items, read one after the other, would take long. */
const readTogether = 20;

/** Items that were copied or cut. They stay when another knowledge base is opened, and can be pasted there. */
export class ItemClipboard {
  readonly #grix: Workspace;
  items: readonly CopiedItem[] = [];
  /** Resolves when what was copied or cut last is here, or could not be read. */
  copied: Promise<unknown> = Promise.resolve();

  constructor(grix: Workspace) {
    this.#grix = grix;
  }

  /** False when an item could not be read: the clipboard then keeps what it held. */
  copy(ids: readonly number[]): Promise<boolean> {
    const copying = this.#copy(ids);
    this.copied = copying.catch(() => {});
    return copying;
  }

  async #copy(ids: readonly number[]): Promise<boolean> {
    tvltooltip.close();
    const copies = await withWaitScreen(async () => {
      const read: CopiedItem[] = [];
      while (read.length < ids.length) {
        const next = ids.slice(read.length, read.length + readTogether);
        for (const copy of await Promise.all(next.map((id) => this.#read(id)))) {
          if (!copy) return undefined;
          read.push(copy);
        }
      }
      return read;
    });
    if (!copies) {
      showNotice(translate('copy_incomplete'));
      return false;
    }
    this.items = copies;
    this.#grix.core.changes.clipboard.announce();
    return true;
  }

  /** Only what was copied whole is deleted. */
  cut(ids: readonly number[]): Promise<void> {
    const cutting = this.#cut(ids);
    this.copied = cutting.catch(() => {});
    return cutting;
  }

  async #cut(ids: readonly number[]): Promise<void> {
    if (await this.copy(ids)) await this.#grix.editing.items.deleteItems([...ids], translate('cut_item'));
  }

  /**
   * Makes the copied items anew, below the current item or behind it. In an empty knowledge base the others come
   * below the first.
   */
  async paste(asChildren: boolean): Promise<void> {
    const { diagram, editing, views } = this.#grix;
    const { selection } = diagram;
    await this.copied;
    const copies = this.items;
    const current = selection.getCurrentItemID();
    const isEmpty = diagram.view.reply?.i.length === 0;
    if (!copies.length || (current < 0 && !isEmpty)) return;
    let parent = isEmpty ? -1 : asChildren ? current : selection.getInsertParentID();
    const order = isEmpty || asChildren ? -1 : selection.getSelectedOrder();
    const places = views.board?.placesOfCopies?.(copies.map(({ place }) => place));
    const ids: number[] = [];
    await withWaitScreen(async () => {
      await editing.undo.inOneUndoStep(translate('paste_item'), async () => {
        for (const [index, copy] of copies.entries()) {
          const sequence = order < 0 ? -1 : order + 1 + index * orderStep;
          const place = places?.[index];
          const item = { ...copy, parent, sequence, place, atOnce: true, reload: false };
          const created = await editing.creation.createItem(item);
          if (!created) continue;
          ids.push(created.itemId);
          if (parent < 0) parent = created.itemId;
        }
      });
      selection.prepare(ids);
      const root = isEmpty || editing.creation.hasToLeadTo(parent) ? parent : -1;
      await diagram.load({ root, select: ids.at(-1) ?? -1, duration: defaultAnimationTime, scroll: true });
    });
  }

  async #read(id: number): Promise<CopiedItem | undefined> {
    const { knowledge, notes, views } = this.#grix;
    const place = views.board?.placeOf?.(id);
    const item = await knowledge.items.get(id);
    if (item.r === 0) return undefined;
    const hasNote = item.a !== -1 || notes.pane?.itemId === id;
    const reading = hasNote ? notes.read(id) : Promise.resolve('');
    const html = await reading.catch((error: unknown) => {
      // When the host failed the user is told that.
      if (error instanceof HostError) throw error;
    });
    if (html === undefined) return undefined;
    return {
      name: item.n,
      description: item.t,
      link: item.u,
      category: { id: item.ti, name: item.tn },
      // By their names: the ids are those of this knowledge base.
      tags: item.tg.map(({ n }) => ({ i: -1, n })),
      properties: withoutPlaces(item.o),
      note: toNewNote(html),
      ...(place && { place }),
    };
  }
}

/** A copy finds a place of its own in every layout. */
function withoutPlaces(text: string): string {
  const properties = parseProperties(text);
  if (!properties) return text;
  const kept = Object.entries(properties).filter(([key]) => !/^shift\d+$/.test(key));
  return JSON.stringify(Object.fromEntries(kept));
}
