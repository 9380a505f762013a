import type { Grix } from '../../component';
import { Diagram } from '../model/diagram';
import type { LaidOutReply } from '../records';
import { display } from '../view';

/** Makes the diagram in which the previous reply gives way to the new one. */
export function replaceDiagram(grix: Grix, previous: LaidOutReply | undefined, reply: LaidOutReply): void {
  const { view } = grix.diagram;
  const drawn = view.diagram;
  if (view.displayMode === display.table && drawn) return;
  const diagram = new Diagram(grix);
  if (drawn) {
    const { width, height, layoutWidth, layoutHeight, scrollX, scrollY } = drawn;
    const { selectedItemIds, selectedRelationId } = drawn;
    Object.assign(diagram, { width, height, layoutWidth, layoutHeight, scrollX, scrollY });
    Object.assign(diagram, { selectedItemIds, selectedRelationId });
  }
  if (previous) diagram.buildFromMap(previous);
  view.reply = reply;
  view.diagram = diagram;
}
