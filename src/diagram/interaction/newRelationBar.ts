import type { Grix } from '../../component';
import { ajaxForCPP, clampPopupPosition } from '../../core';
import { fade, tvltooltip } from '../../widgets';
import { resetRelatedItem } from './relatedItemField';

const fadeTime = 300;

/** Opens the bar above an item from which a new relation is to start. */
export function showNewRelationBar(grix: Grix, id: number, sequence: number): void {
  const { diagram, editing, element } = grix;
  const label = diagram.drawing.labels.get(id);
  const bar = element.querySelector<HTMLElement>('.newrelationbar');
  if (!label || !bar) return;
  tvltooltip.close();
  ajaxForCPP({ action: 'seteditmode', editmode: 1 });
  editing.showEditOverlays();
  bar.dataset.pid = String(id);
  bar.dataset.sn = String(sequence);
  // Its size is known only once it is displayed.
  Object.assign(bar.style, { display: 'block', opacity: '0', left: '0', top: '0' });
  const place = clampPopupPosition(element, diagram.page, bar, label.left, label.top - bar.offsetHeight);
  [bar.style.left, bar.style.top] = place.map((value) => `${value}px`);
  fade(bar, true, fadeTime);
  resetRelatedItem(bar);
}
