import type { Grix } from '../../component';
import { translate } from '../../core';
import { Toolbar } from '../../widgets';
import { createEditOverlay } from '../toolbars/editOverlay';

/** The bar that takes the place of the quick-access toolbar while clicks hide items. */
export function buildCloseToolbar(grix: Grix): void {
  const element = document.createElement('div');
  element.className = 'closetoolbar tvl-modern-toolbar invisible';
  grix.container.prepend(element);
  const bar = new Toolbar(element);
  element.prepend(createEditOverlay());
  const end = () => grix.views.endHideItemsMode();
  const text = translate('end_hide_items_on_click');
  bar.addtoolbartextbutton('id-hide-items-on-click-item', text, '', true, true, -1, false, end);
  bar.setlast();
}

/** From now on a click on an item hides it or shows it again; all of it becomes one undo step at the end. */
export function startHideItemsMode(grix: Grix): void {
  const { core, diagram, shell, views } = grix;
  const mode = { undoPosition: -1, tags: new Set<number>() };
  shell.closeUnpinnedSideGalleries();
  diagram.view.hideItemsMode = mode;
  views.setHideItemsButtonSelected?.(true);
  core.getNextUndoPos((position) => {
    mode.undoPosition = position;
    grix.container.querySelector('.quickaccesstoolbar')?.classList.add('invisible');
    grix.container.querySelector('.closetoolbar')?.classList.remove('invisible');
  });
}
