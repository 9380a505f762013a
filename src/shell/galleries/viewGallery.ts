import type { Grix } from '../../component';
import {
  ajaxForCPP,
  defaultAnimationTime,
  getSetting,
  isDesktopHost,
  listen,
  setSetting,
  shortAnimationTime,
  translate,
} from '../../core';
import { display } from '../../diagram';
import { type ComboboxGalleryItem, type GalleryItem, namedIconSvg, type SideGallery } from '../../widgets';
import { type Command, selectedTarget } from '../commands/command';
import { resetShift, resetShifts } from '../commands/itemCommands';
import { CategoryFilter } from '../filter/categoryFilter';
import { applyInterfaceScheme } from '../modes/interfaceScheme';
import { SavedViewsSection } from '../savedViews/savedViewsSection';
import { addCommand, addSwitch, setShown } from './entries';
import { layoutChoices, layoutChoices3D } from './layoutChoices';
import { uncoverDiagram } from './uncoverDiagram';
import { ViewLimits } from './viewLimits';
import { addViewSliders } from './viewSliders';

type View = Grix['diagram']['view'];

const diagramSection = 'id-viewmode-diagram';
const labelSection = 'id-viewmode-labels';
const limitSection = 'id-viewmode-visible-diagram-section';

const { diagram: flat, scene } = display;

/** The views in which an entry has a meaning; all others are offered everywhere. */
const offeredIn: Record<string, readonly number[]> = {
  'id-diagram-layout': [flat],
  'id-diagram-layout-3d': [scene],
  'id-text-orientation-3d': [scene],
  'id-decrease-child-elements': [flat, scene],
  'id-mark-root-item': [flat],
  'id-depth-fog-3d': [scene],
  'id-with-cross-links': [flat, scene],
  'id-show-duplicate-relations-as-one': [flat],
  'id-animate-transitions': [flat, scene],
  'id-show-item-shift': [flat],
};

const textOrientations = [
  ['id-to-viewer', 'to_viewer', 266],
  ['id-static', 'static', 320],
  ['id-radial', 'radial', 124],
] as const;

const childSizes = [
  ['id-same-height', 'same_height', 432],
  ['id-childcount-wise', 'child_count_wise', 88],
  ['id-levelwise', 'level_wise', 270],
] as const;

/** Switches that the knowledge base remembers: field in the view, stored key and time of the transition. */
const storedSwitches = [
  ['id-expand-items', 'expand_items', 154, 'expandItems', 'iex', defaultAnimationTime],
  ['id-mark-root-item', 'mark_root_item', 266, 'markRoot', 'mri', shortAnimationTime],
  ['id-depth-fog-3d', 'depth_fog_3d', 376, 'depthFog', 'fog3d', 0],
  ['id-with-cross-links', 'show_cross_links', 122, 'crossLinks', 'wcl', defaultAnimationTime],
  [
    'id-show-duplicate-relations-as-one',
    'collapse_duplicate_relations',
    366,
    'collapseDuplicateRelations',
    'sdrao',
    defaultAnimationTime,
  ],
  ['id-with-table-relations', 'show_table_relations', 262, 'tableRelations', 'wtr', defaultAnimationTime],
  ['id-with-user-data', 'show_user_data', 444, 'showDataFields', 'wud', defaultAnimationTime],
  ['id-animate-transitions', 'animate_transitions', 410, 'animateTransitions', 'atran', 0],
] as const;

const labelSwitches = [
  ['id-show-categories', 'show_categories', 158, 'categories'],
  ['id-show-note-tag', 'show_note_tag', 434, 'noteTag'],
  ['id-show-description-tag', 'show_description_tag', 434, 'descriptionTag'],
  ['id-show-more-relation-count', 'show_more_relation_count', 162, 'moreRelationCount'],
  ['id-show-hidden-relation-count', 'show_hidden_relation_count', 164, 'hiddenRelationCount'],
  ['id-show-item-shift', 'show_item_shift', 324, 'itemShift'],
] as const;

