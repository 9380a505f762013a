import type { HelpTour } from '../tour';
import {
  click,
  clickAndDraw,
  closePanel,
  expand,
  hint,
  inSight,
  lookAtDiagram,
  macro,
  openPanel,
  prepared,
  said,
  step,
} from './moves';

const dialog = '.id-edit-item-dialog';
const view = '.id-viewmode';
const format = '.id-format-diagram';
const list = '.id-items-in-category';
const entries = `${list}-gallery .tvl-items-in-category`;
const filter = '.id-viewmode-itemcategoryfilter';
const onlyThese = '.id-item-filter-mode';
/** The host is asked for the categories first. */
const openFilter = [openPanel(view), expand(filter), macro('waitUntilVisible', onlyThese)];
const everything = clickAndDraw('.id-show-all-items', 2000, 1000);

/** Opens the page of an item's dialog on which its category and tags are. */
const openCategoryOf = (name: Parameters<typeof said>[0]) => [
  macro('clickItemToolbarByItemName', said(name), '.id-edit-item'),
  macro('waitUntilVisible', dialog),
  click('.tvl-tabbed-dialog-tabs .id-edit-item-category', 800),
];
const confirm = [clickAndDraw('.id-edit-ok', 5000, 500), inSight];
/** On a phone the panel closes with each choice that shows in the diagram. */
const openFormat = [openPanel(format), expand(`${format}-item`)];
const toggle = (name: Parameters<typeof said>[0]) => macro('toggleItemCategoryFilter', said(name));

/** On a phone the panel closes, so that one sees the flight. */
const fly = (name: Parameters<typeof said>[0]) => [
  openPanel(list),
  { ...macro('clickCategoryListItem', said(name)), wa: 1500 },
];

export const categoriesTour: HelpTour = {
  ti: 'ha_tour_categories',
  cleanup: true,
  resetFilter: true,
  view: { stretch: 0.85 },
  steps: [
    prepared('ha_cat_setup', 'categoriesSetup'),
    step('ha_cat_labels', [
      openPanel(view),
      expand('.id-viewmode-labels'),
      hint('ha_h_cat_labels', '.id-show-categories', 'right', 4500, 3000),
      clickAndDraw('.id-show-categories', 1500, 2000, { mnbs: '.id-show-categories' }),
      closePanel(view),
      inSight,
    ]),
    step('ha_cat_assign', [
      ...openCategoryOf('ha_s_datacenter'),
      hint('ha_h_cat_assign', `${dialog} .id-edit-item-select-category`, 'left', 3500),
      macro('selectItemCategoryInDialog', said('ha_s_cat_iot')),
      ...confirm,
    ]),
    step('ha_cat_colors', [
      { a: 'si', in: said('ha_s_iot'), wa: 600 },
      ...openFormat,
      hint('ha_h_cat_colors', '.id-item-color>a', 'right', 3500),
      expand('.id-item-color'),
      clickAndDraw('.id-item-color .tvl-colorpicker-color-field:eq(50)', 5000, 1500),
      click('.id-item-color>a', 500, { mbv: '.id-item-color>div' }),
      ...openFormat,
      expand('.id-item-text-color'),
      clickAndDraw('.id-item-text-color .tvl-colorpicker-color-field:eq(1)', 5000, 1500),
      closePanel(format),
      inSight,
    ]),
    step('ha_cat_tags', [
      ...openCategoryOf('ha_s_foundation'),
      hint('ha_h_cat_tags', `${dialog} .id-edit-item-select-tags`, 'left', 4500),
      macro('selectItemTagInDialog', said('ha_s_tag_critical')),
      ...confirm,
    ]),
    step('ha_cat_panel', [
      macro('showCategoryItems', said('ha_s_cat_build')),
      hint('ha_h_cat_panel', entries, 'right', 4500),
      macro('selectCategory', said('ha_s_tag_critical')),
      hint('ha_h_cat_panel_tag', entries, 'right', 5000),
    ]),
    step('ha_cat_navigate', [
      macro('clickQuickAccessToolbar', '.id-show-3dview'),
      macro('showCategoryItems', said('ha_s_cat_iot')),
      hint('ha_h_cat_navigate', entries, 'right', 4000, 2500),
      ...fly('ha_s_datacenter'),
      ...fly('ha_s_sensors'),
      ...fly('ha_s_cloud'),
      closePanel(list),
      macro('clickQuickAccessToolbar', '.id-show-diagramview'),
      inSight,
    ]),
    step('ha_cat_filter', [
      ...openFilter,
      inSight,
      clickAndDraw(onlyThese, 2000, 500, { mbs: onlyThese }),
      hint('ha_h_cat_filter', `${filter}>a`, 'right', 3000),
      toggle('ha_s_cat_mkt'),
      ...lookAtDiagram(view, 3000, ...openFilter),
      toggle('ha_s_cat_mkt'),
      ...lookAtDiagram(view, 1000),
    ]),
    step('ha_cat_isolate', [
      ...openFilter,
      hint('ha_h_cat_isolate', onlyThese, 'right', 5500, 3500),
      clickAndDraw(onlyThese, 2000, 500, { mnbs: onlyThese }),
      everything,
      toggle('ha_s_tag_critical'),
      ...lookAtDiagram(view, 4000, ...openFilter),
      everything,
      clickAndDraw(onlyThese, 2000, 500, { mbs: onlyThese }),
      closePanel(view),
      inSight,
    ]),
    step('ha_cat_try', [], { ui: true }),
    step('ha_cat_end', []),
  ],
};
