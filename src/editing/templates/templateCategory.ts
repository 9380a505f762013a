import { type CategoryKind, type ChosenCategory, noCategory } from '../../knowledge';
import type { Workspace } from '../../workspace';
import type { ItemTemplateContent, RelationTemplateContent } from './templateRecord';

export interface FoundCategory extends ChosenCategory {
  /** Its properties, when it is the very one that the template was made with. */
  own?: string;
}

/** The category that a template means in the open knowledge base. One that is missing has the id -1. */
export async function findTemplateCategory(
  { knowledge, session }: Workspace,
  kind: CategoryKind,
  { CategoryID: id, CategoryName: name, DatabaseID }: ItemTemplateContent | RelationTemplateContent,
): Promise<FoundCategory> {
  const { loadedDatabase } = session;
  const isHome = DatabaseID !== '' && DatabaseID === loadedDatabase;
  if (id >= 0) {
    const { r, tn, o } = await knowledge.categories.get(kind, id);
    if (r && isHome) return { id, name: tn, own: o };
    if (r && tn === name) return { id, name };
  }
  if (!name) return noCategory;
  const found = await knowledge.categories.findByName(kind, name);
  return found ?? { id: -1, name };
}
