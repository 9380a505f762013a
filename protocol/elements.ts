import type {
  AnyRequest,
  Flag,
  Int,
  ItemFields,
  JsonText,
  Named,
  RelationFields,
  TagList,
  UndoFields,
} from './fields';

export interface IdRequest extends AnyRequest {
  id: Int;
}

/** Names the element to delete. */
export interface DeleteRequest extends UndoFields {
  id: Int;
}

/** Names items, or relations, to delete. */
export interface DeleteElementsRequest extends DeleteRequest {
  /** Those that go together with the first. */
  others?: Int[];
  /** 1: `j` has the ends of table relations, too. */
  tablerelations?: Flag;
}

export interface DeleteElementsReply {
  /** 1: the others are deleted, too. Some hosts delete one at a time. */
  all?: number;
  /** The ends of all relations that went with items, the deleted ones among them. Some hosts don't tell. */
  j?: number[];
}

export interface ItemReply {
  /** 1 found, 0 not. */
  r: number;
  /** Name, description, link. */
  n: string;
  t: string;
  u: string;
  /** Category: id or -1, and name. */
  ti: number;
  tn: string;
  /** Tags. */
  tg: Named[];
  /** Properties (`ItemProperties`). */
  o: string;
  /** Id of the note, -1 when there is none. Some hosts don't say. */
  a?: number;
}

/** The fields of a relation are those of the one from the parent to the new item. */
export interface NewItemRequest extends UndoFields, ItemFields, RelationFields {
  /** Parent; -1: none. */
  id: Int;
  /** Place in the parent's list. */
  sequencefrom?: Int;
  /** The id that it had before it was deleted: links still lead there. Some hosts give it a new one. */
  formerid?: Int;
}

/** Ids of what was made, each -1 when there is none. */
export interface NewItemReply {
  /** Item. */
  i: number;
  /** Relation from the parent. */
  r: number;
  /** Note. */
  a: number;
}

/** A missing text keeps the stored one, "" empties it. */
export interface UpdateItemRequest extends UndoFields, ItemFields {
  id: Int;
  /** Properties of the category that the item has after this request. */
  itemtemplateproperties?: string;
  /** -2 with an empty `textnotehtml` deletes the note. */
  textnoterecordid?: Int;
}

export interface UpdateItemReply {
  /** Note id when a note was written, else -1. */
  a: number;
}

/** Replaces the properties of many items. */
export interface UpdateItemsRequest extends UndoFields {
  ids: Int[];
  itemproperties: string[];
}

export interface RelationReply {
  /** 1 found, 0 not. */
  r: number;
  /** Start and end item. */
  fr: number;
  to: number;
  /** Name and back name without "T:". */
  n: string;
  b: string;
  /** 1 where "T:" stood before the name or back name: it is shown as a table row. */
  nt: number;
  bt: number;
  /** Description. */
  t: string;
  /** Category: id or -1, and name. */
  ti: number;
  tn: string;
  /** Tags. */
  tg: Named[];
  /** Properties (`RelationProperties`). */
  o: string;
}

/** Joins two items, or an item and a new one. */
export interface NewRelationRequest extends UndoFields, RelationFields {
  /** Start item, and place in its list. */
  idfrom: Int;
  sequencefrom?: Int;
  /** End item; -1: a new item with the name `nameto`. */
  idto?: Int;
  nameto?: string;
}

/** Both -1 when nothing was made. */
export interface NewRelationReply {
  /** Relation. */
  r: number;
  /** The item at the other end. */
  i: number;
}

export interface UpdateRelationRequest extends UndoFields, RelationFields {
  id: Int;
  /** New ends. */
  idfrom?: Int;
  idto?: Int;
  /** New places in the lists of the two ends. */
  sequencefrom?: Int;
  sequenceto?: Int;
  /** 1, 2 … or 999999999 for all. */
  visibleuptolevel?: Int;
  relationtags?: JsonText<TagList>;
  /** Properties of the category that the relation has after this request. */
  relationtemplateproperties?: string;
}

/** Sorts the relations of an item by the names at their other ends. */
export interface SortRelationsRequest extends UndoFields {
  id: Int;
  descending?: Flag;
}

export interface CategoryReply {
  /** 1 found, 0 not. */
  r: number;
  /** Name. */
  tn: string;
  /** Properties (`CategoryProperties`). */
  o: string;
}

export interface NewItemCategoryRequest extends UndoFields {
  itemtemplatename: string;
  properties?: string;
}

export interface NewRelationCategoryRequest extends UndoFields {
  relationtemplatename: string;
  properties?: string;
}

export interface NewCategoryReply {
  /** Id; -1 for an empty name. */
  i: number;
}

export interface UpdateItemCategoryRequest extends UndoFields {
  id: Int;
  itemtemplatename?: string;
  properties?: string;
}

export interface UpdateRelationCategoryRequest extends UndoFields {
  id: Int;
  relationtemplatename?: string;
  properties?: string;
}

export interface ItemsInCategoryRequest extends AnyRequest {
  /** -1: items without category. */
  id: Int;
  maxresults?: Int;
}

export interface ItemsInCategoryReply {
  /** 0: answered. */
  n: number;
  /** Ids and plain names. */
  i: Named[];
}

/** Stores the view settings ("dp") or the saved views ("bookmarks"). */
export interface SetDiagramPropertyRequest extends UndoFields {
  name: 'dp' | 'bookmarks';
  value: string;
}

export interface CombineUndoRequest extends AnyRequest {
  /** What `getnextundopos` answered before the first step to join. */
  undostepid: Int;
  /** Label of the joined step. */
  description?: string;
  /** 1 joins only steps of this page that have this label already: what was done in between stays apart. */
  named?: Flag;
}

export interface UndoRedoRequest extends AnyRequest, Pick<UndoFields, 'ground'> {
  /** 1 undo, 0 redo. */
  undo: Flag;
  steps: Int;
  /** The view now. */
  undoproperties?: string;
  /**
   * Asks the host to do nothing when that would undo or repeat what another tab did, unless it is known: `o` of the
   * last answer, 0 for nothing.
   */
  seen?: Int;
  /** Steps before this position are not undone. */
  from?: Int;
}

/** Another tab did or undid the step that would come next. Nothing was changed. */
export interface OtherTabsStep {
  /** For `seen` of the next request. */
  o: number;
  /** Label of the step. */
  n: string;
  /** The view in which it was made (`UndoView`). */
  v: string;
}
