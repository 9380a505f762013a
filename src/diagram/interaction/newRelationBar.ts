import type { Grix } from '../../component';
import { ajaxForCPP } from '../../core';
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
  // Its whole width is known only at the edge of the page.
  Object.assign(bar.style, { opacity: '0', left: '0', top: '0' });
  editing.showToolbarAt(bar, label.left, label.top, false);
  fade(bar, true, fadeTime);
  resetRelatedItem(bar);
}
