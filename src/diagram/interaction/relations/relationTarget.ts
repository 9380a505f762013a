import { elementAt } from '../../../core';
import type { Workspace } from '../../../workspace';
import { pagePoint } from '../pointerPlace';

/** Where a relation would lead that is let go now. */
export interface RelationTarget {
  /** -1 for none. */
  item: number;
  /** The item is taken from the list of a category. */
  entry: HTMLElement | undefined;
  /** Neither a panel nor a bar covers the view there. */
  isInView: boolean;
}

const chosen = 'tvl-gallery-item-dragging';

/** Finds the items to which relations are led: in a view, and in the list of a category beside it. */
export class RelationTargets {
  readonly #grix: Workspace;
  #marked: HTMLElement | undefined;

  constructor(grix: Workspace) {
    this.#grix = grix;
  }

  /** The callback tells which item of the view is there. Lines out of the list itself can't lead back to it. */
  find(event: Event, itemAt: () => number, fromList: boolean): RelationTarget {
    const { diagram, shell } = this.#grix;
    const { x, y } = pagePoint(event);
    const under = elementAt(x - window.scrollX, y - window.scrollY);
    const entry = fromList ? undefined : shell.galleries.itemsInCategory.entryOf(under);
    const isInView = diagram.page.contains(under);
    const item = entry ? Number(entry.dataset.itemid) : isInView ? itemAt() : -1;
    return { item, entry, isInView };
  }

  /** Marks the entry that would be taken. */
  mark(entry?: HTMLElement): void {
    if (entry === this.#marked) return;
    this.#marked?.classList.remove(chosen);
    entry?.classList.add(chosen);
    this.#marked = entry;
  }
}
