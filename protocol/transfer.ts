import type { AnyRequest, Flag, JsonText, TagList, UndoFields } from './fields';
import type { ItemCategoryRecord, RelationCategoryRecord } from './map';

/** What `getalldata` shall send beside ids, names and categories; each 0 or 1. */
export interface DataFilter {
  /** Items: description, note, link, properties. */
  id?: number;
  in?: number;
  iu?: number;
  io?: number;
  /** Relations: name, back name, description, properties, level. */
  rn?: number;
  rb?: number;
  rd?: number;
  ro?: number;
  rv?: number;
  /** 1: relations in the order in which they have to be made for every item to have its own in turn; else by id. */
  rs?: number;
  /** Only the relations of these items, and no items. A host may send everything all the same. */
  of?: number[];
}

export interface AllDataRequest extends AnyRequest {
  jsonfilter: JsonText<DataFilter>;
}

export interface DataItem {
  /** Id, category id or -1, name, tags. */
  i: number;
  ti: number;
  n: string;
  tg: number[];
  /** Description, note HTML, link, properties: on request. */
  d?: string;
  a?: string;
  u?: string;
  o?: string;
}

export interface DataRelation {
  /** Id, category id or -1, start and end item, tags. */
  r: number;
  tr: number;
  f: number;
  t: number;
  tg: number[];
  /** Name and back name (with "T:"), description, properties, visible up to this level: on request. */
  n?: string;
  b?: string;
  d?: string;
  o?: string;
  v?: number;
}

export interface AllDataReply {
  /** 0: answered. */
  n: number;
  it: ItemCategoryRecord[];
  rt: RelationCategoryRecord[];
  i: DataItem[];
  r: DataRelation[];
}

/** Ids mean first a record of the same request, then a stored one. */
export interface ImportedItem {
  /** Id, category. */
  i: number;
  ti?: number;
  /** Name, description, link, properties, tags. */
  n?: string;
  d?: string;
  u?: string;
  o?: string;
  tg?: TagList;
  /** Note HTML and its plain text; its name and description are not stored. */
  a?: string;
  at?: string;
  an?: string;
  ad?: string;
}

export interface ImportedRelation {
  /** Id, category, start and end item; the ends of a stored relation may be missing. */
  r: number;
  tr?: number;
  f?: number;
  t?: number;
  /** Name, back name, description, properties, tags. */
  n?: string;
  b?: string;
  d?: string;
  o?: string;
  tg?: TagList;
  /** Visible up to this level; missing or below 1: all. */
  v?: number;
}

/** One chunk of an import. */
export interface ImportedData {
  /** Categories: id, name, and properties in `tp` or `o`. */
  it?: { ti: number; tn?: string; tp?: string; o?: string }[];
  rt?: { tr: number; tn?: string; tp?: string; o?: string }[];
  i?: ImportedItem[];
  r?: ImportedRelation[];
  /** 1: existing items (relations) and their categories are updated. */
  uei?: number;
  uer?: number;
  /** Undo position: -1 on the first chunk, then `u` of the last reply. */
  u?: number;
  /** Without effect here. */
  ji?: unknown;
  f?: unknown;
  l?: unknown;
}

export interface ImportDataRequest extends UndoFields {
  jsondata: JsonText<ImportedData>;
}

/** Sent id (as text) to real id. */
export type IdMap = Record<string, number>;

export interface ImportDataReply {
  /** Item and relation categories. */
  tit: IdMap;
  trt: IdMap;
  /** Items and relations. */
  ti: IdMap;
  tr: IdMap;
  /** Real id of the first item, else -1. */
  i: number;
  /** Undo position for the next chunk. */
  u: number;
}

export interface RemoteFileRequest extends AnyRequest {
  url: string;
  /** 1: answered as a data address. */
  isbinary?: Flag;
}
