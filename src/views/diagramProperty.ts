import { showNotice, translate, withWaitScreen } from '../core';
import type { SettingChanges } from '../knowledge';
import type { Workspace } from '../workspace';

/** How the diagram is loaded after a setting was changed. */
export interface Reload {
  /** Milliseconds of the transition. */
  duration?: number;
  /** Draws even while the page of the diagram is hidden. */
  scroll?: boolean;
  /** Lays the diagram out anew. */
  force?: boolean;
}

/** Stores settings of the knowledge base. The user reads when those that are stored can't be read. */
export async function storeDiagramProperties(
  { knowledge }: Workspace,
  changes: SettingChanges,
  undoText: string,
  viewBefore?: string,
): Promise<void> {
  const isStored = await knowledge.settings.set(changes, undoText, viewBefore);
  if (!isStored) showNotice(translate('settings_unreadable'));
}

/** Stores settings of the knowledge base as an undo step and shows the diagram with them; rejects when it could not. */
export function setDiagramProperties(
  grix: Workspace,
  changes: SettingChanges,
  undoText: string,
  reload: Reload = {},
): Promise<void> {
  return withWaitScreen(async () => {
    await storeDiagramProperties(grix, changes, undoText);
    await grix.diagram.load(reload);
  });
}
