/*
 * Fills the tab for the whole diagram. The tables pair choice IDs with text keys, icons and, for
 * the numbered ones, the stored numbers; addNumbered and addSwitch turn them into controls that
 * read a property and write it back through store. Background, scheme and sliders follow the same
 * path with functions of their own, while two switches go to the view settings instead. Handlers
 * given to onShow run at each refresh and fit what is offered to a 2D or 3D view.
 */
import type { DiagramProperties } from '../../../protocol';
import { colorSchemes, hexToRgb, readColor, translate } from '../../core';
import { viewSettings } from '../../views';
import type { Workspace } from '../../workspace';
import type { Choice, FormatControls } from './formatControls';
import { addPreviewSliders } from './previewSliders';

/** Choosing it opens a list of pictures, also to change the present one. */
const chosenPicture = 'image-from-repository';

/**
 * The first column is what gets stored. With id- in front it is also the choice ID and the class
 * by which the show handler finds the entry, so 'blueprint' appears as id-blueprint.
 */
const backgrounds = [
  ['none', 'background_none', 146],
  ['image-from-root', 'image_from_root', 194],
  [chosenPicture, 'image_from_repository', 194],
  ['perspective', 'perspective', 150],
  ['checkered-paper', 'checkered_paper', 152],
  ['blueprint', 'blueprint', 374],
  ['polka-dots', 'polka_dots', 376],
  ['cross-stitch', 'cross_stitch', 378],
  ['honeycomb', 'honeycomb', 380],
  ['edge-circles', 'edge_circles', 166],
  ['triangles', 'triangles', 168],
  ['phyllotaxis-full', 'phyllotaxis_full', 382],
  ['nebula', 'nebula', 384],
  ['grid', 'grid_floor', 150],
  ['starfield', 'starfield', 376],
] as const;

/**
 * Hidden in 2D. In 3D only the names in offered3D remain, so a new pattern for 3D alone has to be
 * in this list.
 */
const only3D = ['grid', 'starfield'];
const offered3D = ['none', 'image-from-root', chosenPicture, ...only3D];

/** Choices with the number that is stored for each. */
type Numbered = readonly (readonly [id: string, text: string, icon: number, value: number])[];

/**
 * The order is that of the list, not of the numbers: 4 stands before 3. Rows may move, but a
 * changed number would give diagrams already stored another meaning.
 */
const colorings: Numbered = [
  ['id-item-wise', 'item_wise', 190, 0],
  ['id-level-wise', 'level_wise', 270, 1],
  ['id-parent-wise', 'parent_wise', 88, 2],
  ['id-branch-wise', 'branch_wise', 172, 4],
  ['id-category-wise', 'category_wise', 158, 3],
];
const lineWidths: Numbered = [
  ['id-very-thin-line', 'very_thin_line_width', 234, 0.25],
  ['id-thin-line', 'thin_line_width', 236, 0.5],
  ['id-medium-line', 'medium', 126, 1],
  ['id-thick-line', 'thick_line_width', 238, 2],
  ['id-very-thick-line', 'very_thick_line_width', 240, 3],
];
const shadows: Numbered = [
  ['id-shadow-none', 'shadow_none', 146, 0],
  ['id-shadow-soft', 'shadow_soft', 492, 2],
  ['id-shadow-hard', 'shadow_hard', 120, 1],
];

/** Keys of the names that are not simply those of the scheme in small letters. */
const schemeTexts: Record<string, string> = {
  RdBu: 'rd_bu',
  RdGy: 'rd_gy',
  RdYlBu: 'rd_yl_bu',
  RdYlGn: 'rd_yl_gn',
};
/**
 * A function, so that the names are translated when the tab is filled and not when the module
 * loads. The sample colour needs a fourth colour in entry 4 of each scheme.
 */
const schemeChoices = (): Choice[] =>
  [...colorSchemes].map(([id, scheme]) => ({
    id,
    name: translate(schemeTexts[id] ?? id.toLowerCase()),
    color: hexToRgb(scheme[4]![3]!),
  }));

