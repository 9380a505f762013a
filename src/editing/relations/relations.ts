import type { MapResponse, RelationReply } from '../../../protocol';
import type { Grix } from '../../component';
import {
  ajaxForCPP,
  buildOnStored,
  defaultAnimationTime,
  nativeHost,
  requestAction,
  translate,
  withFields,
  withWaitScreen,
} from '../../core';
import { loadAfterDeletion } from '../../diagram';
import type { ChangedFields, ChangeOptions } from '../items/items';
import { showRelationDialog } from './relationEditing';

/** What is left out, and any -1, stays. */
export type RelationFields = ChangedFields<'updaterelation'>;

/** Hosts expect these fields always. */
const unchanged: RelationFields = {
  idfrom: -1,
  sequencefrom: -1,
  idto: -1,
  sequenceto: -1,
  visibleuptolevel: -1,
  relationtemplateid: -1,
};

const isGiven = (value: number | string | undefined): boolean => Number(value ?? -1) >= 0;

/** Opens existing relations for editing, sends what is changed in them, and deletes them. */
export class Relations {
  readonly #grix: Grix;

  constructor(grix: Grix) {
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
    const { core, diagram } = this.#grix;
    return withWaitScreen(async () => {
      const reply = await requestAction({
        action: 'updaterelation',
        id,
        ...unchanged,
        ...fields,
        ...core.undoFields(undoText),
      });
      // The desktop host answers 0 when nothing was changed.
      if (nativeHost() === 'desktop' && Number(reply) === 0) return;
      if (options.reload !== false) {
        const { idfrom, idto, visibleuptolevel } = fields;
        const moves = [idfrom, idto, visibleuptolevel].some(isGiven) || diagram.view.isConceptMap();
        const root = this.#rootAfterMove(id, fields);
        await diagram.load({ root, duration: moves ? defaultAnimationTime : 0 });
      }
      const namedCategory = fields.relationtemplatename && !isGiven(fields.relationtemplateid);
      if (namedCategory) core.changes.categories.announce('relations');
    });
  }

  /** A relation led to the edge of what is drawn: the diagram moves to the nearer of its ends. */
  #rootAfterMove(id: number, { idfrom, idto }: RelationFields): number {
    const { view } = this.#grix.diagram;
    const { drawn: diagram, reply } = view;
    if (!(isGiven(idfrom) || isGiven(idto)) || !this.#grix.views.shown.traits.flat || !diagram) return -1;
    const relation = diagram.getRelation(id);
    const from = isGiven(idfrom) ? diagram.getItem(Number(idfrom)) : diagram.items[relation?.fromItem ?? -1];
    const to = isGiven(idto) ? diagram.getItem(Number(idto)) : diagram.items[relation?.toItem ?? -1];
    const atEdge = (level: number) => view.maxLevels > 0 && level >= view.maxLevels;
    const isFull = !reply || (view.maxItems > 0 && reply.i.length >= view.maxItems - 5);
    const isShown = from && to && !atEdge(from.after.level) && !atEdge(to.after.level) && !isFull;
    if (isShown) return -1;
    if (to && (!from || from.after.level > to.after.level)) return to.id;
    return from?.id ?? -1;
  }

  /** Changes a relation by what it has now: `change` says what is to be stored, if anything. */
  changeRelation(
    id: number,
    change: (stored: RelationReply) => RelationFields | undefined | Promise<RelationFields | undefined>,
    undoText: string,
    options?: ChangeOptions,
  ): Promise<void> {
    const { database } = this.#grix.core.session;
    const store = async ({ d: ground }: MapResponse) => {
      const fields = await change(await requestAction({ action: 'getrelation', id, database }));
      if (fields) await this.updateRelation(id, { ...fields, ground }, undoText, options);
    };
    return withWaitScreen(() => buildOnStored(this.#grix, 'updaterelation', store));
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

  /** On an open board its items are pinned first, unless `direct` is set. */
  async deleteRelation(id: number, options: ChangeOptions & { direct?: boolean } = {}): Promise<void> {
    const { core, diagram, views } = this.#grix;
    const undoText = translate('delete_relation');
    const remove = () => requestAction({ action: 'deleterelation', id, ...core.undoFields(undoText) });
    if (options.direct || views.whiteboards.open < 0) await remove();
    else {
      await core.inOneUndoStep(undoText, async () => {
        await views.whiteboards.cards.pinDetached({ relation: id });
        await remove();
      });
    }
    if (options.reload === false) return;
    const { selection } = diagram;
    if (selection.relation === id) selection.prepare(selection.items);
    await loadAfterDeletion(this.#grix, [], () => diagram.load({ root: -1, duration: defaultAnimationTime }));
    ajaxForCPP({ action: 'onrelationmodified', r: -1 });
  }
}
