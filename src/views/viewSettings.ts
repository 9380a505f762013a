import type { DiagramProperties } from '../../protocol';
import { type Bookmark, translate } from '../core';
import { clampZoom, display, type LabelSwitches, layoutIds } from '../diagram';
import type { Workspace } from '../workspace';
import { boards } from './boards';
import { readAxisValues } from './kanban/axes/axisValues';
import { lastHeight } from './timeline/panelHeight';

type DiagramView = Workspace['diagram']['view'];
type NumberField = {
  [Key in keyof DiagramView]: DiagramView[Key] extends number ? Key : never;
}[keyof DiagramView];

/** What a setting can hold; null: nothing was chosen. */
export type SettingValue = number | boolean | string | null;

/**
 * Something about how a knowledge base is shown. Panels, saved views, undo steps and tools learn from here what it is
 * called, where it counts and where it is kept.
 */
export interface ViewSetting<Value extends SettingValue = SettingValue> {
  /** Key of its name. */
  text: string;
  /** The name in full, as undo steps write it when it got this value. */
  name(value?: Value): string;
  /** The display modes in which one sees a difference, and the layout of the diagram when it is only one. */
  modes: readonly number[];
  layout?: number;
  /** The key under which the knowledge base keeps it, for all who open it. */
  key?: keyof DiagramProperties;
  /** Larger values hold only until the knowledge base is opened again. */
  mostKept?: number;
  /** This browser keeps it. */
  browser?: boolean;
  /** The key in a saved view, or in a record there, and the display modes of the views that bring it back. */
  saved?: { key: keyof Bookmark; part?: string; modes: readonly number[] };
  /** What holds while the knowledge base keeps none. What saved views without it mean stands in `completeBookmark`. */
  usual: Value;
  /** Makes a value of what was stored, typed or sent; undefined when it is none. */
  read(given: unknown): Value | undefined;
  get(grix: Workspace): Value;
  /** Changes it on the screen alone, with the next load or drawing. */
  set(grix: Workspace, value: Value): void;
}

const { diagram, table, scene } = display;
const flat = [diagram];
const space = [scene];
/** Where relations are drawn. */
const drawn = [diagram, scene];
const everywhere = [diagram, table, scene];

const named = (text: string): Pick<ViewSetting, 'text' | 'name'> => ({ text, name: () => translate(text) });

const toNumber = (given: unknown): number | undefined => {
  const number = typeof given === 'string' && !given.trim() ? Number.NaN : Number(given ?? Number.NaN);
  return Number.isFinite(number) ? number : undefined;
};
const within =
  (least: number, most: number, round = Math.trunc) =>
  (given: unknown): number | undefined => {
    const number = toNumber(given);
    return number === undefined ? undefined : Math.max(least, Math.min(most, round(number)));
  };
const exactly = (value: number): number => value;
const oneOf =
  (values: readonly number[]) =>
  (given: unknown): number | undefined => {
    const number = toNumber(given);
    return number !== undefined && values.includes(number) ? number : undefined;
  };
const toText = (given: unknown): string | null => (given ? String(given) : null);

type Description = Omit<ViewSetting<number>, 'text' | 'name' | 'get' | 'set'>;

const numberSetting = (text: string, field: NumberField, description: Description): ViewSetting<number> => ({
  ...named(text),
  get: (grix) => grix.diagram.view[field] as number,
  set: (grix, value) => {
    (grix.diagram.view as Record<NumberField, number>)[field] = value;
  },
  ...description,
});

/** 0 off, 1 on; or the place in a list of choices. */
const choice = within(0, 1);
/** Nobody wants to wait for more. */
export const largestLimit = 10_000;
const limit = within(1, largestLimit);
/** The settings that say how much of the knowledge base is shown. */
export const limitNames = [
  'maxItems',
  'maxLevels',
  'maxChildrenLevel1',
  'maxChildrenLevel2',
  'maxChildrenLevel3',
  'maxChildrenLevel4',
] as const;

const childLimit = (level: 1 | 2 | 3 | 4): ViewSetting<number> => ({
  text: 'child_limit_per_level',
  name: () => translate('child_limit_per_level', { level }),
  modes: everywhere,
  key: `c${level}`,
  saved: { key: `c${level}`, modes: drawn },
  usual: 100,
  read: limit,
  get: ({ diagram: { view } }) => view.childLimits[level - 1]!,
  set: ({ diagram: { view } }, value) => {
    view.childLimits[level - 1] = value;
  },
});

/** The columns or lanes of a board, as the text of a list. */
const toAxis = (given: unknown): string | null | undefined => {
  const text = toText(given);
  return text === null || readAxisValues(text) ? text : undefined;
};

