import type { Workspace } from '../../workspace';

/**
 * Forgets what belongs to the knowledge base shown before. Gives the item to show first, or -1. For the same
 * knowledge base only the pictures are read anew, unless `force` is set.
 */
export function resetForDatabase(grix: Workspace, contentId: string, force: boolean): number {
  const { core, diagram, editing, views, session } = grix;
  const { view } = diagram;
  session.itemImageCache.clear();
  if (force || contentId !== session.loadedDatabase) {
    views.switching.apply(0);
    core.changes.knowledgeBase.announce();
    editing.emptyState.hide(true);
    views.hiding.giveUp();
    if (view.previousReply) view.previousReply.databaseChanged = true;
    view.forgetKnowledgeBase();
    diagram.surface.classList.add('tvl-outdated');
    session.setRoot(-1);
    diagram.forgetSettings();
    core.openRecords(contentId);
  }
  return core.browseHistory.getCurrentHistoryRoot();
}
