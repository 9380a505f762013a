import type { DiagramProperties } from '../../../protocol';
import type { Grix } from '../../component';
import { layoutIds } from '../../diagram';

/** What has an order reads best from left to right. */
export const leftToRight: DiagramProperties = {
  dl: layoutIds.flowchartLeftRight,
  dl3d: 1,
  wtr: 0,
  wcl: 1,
  dce: 0,
  mri: 0,
  sdrao: 0,
};

/**
 * Stores view settings that belong to an import. Gives where its undo step begins, -1 when nothing had to be changed.
 * Settings that the host refuses don't count.
 */
export async function prepareView(
  { diagram, knowledge, views, session }: Grix,
  settings: DiagramProperties,
  undoText: string,
): Promise<number> {
  const { diagramProperties } = session;
  if (Object.entries(settings).every(([key, value]) => diagramProperties[key] === value)) return -1;
  const position = await knowledge.steps.next();
  await views.storeDiagramProperties(settings, undoText);
  diagram.forgetSettings();
  diagram.skipInitialView();
  return position;
}
