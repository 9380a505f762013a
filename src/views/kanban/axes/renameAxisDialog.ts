/*
 * Takes a new name for a band, checks it and stores it. OK runs the check, and only a name that
 * passes goes on to the storing step. Both look the band up again by its place, so the place must
 * still point to the same band. Storing rewrites the axis values and, for a band with a category,
 * the category itself under the same undo text.
 */
import { showNotice, translate } from '../../../core';
import { Dialog } from '../../../widgets';
import type { Workspace } from '../../../workspace';
import { addText } from '../dialogForm';
import type { Axes, AxisChange, BandPlace } from './axes';
import { isReservedTagName, type KanbanAxisEntry, normalizeName, renameValue } from './axisValues';

/** Asks for another name of a column or lane; a category or tag that it stands for is renamed everywhere. */
export function showRenameAxisDialog(grix: Workspace, axes: Axes, place: BandPlace): void {
  const band = axes.getBand(place);
  // The collecting band is stored as null, so it has no name that could change.
  if (!band || band.none) return;
  const title = translate(place.lanes ? 'kb_axis_rename_lane' : 'kb_axis_rename_column');
  const form = document.createElement('form');
  if (band.id >= 0) addText(form, 'hint', translate('kb_axis_rename_hint'));
  const label = document.createElement('label');
  label.className = 'tvl-kanban-label';
  const field = document.createElement('input');
  Object.assign(field, { type: 'text', className: 'tvl-kanban-axisname', maxLength: 500, value: band.name });
  label.append(translate('kb_axis_name'), field);
  form.append(label);
  const rename = (dialog: Dialog) => {
    const name = field.value.trim();
    if (name === '' || name === band.name) return undefined;
    if (isTaken(axes, place, name)) return false;
    return dialog.closeAfter(() => renameBand(grix, axes, place, name, title));
  };
  new Dialog({
    id: 'id-kanban-axis-dialog',
    title,
    content: form,
    width: 400,
    buttons: [{ text: translate('ok'), click: rename }, { text: translate('cancel') }],
    focus: field,
  });
}

/** Under the name of another category the cards of the band would no longer be found; the user reads so. */
function isTaken(axes: Axes, place: BandPlace, name: string): boolean {
  const band = axes.getBand(place)!;
  if (isReservedTagName(name)) {
    showNotice(translate('kb_axis_reserved'));
    return true;
  }
  // With category 5 called "Doing" and 8 called "Done", renaming 5 to "done" finds 8 and is
  // refused, while "DOING" finds 5 itself and passes. A band without a category may take a
  // category's name.
  const other = axes.grid?.names.byName.get(normalizeName(name)) ?? -1;
  const isCategory = band.id >= 0 && other >= 0 && other !== band.id;
  const isOnAxis = axes
    .getBands(place.lanes)
    .some((one, index) => index !== place.index && normalizeName(one.name) === normalizeName(name));
  if (isCategory || isOnAxis) showNotice(translate('category_name_taken', { name }));
  return isCategory || isOnAxis;
}

async function renameBand(
  { core, knowledge }: Workspace,
  axes: Axes,
  place: BandPlace,
  name: string,
  undoText: string,
): Promise<void> {
  const band = axes.getBand(place)!;
  // Numbers pass through unchanged, as they follow the category by its id.
  const renamed = (value: KanbanAxisEntry) => renameValue(value, band.name, name);
  const change: AxisChange = (read) => {
    // Without stored columns the current ones are written out under the new name; lanes are
    // written only if some are stored.
    const columns = read('cv') ?? axes.getAxisValues(false);
    const lanes = read('lv');
    return { cv: columns.map(renamed), ...(lanes && { lv: lanes.map(renamed) }) };
  };
  if (band.id < 0) {
    await axes.storeAxes(change, undoText);
    return;
  }
  // Values stored by name find their category by that name, so both have to change together.
  await axes.storeAxes(change, undoText, async () => {
    await knowledge.categories.change('items', band.id, () => ({ name }), undoText);
    core.forgetBookmarks();
  });
}
