import { HostError, parseProperties, showNotice, translate, withWaitScreen } from '../../core';
import { tvltooltip } from '../../widgets';
import type { Workspace } from '../../workspace';
import type { NewItem } from './itemCreation';
import { toNewNote } from './newNote';

/** An item as it will be made again. */
type CopiedItem = Omit<NewItem, 'parent'>;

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
    if (await this.copy(ids)) await this.#grix.diagram.commands.deleteItems([...ids], translate('cut_item'));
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
