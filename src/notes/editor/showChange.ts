import { caretBox } from './caret';
import { getEditorRange } from './selection';

/** Half a line: of whatever was changed it is enough to see this much. */
const enough = 12;
const margin = 8;

/** How far to scroll in one direction until something is in sight, whole if it fits; 0 when it is. */
function wayTo(start: number, end: number, room: number): number {
  const seen = Math.min(end, room) - Math.max(start, 0);
  if (seen >= Math.min(end - start, enough)) return 0;
  return start - Math.max(margin, Math.min(room / 3, room - margin - (end - start)));
}

function selectionBox(page: Document): DOMRect | undefined {
  const range = getEditorRange(page);
  return range && !range.collapsed ? range.getBoundingClientRect() : caretBox(page);
}

/**
 * Takes a change back or repeats it, and scrolls there when nothing of it is in sight. The change gives its places;
 * without any it is where the selection is then.
 */
export function showChange(page: Document, change: () => Range[]): void {
  const view = page.defaultView!;
  const { style } = page.documentElement;
  // Browsers would scroll along with what was in sight before.
  style.setProperty('overflow-anchor', 'none');
  const boxes = change().map((place) => place.getBoundingClientRect());
  const shown = boxes.filter(({ height }) => height > 0);
  const selected = selectionBox(page);
  if (shown.length === 0 && selected) shown.push(selected);
  const ways = shown.map(({ left, right, top, bottom }) => ({
    left: wayTo(left, right, view.innerWidth),
    top: wayTo(top, bottom, view.innerHeight),
  }));
  if (ways[0] && ways.every(({ left, top }) => left || top)) view.scrollBy(ways[0]);
  style.removeProperty('overflow-anchor');
}
