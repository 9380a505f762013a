import type { ItemProperties, TagList } from '../../protocol';

/** What is about to be stored. */
export interface Change {
  newItem?: { category: string; tags: TagList };
  newRelation?: readonly [from: number, to: number];
  /** Items and relations that go. */
  items?: readonly number[];
  relations?: readonly number[];
  /** The one relation doesn't go, but gets other ends, or another level down to which it is shown. */
  moved?: { from?: number | undefined; to?: number | undefined; shownTo?: number | undefined };
}

/** Stores more where a change alone would take something out of the view that is shown. */
export interface Keeper {
  /** Whether what is done to relations may need more now, and has to be one undo step with that. */
  readonly isNeeded: boolean;
  around<Stored>(change: Change, store: () => Promise<Stored>): Promise<Stored>;
}

/** Items and categories as they were loaded. */
interface LoadedPart {
  getItem(
    id: number,
  ): { category: number; record: { o: string; properties: ItemProperties | null } } | undefined;
  itemCategories: ReadonlyMap<number, { name: string }>;
}

/** What is asked of the view in which the knowledge base is shown. */
export interface Shown {
  /** The present view, for undo steps that return to it. */
  undoView(): string;
  loaded(): LoadedPart | undefined;
  keeper(): Keeper;
}
