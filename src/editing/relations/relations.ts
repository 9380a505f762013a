import type { RelationReply } from '../../../protocol';
import { callDesktop, defaultAnimationTime, translate, withFields, withWaitScreen } from '../../core';
import { endsOf, loadAfterCut } from '../../diagram';
import type { RelationFields } from '../../knowledge';
import type { Workspace } from '../../workspace';
import type { ChangeOptions } from '../items/items';
import { showRelationDialog } from './relationEditing';

const isGiven = (value: number | string | undefined): boolean => Number(value ?? -1) >= 0;

/** Opens existing relations for editing, sends what is changed in them, and deletes them. */
export class Relations {
  readonly #grix: Workspace;

  constructor(grix: Workspace) {
    this.#grix = grix;
  }

  showRelationDialog(id: number): Promise<void> {
    return showRelationDialog(this.#grix, id);
  }

  updateRelation(
    id: number,
    fields: RelationFields,
    undoText: string,
    options: ChangeOptions = {},
  ): Promise<void> {
    return withWaitScreen(async () => {
      const isChanged = await this.#grix.knowledge.relations.update(id, fields, undoText);
      if (isChanged && options.reload !== false) await this.#show(id, fields);
    });
  }

  async #show(id: number, fields: RelationFields): Promise<void> {
    const { diagram } = this.#grix;
    const { idfrom, idto, visibleuptolevel } = fields;
    const moves = [idfrom, idto, visibleuptolevel].some(isGiven) || diagram.view.isConceptMap();
    const root = this.#rootAfterMove(id, fields);
    const joined = isGiven(idfrom) || isGiven(idto) ? endsOf(this.#grix, [id]) : [];
    const duration = moves ? defaultAnimationTime : 0;
    await loadAfterCut(this.#grix, { joined }, () => diagram.load({ root, duration }));
  }

  /** A relation led to the edge of what is drawn: the diagram moves to the nearer of its ends. */
  #rootAfterMove(id: number, { idfrom, idto }: RelationFields): number {
    const { views } = this.#grix;
    const { drawn: diagram } = this.#grix.diagram.view;
    if (!(isGiven(idfrom) || isGiven(idto)) || !views.shown.traits.flat || !diagram) return -1;
    const relation = diagram.getRelation(id);
    const from = isGiven(idfrom) ? diagram.getItem(Number(idfrom)) : diagram.items[relation?.fromItem ?? -1];
    const to = isGiven(idto) ? diagram.getItem(Number(idto)) : diagram.items[relation?.toItem ?? -1];
    if (![from, to].some((item) => views.limits.isAtEdge(item?.after.level))) return -1;
    if (to && (!from || from.after.level > to.after.level)) return to.id;
    return from?.id ?? -1;
  }

  /** Changes a relation by what it has now: `change` says what is to be stored, if anything. */
  changeRelation(
    id: number,
    change: (stored: RelationReply) => RelationFields | undefined | Promise<RelationFields | undefined>,
    undoText: string,
    options: ChangeOptions = {},
  ): Promise<void> {
    return withWaitScreen(async () => {
      let fields: RelationFields | undefined;
      const remember = async (stored: RelationReply) => {
        fields = await change(stored);
        return fields;
      };
      await this.#grix.knowledge.relations.change(id, remember, undoText);
      if (fields && options.reload !== false) await this.#show(id, fields);
    });
  }

  /** Sets one property of a relation; null removes it. What is found for its category goes along. */
  setRelationProperty(
    id: number,
    key: string,
    value: unknown,
    undoText: string,
    findCategoryProperties?: () => Promise<string | null>,
  ): Promise<void> {
    const change = async ({ o }: RelationReply) => {
      const relationtemplateproperties = await findCategoryProperties?.();
      const relationproperties = withFields(o, { [key]: value ?? undefined });
      if (relationproperties === null || relationtemplateproperties === null) return undefined;
      return { relationproperties, ...(relationtemplateproperties && { relationtemplateproperties }) };
    };
    return this.changeRelation(id, change, undoText);
  }

  /** On an open board its items are pinned first. */
  async deleteRelation(id: number): Promise<void> {
    const { diagram, knowledge } = this.#grix;
    await withWaitScreen(() => knowledge.relations.delete(id, translate('delete_relation')));
    const { selection } = diagram;
    if (selection.relation === id) selection.prepare(selection.items);
    const cut = { joined: endsOf(this.#grix, [id]), deleted: [] };
    await loadAfterCut(this.#grix, cut, () => diagram.load({ duration: defaultAnimationTime }));
    callDesktop({ action: 'onrelationmodified', r: -1 });
  }
}