const kanbanSetting = (
  text: string,
  key: 'kbcv' | 'kblv' | 'kbrn',
  read: (given: unknown) => string | null | undefined,
): ViewSetting<string | null> => {
  const part = key.slice(2) as 'cv' | 'lv' | 'rn';
  return {
    ...named(text),
    modes: flat,
    layout: layoutIds.kanban,
    key,
    saved: { key: 'kb', part, modes: drawn },
    usual: null,
    read,
    get: ({ diagram: { view } }) => view.kanban?.[part] ?? null,
    set: ({ diagram: { view } }, value) => {
      view.kanban ??= { cv: null, lv: null, rn: null };
      view.kanban[part] = value;
    },
  };
};

const timelineSetting = (key: 'tlo' | 'tlf' | 'tle' | 'tlh'): ViewSetting<string | number | null> => {
  const part = key.slice(2) as 'o' | 'f' | 'e' | 'h';
  const read = (given: unknown) => (typeof given === 'number' && given) || toText(given);
  return {
    ...named('timeline'),
    modes: everywhere,
    key,
    saved: { key: 'tl', part, modes: everywhere },
    usual: null,
    read,
    get: ({ views }) => read(views.timeline.getTimelineSettings()[part]),
    set: ({ views }, value) => {
      views.timeline.applyTimelineSettings({ ...views.timeline.getTimelineSettings(), [part]: value });
    },
  };
};

const labelSetting = (
  text: string,
  label: keyof LabelSwitches,
  key: keyof Bookmark,
  modes = everywhere,
): ViewSetting<boolean> => ({
  ...named(text),
  modes,
  saved: { key, modes: everywhere },
  usual: false,
  read: (given) => (given === undefined ? undefined : Boolean(given)),
  get: (grix) => grix.diagram.view.labels[label],
  set: (grix, value) => {
    grix.diagram.view.labels[label] = value;
  },
});

const modeNames = {
  [diagram]: 'show_diagram_view',
  [table]: 'show_table_view',
  [scene]: 'show_3d_view',
};

