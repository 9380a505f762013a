import type { OfferedTour } from '../../shell';

/** In the order in which one learns best. */
export const helpTourList: Omit<OfferedTour, 'start'>[] = [
  { id: 'intro', title: 'help_intro', icons: [232, 233] },
  { id: 'basics', title: 'ha_tour_basics', icons: [172, 173] },
  { id: 'relations', title: 'ha_tour_relations', icons: [53, 54] },
  { id: 'categories', title: 'ha_tour_categories', icons: [158, 159] },
  { id: 'notes', title: 'ha_tour_notes', icons: [436, 437] },
  { id: 'timeline', title: 'ha_tour_timeline', icons: [260, 260] },
  { id: 'kanban', title: 'ha_tour_kanban', icons: [398, 399] },
  { id: 'whiteboard', title: 'ha_tour_whiteboard', icons: [392, 393] },
  { id: 'view3d', title: 'ha_tour_view3d', icons: [76, 76] },
  { id: 'flowchart', title: 'ha_tour_flowchart', icons: [464, 465] },
  { id: 'import', title: 'ha_tour_import', icons: [138, 139] },
];
