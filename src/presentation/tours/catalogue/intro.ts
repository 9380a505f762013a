import { layoutIds } from '../../../diagram';
import type { HelpTour } from '../tour';
import {
  besideDialog,
  click,
  clickAndDraw,
  closePanel,
  closeTimeline,
  confirmImport,
  goBack,
  hint,
  inSight,
  item,
  macro,
  onLargeScreens,
  prepared,
  quick,
  said,
  step,
  switchInView,
} from './moves';

const timeline = quick('.id-timeline');
const dialog = '.id-edit-item-dialog';
const view = '.id-viewmode';

export const introTour: HelpTour = {
  ti: 'help_intro',
  cleanup: true,
  get view() {
    return {
      layout: layoutIds.radialStraight,
      layout3D: 0,
      stretch: 0.8,
      // The plan is longer than wide: it lies along the longer side of the window.
      rotation: innerWidth > innerHeight ? 270 : 0,
      crossLinks: 0,
      expandItems: 0,
      userData: 0,
      timelineStart: null,
      timelineEnd: null,
    };
  },
  loadsTarget: true,
  steps: [
    step(
      'ha_intro_welcome',
      [
        closeTimeline,
        macro('clickQuickAccessToolbar', '.id-show-diagramview'),
        macro('execInsertCommand', '.id-outlinedtext'),
        macro('waitUntilVisible', '.tvl-text-input'),
        // There is something to be read.
        { ...macro('clickButton', '.tvl-insert-example'), wa: 2500 },
        confirmImport('.tvl-insert-outlinedtext-dialog'),
      ],
      { zoom: 'detail', zoomAt: 'end' },
    ),
    step('ha_intro_layout', [hint('ha_h_intro_layout', item('ha_s_construction'), 'right', 4000)]),
    step('ha_intro_create', [
      macro('openNewItemDialogByItemName', false, said('ha_s_construction')),
      macro('waitUntilVisible', dialog),
      besideDialog('ha_h_intro_create', dialog, 6000, 1500),
      macro('createNewSimpleItem', said('ha_s_sitelogistics'), '', '', ''),
      macro('newItemDialogOk'),
      inSight,
    ]),
    step('ha_intro_root', [
      { a: 'si', in: said('ha_s_construction'), wa: 600 },
      hint('ha_h_intro_root', '.id-item-selector', 'bottom', 3500),
      { a: 'fn', in: said('ha_s_construction'), waudr: true, wto: 5000, wa: 500 },
      inSight,
    ]),
    step('ha_intro_history', [
      hint('ha_h_intro_history', quick('.id-browse-back-quick'), 'bottom', 3500, 2000),
      goBack(500),
      inSight,
    ]),
    step('ha_intro_search', [
      hint('ha_h_intro_search', '.searchbar', 'bottom', 3000),
      { ...macro('searchItemNameAndClick', said('ha_intro_search_term'), said('ha_s_datacenter')), wa: 2000 },
      { a: 'fn', in: said('ha_s_campus'), waudr: true, wto: 5000, wa: 500 },
      inSight,
    ]),
    step('ha_intro_dates', [
      ...switchInView('.id-with-user-data', true, 1000),
      closePanel(view),
      click(timeline, 800),
      onLargeScreens(hint('ha_h_intro_dates', timeline, 'bottom', 4000, 1000)),
      // Whatever else has dates: now it's about these.
      { a: 'tlsi', in: said('ha_s_campus'), fit: 1.1, wa: 1500 },
      { a: 'tlci', in: said('ha_s_permit'), dc: false, waudr: true, wto: 5000, wa: 2000 },
      { a: 'fn', in: said('ha_s_campus'), waudr: true, wto: 5000, wa: 500 },
      click(timeline, 800),
    ]),
    prepared('ha_intro_notes', 'introNotes'),
    step('ha_intro_relations', [
      ...switchInView('.id-with-cross-links', true, 1000),
      closePanel(view),
      inSight,
      hint('ha_h_intro_relations', item('ha_s_foundation'), 'left', 4000),
    ]),
    step('ha_intro_perspectives', [
      hint('ha_h_intro_perspectives', quick('.id-show-3dview'), 'bottom', 4000, 1500),
      macro('clickQuickAccessToolbar', '.id-show-3dview'),
      { a: 'c3d', g: 'zoom', n: -2, wa: 0 },
      { ...macro('clickQuickAccessToolbarDirect', '.id-rotate'), wa: 4000 },
      macro('clickQuickAccessToolbarDirect', '.id-stop'),
      { ...macro('clickQuickAccessToolbar', '.id-show-tableview'), wa: 800 },
      clickAndDraw('.tvl-tableviewcolumnexpandbtn', 5000, 2000),
      macro('clickQuickAccessToolbar', '.id-show-diagramview'),
    ]),
    step('ha_intro_try', [], { ui: true }),
    step('ha_intro_end', []),
  ],
};
