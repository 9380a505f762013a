/*
 * Builds a button with a list of search links and controls when the list is open. Mouse, touch and
 * keyboard all go through `show`, which holds the one open state, places the list and fades it.
 * When the mouse leaves, the list does not close at once: a handler on the document follows the
 * pointer and closes the list as soon as it strays from the outline that `wayToList` computed.
 */
import {
  bindMouseOrTouchEvent,
  isTouchEvent,
  listen,
  type Point,
  pointInPolygon,
  translate,
  unlisten,
} from '../../core';
import { iconSvg } from '../icons';
import { makePressable, moveFocusWithArrows } from '../pressable';
import { fade } from '../toolkit';

type Edges = Pick<DOMRect, 'left' | 'top' | 'right' | 'bottom'>;

const EDGE = 30;
/** The way between button and list begins this far inside of them. */
const INSET = 2;

/** A magnifier that opens web searches for a text, one link for each search engine. */
export function createSearchMenu(
  query: string,
  engines: readonly (readonly [string, string])[],
): HTMLElement {
  const menu = document.createElement('ul');
  menu.className = 'tvl-popupmenu tvl-popupmenu-down';
  const entry = document.createElement('li');
  const button = document.createElement('div');
  button.className = 'tvl-sectionpopup';
  button.innerHTML = `<div class="tvl-sectionpopupframe"></div><div class="tvl-sectionpopupicon">${iconSvg(20)}${iconSvg(21)}</div>`;
  const list = document.createElement('ul');
  button.ariaLabel = translate('search');
  button.ariaHasPopup = 'true';
  for (const [template, label] of engines) {
    const link = document.createElement('a');
    // Encoding keeps characters such as "&" and "#" from ending the search text early. It also
    // turns "$" into "%24", so `replace` finds no special pattern in it.
    link.href = template.replace('*u*', encodeURIComponent(query));
    link.target = '_blank';
    link.rel = 'noopener noreferrer';
    link.textContent = label;
    const row = document.createElement('li');
    row.append(link);
    list.append(row);
  }
  entry.append(button, list);
  menu.append(entry);
  bindMenu(menu, entry, button, list);
  return menu;
}

function bindMenu(menu: HTMLElement, entry: HTMLElement, button: HTMLElement, list: HTMLElement): void {
  const frame = button.firstElementChild as HTMLElement;
  let open = false;

  const show = (visible: boolean) => {
    // Comes before the check for a change: a pointer that returns to the open list must also end
    // the pursuit, or the old outline could still close it.
    unlisten(document, 'mousemove.tvlSearchMenu');
    if (visible === open) return;
    open = visible;
    if (visible) placeList(menu, button, list);
    for (const part of [frame, list]) fade(part, visible, visible ? 200 : 0);
  };
  makePressable(
    button,
    () => {
      // Shown first, since a link in a hidden list cannot take the focus.
      show(true);
      list.querySelector('a')?.focus();
    },
    { keepFocus: true },
  );
  moveFocusWithArrows(list, 'a');
  listen(list, 'keydown', (event) => {
    if (event.key !== 'Escape') return undefined;
    show(false);
    button.focus();
    return false;
  });
  bindMouseOrTouchEvent(entry, 'mouseenter', (event) => {
    if (isTouchEvent(event)) return;
    unlisten(document, 'mousemove.tvlSearchMenu');
    show(true);
  });
  bindMouseOrTouchEvent(entry, 'mouseleave', (event) => {
    if (isTouchEvent(event) || !open) return;
    // From one row to the next the pointer leaves only the row.
    if (entry.contains((event as MouseEvent).relatedTarget as Node | null)) return;
    const way = wayToList(button.getBoundingClientRect(), list.getBoundingClientRect());
    const follow = ({ clientX, clientY }: MouseEvent) => {
      if (!pointInPolygon(clientX, clientY, way)) show(false);
    };
    listen(document, 'mousemove.tvlSearchMenu', follow);
    // The leaving event is tested at once, so a pointer that left on the far side closes the list
    // without another move.
    follow(event as MouseEvent);
  });
  // The hover handlers ignore touch, so a tap has to toggle the list itself. Clicks on a link are
  // left to the browser.
  bindMouseOrTouchEvent(entry, 'click', (event) => {
    if (list.contains(event.target as Node)) return undefined;
    // With a mouse the list is open already when the click comes.
    show(isTouchEvent(event) ? !open : true);
    return false;
  });
}

/** Outline of button, list and what lies between them: the list stays open while the pointer is on its way. */
function wayToList(button: DOMRect, list: DOMRect): Point[] {
  // Shrinking both boxes puts a pointer that has just crossed an outer edge clearly outside the
  // outline.
  const [b, l] = [button, list].map(({ left, top, right, bottom }) => ({
    left: left + INSET,
    top: top + INSET,
    right: right - INSET,
    bottom: bottom - INSET,
  })) as [Edges, Edges];
  // The corners run round the shape in order, as a polygon needs. A button from 0 to 30 both ways
  // and a list below it, 200 wide from 30 to 230, give an outline down the left side to 228, right
  // to 198, up to 32, back to 28 and up to 2.
  const corners: [number, number][] =
    l.top > b.top
      ? [
          [b.left, b.top],
          [b.left, b.bottom],
          [l.left, l.bottom],
          [l.right, l.bottom],
          [l.right, l.top],
          [b.right, l.top],
          [b.right, b.top],
        ]
      : [
          [b.left, b.top],
          [b.left, b.bottom],
          [b.right, b.bottom],
          [b.right, l.bottom],
          [l.right, l.bottom],
          [l.right, l.top],
          [l.left, l.top],
        ];
  return corners.map(([x, y]) => ({ x, y }));
}

/** Below the button while there is room for most of the list, else above it. */
function placeList(menu: HTMLElement, button: HTMLElement, list: HTMLElement): void {
  // A height left from an earlier opening has to go, and the list has to be displayed for a
  // moment, or it could not be measured.
  list.style.height = 'auto';
  list.style.display = 'block';
  const { top } = menu.getBoundingClientRect();
  const frame = button.offsetHeight;
  const height = list.offsetHeight;
  list.style.display = 'none';
  // In a window 600 high, a button 30 high at 280 has its middle at 295, above 300, so a list of
  // 400 opens downward and is cut to 570 - 30 - 280 = 260. At 400 it opens upward with room for
  // 370.
  const down = top + frame + height < innerHeight - EDGE || top + frame / 2 < innerHeight / 2;
  const room = down ? innerHeight - EDGE - frame - top : top - EDGE;
  menu.classList.toggle('tvl-popupmenu-down', down);
  menu.classList.toggle('tvl-popupmenu-up', !down);
  // However little room there is, the list keeps 100 pixels, or its full height if that is less.
  if (height > room) list.style.height = `${Math.max(Math.min(100, height), room)}px`;
}
