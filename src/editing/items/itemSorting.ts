import { defaultAnimationTime, translate, withWaitScreen } from '../../core';
import type { DiagramItem } from '../../diagram';
import { tvltooltip } from '../../widgets';
import type { Workspace } from '../../workspace';

/** Sorts the children of items by their names, from A to Z or the other way. */
export class ItemSorting {
  readonly #grix: Workspace;
  /** Items whose children were last sorted from A to Z, by knowledge base. */
  readonly #sorted = new Set<string>();

  constructor(grix: Workspace) {
    this.#grix = grix;
  }

  /** Whether the children were sorted from A to Z last: the other way is offered then. */
  isAscending(id: number): boolean {
    return this.#parentsToSort([id]).some((parent) => this.#sorted.has(this.#sortKey(parent)));
  }

  /** Sorts the children of the selected items by name. Where they were moved by hand they go back into line. */
  async sort(descending: boolean): Promise<void> {
    const { diagram, knowledge, editing } = this.#grix;
    const parents = this.#parentsToSort(diagram.selection.getSelectedItemIDs());
    if (!parents.length) return;
    tvltooltip.close();
    const undoText = translate('sort_relations');
    await withWaitScreen(async () => {
      await editing.undo.inOneUndoStep(undoText, async () => {
        const changes = new Map<number, string>();
        for (const id of parents) {
          await knowledge.items.sortRelations(id, descending, undoText);
          if (descending) this.#sorted.delete(this.#sortKey(id));
          else this.#sorted.add(this.#sortKey(id));
          this.#forgetShifts(changes, id);
        }
        if (!changes.size) return;
        await knowledge.items.updateProperties(changes, translate('reset_item_shift'));
      });
      await diagram.load({ duration: defaultAnimationTime, force: true });
    });
  }

  /** Those of the items that have children, or, where there are none to sort, the parents among which they stand. */
  #parentsToSort(ids: number[]): number[] {
    const { selection, view } = this.#grix.diagram;
    if (!view.drawn) return [];
    const { items } = view.drawn;
    const isChildOf = (parent: number) => (item: DiagramItem) =>
      item.parentId === parent && item.id !== parent && item.after.radius > 0;
    const parents = ids.filter((id) => items.some(isChildOf(id)));
    return parents.length ? parents : selection.getParentIDs(ids);
  }

  #sortKey(id: number): string {
    return `${this.#grix.session.loadedDatabase}:${id}`;
  }

  /** The children go where their order puts them, and what hangs on them turns with them unless it was moved. */
  #forgetShifts(changes: Map<number, string>, parent: number): void {
    const { diagram, editing } = this.#grix;
    const below = new Set([parent]);
    for (const { id, parentId } of diagram.view.drawn?.items ?? []) {
      if (!below.has(parentId)) continue;
      below.add(id);
      if (parentId === parent || !editing.shifts.has(id)) {
        editing.shifts.queueReset(changes, id, true);
      }
    }
  }
}
