import type { Workspace } from '../../workspace';
import { fitAlone } from '../flatView/layoutExtent';
import { withOwnPlaces } from '../flatView/layoutPoints';
import { applyLayout, layoutInWorker, prepareLayout } from '../layouts';
import { Diagram } from '../model/diagram';

/**
 * What is shown, laid out around another of its items, as a diagram of its own. Undefined for an item that isn't there,
 * and on boards, which have no centre.
 */
export async function makeDiagramAround(
  grix: Workspace,
  root: number,
  signal?: AbortSignal,
): Promise<Diagram | undefined> {
  const { drawing, view } = grix.diagram;
  if (view.movesByCard() || !view.reply?.i.some(({ i }) => i === root)) return undefined;
  const reply = withOwnPlaces(view.reply);
  const input = prepareLayout(reply, view, {
    focus: root,
    measure: (measured, largestChildCount) => drawing.measureItemExtents(measured, largestChildCount),
  });
  const result = await layoutInWorker(input, signal, 'copy');
  applyLayout(reply, input, result, view.collapseDuplicateRelations > 0);
  const diagram = new Diagram(view, grix.session);
  const { width, height } = fitAlone(reply, view);
  Object.assign(diagram, { width, height, layoutWidth: width, layoutHeight: height });
  diagram.updateFromMap(reply);
  return diagram;
}
