/** A whole number; -1 means "none" when something is made and "keep" when something is changed. */
export type Int = number | string;

/** 0 or 1. */
export type Flag = number | boolean;

/** Text that holds JSON of the named shape. */
export type JsonText<_Shape = unknown> = string;

/** What any request may carry. The address says which knowledge base is meant, so the host skips it. */
export interface AnyRequest {
  database?: Int;
}

/** What every changing request carries beside its own fields. */
export interface UndoFields extends AnyRequest {
  /** Label of the undo step. */
  undotext?: string;
  /** The view to return to. */
  undoproperties?: JsonText<UndoView>;
}

/** The view of an undo step: root item, and root items of the table view. */
export interface UndoView {
  ri: number;
  tvri: number[] | null;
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

/** How a category is named in a request: by id, or with -1 by its name ("" for no category). */
export interface ItemCategoryFields {
  itemtemplateid?: Int;
  itemtemplatename?: string;
}

export interface RelationCategoryFields {
  relationtemplateid?: Int;
  relationtemplatename?: string;
}
