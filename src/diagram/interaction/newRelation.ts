import type { Grix } from '../../component';
import {
  ajaxForCPP,
  defaultAnimationTime,
  requestAction,
  tellFailure,
  translate,
  withWaitScreen,
} from '../../core';
import { isFullyVisible } from './pointerPlace';

export interface NewRelation {
  from: number;
  /** The item at the other end, or the name of a new one. */
  to?: number;
  name?: string;
  /** Place among the relations of the start item; missing or -1: the last. */
  sequence?: number;
}

/** Items of such a category are properties: they stand in the tables of the items that they belong to. */
const propertyCategory = 'P:';
const tableRow = 'T:';

/** Names of a relation between a property and its item; undefined for an ordinary relation. */
export function tableRelationNames(fromCategory: string, toCategory: string) {
  const rowName = (category: string) =>
    category.startsWith(propertyCategory) ? tableRow + category.slice(propertyCategory.length) : undefined;
  const forward = rowName(toCategory);
  const back = rowName(fromCategory);
  if ((forward ?? back) === undefined) return undefined;
  return { name: forward ?? tableRow, backName: back ?? tableRow };
}

/** Joins two items, or an item and a new one, and shows the diagram with the new relation selected. */
export async function createRelation(
  grix: Grix,
  { from, to = -1, name = '', sequence = -1 }: NewRelation,
): Promise<void> {
  const { core, diagram, editing } = grix;
  editing.hideNewRelationBar();
  if (from < 0 || from === to || (to < 0 && name === '')) return;
  await withWaitScreen(async () => {
    const [fromCategory, toCategory] = await Promise.all([from, to].map((id) => categoryOf(grix, id)));
    const names = tableRelationNames(fromCategory, toCategory);
    const reply = await requestAction({
      action: 'newrelation',
      idfrom: from,
      sequencefrom: sequence,
      idto: to,
      nameto: name,
      relationname: names?.name ?? '',
      relationbackrelname: names?.backName ?? '',
      relationdescription: '',
      relationproperties: '',
      relationtemplateid: -1,
      relationtemplatename: names ? 'Property' : '',
      ...core.undoFields(translate('new_relation')),
    });
    if (!(reply?.r >= 0)) {
      tellFailure('newrelation');
      return;
    }
    const root = isAtEdge(grix, from, to) ? from : -1;
    const drawn = diagram.view.diagram;
    if (drawn) {
      drawn.selectedItemIds = [];
      drawn.selectedRelationId = reply.r;
    }
    // What can be seen already stays where it is.
    const scroll = root >= 0 || !isFullyVisible(diagram.page, diagram.drawing.labels.get(to)?.element);
    await diagram.load({ root, select: reply.i, duration: defaultAnimationTime, scroll });
    if (root >= 0) {
      ajaxForCPP({ action: 'onitemselected', i: from, r: reply.r, search: '', setasroot: 1, redraw: 0 });
    }
    ajaxForCPP({ action: 'onrelationmodified', r: reply.r });
    ajaxForCPP({ action: 'onrelationselected', i: from, r: reply.r, redraw: 0 });
  });
}

/** The new relation would lie beyond what is drawn. Between two drawn items it is at hand. */
function isAtEdge({ diagram: { view } }: Grix, from: number, to: number): boolean {
  const item = view.diagram?.getItem(from);
  if (item && view.diagram?.getItem(to) && view.crossLinks !== 0) return false;
  const count = view.reply?.i.length ?? 0;
  return (
    !item ||
    (view.maxLevels > 0 && item.after.level >= view.maxLevels) ||
    (view.maxItems > 0 && count >= view.maxItems - 5)
  );
}

async function categoryOf({ diagram, core }: Grix, id: number): Promise<string> {
  if (id < 0) return '';
  const drawn = diagram.view.diagram;
  const item = drawn?.getItem(id);
  if (item && item.category < 0) return '';
  const known = item && drawn?.itemCategories.get(item.category);
  if (known) return known.name;
  const { r, tn } = await requestAction({ action: 'getitem', id, database: core.session.database });
  return r === 0 ? '' : tn;
}
