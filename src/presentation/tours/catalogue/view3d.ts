/*
 * Describes the help tour about the 3D view. It sets a layout of its own first, so that the tour
 * does not depend on what the user had chosen. Then it switches to 3D, plays gestures there,
 * changes the layout, rotates, centres, clicks and searches, and returns to the flat diagram
 * before the last two steps. Buttons are pointed at directly, while gestures are played at places
 * given as parts of the window.
 */
import { layoutIds } from '../../../diagram';
import type { ScreenplayAction } from '../../screenplay/action';
import type { HelpTour } from '../tour';
import {
  click,
  clickAndDraw,
  closePanel,
  expand,
  hint,
  item,
  macro,
  openPanel,
  pause,
  prepared,
  quick,
  said,
  step,
} from './moves';

const view = '.id-viewmode';
const layouts = '.id-diagram-layout-3d';
/**
 * A gesture has no element to point at, so its bubble is attached to the cursor. `goTo` has to
 * come before such a hint, or the bubble would stand wherever the cursor was left.
 */
const cursor = '.tvl-sp-cursor';
/**
 * The rotation step contains both ways to start. The panel is opened only where this button is
 * hidden (`mbh`), and each hint and click has `mbv` for the element it uses, so the other way is
 * passed over.
 */
const rotate = quick('.id-rotate');
/** Where the bar has no room for the button. */
const rotateEntry = '.id-viewmode-gallery .id-start-rotation';

/** Empty places on both sides of the plan, as parts of the window. */
const left = { fx: 0.2, fy: 0.3 };
/**
 * Far to the right, because the drags from here go left and need room. In a window 1280 wide this
 * is at 1152, and a pan by -1100 ends at 52. In one 400 wide it is at 360, and 0.3 of that pan,
 * -330, ends at 30.
 */
const right = { fx: 0.9, fy: 0.3 };
const goTo = (place: typeof left): ScreenplayAction => ({ a: 'c3d', g: 'move', ...place, wa: 300 });
/**
 * Zooms at the left place, wherever the cursor has been. The zoom step plays 6 notches and later
 * -6, which cancel each other out.
 */
const wheel = (notches: number): ScreenplayAction => ({ a: 'c3d', g: 'zoom', ...left, n: notches, wa: 1000 });

/** Drags from there by so many pixels, in a narrow window by fewer. */
const drag = (g: 'orbit' | 'pan', from: typeof left, [dx, dy = 0]: number[], share = 0.5) =>
  [1, share].map(
    (part): ScreenplayAction => ({
      a: 'c3d',
      g,
      ...from,
      dx: part * dx!,
      dy: part * dy,
      dur: 2400,
      wa: 1000,
      narrow: part !== 1,
    }),
  );

/**
 * Each `drag` adds two actions, of which `narrow` lets one play: `[220, 110]` becomes 220 by 110
 * in a wide window and 110 by 55 in a narrow one. In the click step the same item is clicked
 * twice. After the first click the bubble points at `.ttip`, and only the second waits for a new
 * drawing.
 */
export const view3dTour: HelpTour = {
  ti: 'ha_tour_view3d',
  cleanup: true,
  view: {
    layout: layoutIds.mindMapCurved,
    layout3D: 0,
    crossLinks: 1,
    expandItems: 0,
    userData: 0,
  },
  steps: [
    prepared('ha_3d_setup', 'view3dSetup'),
    step('ha_3d_switch', [
      hint('ha_h_3d_switch', quick('.id-show-3dview'), 'bottom', 3500, 2500),
      { ...macro('clickQuickAccessToolbar', '.id-show-3dview'), wa: 1500 },
      hint('ha_h_3d_switch_root', item('ha_s_campus'), 'left', 5000),
    ]),
    step('ha_3d_nav', [
      goTo(left),
      hint('ha_h_3d_nav', cursor, 'top', 9000, 2500),
      ...drag('orbit', left, [380]),
      ...drag('orbit', left, [220, 110]),
    ]),
    step('ha_3d_zoom', [
      goTo(left),
      hint('ha_h_3d_zoom', cursor, 'top', 5000, 2500),
      wheel(6),
      goTo(right),
      hint('ha_h_3d_pan', cursor, 'top', 5000, 2500),
      ...drag('pan', right, [-260]),
      wheel(-6),
    ]),
    step('ha_3d_layout', [
      openPanel(view),
      expand('.id-viewmode-diagram'),
      hint('ha_h_3d_layout', `${layouts}>a`, 'right', 3500, 3000),
      { ...expand(layouts), wa: 1500 },
      clickAndDraw('.id-tree3d-vertical-levelwise', 5000, 1500),
      closePanel(view),
      hint('ha_h_3d_layout_tree', item('ha_s_campus'), 'right', 5000),
    ]),
    step('ha_3d_rotate', [
      { ...openPanel(view), mbh: rotate },
      { ...hint('ha_h_3d_rotate', rotateEntry, 'bottom', 3500, 2500), mbv: rotateEntry },
      click(rotateEntry, 500, { mbv: rotateEntry }),
      closePanel(view),
      { ...hint('ha_h_3d_rotate', rotate, 'bottom', 3500, 2500), mbv: rotate },
      click(rotate, 500, { mbv: rotate }),
      pause(3500),
      hint('ha_h_3d_stop', quick('.id-stop'), 'bottom', 3500, 2500),
      macro('clickQuickAccessToolbarDirect', '.id-stop'),
    ]),
    step('ha_3d_center', [
      ...drag('pan', right, [-1100], 0.3),
      hint('ha_h_3d_center', quick('.id-center-diagram'), 'bottom', 4000, 2500),
      { ...macro('clickQuickAccessToolbarDirect', '.id-center-diagram'), wa: 1500 },
    ]),
    step('ha_3d_click', [
      { a: 'c3ci', in: said('ha_s_iot'), wa: 800 },
      hint('ha_h_3d_click', '.ttip', 'top', 4000),
      { a: 'c3ci', in: said('ha_s_iot'), waudr: true, wto: 6000, wa: 1000 },
      hint('ha_h_3d_click_root', item('ha_s_iot'), 'right', 5000),
    ]),
    step('ha_3d_search', [
      // What is found opens below the field.
      hint('ha_h_3d_search', '.searchbar', 'bottom', 3000, 2500),
      { ...macro('searchItemNameAndClick', said('ha_3d_search_term'), said('ha_s_opening')), wa: 1000 },
      hint('ha_h_3d_search_fly', item('ha_s_opening'), 'right', 4000),
    ]),
    step(
      'ha_3d_return',
      [
        hint('ha_h_3d_return', quick('.id-show-diagramview'), 'bottom', 3500, 2500),
        { ...macro('clickQuickAccessToolbar', '.id-show-diagramview'), wa: 1000 },
        hint('ha_h_3d_return_root', item('ha_s_iot'), 'left', 5000),
      ],
      { zoom: 'overview' },
    ),
    step('ha_3d_try', [], { ui: true }),
    step('ha_3d_end', []),
  ],
};
