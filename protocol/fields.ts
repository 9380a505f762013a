/** A whole number; -1 means "none" when something is made and "keep" when something is changed. */
export type Int = number | string;

/** 0 or 1. */
export type Flag = number | boolean;

/** Text that holds JSON of the named shape. */
export type JsonText<_Shape = unknown> = string;

/** What any request may carry. The address says which knowledge base is meant, so the host skips it. */
export interface AnyRequest {
  database?: Int;
  /** The page's own mark of a change: when it sends it again because the answer got lost, nothing is done twice. */
  once?: string;
}

/** What every changing request carries beside its own fields. */
export interface UndoFields extends AnyRequest {
  /** Label of the undo step. */
  undotext?: string;
  /** The view to return to. */
  undoproperties?: JsonText<UndoView>;
  /** Change counter of what the request builds on. When something was stored since, nothing is done: `OutdatedReply`. */
  ground?: Int;
}

export interface OutdatedReply {
  /** Change counter now. */
  g: number;
}

/** The view of an undo step: root item, root items of the table view, and the item that was selected. */
export interface UndoView {
  ri: number;
  tvri: number[] | null;
  si?: number;
}

/** Nothing of the reply is read. */
export type EmptyReply = Record<string, never>;

/** An element by id and name. */
export interface Named {
  i: number;
  n: string;
}

/** The complete new list of tags: a number is an id, a text a name that is found or made. */
export type TagList = (number | string)[];

/** What a request says of an item and its note. */
export interface ItemFields {
  itemname?: string;
  itemdescription?: string;
  itemdirectlinkurl?: string;
  itemproperties?: string;
  /** Category: its id, or -1 and its name ("" for no category). */
  itemtemplateid?: Int;
  itemtemplatename?: string;
  itemtags?: JsonText<TagList>;
  /** Note and its plain text. */
  textnotehtml?: string;
  textnotetext?: string;
  textnoterecordid?: Int;
  textnotename?: string;
  textnotedescription?: string;
}

/** What a request says of a relation. */
export interface RelationFields {
  relationname?: string;
  relationbackrelname?: string;
  relationdescription?: string;
  relationproperties?: string;
  /** Category: its id, or -1 and its name ("" for no category). */
  relationtemplateid?: Int;
  relationtemplatename?: string;
}
