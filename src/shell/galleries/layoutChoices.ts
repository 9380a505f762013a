/*
 * Holds the layouts that a user can choose from as plain data, in one table for the diagram and
 * another for the 3D view. The first takes its layout numbers from `layoutIds` and ends with one
 * choice for each of the `boards`, so a new board appears without a change here. The second writes
 * its layout numbers out and gives its icons as numbers instead of names. Both tables are built
 * once, when the module loads, so boards added after that are not among the choices.
 */
import { layoutIds } from '../../diagram';
import { boards } from '../../views';

/**
 * The first three places are all strings, so the compiler cannot tell them apart: keep to the
 * order of id, text key and icon name. The boards are mapped into the same order at the end of the
 * table. The 3D choices have a tuple type of their own because their icon is a number.
 */
type LayoutChoice = [id: string, text: string, icon: string, layout: number];

/** The layouts in the order in which they are offered, with the key of their name and the name of their icon. */
export const layoutChoices: readonly LayoutChoice[] = [
  ['id-mindmap-circular-straight', 'mm_circular_straight', 'layoutRadialStraight', layoutIds.radialStraight],
  ['id-mindmap-circular-curved', 'mm_circular_curved', 'layoutRadialCurved', layoutIds.radialCurved],
  [
    'id-mindmap-circular-trajectory',
    'mm_circular_trajectory',
    'layoutRadialTrajectory',
    layoutIds.radialTrajectory,
  ],
  ['id-mindmap-compact-straight', 'mm_compact_straight', 'layoutMindMapStraight', layoutIds.mindMapStraight],
  ['id-mindmap-compact-curved', 'mm_compact_curved', 'layoutMindMapCurved', layoutIds.mindMapCurved],
  [
    'id-mindmap-compact-trajectory',
    'mm_compact_trajectory',
    'layoutMindMapTrajectory',
    layoutIds.mindMapTrajectory,
  ],
  ['id-concept-map-radial', 'cm_radial', 'layoutConceptMapRadial', layoutIds.conceptMapRadial],
  [
    'id-concept-map-hierarchical',
    'cm_hierarchical',
    'layoutConceptMapHierarchical',
    layoutIds.conceptMapHierarchical,
  ],
  ['id-network-grouped', 'network_grouped', 'layoutGrouped', layoutIds.grouped],
  ['id-relations-grouped', 'relations_grouped', 'layoutGroupedCombined', layoutIds.relationsGrouped],
  ['id-one-column-grouped', 'one_column_grouped', 'layoutOneColumn', layoutIds.oneColumnGrouped],
  [
    'id-one-column-relations-grouped',
    'one_column_relation_grouped',
    'layoutOneColumnCombined',
    layoutIds.oneColumnRelationsGrouped,
  ],
  ['id-two-columns-grouped', 'two_columns_grouped', 'layoutTwoColumns', layoutIds.twoColumnsGrouped],
  [
    'id-two-columns-relations-grouped',
    'two_columns_relation_grouped',
    'layoutTwoColumnsCombined',
    layoutIds.twoColumnsRelationsGrouped,
  ],
  ['id-hierarchical', 'hierarchical', 'layoutHierarchical', layoutIds.hierarchical],
  [
    'id-hierarchical-grouped',
    'hierarchical_grouped',
    'layoutHierarchicalGrouped',
    layoutIds.hierarchicalGrouped,
  ],
  [
    'id-hierarchical-relations-grouped',
    'hierarchical_relations_grouped',
    'layoutHierarchicalCombined',
    layoutIds.hierarchicalRelationsGrouped,
  ],
  ['id-flowchart-topbottom', 'fc_top_bottom', 'layoutFlowchartDown', layoutIds.flowchartTopDown],
  ['id-flowchart-leftright', 'fc_left_right', 'layoutFlowchartRight', layoutIds.flowchartLeftRight],
  ...boards.map(({ id, text, icon, layout }) => [id, text, icon, layout] satisfies LayoutChoice),
];

/** The same for the layouts of the 3D view. */
export const layoutChoices3D: readonly [id: string, text: string, icon: number, layout: number][] = [
  ['id-mindmap3d-radial', 'mm_3d_radial', 124, 0],
  ['id-tree3d-vertical-levelwise', 'tree_3d_levelwise', 290, 1],
  ['id-tree3d-vertical-levelwise-both-sides', 'tree_3d_both_sides', 292, 2],
  ['id-tree3d-vertical-relation-direction', 'tree_3d_relation_direction', 294, 3],
  ['id-spherical3d', 'spherical_3d', 316, 4],
];
