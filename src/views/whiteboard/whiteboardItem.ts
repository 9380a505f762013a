import type { ItemReply, Named } from '../../../protocol';
import type { Workspace } from '../../workspace';

/** Items with this tag can be shown as whiteboards. */
export const whiteboardTag = '#board';

interface Reply {
  i: readonly { i: number; tg?: number[] }[];
  it: readonly { ti: number; tn: string }[];
}

/** The root of a loaded diagram if it can be a whiteboard, else -1. */
export function findWhiteboard({ i: [root], it: categories }: Reply): number {
  const tag = categories?.find(({ tn }) => tn === whiteboardTag)?.ti;
  return root && tag !== undefined && root.tg?.includes(tag) ? root.i : -1;
}

/** All whiteboards of the knowledge base, the oldest first. */
export async function listWhiteboards({ knowledge }: Workspace): Promise<Named[]> {
  const tags = await knowledge.categories.find('items', whiteboardTag);
  const tag = tags.find(({ name }) => name === whiteboardTag);
  if (!tag) return [];
  const items = await knowledge.items.inCategory(tag.id);
  return items.toSorted((one, other) => one.i - other.i);
}

/** Makes a whiteboard of an item, or an ordinary item of a whiteboard; its other tags stay. */
export function markAsWhiteboard(
  { editing }: Workspace,
  id: number,
  isWhiteboard: boolean,
  undoText: string,
): Promise<void> {
  const change = ({ tg }: ItemReply) => {
    const others = tg.filter(({ n }) => n !== whiteboardTag).map(({ i }) => i);
    return { itemtags: JSON.stringify(isWhiteboard ? [...others, whiteboardTag] : others) };
  };
  return editing.items.changeItem(id, change, undoText, { reload: false });
}
