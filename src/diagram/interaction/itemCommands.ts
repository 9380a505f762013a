import {
  ajaxForCPP,
  defaultAnimationTime,
  type HostError,
  translate,
  uniqueValues,
  withWaitScreen,
} from '../../core';
import { tvltooltip } from '../../widgets';
import type { Workspace } from '../../workspace';
import type { Selection } from '../selection';
import { childrenOf } from './keyboardNavigation';
import { loadAfterDeletion } from './outOfSight';

/** Between pasted siblings there is room for others. */
const orderStep = 10;

/** Commands on the selected items. Each of them is one step to undo. */
export class ItemCommands {
  readonly #grix: Workspace;
  readonly #selection: Selection;
  /** Items whose children were last sorted from A to Z, by knowledge base. */
  readonly #sorted = new Set<string>();

  constructor(grix: Workspace, selection: Selection) {
    this.#grix = grix;
    this.#selection = selection;
  }

  async deleteItems(items: number[], undoText: string): Promise<void> {
    const { diagram, notes } = this.#grix;
    const { pane } = notes;
    const ids = uniqueValues(items);
    if (!ids.length) return;
    // Undo brings an item back with all that was written about it.
    if (pane && ids.includes(pane.itemId) && !(await pane.saveAll())) return;
    await withWaitScreen(async () => {
      await this.#deleteOrShow(ids, undoText);
      const root = this.chooseRootWithout(ids);
      const shown = root >= 0 ? root : this.#selection.primary;
      this.#selection.prepare([]);
      await loadAfterDeletion(this.#grix, ids, () => diagram.load({ root, duration: defaultAnimationTime }));
      ajaxForCPP({ action: 'onitemmodified', i: shown, r: -1, search: '', setasroot: root >= 0 ? 1 : 0 });
    });
  }

  /** Goes on from an item that is still there. Gives it, or -1 when the root stays. */
  chooseRootWithout(deleted: readonly number[]): number {
    const { diagram, views, session } = this.#grix;
    const { columns } = views.shown;
    let root = -1;
    if (columns)
      root = views.tableRoots.takeNextTableViewRoot(columns.roots.filter((id) => !deleted.includes(id)));
    else if (!deleted.includes(session.root)) return -1;
    else root = diagram.view.reply?.i.find(({ i }) => !deleted.includes(i))?.i ?? -1;
    session.setRoot(root);
    return root;
  }

  /** When not all could be deleted, the diagram shows what is left. */
  async #deleteOrShow(ids: number[], undoText: string): Promise<void> {
    const { diagram, knowledge } = this.#grix;
    try {
      await knowledge.items.delete(ids, undoText);
    } catch (error) {
      if ((error as Partial<HostError>).kind !== 'left') await diagram.load({ root: -1 });
      throw error;
    }
  }

  /**
   * Makes the copied items anew, below the current item or behind it. In an empty knowledge base the others come
   * below the first.
   */
  async pasteItems(asChildren: boolean): Promise<void> {
    const { diagram, editing, views } = this.#grix;
    await editing.clipboard.copied;
    const copies = editing.clipboard.items;
    const current = this.#selection.getCurrentItemID();
    const isEmpty = diagram.view.reply?.i.length === 0;
    if (!copies.length || (current < 0 && !isEmpty)) return;
    let parent = isEmpty ? -1 : asChildren ? current : this.#selection.getInsertParentID();
    const order = isEmpty || asChildren ? -1 : this.#selection.getSelectedOrder();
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
      this.#selection.prepare(ids);
      const root = isEmpty || editing.creation.hasToLeadTo(parent) ? parent : -1;
      await diagram.load({ root, select: ids.at(-1) ?? -1, duration: defaultAnimationTime, scroll: true });
    });
  }

  isSortedAscending(id: number): boolean {
    return this.#parentsToSort([id]).some((parent) => this.#sorted.has(this.#sortKey(parent)));
  }

  /** Those of the items that have children, or, where there are none to sort, the parents among which they stand. */
  #parentsToSort(ids: number[]): number[] {
    const { drawn: diagram } = this.#grix.diagram.view;
    if (!diagram) return [];
    const parents = ids.filter((id) => childrenOf(diagram, id).length);
    return parents.length ? parents : this.#selection.getParentIDs(ids);
  }

  #sortKey(id: number): string {
    return `${this.#grix.session.loadedDatabase}:${id}`;
  }

  /** Sorts the children of the selected items by name. Where they were moved by hand they go back into line. */
  async sortRelations(descending: boolean): Promise<void> {
    const { diagram, knowledge, editing } = this.#grix;
    const parents = this.#parentsToSort(this.#selection.getSelectedItemIDs());
    if (!parents.length) return;
    tvltooltip.close();
    const undoText = translate('sort_relations');
    await withWaitScreen(async () => {
      await editing.undo.inOneUndoStep(undoText, async () => {
        const [ids, properties]: [number[], string[]] = [[], []];
        for (const id of parents) {
          await knowledge.items.sortRelations(id, descending, undoText);
          if (descending) this.#sorted.delete(this.#sortKey(id));
          else this.#sorted.add(this.#sortKey(id));
          this.#forgetShifts(id, ids, properties);
        }
        if (!ids.length) return;
        await knowledge.items.updateProperties(ids, properties, translate('reset_item_shift'));
      });
      await diagram.load({ duration: defaultAnimationTime, force: true });
    });
  }

  /** The children go where their order puts them, and what hangs on them turns with them unless it was moved. */
  #forgetShifts(parent: number, ids: number[], properties: string[]): void {
    const { diagram, editing } = this.#grix;
    const below = new Set([parent]);
    for (const { id, parentId } of diagram.view.drawn?.items ?? []) {
      if (!below.has(parentId)) continue;
      below.add(id);
      if (parentId === parent || !editing.shifts.has(id)) {
        void editing.shifts.reset(id, ids, properties, true);
      }
    }
  }
}
