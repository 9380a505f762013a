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

/** Stores one setting of the knowledge base as an undo step and shows the diagram with it; rejects when it could not. */
export function setDiagramProperty<Key extends keyof DiagramProperties>(
  grix: Grix,
  key: Key,
  value: DiagramProperties[Key] | null,
  undoText: string,
  reload: Reload = {},
): Promise<void> {
  const { core, diagram } = grix;
  const properties = core.session.diagramProperties;
  const before = properties[key];
  setOrDeleteField(properties, key, value);
  return withWaitScreen(async () => {
    try {
      await core.saveDiagramProperties(undoText);
    } catch (error) {
      // The next setting that is stored must not bring this one along.
      setOrDeleteField(properties, key, before);
      throw error;
    }
    await diagram.load(reload);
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
    await setDiagramProperty(grix, key, value, undoText, reload);
  } catch (error) {
    takeBack?.();
    grix.core.changes.settings.announce();
    throw error;
  }
}
