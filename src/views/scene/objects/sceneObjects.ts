import type { Group, Material, Mesh, Object3D, Vector3 } from 'three';
import type { PlaceBetween } from './sideBySide';

/** Where an item's body was before the scene was built, and how large it is. */
interface ItemTag {
  id: number;
  radius: number;
  start: Vector3;
}

/** What drives a relation's tube: its ends, how far from their centres it begins and stops, and its built length. */
interface LineTag {
  from: SceneObject;
  to: SceneObject;
  startGap: number;
  endGap: number;
  length: number;
  /** How far it is beside the way between their centres. */
  aside: number;
  radius: number;
  /** Its arrowheads, and where it has them. */
  head: { length: number; radius: number };
  arrows: { start: boolean; end: boolean };
}

/** What the scene knows of its objects. An object carries what fits its kind. */
interface Tags {
  /** The body of an item. */
  tvlItem?: ItemTag;
  /** A relation's tube. */
  tvlLine?: LineTag;
  /** Joints and labels of relations follow a point between two bodies. */
  tvlBetween?: PlaceBetween;
  tvlRelationID?: number;
  /** A tube's factor across, while it is marked. */
  tvlThickness?: number;
  /** Shrinks away: it belongs to the scene before. */
  tvlRemoved?: boolean;
  /** A label or a strip of symbols: the item it belongs to, -1 when that is shrinking away. */
  iid?: number;
  /** The label shows the description, too. */
  expanded?: boolean;
  hasDescription?: boolean;
  tvlSymbols?: boolean;
  /** Stands in for a label that is still being drawn. */
  tvlPlaceholderLabel?: boolean;
  /** What is left of its colour while a presentation shows something else, up to 1. */
  tvlShade?: number;
  /** Stands in place of the usual label meanwhile. */
  tvlPresented?: boolean;
  /** Its usual material, while it is marked. */
  tvlMaterial?: Material;
  /** The ring around the body of a selected item, and that the object is one. */
  tvlHalo?: SceneObject;
  tvlHaloSprite?: boolean;
}

/** An object of the scene with its tags, which exported models don't carry along. */
export type SceneObject = Object3D & Tags;

export type ItemBody = Mesh & Tags & Required<Pick<Tags, 'tvlItem'>>;
export type RelationTube = Mesh & Tags & Required<Pick<Tags, 'tvlLine'>>;

export const isItemBody = (object: SceneObject): object is ItemBody => object.tvlItem !== undefined;
export const isTube = (object: SceneObject): object is RelationTube => object.tvlLine !== undefined;

/** The bodies of items that are part of the scene, not those that leave it. */
export const itemBodies = (group: Group): ItemBody[] =>
  (group.children as SceneObject[]).filter(isItemBody).filter(({ tvlRemoved }) => !tvlRemoved);

export const findItemBody = (group: Group, item: number): ItemBody | undefined =>
  itemBodies(group).find(({ tvlItem }) => tvlItem.id === item);
