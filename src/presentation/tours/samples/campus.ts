import { dayFromToday } from '../../../core';
import type { JsonGraph } from '../../../exchange';
import type { TourText } from '../texts';
import { notesOfCampus } from './campusNotes';
import { category, emojiItemLabel, say, tie } from './graphParts';

const task = (start: number, end: number, status: 'open' | 'inprogress' | 'done') => ({
  type: 'task',
  start: dayFromToday(start),
  end: dayFromToday(end),
  status,
});
const milestone = (day: number) => ({ type: 'milestone', due: dayFromToday(day) });

const node = (id: number, emoji: string, name: TourText, categoryId: number, ud: object) => ({
  id,
  label: emojiItemLabel(emoji, say(name)),
  description: say(`${name}_desc` as TourText),
  categoryId,
  properties: { ud: { ...ud } },
});

/** The view in which a sample is shown: the settings of the knowledge base come back at the end of the tour. */
export const sampleView = {
  dl: 0,
  mri: 1,
  swm: 2,
  cgm: 0,
  lw: 2,
  irc: 1,
  iex: 0,
  wud: 0,
  sn: 0,
  sd: 0,
  dt: 0,
};

/** The plan for a new school, in the middle of which is today. */
export const campusProjectData = () =>
  ({
    diagram: { properties: { ...sampleView } },
    nodeCategories: [
      category(1, 'ha_s_cat_lead', [43, 87, 154]),
      category(2, 'ha_s_cat_build', [16, 124, 65]),
      category(3, 'ha_s_cat_iot', [142, 68, 173]),
      category(4, 'ha_s_cat_legal', [209, 52, 56]),
      category(5, 'ha_s_cat_mkt', [218, 59, 1]),
    ],
    nodes: [
      node(1, '🏢', 'ha_s_campus', 1, { type: 'event', start: dayFromToday(-30), end: dayFromToday(60) }),
      node(2, '⚖️', 'ha_s_legal', 4, { ...task(-30, -10, 'done'), priority: 'high' }),
      node(3, '📜', 'ha_s_permit', 1, { ...milestone(-10), status: 'done' }),
      node(4, '🏗️', 'ha_s_construction', 2, task(-8, 35, 'inprogress')),
      node(5, '🧱', 'ha_s_foundation', 2, task(-8, 10, 'inprogress')),
      node(6, '🖥️', 'ha_s_datacenter', 2, task(12, 35, 'open')),
      node(7, '📡', 'ha_s_iot', 3, task(-5, 45, 'inprogress')),
      node(8, '🌡️', 'ha_s_sensors', 3, task(-5, 15, 'inprogress')),
      node(9, '☁️', 'ha_s_cloud', 3, task(10, 40, 'open')),
      node(10, '📢', 'ha_s_marketing', 5, task(5, 55, 'open')),
      node(11, '🎉', 'ha_s_opening', 1, milestone(55)),
    ],
    // In this order the diagram is narrow, and leaves the corner of the card free.
    edges: tie([1, 10], [1, 2], [2, 3], [1, 4], [4, 5], [4, 6], [1, 7], [7, 8], [7, 9], [1, 11]),
  }) satisfies JsonGraph;

/** The same with a tag, which three of its items have. */
export function campusProjectDataWithTag(): JsonGraph {
  const campus = campusProjectData();
  const tag = category(6, 'ha_s_tag_critical');
  const urgent = [2, 3, 4];
  return {
    ...campus,
    nodeCategories: [...campus.nodeCategories, tag],
    nodes: campus.nodes.map((item) =>
      urgent.includes(item.id) ? { ...item, categoryId: [item.categoryId, tag.id] } : item,
    ),
  };
}

/** The same with notes about four of its items. */
export function campusProjectDataWithNotes(): JsonGraph {
  const campus = campusProjectData();
  const notes = notesOfCampus();
  return {
    ...campus,
    nodes: campus.nodes.map((item) => {
      const note = notes.get(item.id);
      return note ? { ...item, note } : item;
    }),
  };
}
