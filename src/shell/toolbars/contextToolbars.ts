import type { Grix } from '../../component';
import { listen } from '../../core';

/** The frames and bars beside items and relations go when the pointer has left them all. */
export function bindContextToolbars(grix: Grix): void {
  const { diagram, element, views } = grix;
  const parts = '.itemselector, .relationselector, .textselector, .itemtoolbar, .relationtoolbar';
  listen(element.querySelectorAll(parts), 'mouseleave.contextToolbar', (event) => {
    if (diagram.isPointerOverPopup(event)) return;
    const onRelation =
      (event.target as Element).matches('.relationselector') &&
      (diagram.hitTest(event)?.relationIndex ?? -1) >= 0;
    if (!onRelation) views.scheduleContextToolbarHide();
  });
}
