import type { DiagramProperties } from '../../protocol';
import type { Grix } from '../component';
import { setOrDeleteField, withWaitScreen } from '../core';

/** How the diagram is loaded after a setting was changed. */
export interface Reload {
  /** Milliseconds of the transition. */
  duration?: number;
  /** Draws even while the page of the diagram is hidden. */
  scroll?: boolean;
  /** Lays the diagram out anew. */
  force?: boolean;
}

export type PropertyChanges = { [Key in keyof DiagramProperties]?: DiagramProperties[Key] | null };

/** Stores settings of the knowledge base; null removes one. Those that could not be stored don't count. */
export async function storeDiagramProperties(
  { core }: Grix,
  changes: PropertyChanges,
  undoText: string,
  viewBefore?: string,
): Promise<void> {
  const properties = core.session.diagramProperties;
  const before = { ...properties };
  const keys = Object.keys(changes);
  for (const key of keys) setOrDeleteField(properties, key, changes[key]);
  try {
    await core.saveDiagramProperties(undoText, viewBefore);
  } catch (error) {
    // The next setting that is stored must not bring these along.
    for (const key of keys) setOrDeleteField(core.session.diagramProperties, key, before[key]);
    throw error;
  }
}

/** Stores settings of the knowledge base as an undo step and shows the diagram with them; rejects when it could not. */
export function setDiagramProperties(
  grix: Grix,
  changes: PropertyChanges,
  undoText: string,
  reload: Reload = {},
): Promise<void> {
  return withWaitScreen(async () => {
    await storeDiagramProperties(grix, changes, undoText);
    await grix.diagram.load(reload);
  });
}

/**
 * Stores a setting where the knowledge base may be edited; elsewhere the view alone shows it. When it could not be
 * stored, `takeBack` gives the view its value from before, and the panels show that.
 */
export async function keepOrReload<Key extends keyof DiagramProperties>(
  grix: Grix,
  key: Key,
  value: DiagramProperties[Key],
  undoText: string,
  reload: Reload,
  takeBack?: () => void,
): Promise<void> {
  if (!grix.options.editmode) return grix.diagram.load(reload);
  try {
    await setDiagramProperties(grix, { [key]: value }, undoText, reload);
  } catch (error) {
    takeBack?.();
    grix.core.changes.settings.announce();
    throw error;
  }
}
