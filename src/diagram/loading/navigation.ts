import type { Grix } from '../../component';
import { defaultAnimationTime, getSetting } from '../../core';
import { display } from '../view';

/** Shows an item: selects it where it is drawn, else loads the diagram around it. */
export async function navigateToItem(grix: Grix, id: number, loadAsRoot?: boolean): Promise<void> {
  const { core, diagram, editing } = grix;
  const { view } = diagram;
  await editing.closeDocumentView?.(500);
  const isRoot = id === core.session.root;
  const load =
    (loadAsRoot ?? getSetting('browsealwaysload')) && view.displayMode === display.diagram && !isRoot;
  const item = view.diagram?.getItem(id);
  if (!load && item && item.after.radius > 0 && view.displayMode !== display.table) {
    core.addToBrowseHistory(id, item.text);
    diagram.select(id, -1, { scroll: true });
    return;
  }
  if (isRoot) return;
  await diagram.load({ root: id, selection: [id], duration: defaultAnimationTime, scroll: true });
}
