/*
 * Describes the help tour about whiteboards. It turns a diagram into a board, then starts an empty
 * one, arranges and links cards there, and switches between the board and its tree. The cards for
 * food and music are not in the sample; they come from the prepared steps in the middle, so the
 * steps that move and link them can't be played before those.
 */
import type { ScreenplayAction } from '../../screenplay/action';
import type { HelpTour } from '../tour';
import {
  click,
  clickAndDraw,
  closePanel,
  hint,
  inSight,
  item,
  onLargeScreens,
  openPanel,
  prepared,
  said,
  step,
} from './moves';

const tools = '.id-tools';
const bar = '.whiteboardtoolbar';
/**
 * The switch step clicks `leave` and then `enter`, so it ends on the board where it began.
 */
const [leave, enter] = [`${bar} .id-whiteboard-leave`, `${bar} .id-whiteboard-enter`];
/** Covers an empty whiteboard where it is open. */
const welcome = '.tvl_emptystate_container:not(.tvl_emptystate_container_collapsed) .tvl_welcome_close';
/** At the bottom are the buttons of the board. */
const onTop = { narrowTop: true };

/**
 * The place is given relative to the music card, so it holds wherever that card lies. `dy: 0`
 * keeps both at the same height, and the caller passes a smaller `dx` for narrow windows.
 */
const besideTheBand = (dx: number): ScreenplayAction => ({
  a: 'wbm',
  in: said('ha_s_wb_food'),
  to: said('ha_s_wb_music'),
  dx,
  dy: 0,
  wa: 1200,
});

/**
 * The panel with the tools is closed before the steps point at the board. The click on `welcome`
 * is played only where that can be seen, because the cover may be collapsed. Converting and
 * creating may take up to 12000 ms, leaving and entering up to 8000.
 */
export const whiteboardTour: HelpTour = {
  ti: 'ha_tour_whiteboard',
  cleanup: true,
  steps: [
    prepared('ha_wb_setup', 'whiteboardSetup', { zoom: 'detail', zoomAt: 'end' }),
    step('ha_wb_convert', [
      openPanel(tools),
      onLargeScreens(hint('ha_h_wb_convert', '.id-convert-whiteboard', 'right', 4000, 3000)),
      clickAndDraw('.id-convert-whiteboard', 12000, 800),
      closePanel(tools),
      inSight,
      hint('ha_h_wb_convert_done', item('ha_s_wb_press'), 'right', 4500),
      onLargeScreens(hint('ha_h_wb_bar', bar, 'top', 4500)),
    ]),
    step('ha_wb_new', [
      openPanel(tools),
      onLargeScreens(hint('ha_h_wb_new', '.id-new-whiteboard', 'right', 3500, 2500)),
      clickAndDraw('.id-new-whiteboard', 12000, 800),
      closePanel(tools),
      click(welcome, 800, { mbv: welcome }),
      hint('ha_h_wb_new_hint', '.tvl_whiteboardhint', 'bottom', 5500),
    ]),
    prepared('ha_wb_rename', 'whiteboardRename', onTop),
    prepared('ha_wb_dblclick', 'whiteboardDoubleClick', onTop),
    prepared('ha_wb_newcard', 'whiteboardNewCard', onTop),
    step(
      'ha_wb_move',
      [
        hint('ha_h_wb_move', item('ha_s_wb_food'), 'right', 3500, 2500),
        { ...besideTheBand(240), narrow: false },
        { ...besideTheBand(150), narrow: true },
        hint('ha_h_wb_move_done', item('ha_s_wb_food'), 'right', 4500),
      ],
      onTop,
    ),
    step(
      'ha_wb_link',
      [
        hint('ha_h_wb_link', item('ha_s_wb_music'), 'bottom', 3500, 2500),
        {
          a: 'dift',
          inf: said('ha_s_wb_music'),
          int: said('ha_s_wb_food'),
          hov: true,
          waudr: true,
          wto: 4000,
          wa: 1000,
        },
        hint('ha_h_wb_link_done', item('ha_s_wb_food'), 'bottom', 5000),
      ],
      onTop,
    ),
    step(
      'ha_wb_switch',
      [
        hint('ha_h_wb_leave', leave, 'top', 3000, 2500),
        clickAndDraw(leave, 8000, 800),
        hint('ha_h_wb_tree', item('ha_s_wb_food'), 'right', 5000),
        hint('ha_h_wb_enter', enter, 'top', 3000, 2500),
        clickAndDraw(enter, 8000, 800),
        hint('ha_h_wb_same', item('ha_s_wb_food'), 'right', 4500),
      ],
      onTop,
    ),
    prepared('ha_wb_boards', 'whiteboardBoards', { zoom: 'overview' }),
    step('ha_wb_try', [], { ui: true }),
    step('ha_wb_end', []),
  ],
};
