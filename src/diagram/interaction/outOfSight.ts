import type { Grix } from '../../component';
import { showNotice, translate } from '../../core';

/** The items that the user was told of, with their knowledge base. */
let told: { ids: number[]; database: string; takeBack: () => void } | undefined;

const drawnIds = ({ diagram }: Grix): number[] => diagram.view.reply?.i.map(({ i }) => i) ?? [];

/**
 * Loads the diagram after a deletion. Items that hung on what was deleted are not drawn any more, but are still
 * there: the user is told then.
 */
export async function loadAfterDeletion(
  grix: Grix,
  deleted: readonly number[],
  load: () => Promise<void>,
): Promise<void> {
  const { session } = grix.core;
  const { database, root } = session;
  const before = drawnIds(grix);
  await load();
  // Whoever went elsewhere meanwhile sees other items for that reason.
  if (session.database !== database || session.root !== root) return;
  const drawn = new Set([...drawnIds(grix), ...deleted]);
  const ids = before.filter((id) => !drawn.has(id));
  if (!ids.length) return;
  told = { ids, database, takeBack: showNotice(translate('items_out_of_sight')) };
}

/** Takes the notice back when the items are there again, or another knowledge base is. */
export function updateOutOfSight(grix: Grix): void {
  if (!told) return;
  const drawn = new Set(drawnIds(grix));
  if (told.database === grix.core.session.database && !told.ids.every((id) => drawn.has(id))) return;
  told.takeBack();
  told = undefined;
}
