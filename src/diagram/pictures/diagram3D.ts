import type { Workspace } from '../../workspace';
import { withOwnPlaces } from '../flatView/layoutPoints';
import { layOutIn3D } from '../layouts';
import { Diagram } from '../model/diagram';

/** The shown items in space, as a diagram of its own: what is on the screen stays as it is. */
export async function makeDiagram3D(grix: Workspace): Promise<Diagram> {
  const { view } = grix.diagram;
  if (!view.reply) throw new Error('There is no diagram to lay out.');
  const reply = withOwnPlaces(view.reply);
  await layOutIn3D(reply, view, 'copy');
  const diagram = new Diagram(view, grix.session);
  diagram.updateFromMap(reply);
  return diagram;
}
