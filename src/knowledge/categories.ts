import type { CategoryReply } from '../../protocol';
import { type Changes, HostError, isSameName, withFields } from '../core';
import { type KnowledgeHost, notDone } from './host';

export type CategoryKind = 'items' | 'relations';

export interface ChosenCategory {
  /** -1 for none, or for one that so far has only a name. */
  id: number;
  name: string;
}

export const noCategory: ChosenCategory = { id: -1, name: '' };

/** A category that may have to be made first, with these properties. */
export interface WantedCategory extends ChosenCategory {
  formats?: string | undefined;
}

interface CategoryChange {
  name?: string;
  /** The complete new properties as text. */
  properties?: string;
}

/** A list that is cut would leave the others out. */
export const everything = 1_000_000;

/** Categories of items, which are their tags, too, and of relations. */
export class Categories {
  readonly #host: KnowledgeHost;
  readonly #changes: Changes;

  constructor(host: KnowledgeHost, changes: Changes) {
    this.#host = host;
    this.#changes = changes;
  }

  /** A category as it is stored now; `r` is 0 when there is none. */
  get(kind: CategoryKind, id: number): Promise<CategoryReply> {
    return this.#host.ask(kind === 'items' ? 'getitemtemplate' : 'getrelationtemplate', { id });
  }

  /** Those whose name contains a text; all for "". */
  async find(kind: CategoryKind, search = ''): Promise<ChosenCategory[]> {
    const request = { search, maxsearchresults: everything, templatetype: kind === 'items' ? 0 : 1 };
    const { n, h } = await this.#host.ask('searchtemplate', request);
    if (n !== 0) throw new HostError('refused', 'The host did not look for categories.');
    return h.map(({ i, v }) => ({ id: i, name: v }));
  }

  /** The category of a name, also in other letters. */
  async findByName(kind: CategoryKind, name: string): Promise<ChosenCategory | undefined> {
    const found = await this.find(kind, name);
    return found.find((one) => one.name === name) ?? found.find((one) => isSameName(one.name, name));
  }

  /** The new category, or the one that has the name already: that stays as it is. */
  async create(kind: CategoryKind, name: string, properties: string, label: string): Promise<number> {
    const { i } = await (kind === 'items'
      ? this.#host.change('newitemtemplate', { itemtemplatename: name, properties }, label)
      : this.#host.change('newrelationtemplate', { relationtemplatename: name, properties }, label));
    const id = Number(i);
    if (!(id >= 0))
      throw notDone(
        kind === 'items' ? 'newitemtemplate' : 'newrelationtemplate',
        'The category was not made.',
      );
    this.announce(kind);
    return id;
  }

  /** Changes a category by what it has now: `change` says what is to be stored, if anything. */
  async change(
    kind: CategoryKind,
    id: number,
    change: (stored: CategoryReply) => CategoryChange | undefined | Promise<CategoryChange | undefined>,
    label: string,
  ): Promise<void> {
    await this.#host.buildOnStored(async ({ d: ground }) => {
      const changed = await change(await this.get(kind, id));
      if (!changed) return;
      const { name, properties } = changed;
      const fields = { id, ground, ...(properties !== undefined && { properties }) };
      await (kind === 'items'
        ? this.#host.change(
            'updateitemtemplate',
            { ...fields, ...(name !== undefined && { itemtemplatename: name }) },
            label,
          )
        : this.#host.change(
            'updaterelationtemplate',
            { ...fields, ...(name !== undefined && { relationtemplatename: name }) },
            label,
          ));
      if (name !== undefined) this.announce(kind);
    });
  }

  /** Changes some properties; undefined takes one away. False when the stored ones can't be read. */
  async setProperties(
    kind: CategoryKind,
    id: number,
    changed: Record<string, unknown>,
    label: string,
  ): Promise<boolean> {
    let isReadable = true;
    const change = ({ o }: CategoryReply) => {
      const properties = withFields(o, changed);
      isReadable = properties !== null;
      return properties === null || properties === o ? undefined : { properties };
    };
    await this.change(kind, id, change, label);
    return isReadable;
  }

  async delete(kind: CategoryKind, id: number, label: string): Promise<void> {
    await this.#host.change(
      kind === 'items' ? 'deleteitemtemplate' : 'deleterelationtemplate',
      { id },
      label,
    );
    this.announce(kind);
  }

  /** Makes something in a category. One that is to bring its formats and is missing is made in the same undo step. */
  async with<Made>(
    kind: CategoryKind,
    { id, name, formats }: WantedCategory,
    label: string,
    make: (category: ChosenCategory) => Promise<Made>,
  ): Promise<Made> {
    if (id >= 0 || !name || !formats) return make({ id, name });
    return this.#host.steps.inOne(label, async () =>
      make({ id: await this.create(kind, name, formats, label), name }),
    );
  }

  /** There is a new one, or one is gone or has another name. */
  announce(kind: CategoryKind): void {
    this.#changes.categories.announce(kind);
  }
}
