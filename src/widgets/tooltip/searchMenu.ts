import { bindMouseOrTouchEvent, isTouchEvent, listen, translate } from '../../core';
import { iconSvg } from '../icons';
import { makePressable, moveFocusWithArrows } from '../pressable';
import { fade } from '../toolkit';

const EDGE = 30;
const GRACE = 250;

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
  let closing: ReturnType<typeof setTimeout> | undefined;

  const show = (visible: boolean) => {
    clearTimeout(closing);
    if (visible === open) return;
    open = visible;
    if (visible) placeList(menu, button, list);
    for (const part of [frame, list]) fade(part, visible, visible ? 200 : 0);
  };
  makePressable(
    button,
    () => {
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
    if (!isTouchEvent(event)) show(true);
  });
  bindMouseOrTouchEvent(entry, 'mouseleave', (event) => {
    // Time for a way to the list that leads past the corner of the button.
    if (!isTouchEvent(event)) closing = setTimeout(() => show(false), GRACE);
  });
  bindMouseOrTouchEvent(entry, 'click', (event) => {
    if (list.contains(event.target as Node)) return undefined;
    // With a mouse the list is open already when the click comes.
    show(isTouchEvent(event) ? !open : true);
    return false;
  });
}

/** Below the button while there is room for most of the list, else above it. */
function placeList(menu: HTMLElement, button: HTMLElement, list: HTMLElement): void {
  list.style.height = 'auto';
  list.style.display = 'block';
  const { top } = menu.getBoundingClientRect();
  const frame = button.offsetHeight;
  const height = list.offsetHeight;
  list.style.display = 'none';
  const down = top + frame + height < innerHeight - EDGE || top + frame / 2 < innerHeight / 2;
  const room = down ? innerHeight - EDGE - frame - top : top - EDGE;
  menu.classList.toggle('tvl-popupmenu-down', down);
  menu.classList.toggle('tvl-popupmenu-up', !down);
  if (height > room) list.style.height = `${Math.max(Math.min(100, height), room)}px`;
}
