import type { Grix } from '../../component';

/**
 * Puts a bar above what lies between two heights of the diagram page, or below it where it would otherwise leave the
 * page or cover the quick-access bar. Tells whether it hangs below.
 */
export function placeBar(grix: Grix, bar: HTMLElement, x: number, top: number, bottom: number): boolean {
  const { diagram, editing } = grix;
  const { scrollTop, clientHeight } = diagram.page;
  const fitsAbove = top - bar.offsetHeight >= scrollTop;
  const fitsBelow = bottom + bar.offsetHeight <= scrollTop + clientHeight;
  if (fitsAbove) {
    editing.showToolbarAt(bar, x, top, false);
    if (!fitsBelow || !coversQuickAccess(grix, bar)) return false;
  }
  editing.showToolbarAt(bar, x, bottom, true);
  return true;
}

function coversQuickAccess({ element }: Grix, bar: HTMLElement): boolean {
  const quickAccess = element.querySelector('.quickaccesstoolbar');
  if (!quickAccess?.checkVisibility()) return false;
  const a = bar.getBoundingClientRect();
  const b = quickAccess.getBoundingClientRect();
  return a.left < b.right && b.left < a.right && a.top < b.bottom && b.top < a.bottom;
}
