import type { AnyRequest, Flag, Int, JsonText } from './fields';

/** Asks for the part of the knowledge base around a root. */
export interface MapRequest extends AnyRequest {
  /** Root item. */
  id?: Int;
  /** Text whose first hit becomes the root. */
  search?: string;
  maxitems?: Int;
  maxlevel?: Int;
  maxchildslevel1?: Int;
  maxchildslevel2?: Int;
  maxchildslevel3?: Int;
  maxchildslevel4?: Int;
  /** 1: also relations between items that are not parent and child. */
  crosslinks?: Flag;
  /** 1: table relations bring in items too. */
  tablerelations?: Flag;
  /** 1: also what isn't connected with the root, behind all that is, and relations that only their level hides. */
  everything?: Flag;
  /** 0 diagram, 1 table, 2 3D. */
  displaymode?: Int;
  /** 1: descriptions are sent. */
  expanded?: Flag;
  /** 1: saved views are sent. */
  bookmarks?: Flag;
  excludeitemids?: JsonText<number[]>;
  excludeitemtemplateids?: JsonText<number[]>;
  excluderelationids?: JsonText<number[]>;
  excluderelationtemplateids?: JsonText<number[]>;
  /** 0: what carries an excluded category is left out; 1: what carries no other one. */
  filtermode?: Int;
  /** Items whose picture the page holds already. */
  imagecache?: JsonText<number[]>;
  /** 1: the root's note is sent. */
  updatetextnote?: Flag;
  /**
   * 1: items come with id, parent, level and properties alone, relations with ids, ends and level. A host may send
   * everything all the same.
   */
  bare?: Flag;
  /** `hl` of the last reply; only the diagram's own loading sends it. */
  hiddenrelations?: JsonText<number[]>;
  hierarchical?: Flag;
  textnoterecordid?: Int;
}

/** A row of an item's table: name and value. */
export interface TableRow {
  n: string;
  v: string;
}

export interface MapItemRecord {
  /** Id. */
  i: number;
  /** Name, as stored: plain text, or HTML when it begins with "<html>". */
  n: string;
  /** Link. */
  u: string;
  /** Properties (`ItemProperties`). */
  o: string;
  /** Description, filled on request. */
  dt: string;
  /** 1: it has a description. */
  d: number;
  /** Category id or -1. */
  ti: number;
  /** Tags (category ids). */
  tg: number[];
  /** Index of the parent in the reply, -1 for the root. */
  p: number;
  /** Level, 0 for the root. */
  l: number;
  /** Number of children in the reply. */
  c: number;
  /** Place among the parent's relations: 10, 20, 30 …; root 0. */
  sn: number;
  /** The oldest relation that leads to it, also from out of the reply, or -1. A host may leave it out. */
  fr?: number;
  /** Note id or -1. */
  a: number;
  /** Number of further relations that lead out of the reply. */
  mr: number;
  /** Number of relations out of the reply that a filter or level hides. */
  hr: number;
  /** Table rows. */
  tb: TableRow[];
  /** Picture: base64 without prefix, "" when there is none or the page holds it. */
  k: string;
  /** 1: it has attachments. */
  s: number;
  /** 1: the picture gets a border. */
  f: number;
}

export interface MapRelationRecord {
  /** Id. */
  r: number;
  /** Start item. */
  f: number;
  /** End item. */
  t: number;
  /** Name, read from start to end. */
  l: string;
  /** Back name, read from end to start. */
  s: string;
  /** Category id or -1. */
  tr: number;
  /** Tags (category ids). */
  tg: number[];
  /** Shown up to this level of its ends; 999999999 for all. */
  v: number;
  /** Properties (`RelationProperties`). */
  o: string;
  /** Index among the relations of the same two items, and their number. */
  n: number;
  c: number;
  /** Its place among the relations of its start, 0 when that isn't known. */
  sn: number;
  /** Always "". */
  u: string;
}

/** An item category or tag. */
export interface ItemCategoryRecord {
  /** Id. */
  ti: number;
  /** Name. */
  tn: string;
  /** Properties (`CategoryProperties`). */
  o: string;
}

/** A relation category or tag. */
export interface RelationCategoryRecord {
  /** Id. */
  tr: number;
  /** Name. */
  tn: string;
  /** Properties (`CategoryProperties`). */
  o: string;
}

/** The root's note: id (-1 none) and HTML. */
interface MapNote {
  r: number;
  h?: string;
}

export interface MapResponse {
  /** 0: answered. */
  n: number;
  /** Change counter. */
  d: number;
  /** Diagram property "dp" (`DiagramProperties`), "" when never stored. */
  p: string;
  /** Saved views, "" when there are none. */
  bm?: string;
  /** Labels of the steps that can be undone and redone, the next one first. */
  ui: string[];
  ri: string[];
  /** Note of the root, on request. */
  a?: MapNote;
  /** Items, the root first, level by level. */
  i: MapItemRecord[];
  /** Relations; the first ones brought in the items 1, 2, 3 … */
  r: MapRelationRecord[];
  /** Every item category and tag that the reply names. */
  it: ItemCategoryRecord[];
  /** Every relation category and tag that the reply names. */
  rt: RelationCategoryRecord[];
  /** Relations between items of the reply that their level hides. */
  hl: number[];
}
