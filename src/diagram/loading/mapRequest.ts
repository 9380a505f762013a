import type { MapRequest } from '../../../protocol';
import type { Workspace } from '../../workspace';
import type { ColumnLoads } from '../shownView';

/** What one load asks for. */
export interface Load {
  root: number;
  /** Item to select, -1 for the new root. */
  select: number;
  search: string;
  /** Milliseconds of the transition. */
  duration: number;
  /** The view may scroll to the selection even while its page is hidden. */
  scroll: boolean;
  /** Layout and background are made anew. */
  force: boolean;
  /** Items that are selected from then on; by default those that were. */
  selection?: number[];
  /** Called when it is known where everything hangs. It may still be moving there. */
  taken?: () => void;
  /** Whatever is shown, as it is stored now: a table loads all its columns. */
  again?: boolean;
  /** The user did nothing: what is being searched stays. */
  keepsSearch?: boolean;
  /** The note of another item is shown, or on its way. */
  keepsNote?: boolean;
  /** What becomes of the columns of a table; left out, the table decides. */
  columns?: ColumnLoads;
}

export function loadRequest(grix: Workspace, load: Load, withNote: boolean): MapRequest & { action: 'map' } {
  const { view } = grix.diagram;
  const { session } = grix;
  const { filter, bookmarks } = grix.core;
  const { limits, shown: present } = grix.views;
  const { columns } = present;
  const shown = columns && load.columns ? columns.itemsBefore(load.columns.next[0].at) : [];
  return {
    action: 'map',
    id: load.root,
    search: load.search,
    ...limits.around(load.root),
    crosslinks: 1,
    hiddenrelations: JSON.stringify(view.hiddenRelations),
    tablerelations: view.tableRelations,
    hierarchical: view.isHierarchical() ? 1 : 0,
    bookmarks: bookmarks ? 0 : 1,
    expanded: view.expandItems === 1 || session.presenting.slides ? 1 : 0,
    displaymode: Math.max(0, view.displayMode),
    imagecache: JSON.stringify([...session.itemImageCache.keys()]),
    ...filter.toRequest([...limits.leftOutAround(load.root), ...shown]),
    textnoterecordid: -1,
    updatetextnote: withNote ? 1 : 0,
    database: session.database,
  };
}