/** The panel with everything that changes how the knowledge base is shown, but not what it holds. */
export class ViewGallery {
  readonly #grix: Grix;
  readonly #panel: SideGallery;
  readonly #layout: ComboboxGalleryItem;
  readonly #layout3D: ComboboxGalleryItem;
  readonly #textOrientation: ComboboxGalleryItem;
  readonly #childSize: ComboboxGalleryItem;
  readonly #shifts: [command: Command, entry: GalleryItem][];
  readonly #limits: ViewLimits;
  /** Every switch with the way to read its state. */
  readonly #switches: [entry: GalleryItem, isOn: (view: View) => boolean][] = [];

  constructor(grix: Grix, panel: SideGallery) {
    this.#grix = grix;
    this.#panel = panel;
    const { options, shell, views } = grix;
    panel.addgallery();
    new SavedViewsSection(grix, panel);
    addViewSliders(grix, panel);
    if (!options.fullscreen) {
      panel.addgallerysection('id-viewmode-window', translate('window'), true);
      this.#addSwitch('id-viewmode-window', 'id-full-screen', 'full_screen', 0, {
        isOn: () => grix.element.classList.contains('fullscreenpage'),
        change: (on) => {
          if (isDesktopHost()) ajaxForCPP({ action: 'fullscreen', fullscreen: Number(on) });
          else shell.fullPage.set(on);
        },
      });
    }

    panel.addgallerysection(diagramSection, translate('diagram'), true);
    this.#layout = this.#addChoice('id-diagram-layout', 'layout', layoutChoices, (id) => {
      const choice = layoutChoices.find(([layoutID]) => layoutID === id);
      if (choice) void views.setLayout(choice[3]);
    });
    this.#layout3D = this.#addChoice('id-diagram-layout-3d', 'layout', layoutChoices3D, (id) => {
      const layout = layoutChoices3D.find(([layoutID]) => layoutID === id)?.[3] ?? 0;
      this.#store('layout3D', 'dl3d', layout, 'layout');
    });
    this.#textOrientation = this.#addChoice(
      'id-text-orientation-3d',
      'text_orientation',
      textOrientations,
      (id) => {
        const mode = textOrientations.findIndex(([orientationID]) => orientationID === id);
        this.#store('textOrientation3D', 'to3d', mode, 'text_orientation', 0);
      },
    );
    this.#textOrientation.setpresentation('segment');
    this.#childSize = this.#addChoice(
      'id-decrease-child-elements',
      'decrease_child_items',
      childSizes,
      (id) => {
        const mode = childSizes.findIndex(([sizeID]) => sizeID === id);
        this.#store('childDecrease', 'dce', mode, 'decrease_child_items');
      },
    );
    this.#shifts = [resetShift, resetShifts].map((command) => {
      const run = () => command.run(grix, selectedTarget(grix));
      return [command, addCommand(panel, diagramSection, { ...command, run, keepOpen: true })];
    });
    for (const [id, text, icon, field, key, duration] of storedSwitches) {
      this.#addSwitch(diagramSection, id, text, icon, {
        isOn: (view) => view[field] > 0,
        change: (on) => this.#store(field, key, Number(on), text, duration),
      });
    }
    if (options.editmode) {
      this.#addSwitch(diagramSection, 'id-edit-mode', 'edit_mode', 74, {
        isOn: (view) => view.editMode,
        change: async (on) => {
          await shell.switchEditMode(on);
          this.update();
        },
      });
    }

    panel.addgallerysection(labelSection, translate('labels'), false);
    this.#addSwitch(labelSection, 'id-show-labels', 'show_all_labels', 434, {
      isOn: () => views.anyLabelSettingOn(),
      change: (on) => shell.setAllLabelSettings(on),
    });
    for (const [id, text, icon, name] of labelSwitches) {
      this.#addSwitch(labelSection, id, text, icon, {
        isOn: (view) => view.labels[name],
        change: (on) => shell.setLabelSetting(name, on),
      });
    }

    panel.addgallerysection(limitSection, translate('visible_diagram'), false);
    this.#limits = new ViewLimits(grix, panel, limitSection);
    for (const kind of ['items', 'relations'] as const) new CategoryFilter(grix, panel, kind);
    addColorScheme(this.#grix, panel);
    listenToWheel(grix);
    this.update();
  }

  update(): void {
    const { view } = this.#grix.diagram;
    this.#layout.setselected(layoutChoices.find(([, , , layout]) => layout === view.layout)?.[0] ?? '');
    this.#layout3D.setselected(layoutChoices3D[view.layout3D]?.[0] ?? layoutChoices3D[0][0]);
    this.#textOrientation.setselected(
      textOrientations[view.textOrientation3D]?.[0] ?? textOrientations[0][0],
    );
    this.#childSize.setselected(childSizes[view.childDecrease]?.[0] ?? childSizes[0][0]);
    for (const [entry, isOn] of this.#switches) entry.setselected(isOn(view));
    const target = selectedTarget(this.#grix);
    for (const [command, entry] of this.#shifts) {
      setShown(entry, view.editMode && command.isOffered(this.#grix, target));
    }
    const { displayMode } = this.#grix.views.shown.traits;
    for (const [id, views] of Object.entries(offeredIn)) {
      const entry = this.#panel.element.querySelector<HTMLElement>(`.${id}`);
      if (entry) entry.style.display = views.includes(displayMode) ? '' : 'none';
    }
    this.#limits.update();
  }

  #addSwitch(
    section: string,
    id: string,
    text: string,
    icon: number,
    { isOn, change }: { isOn: (view: View) => boolean; change: (on: boolean) => unknown },
  ): void {
    this.#switches.push([addSwitch(this.#panel, section, { id, text, icon, change }), isOn]);
  }

  #addChoice(
    id: string,
    text: string,
    choices: readonly (readonly [id: string, text: string, icon: number | string, ...unknown[]])[],
    choose: (id: string) => void,
  ): ComboboxGalleryItem {
    const box = this.#panel.addcomboboxgalleryitemtosection(
      diagramSection,
      id,
      translate(text),
      '',
      false,
      false,
      (chosen) => {
        uncoverDiagram(this.#grix);
        choose(chosen);
      },
    )!;
    for (const [choice, name, icon] of choices) {
      const drawing = typeof icon === 'string' ? namedIconSvg(icon) : icon;
      box.addcomboboxitem(choice, translate(name), '', drawing, drawing);
    }
    return box;
  }

  #store(
    field: (typeof storedSwitches)[number][3] | 'childDecrease' | 'layout3D' | 'textOrientation3D',
    key: (typeof storedSwitches)[number][4] | 'dce' | 'dl3d' | 'to3d',
    value: number,
    text: string,
    duration = defaultAnimationTime,
  ): void {
    const { view } = this.#grix.diagram;
    const before = view[field];
    view[field] = value;
    // The next transition shows it.
    if (key === 'atran' && !this.#grix.options.editmode) return;
    const reload = { duration, scroll: true };
    void this.#grix.views.keepOrReload(key, value, translate(text), reload, () => {
      view[field] = before;
    });
  }
}

/** Light or dark: a matter of this browser, not of the knowledge base. */
function addColorScheme({ diagram, views }: Grix, panel: SideGallery): void {
  const box = panel.addcomboboxgalleryitem(
    'id-userinterface-scheme',
    translate('user_interface'),
    '',
    false,
    true,
    (scheme) => {
      setSetting('userinterfacescheme', scheme);
      applyInterfaceScheme();
      views.timeline.refreshColors();
      // The ground of the diagram and what is mixed with it are painted.
      diagram.startFromPresent();
      void views.redrawDiagram();
    },
  );
  box.addcomboboxcoloritem('d', translate('dark_ui'), '', [85, 85, 85]);
  box.addcomboboxcoloritem('b', translate('blue_ui'), '', [24, 113, 185]);
  box.setselected(getSetting('userinterfacescheme'));
  box.setpresentation('segment');
}

/** With Control or Command the wheel changes the size of the diagram instead of the whole page's. */
function listenToWheel({ editing }: Grix): void {
  listen(window, 'wheel.gxZoom', (event) => {
    if (!event.ctrlKey && !event.metaKey) return;
    event.preventDefault();
    editing.zoom.zoomBy(1.025 ** (-event.deltaY / 100));
  });
}
