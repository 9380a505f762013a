/*
 * Lets the form change the name of a relation category, then updates the page and reloads the
 * diagram; deleting is left to the shared removeCategory.
 */
import { translate } from '../../core';
import type { Workspace } from '../../workspace';
import { CategoryForm } from './categoryForm';
import { isNameTaken } from './categoryNames';
import type { CategoryPage } from './categoryPage';
import { removeCategory } from './removeCategory';

/** Renames the relation category that the page names. */
export function editRelationCategory(grix: Workspace, page: CategoryPage): void {
  const { id, name } = page.category;
  // A name without a category has nothing to rename, and unlike for items none is created.
  if (id < 0) return;
  new CategoryForm({
    id: 'tvl-edit-relation-category-dialog',
    title: translate('edit_relation_category'),
    name,
    // No symbols or type are passed to the form, so a name is all that can change.
    save: async (changes) => {
      if (changes.name === undefined) return undefined;
      if (await isNameTaken(grix, 'relations', id, changes.name)) return false;
      const { name } = changes;
      const label = translate('edit_relation_category');
      await grix.knowledge.categories.change('relations', id, () => ({ name }), label);
      // Reached only after the change has succeeded; if it rejects, the page keeps the old name.
      page.setCategory({ id, name });
      grix.diagram.load();
      return undefined;
    },
  });
}

export const removeRelationCategory = (grix: Workspace, page: CategoryPage): Promise<void> =>
  removeCategory(grix, page, 'relations');
