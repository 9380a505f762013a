import { layoutIds } from '../../diagram';

/** The layouts in the order in which they are offered, with the key of their name and their icon. */
export const layoutChoices: readonly [id: string, text: string, icon: number, layout: number][] = [
  ['id-mindmap-circular-straight', 'mm_circular_straight', 124, layoutIds.radialStraight],
  ['id-mindmap-circular-curved', 'mm_circular_curved', 242, layoutIds.radialCurved],
  ['id-mindmap-circular-trajectory', 'mm_circular_trajectory', 358, layoutIds.radialTrajectory],
  ['id-mindmap-compact-straight', 'mm_compact_straight', 244, layoutIds.mindMapStraight],
  ['id-mindmap-compact-curved', 'mm_compact_curved', 172, layoutIds.mindMapCurved],
  ['id-mindmap-compact-trajectory', 'mm_compact_trajectory', 358, layoutIds.mindMapTrajectory],
  ['id-concept-map-radial', 'cm_radial', 242, layoutIds.conceptMapRadial],
  ['id-concept-map-hierarchical', 'cm_hierarchical', 290, layoutIds.conceptMapHierarchical],
  ['id-network-grouped', 'network_grouped', 226, layoutIds.grouped],
  ['id-relations-grouped', 'relations_grouped', 228, layoutIds.relationsGrouped],
  ['id-one-column-grouped', 'one_column_grouped', 332, layoutIds.oneColumnGrouped],
  [
    'id-one-column-relations-grouped',
    'one_column_relation_grouped',
    332,
    layoutIds.oneColumnRelationsGrouped,
  ],
  ['id-two-columns-grouped', 'two_columns_grouped', 334, layoutIds.twoColumnsGrouped],
  [
    'id-two-columns-relations-grouped',
    'two_columns_relation_grouped',
    334,
    layoutIds.twoColumnsRelationsGrouped,
  ],
  ['id-hierarchical', 'hierarchical', 290, layoutIds.hierarchical],
  ['id-hierarchical-grouped', 'hierarchical_grouped', 336, layoutIds.hierarchicalGrouped],
  [
    'id-hierarchical-relations-grouped',
    'hierarchical_relations_grouped',
    336,
    layoutIds.hierarchicalRelationsGrouped,
  ],
  ['id-flowchart-topbottom', 'fc_top_bottom', 464, layoutIds.flowchartTopDown],
  ['id-flowchart-leftright', 'fc_left_right', 170, layoutIds.flowchartLeftRight],
];
