import type { MapRequest } from '../../protocol';
import type { Session } from '../core';

const noFilter = {
  excludeitemids: '[]',
  excludeitemtemplateids: '[]',
  excluderelationids: '[]',
  excluderelationtemplateids: '[]',
};

/** One item without its surroundings: the way to the settings, or to a note. */
function smallRequest({ database }: Session, id: number): MapRequest & { action: 'map' } {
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
    database,
  };
}

/** Asks for the settings and saved views of a knowledge base before anything is laid out. */
export const settingsRequest = (session: Session) => ({ ...smallRequest(session, -1), bookmarks: 1 });

export const noteRequest = (session: Session, id: number) => ({
  ...smallRequest(session, id),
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

type TableRelations = MapRequest['tablerelations'];

/** So many items around one, over relations of every level; where fewer hang on it, strangers follow. */
export const partRequest = (session: Session, id: number, items: number, tablerelations: TableRelations) => ({
  ...smallRequest(session, id),
  ...roomFor(items),
  tablerelations,
  everything: 1,
  bare: 1,
});

/** An item with all that hangs on it, also what a filter or a limit keeps out of sight, as far as other items. */
export const wholeRequest = (
  session: Session,
  id: number,
  others: readonly number[],
  tablerelations: TableRelations,
) => ({
  ...smallRequest(session, id),
  ...roomFor(everything),
  crosslinks: 1,
  tablerelations,
  excludeitemids: JSON.stringify(others),
  imagecache: JSON.stringify([...session.itemImageCache.keys()]),
  bare: 1,
});
