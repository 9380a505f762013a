import type { DiagramProperties } from '../../../protocol';
import { type Bookmark, completeBookmark, type StoredBookmark, translate } from '../../core';
import { display, layoutIds } from '../../diagram';
import { allViewSettings, type ViewSetting, viewSettings } from '../../views';
import type { Workspace } from '../../workspace';
import { keepPanels } from './savedPanels';

type SavedSetting = ViewSetting & Required<Pick<ViewSetting, 'saved'>>;
const settings = allViewSettings.filter((setting): setting is SavedSetting => setting.saved !== undefined);

/** The present view under a name; `saveRoot`: with the item, or the table's columns, around which it is seen. */
export function captureView(grix: Workspace, name: string, saveRoot: boolean): Bookmark {
  const { diagram, views } = grix;
  const view = completeBookmark({
    n: name,
    i: saveRoot ? views.tableRoots.getTableViewRootIDs() : -1,
    e: diagram.view.editMode,
  });
  for (const { saved, get } of settings) {
    const { key, part } = saved;
    const value = part ? { ...(view[key] as object), [part]: get(grix) } : get(grix);
    Object.assign(view, { [key]: value });
  }
  const { open: whiteboard } = views.whiteboards;
  if (whiteboard >= 0 && views.shown.traits.flat) view.wb = whiteboard;
  keepPanels(grix, view);
  return view;
}

/** The whiteboard that a view shows, -1 for none. Older views have it only as their root. */
export const whiteboardOf = ({ wb, dl, i, tv }: StoredBookmark): number => {
  if (tv === display.table) return -1;
  return wb ?? (dl === layoutIds.whiteboard && typeof i === 'number' ? i : -1);
};

/** What a view has of a setting, as far as it counts in the display mode that is shown. */
function savedValue(grix: Workspace, view: Bookmark, { layout, saved, read }: SavedSetting): unknown {
  if (!saved.modes.includes(grix.views.shown.traits.displayMode)) return undefined;
  // Other diagrams must not take away the columns and lanes of a board made since.
  if (layout !== undefined && layout !== view.dl) return undefined;
  const { [saved.key]: value } = view;
  if (!saved.part) return read(value);
  return value ? read((value as Record<string, unknown>)[saved.part]) : undefined;
}

/** Gives all settings the values that a view has kept; `entirely` also the display mode. Nothing is loaded. */
export function applyView(grix: Workspace, stored: StoredBookmark, entirely: boolean): Bookmark {
  const { core, diagram, options, views } = grix;
  const view = completeBookmark(stored);
  const { displayMode } = viewSettings;
  if (entirely) displayMode.set(grix, displayMode.read(view.tv) ?? displayMode.usual);
  diagram.view.labels = { ...diagram.view.labels };
  for (const setting of settings) {
    if (setting.key === displayMode.key) continue;
    const value = savedValue(grix, view, setting);
    if (value !== undefined) setting.set(grix, value as never);
  }
  views.kanban?.axes.forgetSelection();
  views.shown.columns?.restart();
  const isWhiteboard = whiteboardOf(view) >= 0;
  if (isWhiteboard || (entirely && view.tv !== display.table)) views.whiteboards.choose(isWhiteboard);
  core.changes.view.announce();
  core.changes.labels.announce();
  core.changes.categories.announce('items');
  core.changes.categories.announce('relations');
  core.changes.outlook.announce();
  if (entirely && options.editmode) diagram.setEditMode(view.e);
  return view;
}

/** What of a view the settings of the knowledge base don't say yet, with the text of its undo step. */
export function findNewSettings(
  grix: Workspace,
  view: Bookmark,
): { changes: DiagramProperties; text: string } {
  const { diagramProperties: stored } = grix.session;
  const changes: DiagramProperties = {};
  const texts = new Set<string>();
  const keep = (key: keyof DiagramProperties, value: unknown, text: string, usual: unknown = null) => {
    if ((stored[key] ?? usual) === (value ?? usual)) return;
    changes[key] = value;
    texts.add(text);
  };
  const { whiteboards } = grix.views;
  const whiteboard = whiteboardOf(view);
  if (whiteboard >= 0) keep('wb', whiteboard, translate('enter_whiteboard'));
  if (whiteboards.areShown !== Boolean(stored.wbm)) {
    const text = whiteboards.areShown ? 'enter_whiteboard' : 'leave_whiteboard';
    keep('wbm', whiteboards.areShown ? 1 : null, translate(text));
  }
  for (const setting of settings) {
    const { key, mostKept = Infinity, usual, get, name } = setting;
    if (!key || savedValue(grix, view, setting) === undefined) continue;
    const value = get(grix);
    const isOfBoard = key === 'dl' && grix.diagram.view.rootIsGround();
    if (!isOfBoard && !(Number(value) > mostKept)) keep(key, value, name(value), usual);
  }
  return { changes, text: [...texts].join(', ') };
}
