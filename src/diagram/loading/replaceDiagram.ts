import type { Workspace } from '../../workspace';
import { Diagram } from '../model/diagram';
import type { LaidOutReply } from '../records';

/** Makes the diagram in which what is on the screen gives way to a reply. */
export function replaceDiagram(grix: Workspace, reply: LaidOutReply): void {
  const { session, views } = grix;
  const { view } = grix.diagram;
  const drawn = view.drawn;
  if (views.shown.columns) {
    // The columns make one diagram of all that they show.
    view.reply = reply;
    view.drawn ??= new Diagram(view, session);
    return;
  }
  const diagram = new Diagram(view, session);
  if (drawn) {
    const { width, height, layoutWidth, layoutHeight, scrollX, scrollY } = drawn;
    Object.assign(diagram, { width, height, layoutWidth, layoutHeight, scrollX, scrollY });
  }
  // Not the reply before this one: when its layout was broken off, it has no places.
  const { previousReply } = view;
  if (previousReply && !previousReply.databaseChanged) diagram.buildFromMap(previousReply);
  // What stays can be selected also before its new place is known.
  for (const { i } of reply.i) diagram.getItem(i)?.stay();
  // What gives way brings its pictures along, also those that were taken away meanwhile.
  for (const { i, k } of reply.i) {
    if (!k && reply.heldPictures?.has(i) === false) session.itemImageCache.delete(i);
  }
  view.reply = reply;
  view.drawn = diagram;
}
