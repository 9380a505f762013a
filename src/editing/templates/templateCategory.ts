import type { Grix } from '../../component';
import { requestAction } from '../../core';
import { isSameName } from '../categories/categoryNames';
import { type ChosenCategory, noCategory } from '../categories/categoryPage';
import type { ItemTemplateContent, RelationTemplateContent } from './templateRecord';

export type CategoryKind = 'items' | 'relations';

/** A category that may have to be made first, with these properties. */
export interface WantedCategory extends ChosenCategory {
  formats?: string;
}

export interface FoundCategory extends ChosenCategory {
  /** Its properties, when it is the very one that the template was made with. */
  own?: string;
}

/** The category that a template means in the open knowledge base. One that is missing has the id -1. */
export async function findTemplateCategory(
  { core }: Grix,
  kind: CategoryKind,
  { CategoryID: id, CategoryName: name, DatabaseID }: ItemTemplateContent | RelationTemplateContent,
): Promise<FoundCategory> {
  const { database, loadedDatabase } = core.session;
  const isHome = DatabaseID !== '' && DatabaseID === loadedDatabase;
  if (id >= 0) {
    const action = kind === 'items' ? 'getitemtemplate' : 'getrelationtemplate';
    const { r, tn, o } = await requestAction({ action, id, database });
    if (r && isHome) return { id, name: tn, own: o };
    if (r && tn === name) return { id, name };
  }
  if (!name) return noCategory;
  const request = { search: name, maxsearchresults: 50, templatetype: kind === 'items' ? 0 : 1, database };
  const { h } = await requestAction({ action: 'searchtemplate', ...request });
  const found = h.find(({ v }) => v === name) ?? h.find(({ v }) => isSameName(v, name));
  return found ? { id: found.i, name: found.v } : { id: -1, name };
}

/** Makes something in a category. One that is to bring its formats and is missing is made in the same undo step. */
export async function withCategory<Made>(
  { core }: Grix,
  kind: CategoryKind,
  { id, name, formats: properties }: WantedCategory,
  undoText: string,
  make: (category: ChosenCategory) => Promise<Made>,
): Promise<Made> {
  if (id >= 0 || !name || !properties) return make({ id, name });
  return core.inOneUndoStep(undoText, async () => {
    const fields = { properties, ...core.undoFields(undoText) };
    // One that somebody else has made meanwhile stays as it is.
    const { i } = await (kind === 'items'
      ? requestAction({ action: 'newitemtemplate', itemtemplatename: name, ...fields })
      : requestAction({ action: 'newrelationtemplate', relationtemplatename: name, ...fields }));
    const made = await make({ id: Number(i), name });
    core.changes.categories.announce(kind);
    return made;
  });
}
