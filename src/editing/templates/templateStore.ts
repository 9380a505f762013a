import { Announcement, getStoredInt, storeValue } from '../../core';
import { IndexedShelf } from './indexedShelf';
import { ListShelf } from './listShelf';
import type { NewTemplate, StoredTemplate } from './templateRecord';

/** Where records lie. What can't be read or written rejects. */
export interface Shelf<Record> {
  /** Ids count from here. */
  readonly firstId: number;
  list(): Promise<(Record & { id: number })[]>;
  get(id: number): Promise<(Record & { id: number }) | undefined>;
  /** Gives the id of the new record. */
  add(record: Record): Promise<number>;
  put(record: Record & { id: number }): Promise<void>;
  remove(id: number): Promise<void>;
}

/** The templates that this browser keeps for all knowledge bases. One of them may be selected. */
export class TemplateStore<Content extends object> {
  /** A template was written, deleted or selected. */
  readonly changed = new Announcement();
  readonly #shelf: Shelf<NewTemplate<Content>>;
  readonly #selectedKey: string;
  #selected: number;

  constructor(name: 'ItemTemplates' | 'RelationTemplates') {
    this.#shelf = 'indexedDB' in globalThis ? new IndexedShelf(name) : new ListShelf(name);
    this.#selectedKey = `template_${name}`;
    this.#selected = getStoredInt(this.#selectedKey, -1);
  }

  /** In the order in which they are shown. */
  list(): Promise<StoredTemplate<Content>[]> {
    return this.#shelf.list();
  }

  /** Id of the selected template, or -1. */
  get selected(): number {
    return this.hasSelectedTemplate() ? this.#selected : -1;
  }
  hasSelectedTemplate(): boolean {
    return this.#selected >= this.#shelf.firstId;
  }
  select(id: number): void {
    this.#selected = storeValue(this.#selectedKey, id);
    this.changed.announce();
  }

  /** Undefined when none is selected, another window has deleted it, or it can't be read. */
  async getSelectedTemplate(): Promise<StoredTemplate<Content> | undefined> {
    if (!this.hasSelectedTemplate()) return undefined;
    return this.#shelf.get(this.#selected).catch(() => undefined);
  }

  /** Adds a template and selects it. */
  async addTemplate(template: NewTemplate<Content>): Promise<void> {
    this.select(await this.#shelf.add(template));
  }
  async updateTemplate(template: StoredTemplate<Content>): Promise<void> {
    await this.#shelf.put(template);
    this.changed.announce();
  }
  async deleteTemplate(id: number): Promise<void> {
    await this.#shelf.remove(id);
    if (id === this.#selected) this.select(-1);
    else this.changed.announce();
  }
}