/** All of them, in the order in which an undo step names them. */
export const viewSettings = {
  layout: numberSetting('layout', 'layout', {
    modes: flat,
    key: 'dl',
    saved: { key: 'dl', modes: drawn },
    usual: layoutIds.mindMapCurved,
    // Whiteboards open with their own room.
    read: oneOf([
      ...Object.values(layoutIds).filter((layout) => layout !== layoutIds.whiteboard),
      ...boards.map(({ layout }) => layout),
    ]),
  }),
  layout3D: numberSetting('layout', 'layout3D', {
    modes: space,
    key: 'dl3d',
    saved: { key: 'dl3d', modes: drawn },
    usual: 0,
    read: oneOf([0, 1, 2, 3, 4]),
  }),
  decreaseChildElements: numberSetting('decrease_child_items', 'childDecrease', {
    modes: drawn,
    key: 'dce',
    saved: { key: 'dce', modes: drawn },
    usual: 0,
    read: within(0, 2),
  }),
  markRootItem: numberSetting('mark_root_item', 'markRoot', {
    modes: flat,
    key: 'mri',
    saved: { key: 'mri', modes: drawn },
    usual: 1,
    read: choice,
  }),
  crossLinks: numberSetting('show_cross_links', 'crossLinks', {
    modes: drawn,
    key: 'wcl',
    saved: { key: 'wcl', modes: drawn },
    usual: 1,
    read: choice,
  }),
  duplicateRelationsAsOne: numberSetting('collapse_duplicate_relations', 'collapseDuplicateRelations', {
    modes: flat,
    key: 'sdrao',
    saved: { key: 'sdrao', modes: drawn },
    usual: 0,
    read: choice,
  }),
  maxItems: numberSetting('max_visible_items', 'maxItems', {
    modes: everywhere,
    key: 'mi',
    mostKept: 250,
    saved: { key: 'mi', modes: drawn },
    usual: 100,
    read: limit,
  }),
  maxLevels: numberSetting('max_visible_levels', 'maxLevels', {
    modes: everywhere,
    key: 'ml',
    saved: { key: 'ml', modes: drawn },
    usual: 100,
    read: limit,
  }),
  maxChildrenLevel1: childLimit(1),
  maxChildrenLevel2: childLimit(2),
  maxChildrenLevel3: childLimit(3),
  maxChildrenLevel4: childLimit(4),
  kanbanColumns: kanbanSetting('kb_columns', 'kbcv', toAxis),
  kanbanLanes: kanbanSetting('kb_lanes', 'kblv', toAxis),
  kanbanRank: kanbanSetting('kb_show_rank', 'kbrn', toText),
  textOrientation3D: numberSetting('text_orientation', 'textOrientation3D', {
    modes: space,
    key: 'to3d',
    saved: { key: 'to3d', modes: space },
    usual: 0,
    read: within(0, 2),
  }),
  depthFog3D: numberSetting('depth_fog_3d', 'depthFog', {
    modes: space,
    key: 'fog3d',
    usual: 1,
    read: choice,
  }),
  timelineStart: timelineSetting('tlf'),
  timelineEnd: timelineSetting('tle'),
  timelineHeight: {
    ...timelineSetting('tlh'),
    browser: true,
    get usual() {
      return lastHeight();
    },
  } satisfies ViewSetting<string | number | null>,
  timelineOpen: timelineSetting('tlo'),
  tableRelations: numberSetting('show_table_relations', 'tableRelations', {
    modes: everywhere,
    key: 'wtr',
    saved: { key: 'wtr', modes: everywhere },
    usual: 1,
    read: choice,
  }),
  userData: numberSetting('show_user_data', 'showDataFields', {
    modes: everywhere,
    key: 'wud',
    saved: { key: 'wud', modes: everywhere },
    usual: 1,
    read: choice,
  }),
  userDataChips: numberSetting('user_data_chips', 'dataChips', {
    modes: everywhere,
    key: 'udc',
    usual: 1,
    read: choice,
  }),
  lightCards: numberSetting('light_cards', 'lightCards', {
    modes: everywhere,
    key: 'lc',
    usual: 0,
    read: choice,
  }),
  displayMode: {
    text: modeNames[diagram],
    name: (mode = diagram) => translate(modeNames[mode as keyof typeof modeNames] ?? modeNames[diagram]),
    modes: everywhere,
    key: 'tv',
    saved: { key: 'tv', modes: everywhere },
    usual: diagram,
    read: oneOf(everywhere),
    get: ({ views }) => views.shown.traits.displayMode,
    set: ({ views }, mode) => views.switching.apply(mode),
  } satisfies ViewSetting<number>,
  expandItems: numberSetting('expand_items', 'expandItems', {
    modes: everywhere,
    key: 'iex',
    saved: { key: 'iex', modes: everywhere },
    usual: 0,
    read: choice,
  }),
  animateTransitions: numberSetting('animate_transitions', 'animateTransitions', {
    modes: drawn,
    key: 'atran',
    saved: { key: 'atran', modes: everywhere },
    usual: 1,
    read: choice,
  }),
  categories: labelSetting('show_categories', 'categories', 'a'),
  noteTag: labelSetting('show_note_tag', 'noteTag', 'nt'),
  descriptionTag: labelSetting('show_description_tag', 'descriptionTag', 'dt'),
  moreRelationCount: labelSetting('show_more_relation_count', 'moreRelationCount', 'mr'),
  hiddenRelationCount: labelSetting('show_hidden_relation_count', 'hiddenRelationCount', 'hr'),
  itemShift: labelSetting('show_item_shift', 'itemShift', 'sft', flat),
  zoom: numberSetting('zoom', 'zoom', {
    modes: everywhere,
    saved: { key: 'z', modes: everywhere },
    usual: 1,
    read: (given) => {
      const zoom = toNumber(given);
      return zoom ? clampZoom(zoom) : undefined;
    },
  }),
  stretch: numberSetting('stretch', 'stretch', {
    modes: everywhere,
    saved: { key: 's', modes: everywhere },
    usual: 1,
    read: within(1 / 3, 4, exactly),
  }),
  rotation: numberSetting('rotate_diagram', 'rotation', {
    modes: flat,
    saved: { key: 'rot', modes: everywhere },
    usual: 0,
    read: within(0, 360, exactly),
  }),
  perspective: numberSetting('perspective', 'perspective', {
    modes: flat,
    saved: { key: 'persp', modes: everywhere },
    usual: 0,
    read: within(0, 100, exactly),
  }),
  filter: {
    ...named('item_category_filter'),
    modes: everywhere,
    browser: true,
    saved: { key: 'f', modes: everywhere },
    usual: '',
    read: (given) => (typeof given === 'string' ? given : undefined),
    get: ({ core }) => core.filter.toText(),
    set: ({ core }, text) => core.filter.takeAll(text),
  } satisfies ViewSetting<string>,
} as const;

export type ViewSettingName = keyof typeof viewSettings;

export const allViewSettings: readonly ViewSetting[] = Object.values(viewSettings);
