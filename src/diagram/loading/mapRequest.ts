import type { MapRequest } from '../../../protocol';
import type { Workspace } from '../../workspace';
import type { ColumnLoads } from '../shownView';

const noFilter = {
  excludeitemids: '[]',
  excludeitemtemplateids: '[]',
  excluderelationids: '[]',
  excluderelationtemplateids: '[]',
};

/** One item without its surroundings: the way to the settings, or to a note. */
function smallRequest(grix: Workspace, id: number): MapRequest & { action: 'map' } {
  return {
    action: 'map',
    id,
    search: '',
    ...roomFor(1),
    crosslinks: 0,
    tablerelations: 0,
    hierarchical: 0,
    bookmarks: 0,
    expanded: 0,
    displaymode: 0,
    imagecache: '[]',
    ...noFilter,
    textnoterecordid: -1,
    updatetextnote: 0,
    database: grix.session.database,
  };
}

/** Asks for the settings and saved views of a knowledge base before anything is laid out. */
export const settingsRequest = (grix: Workspace) => ({ ...smallRequest(grix, -1), bookmarks: 1 });

export const noteRequest = (grix: Workspace, id: number) => ({
  ...smallRequest(grix, id),
  updatetextnote: 1,
});

/** How many items a diagram may have, how far from its root, and how many children each of them on the levels 1 to 4. */
export const limitsOf = (maxitems: number, maxlevel: number, children: readonly number[]) => ({
  maxitems,
  maxlevel,
  maxchildslevel1: children[0]!,
  maxchildslevel2: children[1]!,
  maxchildslevel3: children[2]!,
  maxchildslevel4: children[3]!,
});

/** Lets in so many items, wherever they hang. */
export const roomFor = (items: number, levels = items) =>
  limitsOf(items, levels, [items, items, items, items]);

/** More than any knowledge base holds. */
const everything = 1_000_000;

/** An item with all that hangs on it, also what a filter or a limit keeps out of sight, as far as other items. */
export const wholeRequest = (grix: Workspace, id: number, others: readonly number[]) => ({
  ...smallRequest(grix, id),
  ...roomFor(everything),
  crosslinks: 1,
  tablerelations: grix.diagram.view.tableRelations,
  excludeitemids: JSON.stringify(others),
  imagecache: JSON.stringify([...grix.session.itemImageCache.keys()]),
  bare: 1,
});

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
  /** Whatever is shown, as it is stored now: a table loads all its columns. */
  again?: boolean;
  /** The user did nothing: what is being searched stays. */
  keepsSearch?: boolean;
  /** What becomes of the columns of a table; left out, the table decides. */
  columns?: ColumnLoads;
}

export function loadRequest(grix: Workspace, load: Load, withNote: boolean): MapRequest & { action: 'map' } {
  const { view } = grix.diagram;
  const { session } = grix;
  const { filter, bookmarks } = grix.core;
  const otherBoards = grix.views.whiteboards.others(load.root);
  const { columns } = grix.views.shown;
  const shown = columns && load.columns ? columns.itemsBefore(load.columns.next[0].at) : [];
  return {
    action: 'map',
    id: load.root,
    search: load.search,
    ...grix.views.boardLimits.limitsOf(load.root),
    crosslinks: view.crossLinks,
    hiddenrelations: JSON.stringify(view.hiddenRelations),
    tablerelations: view.tableRelations,
    hierarchical: view.isHierarchical() ? 1 : 0,
    bookmarks: bookmarks ? 0 : 1,
    expanded: view.expandItems === 1 || session.presenting.slides ? 1 : 0,
    displaymode: Math.max(0, view.displayMode),
    imagecache: JSON.stringify([...session.itemImageCache.keys()]),
    ...filter.toRequest([...otherBoards, ...shown]),
    textnoterecordid: -1,
    updatetextnote: withNote ? 1 : 0,
    database: session.database,
  };
}
