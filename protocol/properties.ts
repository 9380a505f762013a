/**
 * The property texts of a knowledge base: JSON that the page writes and reads and the host only keeps. Keys
 * not named here survive every change.
 */

/** "#rrggbb", "#rgb", the JSON text of a list [r, g, b], or such a list. */
export type StoredColor = string | [number, number, number];

/** A drawn symbol by its number, or "e:" and an emoji. */
export type SymbolValue = number | string;

/** An item's manual offset from its place in a layout, in unrotated, unscaled units. */
export interface ItemShift {
  x: number;
  y: number;
  /** The place that the layout itself gave, from which x and y count. */
  ox?: number;
  oy?: number;
  /** Where that was: in a diagram around this item, stretched by this factor; missing: unknown, and 1. */
  r?: number;
  s?: number;
}

/** Formats that items and item categories share. */
export interface ItemFormat {
  /** Item colour; missing: automatic. */
  ic?: StoredColor;
  /** Text colour; missing: by contrast. */
  tc?: StoredColor;
  /** Font name. */
  fn?: string;
  /** Font scale. */
  iw?: number;
  /** Shape: "default", "circle", "rect", "rhomb", "hexagon", "triangle", "para", "trapez". */
  is?: string;
  /** 1: the picture is fitted to the shape. */
  iis?: number;
  /** Symbols. */
  sym?: SymbolValue | SymbolValue[];
}

export type ShiftKey = `shift${number}`;

/** `o` of an item. */
export interface ItemProperties extends ItemFormat {
  /** User data by field key. */
  ud?: Record<string, unknown>;
  /** Offsets of one layout, by the place key of the item's parent. */
  [shift: ShiftKey]: Record<string, ItemShift> | undefined;
}

/** `o` of a relation; relation categories hold the same keys. */
export interface RelationProperties {
  /** Line colour. */
  rc?: StoredColor;
  /** Text colour. */
  tc?: StoredColor;
  /** Line style: 0 solid, 1 dotted, 2 invisible. */
  ls?: number;
  /** Line width factor: 0.25, 0.5, 1, 2 or 4. */
  lw?: number;
  /** Arrows: 0 none, 1 at the start, 2 at the end, 3 at both. */
  la?: number;
  /** Font name of the label. */
  lfn?: string;
  /** Font scale of the label. */
  lfs?: number;
}

/** `o` of an item or relation category. */
export interface CategoryProperties extends ItemFormat, RelationProperties {
  /** Name of the user data type of the category's items. */
  udtype?: string;
}

/** What labels carry, 1 or 0 each. */
export interface LabelToggles {
  /** Categories. */
  c?: number;
  /** Marks of notes and descriptions. */
  n?: number;
  d?: number;
  /** Numbers of further and of hidden items. */
  m?: number;
  h?: number;
  /** That the item was moved. */
  s?: number;
}

/** The diagram property "dp": view settings that belong to the knowledge base. */
export interface DiagramProperties {
  /** Background colour. */
  bc?: StoredColor;
  /** Background patterns of the diagram and of the 3D view. */
  bp?: string;
  bp3d?: string;
  /** Background pictures: record id and file name, diagram and 3D view. */
  bpi?: number;
  bpin?: string;
  bpi3d?: number;
  bpin3d?: string;
  /** Opacity of the background, 0 to 1. */
  ba?: number;
  /** Opacity of the items, 0 to 1. */
  ia?: number;
  /** Line width factor. */
  lw?: number;
  /** Layout of the diagram and of the 3D view. */
  dl?: number;
  dl3d?: number;
  /** Older spelling of the layout: not 0 means 1. */
  drm?: number;
  /** Label switches shared by all who open the knowledge base. */
  lbl?: LabelToggles;
  /** Kanban columns, lanes and the switch for ranks. */
  kbcv?: unknown;
  kblv?: unknown;
  kbrn?: unknown;
  /** By the item of a board that makes its columns itself: those without a card that it keeps, each a list like `kbcv`. */
  kbe?: Record<string, string>;
  /** Timeline: on, fields, extent, height. */
  tlo?: unknown;
  tlf?: unknown;
  tle?: unknown;
  tlh?: unknown;
  /** Display mode: 0 diagram, 1 table, 2 3D. */
  tv?: number;
  /** Items show their description. */
  iex?: number;
  /** How children shrink: 0 not, 1 by their number, 2 by level. */
  dce?: number;
  /** The root is marked. */
  mri?: number;
  fog3d?: number;
  /** Cross connections are shown. */
  wcl?: number;
  /** Repeated relations are drawn as one. */
  sdrao?: number;
  /** Table relations are loaded. */
  wtr?: number;
  /** Data fields are shown; as chips. */
  wud?: number;
  udc?: number;
  /** Light cards. */
  lc?: number;
  /** Direction of texts in 3D. */
  to3d?: number;
  /** Transitions are animated. */
  atran?: number;
  /** Relation colours are inverted. */
  irc?: number;
  /** Shadows: 0 none, 1 hard, 2 soft. */
  swm?: number;
  /** Colour gradient. */
  cgm?: number;
  /** Relation labels stand on the line's colour. */
  hrl?: number;
  /** Limits: items, levels, children of levels 1 to 4. */
  mi?: number;
  ml?: number;
  c1?: number;
  c2?: number;
  c3?: number;
  c4?: number;
  /** Colouring: 0 by item, 1 by level, 2 by parent, 3 by category; scheme and offset into it. */
  col?: number;
  ics?: string;
  ico?: number;
  /** Open whiteboard and whiteboard mode. */
  wb?: number;
  wbm?: number;
  /** User data fields and types. */
  udf?: unknown;
  udt?: unknown;
  [key: string]: unknown;
}
