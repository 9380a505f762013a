import type {
  ItemProperties,
  MapItemRecord,
  MapRelationRecord,
  MapResponse,
  RelationProperties,
  TableRow,
} from '../../protocol';
import type { Point } from '../core';
import type { DataRow } from './drawing/labels/itemTable';
import type { HungReply } from './layouts/preparing/drawnPlaces';

/** A bend of a relation; `z` only in 3D. */
export interface BendPoint extends Point {
  z?: number;
}

/** A loaded item with its parsed properties and what the layouts and measurements add to it. */
export interface LaidOutItem extends MapItemRecord {
  /** Rights mask that some hosts send; missing: every right. */
  ar?: number;
  properties: ItemProperties | null;
  /** Table rows as the host sent them; `tb` shows the item's data fields too. */
  tbr?: TableRow[];
  tb: DataRow[];
  /** Middle of the label's bottom edge, on the drawing surface. */
  x: number;
  y: number;
  /** Only in 3D. */
  z: number;
  radius: number;
  textSize: number;
  labelWidth: number;
  /** Of its text, without the zoom. */
  fontFactor?: number;
  /** Place before the view's rotation, in unscaled units. */
  flatX?: number;
  flatY?: number;
  /** Measured extent at zoom 1: width of label and shape, and how far they reach up and down from the point. */
  extentWidth?: number;
  extentHeight?: number;
  extentDepth?: number;
  /** How far its symbols stand out above that. */
  extentSymbols?: number;
  /** Parent (item id, -1 for none) and level in the laid-out tree, which may differ from the reply's. */
  layoutParent?: number;
  layoutLevel?: number;
  /** Number of a card in its column. */
  cardNumber?: number;
}

/** A loaded relation with its parsed properties and its way through the layout. */
export interface LaidOutRelation extends MapRelationRecord {
  ar?: number;
  properties: RelationProperties | null;
  /** Bend points between the two ends. */
  path?: BendPoint[];
  /** Relations with the same label share a joint at their start ("f") or end ("t"). */
  jointSide?: 'f' | 't';
  joint?: number;
  /** Group frames at which the relation starts or ends. */
  fromGroup?: number | string;
  toGroup?: number | string;
}

/** The frame that a layout draws around items that belong together. */
export interface GroupFrame {
  id: number | string;
  corners: [Point, Point, Point, Point];
  members: Set<number>;
  /** Items joined to the whole group by combined lines. */
  reach: Set<number>;
  label?: string;
  labelAlignment?: 'c' | 'l';
  labelWidth?: number;
  color?: [number, number, number];
  /** Boards: 0 column, 1 lane, and the index of its value. */
  axis?: 0 | 1;
  valueIndex?: number;
}

/** A reply of `map` on its way to the screen. */
export interface LaidOutReply extends Omit<MapResponse, 'i' | 'r'>, Pick<HungReply, 'ownPlaces'> {
  i: LaidOutItem[];
  r: LaidOutRelation[];
  groups?: GroupFrame[];
  /** Items whose pictures the page held when it asked. All others that come without one have none. */
  heldPictures?: ReadonlySet<number>;
  /** The knowledge base was changed for another since: positions can't be taken over. */
  databaseChanged?: boolean;
}
