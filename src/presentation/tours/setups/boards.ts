import { translate } from '../../../core';
import type { ScreenplayAction } from '../../screenplay/action';
import {
  click,
  clickAndDraw,
  closePanel,
  expand,
  hint,
  item,
  macro,
  onLargeScreens,
  openPanel,
  said,
  wholeBoard,
} from '../catalogue/moves';
import { say } from '../samples/graphParts';
import type { TourText } from '../texts';
import { escapeSelectorQuote, waitFor } from './parts';

const tools = '.id-tools';
const bar = '.whiteboardtoolbar';
const boardName = '.whiteboardtoolbarlabel';
const dialog = '.id-edit-item-dialog';

/** The entry of a column or lane in the panel of the board. */
export const kanbanAxisSelector = (isLane: boolean, label: string): string =>
  `.id-kanban-axis-${isLane ? 'l' : 'c'}-${label
    .trim()
    .toLowerCase()
    .replace(/[^a-z0-9]/g, '_')}`;

const entryOf = (isLane: boolean, name: TourText) => kanbanAxisSelector(isLane, translate(name));

/** Switches a column or lane on. */
const add = (isLane: boolean, name: TourText, wait: number): ScreenplayAction => {
  const entry = entryOf(isLane, name);
  return clickAndDraw(entry, 6000, wait, { mnbs: entry });
};

/** Names what the open dialog is about. */
const typeName = (emoji: string, name: TourText): ScreenplayAction[] => [
  waitFor(dialog),
  macro('createNewSimpleItem', `${emoji} ${translate(name)}`, '', '', ''),
  click('.id-edit-ok', 1500),
];

const withoutValue = '.id-kanban-axis-c-none';

export const boardSetups = {
  kanbanColumns: () => [
    { ...openPanel(tools), wa: 1500 },
    clickAndDraw(withoutValue, 6000, 1200, { mbs: withoutValue }),
    hint('ha_h_kb_columns', entryOf(false, 'ha_s_kb_review'), 'right', 5500, 3000),
    add(false, 'ha_s_kb_review', 1500),
    { ...closePanel(tools), wa: 1200 },
  ],

  kanbanLanes: () => [
    { ...openPanel(tools), wa: 600 },
    hint('ha_h_kb_lanes', '.id-tools-kanban-lanes', 'right', 12_000, 2500),
    add(true, 'ha_s_kb_team_build', 800),
    add(true, 'ha_s_kb_team_digital', 800),
    add(true, 'ha_s_kb_team_comms', 800),
    { ...closePanel(tools), wa: 1200 },
    ...wholeBoard(),
    hint('ha_h_kb_lanes_board', { kanban: { lane: said('ha_s_kb_team_build') } }, 'top', 6000),
  ],

  whiteboardRename: () => [
    hint('ha_h_wb_rename', `${bar} .id-whiteboard-rename`, 'top', 3000, 2000),
    click(`${bar} .id-whiteboard-rename`, 300),
    ...typeName('💡', 'ha_s_wb_board'),
    hint('ha_h_wb_rename_label', boardName, 'top', 4500),
  ],

  whiteboardDoubleClick: () => [
    hint('ha_h_wb_dblclick', '.tvl_whiteboardhint', 'bottom', 3500, 2500),
    { a: 'wbdc', fx: 0.3, fy: 0.35, wa: 300 },
    ...typeName('🎸', 'ha_s_wb_music'),
    hint('ha_h_wb_dblclick_card', item('ha_s_wb_music'), 'right', 4500),
  ],

  whiteboardNewCard: () => [
    hint('ha_h_wb_newcard', `${bar} .id-whiteboard-new-card`, 'top', 3500, 2500),
    click(`${bar} .id-whiteboard-new-card`, 300),
    ...typeName('🚚', 'ha_s_wb_food'),
    hint('ha_h_wb_newcard_card', item('ha_s_wb_food'), 'right', 4500),
  ],

  whiteboardBoards: () => [
    { ...openPanel(tools), wa: 600 },
    expand('.id-tools-whiteboards'),
    onLargeScreens(hint('ha_h_wb_boards', '.id-tools-whiteboards>a', 'right', 4000, 3000)),
    clickAndDraw(
      `.id-tools-whiteboards .tvl-gallery-item:contains('${escapeSelectorQuote(say('ha_s_opening'))}')`,
      12_000,
      1000,
    ),
    { ...closePanel(tools), wa: 600 },
    onLargeScreens(hint('ha_h_wb_boards_label', boardName, 'top', 4500)),
    { ...hint('ha_h_wb_boards_label', item('ha_s_wb_program'), 'bottom', 4500), narrow: true },
  ],

  flowchartExtend: () => [
    macro('openNewItemDialogByItemName', false, said('ha_s_fc_commission')),
    waitFor(dialog),
    onLargeScreens(hint('ha_h_fc_extend', dialog, 'left', 6000, 1200)),
    macro('createNewSimpleItem', `📦 ${say('ha_s_fc_archive')}`, '', '', ''),
    { ...macro('newItemDialogOk'), wa: 1500 },
    hint('ha_h_fc_extend_done', item('ha_s_fc_archive'), 'top', 4500),
  ],
} satisfies Record<string, () => ScreenplayAction[]>;
