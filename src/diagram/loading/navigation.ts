import { callDesktop, defaultAnimationTime, getSetting } from '../../core';
import type { Workspace } from '../../workspace';

/** Goes to an item: the diagram is loaded around it, unless it is already. */
export async function loadAsRoot({ diagram, session }: Workspace, id: number): Promise<void> {
  if (id === session.root) return;
  callDesktop({ action: 'onitemselected', i: id, r: -1, search: '', setasroot: 1, redraw: 1 });
  await diagram.load({ root: id, duration: defaultAnimationTime, scroll: true });
}

/** Shows an item: selects it where it is drawn, else loads the diagram around it. */
export async function navigateToItem(grix: Workspace, id: number, loadAsRoot?: boolean): Promise<void> {
  const { core, diagram, editing, views, session } = grix;
  const { traits } = views.shown;
  const { view } = diagram;
  // A quiz that waits aside goes on later.
  if (!editing.documents.view.isAside) await editing.documents.view.close(500);
  // Who comes back before another root is there has to be led back, too.
  const isRoot = id === session.root && !diagram.isLoading;
  const load = (loadAsRoot ?? getSetting('browsealwaysload')) && traits.flat && !isRoot;
  const item = view.drawn?.getItem(id);
  if (!load && item && item.after.radius > 0 && !traits.columns) {
    core.addToBrowseHistory(id, item.text);
    diagram.selection.select(id, -1, { scroll: true });
    core.changes.redrawn.announce();
    return;
  }
  // The table may have to bring its column into sight.
  if (isRoot && !traits.columns) return;
  await diagram.load({ root: id, selection: [id], duration: defaultAnimationTime, scroll: true });
}
