import type { Grix } from '../../component';

/** Goes to an item visited earlier, or with a negative number later; false when there is none. */
export function browse(grix: Grix, older: number): boolean {
  const { core, diagram } = grix;
  if (!core.browseHistory.step(older)) return false;
  core.changes.history.announce();
  void diagram.navigateToItem(core.browseHistory.getCurrentHistoryRoot(), true);
  return true;
}
