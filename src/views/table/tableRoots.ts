import type { UndoView } from '../../../protocol';
import type { Workspace } from '../../workspace';

/** The roots of the table's columns, and those still to be shown when a view comes back. */
export class TableRoots {
  readonly #grix: Workspace;
  #waiting: number[] | null = null;

  constructor(grix: Workspace) {
    this.#grix = grix;
  }

  /** Roots of the open table columns; outside the table view the current root. */
  getTableViewRootIDs(): number[] | number {
    const { views, session } = this.#grix;
    return views.shown.columns?.roots ?? session.root;
  }

  /** Takes the next root from the queue, which a list replaces; a number is the answer of an empty queue. */
  takeNextTableViewRoot(roots?: number[] | number): number {
    let root = -1;
    if (Array.isArray(roots)) this.#waiting = [...roots];
    else if (roots !== undefined) root = roots < 0 ? this.#grix.session.root : roots;
    return this.#waiting?.shift() ?? root;
  }

  /** The columns that follow the first one when a table is to show others than before. */
  takeTableViewRoots(): number[] | null {
    const roots = this.#waiting;
    this.#waiting = null;
    return roots;
  }

  /** What is shown now, as the view to which undoing the next step returns. */
  getUndoProperties(): string {
    const { diagram, session } = this.#grix;
    const roots = this.getTableViewRootIDs();
    const { primary } = diagram.selection;
    const view: UndoView = {
      ri: session.root,
      tvri: Array.isArray(roots) && roots.length ? roots : null,
      ...(primary >= 0 && { si: primary }),
    };
    return JSON.stringify(view);
  }
}
