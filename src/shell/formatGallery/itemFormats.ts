/*
 * Fills the tab for the selected items. Each read function asks one item, and FormatControls
 * reduces the answers to what they have in common; set then passes key and value on without naming
 * items. Symbols take another route: addSymbols keeps the common list from the last show and hands
 * it over with the new one.
 */
import type { ItemFormat, SymbolValue } from '../../../protocol';
import { translate } from '../../core';
import type { DiagramItem } from '../../diagram';
import { getFormatOptionID, getFormatValue } from '../../editing';
import type { Workspace } from '../../workspace';
import { choiceOfFont, fontChoices, fontOf, optionChoices } from './fontChoices';
import type { FormatControls } from './formatControls';

/** Adds what changes the look of the selected items. */
export function addItemFormats(grix: Workspace, controls: FormatControls<DiagramItem>): void {
  const { formats } = grix.editing;
  const set = <Key extends keyof ItemFormat>(key: Key, value: ItemFormat[Key] | null, text: string) =>
    formats.setItemFormat(key, value, translate(text));

  controls.addColor('id-item-color', 'color', {
    read: (item) => item.computeItemColor('ici'),
    choose: (color) => set('ic', color, 'item_color'),
  });
  controls.addColor('id-item-text-color', 'text_color', {
    read: (item) => item.getItemTextColor('ici'),
    choose: (color) => set('tc', color, 'text_color'),
  });
  // A font that is not offered reads as "", which leaves no entry selected.
  controls.addChoice('id-item-font-name', 'font_name', fontChoices, {
    read: (item) => choiceOfFont(item.getFontName()),
    choose: (id) => set('fn', fontOf(id), 'font_name'),
  });
  // Reading, choosing and the offered options must use the same kind, 'fontsize', or the IDs would
  // not match.
  const sizes = {
    read: (item: DiagramItem) => getFormatOptionID('fontsize', item.getFontScale(), 'id-medium-font-size'),
    choose: (id: string) => set('iw', getFormatValue('fontsize', id, 1), 'font_size'),
  };
  controls.addChoice('id-item-font-size', 'font_size', optionChoices('fontsize'), sizes, 'tiles');
  const shapes = {
    read: (item: DiagramItem) => getFormatOptionID('shape', item.getShape(), 'id-shape-small-circle'),
    choose: (id: string) => set('is', getFormatValue('shape', id, 'default'), 'shape'),
  };
  controls.addChoice('id-item-shape', 'shape', optionChoices('shape'), shapes, 'tiles');
  // Items without an image do not count. The switch is on only if all the others have a style
  // above 0.
  controls.addSwitch('id-item-draw-image-in-shape', 'image_in_shape', 194, {
    read: (item) => (item.image ? item.getImageStyle() > 0 : undefined),
    choose: (on) => set('iis', Number(on), 'image_in_shape'),
  });
  addSymbols(grix, controls);
}

/** The picker shows the symbols that all selected items have; the others of each item stay as they are. */
function addSymbols({ diagram, editing }: Workspace, controls: FormatControls<DiagramItem>): void {
  // Shared by both functions below: showing sets it, and each choice moves it on.
  let before: SymbolValue[] = [];
  const choose = (symbols: SymbolValue[]) => {
    // The step is put together before `before` changes. If [A] becomes [A, B] and then [B], the
    // second step must start from [A, B], even when no refresh came in between. The copies keep
    // later changes to the picker's list out of it.
    const ids = diagram.selection.getSelectedItemIDs();
    const step = [ids, before, [...symbols], translate('symbols')] as const;
    before = [...symbols];
    controls.change(() => editing.formats.changeSymbols(...step));
  };
  const picker = controls.section.addiconpickergalleryitem(
    'id-item-symbols',
    translate('symbols'),
    '',
    true,
    choose,
  );
  // Items with [A, B] and [B, C] give [B]. A single item keeps its whole list, since there are no
  // others to compare with.
  controls.onShow((items) => {
    const [first = [], ...others] = items.map((item) => item.getValidSymbols(true));
    before = first.filter((symbol) => others.every((symbols) => symbols.includes(symbol)));
    picker.setselectedicons([...before]);
  });
}
