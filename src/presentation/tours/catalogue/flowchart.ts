import type { ScreenplayAction } from '../../screenplay/action';
import type { HelpTour } from '../tour';
import {
  chooseLayout,
  clickAndDraw,
  closePanel,
  expand,
  hint,
  inSight,
  item,
  onLargeScreens,
  openLayouts,
  openPanel,
  pause,
  prepared,
  said,
  step,
  switchInView,
} from './moves';

const view = '.id-viewmode';
const notes = '.id-textnote';
const unfold = '.id-expand-items';
const downwards = '.id-flowchart-topbottom';

/** Brings what is around an item into sight, too. */
const lookAt = (name: Parameters<typeof said>[0]): ScreenplayAction => ({
  a: 'siiv',
  in: said(name),
  wa: 300,
});
/** In a low window it could not be read as a whole. */
const wholeChart: ScreenplayAction = {
  a: 'dfit',
  wa: 400,
  narrow: false,
  get detail() {
    return innerHeight < 800;
  },
};
const onPhones = (step: ScreenplayAction): ScreenplayAction => ({ ...step, narrow: true });

export const flowchartTour: HelpTour = {
  ti: 'ha_tour_flowchart',
  cleanup: true,
  view: { expandItems: 0 },
  steps: [
    prepared('ha_fc_setup', 'flowchartSetup', { zoom: 'detail', zoomAt: 'end' }),
    step('ha_fc_result', [
      hint('ha_h_fc_result', item('ha_s_fc_start'), 'top', 4000),
      hint('ha_h_fc_result_line', item('ha_s_fc_check'), 'top', 4500),
    ]),
    step('ha_fc_shapes', [
      onPhones(lookAt('ha_s_fc_loopcond')),
      hint('ha_h_fc_shapes_while', item('ha_s_fc_loopcond'), 'top', 5000),
      lookAt('ha_s_fc_rework'),
      hint('ha_h_fc_shapes_if', item('ha_s_fc_decision'), 'bottom', 5000),
    ]),
    step('ha_fc_decision', [
      lookAt('ha_s_fc_commission'),
      hint('ha_h_fc_decision_yes', item('ha_s_fc_approve'), 'right', 4000),
      hint('ha_h_fc_decision_no', item('ha_s_fc_rework'), 'bottom', 4000),
      hint('ha_h_fc_decision_merge', item('ha_s_fc_commission'), 'right', 4500),
    ]),
    step('ha_fc_loop', [
      lookAt('pc_call_command'),
      hint('ha_h_fc_loop', item('pc_call_command'), 'top', 4500),
      hint('ha_h_fc_loop_end', item('ha_s_fc_decision'), 'bottom', 5000),
    ]),
    step('ha_fc_function', [
      onPhones(lookAt('pc_function')),
      hint('ha_h_fc_function', item('pc_function'), 'top', 4000),
      hint('ha_h_fc_function_return', item('pc_return'), 'top', 5000),
    ]),
    step('ha_fc_expand', [
      openPanel(view),
      expand('.id-viewmode-diagram'),
      onLargeScreens(hint('ha_h_fc_expand', unfold, 'right', 3500, 2500)),
      clickAndDraw(unfold, 2000, 800, { mnbs: unfold }),
      closePanel(view),
      hint('ha_h_fc_expand_desc', item('ha_s_fc_check'), 'bottom', 5000),
    ]),
    step('ha_fc_source', [
      { ...openPanel(notes), wa: 1000 },
      onLargeScreens(hint('ha_h_fc_source', item('ha_s_fc_start'), 'bottom', 5500)),
      onPhones(pause(4500)),
      closePanel(notes),
    ]),
    prepared('ha_fc_extend', 'flowchartExtend'),
    step('ha_fc_direction', [
      ...switchInView(unfold, false),
      ...openLayouts,
      onLargeScreens(hint('ha_h_fc_direction', downwards, 'right', 4000, 3000)),
      chooseLayout(downwards, 1000),
      wholeChart,
      closePanel(view),
      onPhones(inSight),
      hint('ha_h_fc_direction_done', item('ha_s_fc_loopcond'), 'right', 5000),
    ]),
    step('ha_fc_try', [], { ui: true }),
    step('ha_fc_end', []),
  ],
};
