import type { Grix } from '../../component';
import { ajaxForCPP } from '../../core';
import { controlOf, GalleryItem } from '../../widgets';

/** The label switches with their entries in the view gallery and their names on the desktop host. */
const switches = [
  ['categories', ['id-show-categories', 'id-kanban-show-categories'], 'showcategories'],
  ['noteTag', ['id-show-note-tag'], 'shownotetag'],
  ['descriptionTag', ['id-show-description-tag'], 'showdescriptiontag'],
  ['moreRelationCount', ['id-show-more-relation-count'], 'showmorerelationCount'],
  ['hiddenRelationCount', ['id-show-hidden-relation-count'], 'showhiddenrelationCount'],
  ['itemShift', ['id-show-item-shift'], 'showitemshift'],
] as const;

/** Shows or hides everything that labels can carry. */
export function setAllLabelSettings(grix: Grix, on: boolean): void {
  const { labels } = grix.diagram.view;
  const changed = switches.filter(([name]) => labels[name] !== on);
  for (const [name, entries] of switches) {
    labels[name] = on;
    for (const id of entries) controlOf(grix.element.querySelector(`.${id}`), GalleryItem)?.setselected(on);
  }
  grix.diagram.drawing.applyLabelChipSwitches();
  grix.diagram.drawFrame();
  for (const [, , name] of changed) ajaxForCPP({ action: 'onsettingschanged', [name]: Number(on) });
}
