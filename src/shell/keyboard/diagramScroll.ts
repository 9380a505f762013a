import { listen, unlisten } from '../../core';
import { tvltooltip } from '../../widgets';
import type { Workspace } from '../../workspace';

/** What stands beside an item or relation does not follow a scrolled page: it goes. */
export function bindDiagramScroll(grix: Workspace): void {
  const { page } = grix.diagram;
  const places = new WeakMap<EventTarget, string>();
  unlisten([document, page], 'scroll.diagram');
  listen([document, page], 'scroll.diagram', ({ currentTarget }) => {
    const scrolled = currentTarget === page ? page : document.documentElement;
    const place = `${scrolled.scrollLeft} ${scrolled.scrollTop}`;
    if ((places.get(scrolled) ?? '0 0') === place) return;
    places.set(scrolled, place);
    grix.shell.besides.hideNow();
    tvltooltip.close();
  });
}
