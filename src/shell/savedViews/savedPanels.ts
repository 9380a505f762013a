import { type Bookmark, isSmallScreen } from '../../core';
import type { Workspace } from '../../workspace';

/** Panels by the key under which a view remembers that they are pinned. */
const panels = [
  ['ssb', 'id-sidebar'],
  ['skg', 'id-knowledgebase'],
  ['seg', 'id-editmode'],
  ['sfg', 'id-format-diagram'],
  ['ssg', 'id-search-items'],
  ['sig', 'id-items-in-category'],
  ['svg', 'id-viewmode'],
  ['sdg', 'id-diagramnavigation'],
  ['shg', 'id-help'],
] as const;

/** Those that can be made wider. */
const widths = [
  ['ssgw', 'id-search-items'],
  ['tw', 'id-textnote'],
] as const;

export function keepPanels({ shell: { galleries } }: Workspace, view: Bookmark): void {
  for (const [key, id] of panels) view[key] = galleries.isPinned(id);
  for (const [key, id] of widths) view[key] = galleries.widthOf(id);
  view.t = galleries.isOpen('id-textnote');
}

/** On a small screen panels would leave nothing of the diagram. */
export function showPanels({ notes, shell: { galleries } }: Workspace, view: Bookmark): void {
  if (isSmallScreen) return;
  for (const [key, id] of widths) galleries.setWidth(id, view[key]);
  for (const [key, id] of panels) galleries.showPinned(id, view[key]);
  if (!notes.pane?.isHeld) galleries.showNotes(view.t);
}
