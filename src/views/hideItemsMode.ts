import type { Grix } from '../component';
import { shortAnimationTime, translate } from '../core';

/** Clicks on items no longer hide them. What was hidden becomes one undo step and stays out of the diagram. */
export function endHideItemsMode({ container, core, diagram, shell, views }: Grix): void {
  const mode = diagram.view.hideItemsMode;
  diagram.view.hideItemsMode = undefined;
  views.setHideItemsButtonSelected?.(false);
  container.querySelector('.quickaccesstoolbar')?.classList.remove('invisible');
  container.querySelector('.closetoolbar')?.classList.add('invisible');
  if (!mode || mode.undoPosition < 0) return;
  core.combineUndoActions(mode.undoPosition, translate('hide_item'), () => {
    for (const tag of mode.tags) core.filter.excludeitemtemplates.add(tag);
    core.filter.store();
    void diagram.load({ duration: shortAnimationTime });
    if (mode.tags.size > 0) shell.fillCategoryFilterSection?.('items');
  });
}
