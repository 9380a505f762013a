import type { AnyRequest, Flag, Int, JsonText } from './fields';

export interface SearchRequest extends AnyRequest {
  search: string;
  maxsearchresults?: Int;
}

export interface SearchCategoriesRequest extends SearchRequest {
  /** 0 item categories, 1 relation categories. */
  templatetype: Int;
}

export interface SearchHit {
  /** Id. */
  i: number;
  /** Items: the plain name as markup. Categories: the plain name. */
  n: string;
  /** Plain name. */
  v: string;
}

export interface SearchReply {
  /** 0: answered. */
  n: number;
  /** Hits, the best first. */
  h: SearchHit[];
}

/** Full-text search, page by page. */
export interface SearchDataRequest extends AnyRequest {
  /** Highest item id to look at; -1: all. */
  startitemid?: Int;
  itemcount?: Int;
  /** Lower-case words. */
  searchterms: string[];
}

export interface SearchDataHit {
  /** Id and plain name. */
  i: number;
  n: string;
  /** Plain text of the note. */
  t: string;
  /** Attachments: text content. */
  a: { c: string }[];
}

export interface SearchDataReply {
  /** 1: more hits follow below `li`. */
  n: number;
  /** Id of the last hit, 0 for none. */
  li: number;
  i: SearchDataHit[];
}

/** A comparison of one user-data date, or several that must all hold. */
export type DateFilter = { k: string; op: 'ge' | 'lt'; v: string } | { op: 'and'; c: DateFilter[] };

/** Asks for items with a date in their user data. */
export interface QueryItemsRequest extends AnyRequest {
  /** A user-data key, or the JSON text of a list of keys. */
  sort: string | JsonText<string[]>;
  descending?: Flag;
  maxresults?: Int;
  /** Keys wanted in `o`; missing: all. */
  fields?: JsonText<string[]>;
  filter?: JsonText<DateFilter>;
  groupby?: 'month';
}

export interface QueriedItem {
  /** Id and plain name. */
  i: number;
  n: string;
  /** Category id or -1. */
  ti: number;
  /** User data. */
  o: Record<string, unknown>;
}

export interface QueryItemsReply {
  /** 0: answered; 1: the query can't be understood. */
  n: number;
  i?: QueriedItem[];
  /** 1: there are more items than asked for. */
  m?: number;
  /** With `groupby`: months like "2024-03" and their number of items. */
  b?: { b: string; c: number }[];
}

export interface TooltipRequest extends AnyRequest {
  id: Int;
  idfrom?: Int;
  idto?: Int;
}

export interface TooltipPicture {
  /** Always 1. */
  c: number;
  /** 1: shown with a border. */
  f: number;
  /** Repository record. */
  r: number;
  /** Preview, base64 without prefix. */
  i: string;
}

/** The card of an item. */
export interface TooltipReply {
  /** 0 found, 1 not. */
  r: number;
  /** Id, name, description, link. */
  i: number;
  n: string;
  t: string;
  u: string;
  a: TooltipPicture[];
}

/** The card of a relation. */
export interface RelationTooltipReply {
  /** 0 found, 1 not. */
  r: number;
  /** Relation id. */
  ri: number;
  /** Names of start and end item. */
  nf: string;
  nt: string;
  /** Name of the relation. */
  nr: string;
  /** Description; `u` is always "". */
  t: string;
  u: string;
  a: TooltipPicture[];
}
