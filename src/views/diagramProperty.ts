import type { DiagramProperties } from '../../protocol';
import type { Grix } from '../component';
import { withWaitScreen } from '../core';

/** How the diagram is loaded after a setting was changed. */
export interface Reload {
  /** Milliseconds of the transition. */
  duration?: number;
  /** Draws even while the page of the diagram is hidden. */
  scroll?: boolean;
  /** Lays the diagram out anew. */
  force?: boolean;
}

/** Stores one setting of the knowledge base as an undo step and shows the diagram with it. */
export function setDiagramProperty<Key extends keyof DiagramProperties>(
  grix: Grix,
  key: Key,
  value: DiagramProperties[Key] | null,
  undoText: string,
  reload: Reload = {},
): Promise<void> {
  const { core, diagram } = grix;
  const properties = core.session.diagramProperties;
  if (value === null || value === undefined) delete properties[key];
  else properties[key] = value;
  return withWaitScreen(async () => {
    await core.saveDiagramProperties(undoText);
    await diagram.load(reload);
  });
}

/** Stores a setting where the knowledge base may be edited; elsewhere the view alone shows it. */
export function keepOrReload<Key extends keyof DiagramProperties>(
  grix: Grix,
  key: Key,
  value: DiagramProperties[Key],
  undoText: string,
  reload: Reload,
): Promise<void> {
  if (grix.options.editmode) return setDiagramProperty(grix, key, value, undoText, reload);
  return grix.diagram.load(reload);
}
