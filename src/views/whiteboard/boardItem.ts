import type { ItemReply, Named } from '../../../protocol';
import { requestAction } from '../../core';
import type { Workspace } from '../../workspace';

/** Items with this tag can be shown as whiteboards. */
export const boardTag = '#board';

interface Reply {
  i: readonly { i: number; tg?: number[] }[];
  it: readonly { ti: number; tn: string }[];
}

/** The root of a loaded diagram if it can be a whiteboard, else -1. */
export function findBoard({ i: [root], it: categories }: Reply): number {
  const tag = categories?.find(({ tn }) => tn === boardTag)?.ti;
  return root && tag !== undefined && root.tg?.includes(tag) ? root.i : -1;
}

const everything = 1_000_000;

/** All whiteboards of the knowledge base, the oldest first. */
export async function listBoards({ session }: Workspace): Promise<Named[]> {
  const { database } = session;
  const search = { search: boardTag, maxsearchresults: everything, templatetype: 0, database } as const;
  const { h: categories } = await requestAction({ action: 'searchtemplate', ...search });
  const tag = categories?.find(({ v }) => v === boardTag);
  if (!tag) return [];
  const request = { id: tag.i, maxresults: everything, database };
  const { n, i: items } = await requestAction({ action: 'getitemsincategory', ...request });
  return n === 0 ? items.toSorted((one, other) => one.i - other.i) : [];
}

/** Makes a whiteboard of an item, or an ordinary item of a whiteboard; its other tags stay. */
export function markAsBoard(
  { editing }: Workspace,
  id: number,
  isBoard: boolean,
  undoText: string,
): Promise<void> {
  const change = ({ tg }: ItemReply) => {
    const others = tg.filter(({ n }) => n !== boardTag).map(({ i }) => i);
    return { itemtags: JSON.stringify(isBoard ? [...others, boardTag] : others) };
  };
  return editing.items.changeItem(id, change, undoText, { reload: false });
}
