import type { Grix } from '../../component';
import { Diagram } from '../model/diagram';
import type { LaidOutReply } from '../records';
import { display } from '../view';

/** Makes the diagram in which what is on the screen gives way to a reply. */
export function replaceDiagram(grix: Grix, reply: LaidOutReply): void {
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
  // Not the reply before this one: when its layout was broken off, it has no places.
  const { previousReply } = view;
  if (previousReply && !previousReply.databaseChanged) diagram.buildFromMap(previousReply);
  view.reply = reply;
  view.diagram = diagram;
}
