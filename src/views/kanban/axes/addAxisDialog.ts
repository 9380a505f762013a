/*
 * Builds a form whose fields exclude each other: a category picker, unless categories divide the
 * other axis, a tag picker, and a checkbox for the band without a value if the axis has none yet.
 * The grid is read when the dialog opens, to work out which names the pickers leave out. On OK,
 * `add` checks the entered name again and hands a complete new list to `axes.setAxisValues`.
 */
import { listen, showNotice, translate } from '../../../core';
import type { Picker } from '../../../shell';
import { Dialog } from '../../../widgets';
import type { Workspace } from '../../../workspace';
import { addCheckbox, addText } from '../dialogForm';
import type { Axes, BandPlace } from './axes';
import { type AxisRole, findCategoryIDByName, isReservedTagName, normalizeName } from './axisValues';

/** Asks which category or tag is to become a column or lane behind another one. */
export function showAddAxisDialog({ knowledge, shell }: Workspace, axes: Axes, place: BandPlace): void {
  const { grid } = axes;
  if (!grid) return;
  const { lanes } = place;
  const title = translate(lanes ? 'kb_axis_add_lane' : 'kb_axis_add_column');
  const bands = axes.getBands(lanes);
  const onAxis = new Set(bands.map(({ name }) => normalizeName(name)));
  // `categoryAxis` is 0 for columns, 1 for lanes and negative for neither. With 0, a new lane can
  // only be a tag (0 !== 1), while a new column can be either.
  const isTagOnly = grid.categoryAxis >= 0 && grid.categoryAxis !== Number(lanes);
  const allNames = [...grid.names.byId];
  const reserved = allNames.flatMap(([, name]) => (isReservedTagName(name) ? [name] : []));
  // An item has one category, and that decides about the other axis.
  const categories = isTagOnly ? allNames.filter(([id]) => grid.roles.get(id) === 'c') : [];
  const noTags = new Set([...onAxis, ...categories.map(([, name]) => normalizeName(name))]);

  const form = document.createElement('form');
  const addField = (id: string, label: string, hint: string, excluded: Iterable<string>): Picker => {
    addText(form, 'label', translate(label));
    const options = { kind: 0 as const, hint: translate(hint), excluded: [...reserved, ...excluded] };
    const picker = shell.createSelectCategoryControl(form, id, options);
    picker.field.ariaLabel = translate(label);
    return picker;
  };
  const fields: { picker: Picker; role: AxisRole }[] = [];
  if (isTagOnly) {
    addText(form, 'hint', translate(lanes ? 'kb_axis_category_by_columns' : 'kb_axis_category_by_lanes'));
  } else {
    const id = 'id-kanban-axis-select-category';
    fields.push({ picker: addField(id, 'kb_axis_category', 'select_category_hint', onAxis), role: 'c' });
    addText(form, 'or', translate('kb_axis_or'));
  }
  const tagField = addField('id-kanban-axis-select-tag', 'kb_axis_tag_label', 'kb_axis_tag_hint', noTags);
  fields.push({ picker: tagField, role: 't' });
  let collecting: HTMLInputElement | undefined;
  if (!bands.some(({ none }) => none)) {
    addText(form, 'or', translate('kb_axis_or'));
    const name = translate('kb_no_value');
    collecting = addCheckbox(
      form,
      translate(lanes ? 'kb_axis_none_lane' : 'kb_axis_none_column', { name }),
      false,
    );
  }

  // Only one of them says what is added.
  const empty = (kept?: Picker) => {
    for (const { picker } of fields) if (picker !== kept) picker.set(-1, '');
  };
  for (const { picker } of fields) {
    // The value is read after the event has been handled, so what the picker itself writes by then
    // counts. An empty field must not clear the others, or leaving it by blur would wipe the
    // choice made elsewhere.
    const onFilled = () =>
      setTimeout(() => {
        if (!picker.field.value.trim()) return;
        empty(picker);
        if (collecting) collecting.checked = false;
      });
    listen(picker.field, 'input.kanbanAxisDialog change.kanbanAxisDialog blur.kanbanAxisDialog', onFilled);
  }
  // Setting `checked` from code fires no change event, so this listener and those of the pickers
  // don't set each other off.
  if (collecting) listen(collecting, 'change.kanbanAxisDialog', () => collecting.checked && empty());

  const add = (dialog: Dialog) => {
    // With three bands, index 0 gives place 1, right behind the first; index -1 gives 3, the end.
    const at = place.index < 0 ? bands.length : place.index + 1;
    const values = axes.getAxisValues(lanes);
    if (collecting?.checked) {
      return dialog.closeAfter(() => axes.setAxisValues(lanes, values.toSpliced(at, 0, null), title));
    }
    const filled = fields.find(({ picker }) => picker.field.value.trim());
    if (!filled) return undefined;
    const name = filled.picker.field.value.trim();
    const key = normalizeName(name);
    // `noTags` contains `onAxis`, so the test for names on the board comes before it, or these
    // would be reported as categories.
    if (isReservedTagName(name)) showNotice(translate('kb_axis_reserved'));
    else if (onAxis.has(key)) showNotice(translate('kb_axis_on_board', { name }));
    else if (filled.role === 't' && noTags.has(key)) showNotice(translate('kb_axis_is_category', { name }));
    else {
      // While editing, a name without a category gets one before the list is stored, also when it
      // was entered as a tag.
      const isKnown = findCategoryIDByName(grid.names, name) >= 0;
      const make = () => knowledge.categories.create('items', name, '', title);
      const entries = values.toSpliced(at, 0, { n: name, r: filled.role });
      return dialog.closeAfter(() => axes.setAxisValues(lanes, entries, title, isKnown ? undefined : make));
    }
    return false;
  };
  // The dialog isn't modal: the cover blocks the rest, and `onclose` has to take it away again.
  const cover = shell.covers.open({ name: 'axis-dialog', blocks: 'everything' });
  new Dialog({
    id: 'id-kanban-axis-dialog',
    title,
    content: form,
    width: 400,
    modal: false,
    buttons: [{ text: translate('ok'), click: add }, { text: translate('cancel') }],
    focus: fields[0].picker.field,
    onclose: () => cover.remove(),
  });
}