/** Adds what changes the look of the whole diagram. */
export function addDiagramFormats(grix: Workspace, controls: FormatControls<DiagramProperties>): void {
  const { diagram, views } = grix;
  const { background } = diagram.drawing;
  // A null value is passed on as it is; the automatic colour button relies on that.
  const store = <Key extends keyof DiagramProperties>(
    key: Key,
    value: DiagramProperties[Key] | null,
    text: string,
  ) => views.setDiagramProperties({ [key]: value }, translate(text));
  // Asked anew at each use, because the controls stay while the shown view changes.
  const is3D = () => !views.shown.traits.flat && !views.shown.traits.columns;

  // `nearest` must return a number from the last column of `choices`. Otherwise read finds no row
  // and nothing is marked as chosen.
  const addNumbered = (
    id: string,
    text: string,
    key: 'col' | 'lw' | 'swm',
    choices: Numbered,
    nearest: (value: number | undefined) => number,
    presentation?: 'tiles',
  ) =>
    controls.addChoice(
      id,
      text,
      choices.map(([choice, name, icon]) => ({ id: choice, name: translate(name), icon })),
      {
        // With lw at 0.6, widthNear gives 0.5 and the row id-thin-line is selected.
        read: (properties) => choices.find(([, , , value]) => value === nearest(properties[key]))?.[0] ?? '',
        choose: (chosen) => store(key, choices.find(([choice]) => choice === chosen)![3], text),
      },
      presentation,
    );
  const addSwitch = (
    id: string,
    text: string,
    icon: number,
    key: 'irc' | 'cgm' | 'hrl',
    usual: number,
    offered = () => true,
  ) =>
    controls.addSwitch(id, text, icon, {
      // A missing property counts as `usual`, so hrl starts on and irc off. Undefined, when not
      // offered, makes the control hide the switch.
      read: (properties) => (offered() ? Number(properties[key] ?? usual) !== 0 : undefined),
      choose: (on) => store(key, Number(on), text),
    });

  controls.addColor('id-background-color', 'background_color', {
    // The colour comes from the drawing, so the one in effect is shown even when bc holds no
    // readable colour and counts as automatic.
    read: ({ bc }) => [background.getBackgroundColor(is3D()), !readColor(bc)],
    choose: (color) => store('bc', color, 'background_color'),
  });
  const backgroundBox = controls.addChoice(
    'id-background-pattern',
    'background_image',
    backgrounds.map(([name, text, icon]) => ({
      id: `id-${name}`,
      name: translate(text),
      icon,
      repeatable: name === chosenPicture,
    })),
    {
      read: () => `id-${is3D() ? background.style3D : background.style}`,
      // The picture entry only opens the dialog and stores nothing here. Any other choice is
      // stored without its prefix, for 2D and 3D apart: id-grid in 3D becomes bp3d 'grid'.
      choose: (id) =>
        id === `id-${chosenPicture}`
          ? grix.editing.showBackgroundImageDialog(is3D())
          : store(is3D() ? 'bp3d' : 'bp', id.replace('id-', ''), 'background_image'),
    },
  );
  // One box serves both modes, so its entries are shown or hidden again at each refresh: triangles
  // go in 3D, grid goes in 2D, none stays in both.
  controls.onShow(() => {
    for (const [name] of backgrounds) {
      const isOffered = is3D() ? offered3D.includes(name) : !only3D.includes(name);
      const entry = backgroundBox.element.querySelector<HTMLElement>(`.id-${name}`);
      if (entry) entry.style.display = isOffered ? '' : 'none';
    }
  });
  addPreviewSliders(grix, controls, ['ba', 'ia']);
  controls.addChoice('id-item-color-scheme', 'color_scheme', schemeChoices(), {
    read: ({ ics }) => ics ?? 'RdYlBu',
    choose: (scheme) => store('ics', scheme, 'color_scheme'),
  });
  addPreviewSliders(grix, controls, ['ico']);
  // Both a missing and an unknown number, such as 7, read as 2, parent-wise.
  addNumbered('id-coloring', 'coloring', 'col', colorings, (value = 2) =>
    colorings.some(([, , , known]) => known === value) ? value : 2,
  );
  addSwitch('id-invert-relation-colors', 'invert_relation_colors', 412, 'irc', 0);
  // A limit belongs to the thicker line: 1.5 gives 2 and 2.5 gives 3. A missing width counts as 1.
  const widthNear = (value = 1) =>
    value < 0.333 ? 0.25 : value < 0.75 ? 0.5 : value < 1.5 ? 1 : value < 2.5 ? 2 : 3;
  addNumbered('id-diagram-line-width', 'line_width', 'lw', lineWidths, widthNear, 'tiles');
  // Missing reads as 2, soft; any number other than 0 and 2 reads as 1, hard.
  const shadowMode = (value = 2) => (value === 0 || value === 2 ? value : 1);
  const shadowBox = addNumbered('id-shadow-mode', 'shadow_mode', 'swm', shadows, shadowMode, 'tiles');
  controls.onShow(() => shadowBox.element.classList.toggle('tvl-not-offered', is3D()));
  addSwitch('id-color-gradient', 'color_gradient', 106, 'cgm', 0);
  for (const [id, icon, name] of [
    ['id-light-cards', 490, 'lightCards'],
    ['id-user-data-chips', 488, 'userDataChips'],
  ] as const) {
    const { text, get } = viewSettings[name];
    // These values are not in the diagram properties, so read ignores what it is given and asks
    // the workspace.
    controls.addSwitch(id, text, icon, {
      read: () => get(grix) > 0,
      choose: (on) => views.changeSettings({ [name]: Number(on) }),
    });
  }
  addSwitch('id-highlight-relation-labels', 'highlight_labels', 160, 'hrl', 1, () => !is3D());
}
