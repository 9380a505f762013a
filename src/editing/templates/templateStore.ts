import { Announcement, BrowserTable, getStoredInt, storeValue } from '../../core';
import type { NewTemplate, StoredTemplate } from './templateRecord';

const order = 'lcTemplateName';

/** The templates that this browser keeps for all knowledge bases. One of them may be selected. */
export class TemplateStore<Content extends object> {
  /** A template was written, deleted or selected. */
  readonly changed = new Announcement();
  readonly #table: BrowserTable;
  readonly #selectedKey: string;
  #selected: number;

  constructor(name: 'ItemTemplates' | 'RelationTemplates') {
    this.#table = new BrowserTable(name, 'Templates', (database) => {
      const records = database.createObjectStore('Templates', { keyPath: 'id', autoIncrement: true });
      records.createIndex(order, order);
    });
    this.#selectedKey = `template_${name}`;
    this.#selected = getStoredInt(this.#selectedKey, -1);
  }

  /** In the order in which they are shown. */
  async list(): Promise<StoredTemplate<Content>[]> {
    const list: StoredTemplate<Content>[] = await this.#table.ask('readonly', (records) => records.getAll());
    // The database knows no order of letters beyond A to Z.
    const { compare } = new Intl.Collator(undefined, { numeric: true });
    return list.sort((a, b) => compare(a[order], b[order]));
  }

  /** Id of the selected template, or -1. */
  get selected(): number {
    return this.hasSelectedTemplate() ? this.#selected : -1;
  }
  hasSelectedTemplate(): boolean {
    return this.#selected > 0;
  }
  select(id: number): void {
    this.#selected = storeValue(this.#selectedKey, id);
    this.changed.announce();
  }

  /** Undefined when none is selected, another window has deleted it, or it can't be read. */
  async getSelectedTemplate(): Promise<StoredTemplate<Content> | undefined> {
    if (!this.hasSelectedTemplate()) return undefined;
    return this.#table.ask('readonly', (records) => records.get(this.#selected)).catch(() => undefined);
  }

  /** Adds a template and selects it. */
  async addTemplate(template: NewTemplate<Content>): Promise<void> {
    this.select(Number(await this.#table.ask('readwrite', (records) => records.add(template))));
  }
  async updateTemplate(template: StoredTemplate<Content>): Promise<void> {
    await this.#table.ask('readwrite', (records) => records.put(template));
    this.changed.announce();
  }
  async deleteTemplate(id: number): Promise<void> {
    await this.#table.ask('readwrite', (records) => records.delete(id));
    if (id === this.#selected) this.select(-1);
    else this.changed.announce();
  }
}
