import type { Point } from '../../core';
import type { GroupFrame } from '../records';
import type { LabelJoint } from './preparing/labelJoints';

/** What decides how a diagram is laid out. Plain data: it travels to the worker. */
export interface LayoutSettings {
  /** Rings around the parents; force and constraints on top of them; ranks of a flowchart; places of free cards. */
  kind: 'radial' | 'constrained' | 'flowchart' | 'board';
  /** Flowcharts: from the top down, or from left to right. */
  direction: 'TB' | 'LR';
  /** Relations of a mind map bow a little. */
  curved: boolean;
  /** Relations are led around the items. */
  routesEdges: boolean;
  /** Only those are that lead from branch to branch: the others bow a little. */
  leadsAcross: boolean;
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
  /** Where the user put it: from its parent's point, in a flowchart from its own place, on a board from the
   * board's. There it stays. */
  offset?: Point;
  /** Where it stood from its parent when the user moved another item. From there it gives way. */
  noted?: Point;
}

/** How a drawing lies around its root: turned by an angle, or so that one item (by its place) is seen in a direction. */
export type Heading = { turn: number } | { item: number; angle: number };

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
  heading: Heading;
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
  items: Point[];
  relations: RelationRoute[];
  groups: GroupFrame[];
  /** By how much the drawing was turned for its heading, in radians. */
  turn: number;
}

/** The turn with which a drawing has its heading. Its root is at (0, 0). */
export function turnFor({ heading }: LayoutInput, draw: (turn: number) => Point[]): number {
  if ('turn' in heading) return heading.turn;
  const { x, y } = draw(0)[heading.item];
  return heading.angle - Math.atan2(y, x);
}
