import type { JsonGraph } from '../../../exchange';
import type { TourText } from '../texts';
import { sampleView } from './campus';
import { category, emojiItemLabel, say, tie } from './graphParts';

const [board, todo, doing, review, done, building, digital, press] = [1, 2, 3, 4, 5, 6, 7, 8];

/** How far a task is says its category, whose it is a tag: they become columns and lanes. */
const card = (id: number, emoji: string, name: TourText, ...categoryId: [stage: number, team: number]) => ({
  id,
  label: emojiItemLabel(emoji, say(name)),
  categoryId,
});

/** What three teams have to do in a week. */
export const sprintBoardData = (): JsonGraph => ({
  // Columns and lanes that the user has chosen for a board of his own are not meant for this one.
  diagram: { properties: { ...sampleView, lw: 1, kbcv: '', kblv: '', kbrn: '' } },
  nodeCategories: [
    category(board, 'ha_s_kb_cat_sprint', [43, 87, 154]),
    category(todo, 'ha_s_kb_todo', [96, 125, 139]),
    category(doing, 'ha_s_kb_doing', [230, 126, 34]),
    category(review, 'ha_s_kb_review', [142, 68, 173]),
    category(done, 'ha_s_kb_done', [16, 124, 65]),
    category(building, 'ha_s_kb_team_build'),
    category(digital, 'ha_s_kb_team_digital'),
    category(press, 'ha_s_kb_team_comms'),
  ],
  nodes: [
    { id: 1, label: emojiItemLabel('🏃', `${say('ha_s_kb_board')} 1`), categoryId: board },
    card(2, '⚖️', 'ha_s_legal', done, building),
    card(3, '📜', 'ha_s_permit', done, building),
    card(4, '🧱', 'ha_s_foundation', doing, building),
    card(5, '🖥️', 'ha_s_datacenter', todo, building),
    card(6, '🌡️', 'ha_s_sensors', doing, digital),
    card(7, '☁️', 'ha_s_cloud', todo, digital),
    card(8, '📢', 'ha_s_marketing', todo, press),
    card(9, '🎉', 'ha_s_opening', todo, press),
  ],
  edges: [
    ...tie([1, 2], [1, 3], [1, 4], [1, 5], [1, 6], [1, 7], [1, 8], [1, 9]),
    { id: 9, source: 4, target: 5, label: say('ha_rel_label_req') },
  ],
});
