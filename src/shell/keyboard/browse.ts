import { replyArrived } from '../../diagram';
import { holdKeysUntil } from '../../widgets';
import type { Workspace } from '../../workspace';

/** Goes to an item visited earlier, or with a negative number later; undefined when there is none. */
export function goBack(grix: Workspace, older: number): Promise<void> | undefined {
  const { core, diagram } = grix;
  if (!core.browseHistory.step(older)) return undefined;
  core.changes.history.announce();
  return diagram.navigateToItem(core.browseHistory.getCurrentHistoryRoot(), true);
}

/** The same for whoever doesn't wait for it; false when there is none. */
export const browse = (grix: Workspace, older: number): boolean => goBack(grix, older) !== undefined;

/** The same by a press: keys that follow are meant for that item. Who goes there by keys is on his way further back. */
export function browseByPress(grix: Workspace, older: number): void {
  const going = goBack(grix, older);
  if (going) void holdKeysUntil(replyArrived(grix, going));
}
