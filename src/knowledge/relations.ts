import type { DataFilter, DataRelation, RelationReply, UpdateRelationRequest } from '../../protocol';
import { nativeHost } from '../core';
import type { Categories } from './categories';
import { type KnowledgeHost, notDone } from './host';
import type { Items, RelationContent } from './items';
import type { Change, Shown } from './shown';
import { nameRelation } from './tableRelations';

/** What is to change, by its names in the request. What is left out, and any -1, stays. */
export type RelationFields = Omit<UpdateRelationRequest, 'id' | 'undotext' | 'undoproperties' | 'database'>;

interface RelationToMake extends RelationContent {
  from: number;
  /** The item at the other end; missing or -1: a new one with the name `toName`. */
  to?: number | undefined;
  toName?: string | undefined;
  /** Place among the relations of the start item; missing or -1: the last. */
  sequence?: number | undefined;
}

interface CreatedRelation {
  relationId: number;
  /** The item at the other end. */
  itemId: number;
}

/** Hosts expect these fields always. */
const unchanged: RelationFields = {
  idfrom: -1,
  sequencefrom: -1,
  idto: -1,
  sequenceto: -1,
  visibleuptolevel: -1,
  relationtemplateid: -1,
};

/** Relations: reading, making, changing and deleting them. */
export class Relations {
  readonly #host: KnowledgeHost;
  readonly #categories: Categories;
  readonly #items: Items;
  readonly #shown: Shown;

  constructor(host: KnowledgeHost, categories: Categories, items: Items, shown: Shown) {
    this.#host = host;
    this.#categories = categories;
    this.#items = items;
    this.#shown = shown;
  }

  /** A relation as it is stored now; `r` is 0 when there is none. */
  get(id: number): Promise<RelationReply> {
    return this.#host.ask('getrelation', { id });
  }

  /** All relations of some items, in an order in which `import` gives each item its own in turn. */
  async ofItems(ids: readonly number[]): Promise<DataRelation[]> {
    const filter: DataFilter = { rn: 1, rb: 1, rd: 1, ro: 1, rv: 1, rs: 1, of: [...ids] };
    const { n, r } = await this.#host.ask('getalldata', { jsonfilter: JSON.stringify(filter) });
    if (n !== 0) throw notDone('getalldata', 'The relations could not be read.');
    const wanted = new Set(ids);
    return r.filter(({ f, t }) => wanted.has(f) || wanted.has(t));
  }

  /** Joins two items, or an item and a new one. */
  async create(relation: RelationToMake, label: string): Promise<CreatedRelation> {
    const { from, to = -1 } = relation;
    const ends = [await this.#items.categoryNameOf(from), await this.#items.categoryNameOf(to)] as const;
    const names = nameRelation(...ends, relation);
    const join = () =>
      this.#categories.with('relations', names.category, label, (category) =>
        this.join({ ...relation, ...names, category }, label),
      );
    return this.#keep({ newRelation: [from, to] }, label, join);
  }

  /** Sends a relation as it is given; what the present view needs is left out. */
  async join(relation: RelationToMake, label: string): Promise<CreatedRelation> {
    const fields = {
      idfrom: relation.from,
      sequencefrom: relation.sequence ?? -1,
      idto: relation.to ?? -1,
      nameto: relation.toName ?? '',
      relationname: relation.name ?? '',
      relationbackrelname: relation.backName ?? '',
      relationdescription: relation.description ?? '',
      relationproperties: relation.properties ?? '',
      relationtemplateid: relation.category?.id ?? -1,
      relationtemplatename: relation.category?.name ?? '',
    };
    const { r, i } = await this.#host.change('newrelation', fields, label);
    if (!(r >= 0)) throw notDone('newrelation', 'The relation was not made.');
    return { relationId: r, itemId: i };
  }

  /**
   * False when nothing was changed, which the desktop host tells. What the relation kept in the present view stays there
   * when it leads elsewhere or is hidden.
   */
  async update(id: number, fields: RelationFields, label: string): Promise<boolean> {
    const store = () => this.#update(id, fields, label);
    const [from, to, shownTo] = [fields.idfrom, fields.idto, fields.visibleuptolevel].map((value) =>
      Number(value ?? -1) < 0 ? undefined : Number(value),
    );
    if (from === undefined && to === undefined && shownTo === undefined) return store();
    return this.#keep({ relations: [id], moved: { from, to, shownTo } }, label, store);
  }

  async #update(id: number, fields: RelationFields, label: string): Promise<boolean> {
    const reply = await this.#host.change('updaterelation', { id, ...unchanged, ...fields }, label);
    if (nativeHost() === 'desktop' && Number(reply) === 0) return false;
    const namesCategory = fields.relationtemplatename && Number(fields.relationtemplateid ?? -1) < 0;
    if (namesCategory) this.#categories.announce('relations');
    return true;
  }

  /** Changes a relation by what it has now: `change` says what is to be stored, and false means nothing was. */
  change(
    id: number,
    change: (stored: RelationReply) => RelationFields | undefined | Promise<RelationFields | undefined>,
    label: string,
  ): Promise<boolean> {
    return this.#host.buildOnStored(async ({ d: ground }) => {
      const fields = await change(await this.get(id));
      if (fields) await this.update(id, { ...fields, ground }, label);
      return fields !== undefined;
    });
  }

  /** Deletes a relation. What only it kept in the present view stays there. */
  async delete(id: number, label: string): Promise<void> {
    await this.#keep({ relations: [id] }, label, () => this.cut([id], label));
  }

  /** Deletes the first of these relations, and as many more as the host takes at once. Gives how many. */
  async cut(ids: readonly number[], label: string): Promise<number> {
    return (await this.#host.delete('deleterelation', ids, label)).count;
  }

  /** What the present view needs around a change belongs to the same undo step. */
  #keep<Stored>(change: Change, label: string, store: () => Promise<Stored>): Promise<Stored> {
    const keeper = this.#shown.keeper();
    if (!keeper.isNeeded) return store();
    return this.#host.steps.inOne(label, () => keeper.around(change, store));
  }
}
