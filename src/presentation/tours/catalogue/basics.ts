import type { ScreenplayAction } from '../../screenplay/action';
import { expand, openPanel } from '../../screenplay/macros/steps';
import type { HelpTour } from '../tour';
import {
  besideDialog,
  chooseLayout,
  closePanel,
  goBack,
  hint,
  inSight,
  item,
  lookAtDiagram,
  macro,
  openLayouts,
  prepared,
  quick,
  said,
  step,
} from './moves';

const dialog = '.id-edit-item-dialog';
const view = '.id-viewmode';
const depthSection = '.id-viewmode-visible-diagram-section';
/** Its second field says how many levels are shown. */
const depth = '.id-visible-diagram-section .tvl-property-sheet-input:eq(1) input';

const setDepth = (levels: string, wait: number): ScreenplayAction[] => [
  { a: 'ttd', i: depth, t: levels, pt: true, wa: 400 },
  { a: 'kd', i: depth, kc: 13, waudr: true, wto: 2000, wa: wait },
];

const openDepth = [openPanel(view), expand(depthSection)];

/** The panel would cover what it changes. */
const arrange = (layout: string, wait: number): ScreenplayAction[] => [
  ...openLayouts,
  chooseLayout(layout, 1000),
  closePanel(view),
  { ...inSight, wa: wait },
];

export const basicsTour: HelpTour = {
  ti: 'ha_tour_basics',
  cleanup: true,
  view: { rotation: 0, stretch: 0.8 },
  steps: [
    prepared('ha_b_setup', 'campusProjectSetup', { zoom: 'detail', zoomAt: 'end' }),
    step('ha_b_root', [hint('ha_h_b_root', item('ha_s_campus'), 'top', 5000)]),
    step('ha_b_levels', [hint('ha_h_b_levels', item('ha_s_foundation'), 'right', 5000)]),
    step('ha_b_add', [
      macro('openNewItemDialogByItemName', false, said('ha_s_construction')),
      macro('waitUntilVisible', dialog),
      besideDialog('ha_h_b_add', dialog, 7000, 2000),
      macro('createNewSimpleItem', said('ha_s_sustainability'), '', '', ''),
      macro('newItemDialogOk'),
      inSight,
    ]),
    step('ha_b_drag_child', [
      hint('ha_h_b_drag_child', item('ha_s_sustainability'), 'right', 4000),
      {
        a: 'dnc',
        in: said('ha_s_sustainability'),
        cn: said('ha_s_solar'),
        dx: -160,
        dy: 100,
        waudr: true,
        wto: 5000,
        wa: 500,
      },
      inSight,
    ]),
    step('ha_b_move', [
      {
        ...macro(
          'editRelationEndPointByItemName',
          said('ha_s_construction'),
          said('ha_s_sustainability'),
          said('ha_s_campus'),
          '',
        ),
        wa: 500,
      },
      inSight,
      hint('ha_h_b_move', item('ha_s_solar'), 'top', 4000),
    ]),
    step('ha_b_layouts', [
      openPanel(view),
      expand('.id-viewmode-diagram'),
      hint('ha_h_b_layouts', '.id-diagram-layout', 'right', 4000),
      ...arrange('.id-flowchart-topbottom', 3000),
      ...arrange('.id-mindmap-circular-straight', 1000),
    ]),
    step(
      'ha_b_depth',
      [
        ...openDepth,
        hint('ha_h_b_depth', `${depthSection}>a`, 'right', 4000),
        ...setDepth('1', 500),
        ...lookAtDiagram(view, 3000, ...openDepth),
        ...setDepth('100', 1500),
        closePanel(view),
        inSight,
      ],
      { narrowTop: true },
    ),
    step('ha_b_focus', [
      { a: 'si', in: said('ha_s_construction'), wa: 600 },
      hint('ha_h_b_focus', '.id-item-selector', 'bottom', 4500),
      { a: 'fn', in: said('ha_s_construction'), waudr: true, wto: 5000, wa: 500 },
      inSight,
    ]),
    step('ha_b_nav', [
      hint('ha_h_b_nav', quick('.id-browse-back-quick'), 'bottom', 4500, 3000),
      goBack(500),
      inSight,
    ]),
    step('ha_b_try', [], { ui: true }),
    step('ha_b_end', []),
  ],
};
