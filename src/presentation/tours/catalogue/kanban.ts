import type { ScreenplayAction } from '../../screenplay/action';
import { okOf } from '../../screenplay/macros/dialogSteps';
import type { HelpTour } from '../tour';
import {
  besideDialog,
  click,
  clickAndDraw,
  closePanel,
  column,
  hint,
  item,
  macro,
  openPanel,
  prepared,
  said,
  step,
  wholeBoard,
} from './moves';

const tools = '.id-tools';
const board = '.id-kanban-mode';
const rank = '.id-kanban-show-rank';
const handover = '.id-kanban-handover-dialog';
const dialog = '.id-edit-item-dialog';

const moveCard = (name: Parameters<typeof said>[0], where: ScreenplayAction): ScreenplayAction => ({
  a: 'kbm',
  in: said(name),
  ...where,
  waudr: true,
  wto: 8000,
  wa: 1000,
});

export const kanbanTour: HelpTour = {
  ti: 'ha_tour_kanban',
  cleanup: true,
  view: { categories: true },
  steps: [
    prepared('ha_kb_setup', 'kanbanSetup'),
    step('ha_kb_switch', [
      openPanel(tools),
      hint('ha_h_kb_switch', board, 'right', 5000, 3500),
      clickAndDraw(board, 8000, 800, { mnbs: board }),
      closePanel(tools),
      ...wholeBoard(0),
    ]),
    step('ha_kb_board', [
      hint('ha_h_kb_board_root', item('ha_s_kb_board'), 'top', 5000),
      hint('ha_h_kb_board_columns', column('ha_s_kb_todo'), 'top', 6000),
    ]),
    prepared('ha_kb_columns', 'kanbanColumns'),
    step('ha_kb_order', [
      { a: 'kbc', col: said('ha_s_kb_review'), wa: 800 },
      hint('ha_h_kb_order', '.tvl-kanban-axisbar', 'bottom', 5500, 3000),
      { a: 'kbad', col: said('ha_s_kb_review'), to: said('ha_s_kb_done'), waudr: true, wto: 6000, wa: 1500 },
    ]),
    prepared('ha_kb_lanes', 'kanbanLanes', { narrowTop: true }),
    step(
      'ha_kb_drag',
      [
        hint('ha_h_kb_drag', item('ha_s_foundation'), 'bottom', 3500, 2500),
        moveCard('ha_s_foundation', { col: said('ha_s_kb_review') }),
        hint('ha_h_kb_drag_done', column('ha_s_kb_review'), 'top', 5000),
        moveCard('ha_s_datacenter', { col: said('ha_s_kb_doing'), lane: said('ha_s_kb_team_digital') }),
        hint('ha_h_kb_drag_matrix', item('ha_s_datacenter'), 'bottom', 5500),
      ],
      { narrowTop: true },
    ),
    step(
      'ha_kb_rank',
      [
        openPanel(tools),
        hint('ha_h_kb_rank_switch', rank, 'right', 3500, 2500),
        clickAndDraw(rank, 5000, 800, { mnbs: rank }),
        closePanel(tools),
        moveCard('ha_s_opening', { pos: 'start' }),
        hint('ha_h_kb_rank', item('ha_s_opening'), 'right', 6000),
      ],
      { narrowTop: true },
    ),
    step(
      'ha_kb_new',
      [
        // The frame of the card that was moved reaches into the cell above it.
        { a: 'si', in: said('ha_s_kb_board'), wa: 600 },
        { a: 'kbdc', col: said('ha_s_kb_todo'), lane: said('ha_s_kb_team_digital'), wa: 300 },
        macro('waitUntilVisible', dialog),
        besideDialog('ha_h_kb_new', dialog, 6000, 2000),
        macro('createNewSimpleItem', said('ha_s_kb_newcard'), '', '', ''),
        { ...macro('newItemDialogOk'), wa: 1000 },
        hint('ha_h_kb_new_card', item('ha_s_kb_newcard'), 'right', 5500),
      ],
      { narrowTop: true },
    ),
    step('ha_kb_handover', [
      openPanel(tools),
      click('.id-kanban-handover'),
      macro('waitUntilVisible', handover),
      hint('ha_h_kb_handover', '.id-kanban-handover-item', 'top', 7000),
      clickAndDraw(okOf(handover), 15000, 1000),
      closePanel(tools),
      hint('ha_h_kb_handover_done', item('ha_s_kb_board'), 'top', 5000),
    ]),
    step('ha_kb_try', [], { ui: true, narrowTop: true }),
    step('ha_kb_end', []),
  ],
};
