import { nextFrame, showNotice, translate } from '../../core';
import type { Workspace } from '../../workspace';

/** The items that the user was told of, with their knowledge base. */
let told: { ids: number[]; database: string; takeBack: () => void } | undefined;

const drawnIds = ({ diagram }: Workspace): number[] => diagram.view.reply?.i.map(({ i }) => i) ?? [];

/**
 * Loads the diagram after a deletion. Items that hung on what was deleted are not drawn any more, but are still
 * there: the user is told so, before anything has moved to its new place.
 */
export async function loadAfterDeletion(
  grix: Workspace,
  deleted: readonly number[],
  load: () => Promise<void>,
): Promise<void> {
  const { session } = grix;
  const { database } = session;
  const { columns } = grix.views.shown;
  // A table ends with its last column that is left.
  const root = columns ? columns.roots.findLast((id) => !deleted.includes(id)) : session.root;
  const before = drawnIds(grix);
  const loaded = load();
  // A table loads one column after the other.
  await (columns ? loaded : replyArrived(grix, loaded));
  // Whoever went elsewhere meanwhile sees other items for that reason.
  if (session.database === database && (root === undefined || session.root === root)) {
    const drawn = new Set([...drawnIds(grix), ...deleted]);
    const ids = before.filter((id) => !drawn.has(id));
    if (ids.length) void tell(grix, ids);
  }
  await loaded;
}

/** Resolves when the reply of a load is there, while its diagram is still on its way to the screen. */
async function replyArrived({ diagram }: Workspace, loaded: Promise<void>): Promise<void> {
  const { reply } = diagram.view;
  let isOver = false;
  const end = () => {
    isOver = true;
  };
  loaded.then(end, end);
  while (!isOver && diagram.view.reply === reply) await nextFrame();
}

async function tell(grix: Workspace, ids: number[]): Promise<void> {
  const { session, editing, knowledge } = grix;
  const { database } = session;
  const step = await knowledge.steps.next();
  const undo = async () => {
    // Only the deletion is offered to be undone, not what was done since.
    if (session.database !== database) return;
    if ((await knowledge.steps.next()) === step) await editing.undo.undoRedo(true);
    else showNotice(translate('items_out_of_sight'));
  };
  const offer = { text: translate('undo'), click: () => void undo() };
  told = { ids, database, takeBack: showNotice(translate('items_out_of_sight'), offer) };
}

/** Takes the notice back when the items are there again, or another knowledge base is. */
export function updateOutOfSight(grix: Workspace): void {
  if (!told) return;
  const drawn = new Set(drawnIds(grix));
  if (told.database === grix.session.database && !told.ids.every((id) => drawn.has(id))) return;
  told.takeBack();
  told = undefined;
}
