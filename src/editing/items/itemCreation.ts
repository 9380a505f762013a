import type { Named } from '../../../protocol';
import type { Grix } from '../../component';

export interface NewItem {
  /** Item that gets it as a child; -1 for none. */
  parent: number;
  /** Place among the parent's relations; missing or -1: the last. */
  sequence?: number;
  name?: string;
  description?: string;
  link?: string;
  /** Properties as JSON text. */
  properties?: string;
  categoryId?: number;
  categoryName?: string;
  tags?: Named[];
  note?: { html: string; text: string; name: string; description: string };
  /** The relation from the parent. */
  relation?: {
    name?: string;
    backName?: string;
    description?: string;
    properties?: string;
    categoryId?: number;
    categoryName?: string;
  };
  /** Where in the diagram page the dialog opens. */
  x?: number;
  y?: number;
  /** Made without the dialog, also when it has no text yet. */
  atOnce?: boolean;
  /** Runs for every item made, before the diagram is loaded again. */
  created?: (item: CreatedItem) => unknown;
  /** False leaves loading the diagram to the caller. */
  reload?: boolean;
}

export interface CreatedItem {
  itemId: number;
  /** Relation from the parent and note, -1 for none. */
  relationId: number;
  noteRecordId: number;
}

/** The road by which a new item comes into the knowledge base. */
export class ItemCreation {
  readonly #grix: Grix;

  constructor(grix: Grix) {
    this.#grix = grix;
  }

  async createItem(_item: NewItem): Promise<CreatedItem | undefined> {
    return undefined;
  }
}
