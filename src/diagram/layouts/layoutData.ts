import type { Point } from '../../core';
import type { GroupFrame } from '../records';
import type { LabelJoint } from './labelJoints';

/** What decides how a diagram is laid out. Plain data: it travels to the worker. */
export interface LayoutSettings {
  /** Rings around the parents; force and constraints on top of them; ranks of a flowchart. */
  kind: 'radial' | 'constrained' | 'flowchart';
  /** Flowcharts: from the top down, or from left to right. */
  direction: 'TB' | 'LR';
  /** Relations of a mind map bow a little. */
  curved: boolean;
  /** Relations are led around the items. */
  routesEdges: boolean;
  /** Relations point downwards. */
  hierarchical: boolean;
  /** Relations with the same label share a joint. */
  conceptMap: boolean;
  /** Items with the same neighbours share a frame; relations may end at the frame. */
  groups: boolean;
  powerEdges: boolean;
  columns: 0 | 1 | 2;
  /** Spreads the layout, not the items. */
  stretch: number;
  /** Degrees. */
  rotation: number;
  /** Factor by which heights are drawn in a tilted view. */
  scaleY: number;
}

/** Names what places can be compared with: mind maps have the same form whatever lines they have. */
export function formOf(settings: LayoutSettings): string {
  const { kind, hierarchical, routesEdges, conceptMap, groups, columns } = settings;
  return [kind, hierarchical, routesEdges, conceptMap, groups, columns].join();
}

/** An item in the order of the layout's tree: the root first, children of one parent together. */
export interface LayoutItem {
  id: number;
  /** Its place in the reply. */
  index: number;
  /** Place of its parent in this list, -1 for the root. */
  parent: number;
  level: number;
  children: number;
  /** Extent of label and shape at zoom 1: they reach up and down from the item's point. */
  width: number;
  height: number;
  depth: number;
  /** Where the user moved it: from its parent's point, in a flowchart from its own place. */
  offset?: Point;
  /** Where the layout before had its seed, and the parent (item id) it had there. */
  previous?: { x: number; y: number; parent: number };
  /** Where it stood from its parent in the layout before, when that had the same form. */
  stood?: Point;
  /** Order in a flowchart. */
  order: number;
}

export interface LayoutRelation {
  /** Its place in the reply. */
  index: number;
  /** Places of its ends in the list of items. */
  from: number;
  to: number;
  /** Characters of the longer label. */
  labelLength: number;
  /** Characters of the label from start to end. */
  nameLength: number;
}

/** All that a layout needs to know. */
export interface LayoutInput {
  settings: LayoutSettings;
  items: LayoutItem[];
  relations: LayoutRelation[];
  /** Concept maps: joints of relations with the same label. */
  joints: LabelJoint[];
}

/** Where an item is: its point before the view's rotation and its radial seed. */
export interface ItemPlace {
  x: number;
  y: number;
  seedX: number;
  seedY: number;
}

export interface RelationRoute {
  /** The whole way with both ends, where something stands in between. */
  route?: Point[];
  /** Point that it shares with relations of the same label. */
  joint?: Point;
  fromGroup?: number | string;
  toGroup?: number | string;
}

/** Places, routes and frames, in the order of the input's lists and not rotated. */
export interface LayoutResult {
  items: ItemPlace[];
  relations: RelationRoute[];
  groups: GroupFrame[];
}

/** Joins the points that a layout found with the seed that it began with. */
export function withSeed(places: Point[], seed: Point[]): ItemPlace[] {
  return places.map(({ x, y }, index) => ({ x, y, seedX: seed[index].x, seedY: seed[index].y }));
}
