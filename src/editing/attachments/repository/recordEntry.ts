/*
 * Builds the rows of the repository list: entries for files and, for an unfolded one, the list of
 * places where it is attached. An entry starts with its name alone; `completeEntry` adds preview,
 * buttons and count, and `reduceEntry` strips them again, while id, type and fold state sit on the
 * entry itself and survive both. The link list is no child of its entry but its next sibling, and
 * `updateLinks` relies on that. Names may hold HTML, so they are turned into plain text before
 * they are displayed.
 */
import type { RepositoryLink, RepositoryRecord } from '../../../../protocol';
import { htmlToText, makeElement, translate } from '../../../core';
import { iconSvg } from '../../../widgets';
import { getAttachmentIcon } from '../attachmentIcon';

const icons = { closed: 82, open: 84, remove: 80, background: 194 };
const enabledItem = 'tvl-gallery-item tvl-gallery-item-enabled';

export const plainName = (name: string | undefined): string => htmlToText(name ?? '').trim();

function iconButton(className: string, icon: number, tooltip: string): HTMLElement {
  const button = makeElement(className);
  button.innerHTML = iconSvg(icon);
  button.title = button.ariaLabel = tooltip;
  button.role = 'button';
  return button;
}

/**
 * A name that is empty once its markup is gone becomes a no-break space, so the element still
 * holds a line of text.
 */
const nameOf = (className: string, name: string) => makeElement(className, plainName(name) || '\u00a0');

/** An entry with no more than its name: thousands of them are made when the panel opens. */
export function makeRecordEntry({ id, n, d, f }: RepositoryRecord): HTMLElement {
  const entry = makeElement(`tvl-repository-item ${enabledItem}`);
  entry.dataset.recordid = String(id);
  entry.dataset.ft = f;
  entry.dataset.recordname = n;
  entry.title = d;
  entry.role = 'treeitem';
  entry.ariaExpanded = 'false';
  // Script can focus the entry, but the Tab key skips it; the panel gives tabIndex 0 to the line
  // where Tab shall enter.
  entry.tabIndex = -1;
  entry.append(nameOf('tvl-repository-item-name', n));
  return entry;
}

/** Adds to an entry what one sees and presses there; the preview may come later. */
export function completeEntry(entry: HTMLElement, record: RepositoryRecord): void {
  const preview = document.createElement('img');
  preview.className = 'tvl-repository-item-preview';
  preview.alt = '';
  // Images can be dragged by default, and the browser's own drag would get in the way of dragging
  // the entry.
  preview.draggable = false;
  const expander = makeElement('tvl-repository-item-expand');
  // An entry may be completed again while it is unfolded, so the icon follows its state.
  expander.innerHTML = iconSvg(entry.ariaExpanded === 'true' ? icons.open : icons.closed);
  entry.prepend(expander, preview);
  entry.append(makeElement('tvl-repository-item-count', String(record.a.length)));
  if (record.f === 'f') {
    const tooltip = translate('tt_use_as_background_image');
    entry.append(iconButton('tvl-repository-item-background', icons.background, tooltip));
  }
  entry.append(
    iconButton('tvl-repository-item-delete', icons.remove, translate('tt_delete_repository_item')),
  );
  // A record listed without its preview has no `p`; the panel calls `showPreview` for it later.
  if (record.p !== undefined) void showPreview(entry, record);
}

/** Shows the preview, or the icon of the type. */
export async function showPreview(
  entry: HTMLElement,
  record: Pick<RepositoryRecord, 'n' | 't' | 'p'>,
): Promise<void> {
  const address = await getAttachmentIcon(record);
  // Looked up after the wait, because the entry may have been reduced meanwhile and have no image
  // any more.
  const preview = entry.querySelector<HTMLImageElement>('.tvl-repository-item-preview');
  if (preview) preview.src = address;
}

/** Takes away what `completeEntry` added. */
export function reduceEntry(entry: HTMLElement): void {
  entry.replaceChildren(entry.querySelector('.tvl-repository-item-name')!);
}

export function setExpanded(entry: HTMLElement, open: boolean): void {
  entry.ariaExpanded = String(open);
  // A reduced entry has no expander; `completeEntry` reads the state when it makes one.
  const expander = entry.querySelector('.tvl-repository-item-expand');
  if (expander) expander.innerHTML = iconSvg(open ? icons.open : icons.closed);
}

/** Where the record is attached. */
export function makeLinkList(record: RepositoryRecord): HTMLElement {
  const list = makeElement('tvl-repository-item-attachments');
  list.dataset.recordid = String(record.id);
  list.role = 'group';
  if (record.a.length) list.append(...record.a.map(makeLinkRow));
  else list.append(makeElement('tvl-gallery-status', translate('repository_item_not_attached')));
  return list;
}

/** Shows where the record is attached now. When a row goes the others stay. */
export function updateLinks(entry: HTMLElement, record: RepositoryRecord): void {
  const count = entry.querySelector('.tvl-repository-item-count');
  if (count) count.textContent = String(record.a.length);
  // A folded entry has no list behind it, so its next sibling would be something else.
  if (entry.ariaExpanded !== 'true') return;
  const list = entry.nextElementSibling!;
  const now = makeLinkList(record);
  for (const row of list.querySelectorAll<HTMLElement>('[data-attachmentid]'))
    if (!record.a.some(({ a }) => String(a) === row.dataset.attachmentid)) row.remove();
  // With links 7 and 8 and 7 gone, its row has just been removed, the texts agree and row 8 stays
  // the same element. When the last link goes, the new list holds a message instead, the texts
  // differ and the list is replaced.
  if (list.textContent !== now.textContent) list.replaceWith(now);
}

function makeLinkRow({ a, i, ir, n }: RepositoryLink): HTMLElement {
  const row = makeElement(`tvl-repository-attachment ${enabledItem}`);
  Object.assign(row.dataset, { attachmentid: String(a), itemid: String(i), isrelation: String(ir) });
  row.role = 'treeitem';
  row.tabIndex = -1;
  row.append(
    nameOf('tvl-repository-attachment-name', n),
    iconButton('tvl-repository-attachment-delete', icons.remove, translate('tt_delete_attachment_only')),
  );
  return row;
}
