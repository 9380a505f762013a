/*
 * Fills the bar beside a relation with edit, delete and format buttons, and keeps it open while
 * the pointer is on it. The relation's id is kept on the selector element, not here.
 */
import type { Grix } from '../../component';
import { listen, translate } from '../../core';
import { namedIconSvg, Toolbar, tvltooltip } from '../../widgets';

/** The dark bar beside the relation that the pointer rests on. */
export function buildRelationToolbar(grix: Grix): void {
  const { diagram, editing, views } = grix;
  const element = grix.element.querySelector<HTMLElement>(':scope > .relationtoolbar')!;
  const selector = diagram.drawing.elements.textLayer.querySelector<HTMLElement>('.relationselector')!;
  // Read at each click, not once while the bar is built, so a button acts on the id the selector
  // carries then; without one it is -1.
  const relation = () => Number(selector.dataset.rid ?? -1);
  const bar = new Toolbar(element);
  const add = (id: string, key: string, icon: string, run: () => unknown) => {
    const svg = namedIconSvg(icon);
    bar.addtoolbarbutton(id, '', translate(key), svg, svg, false, false, -1, false, () => {
      void run();
    });
  };
  add('id-edit-relation', 'edit_relation_btn', 'edit', () => editing.showRelationDialog(relation()));
  add('id-delete-relation', 'delete_relation_btn', 'trash', () => editing.deleteRelation(relation()));
  editing.addRelationFormatButtons(bar);

  listen(element, 'mouseenter.contextToolbar', () => {
    // A hide timer still running would otherwise take the bar away from under the pointer.
    views.cancelToolbarHideTimer();
    tvltooltip.close(null, '.relationselector, .relationtoolbar');
    selector.style.display = element.style.display = 'block';
  });
}
