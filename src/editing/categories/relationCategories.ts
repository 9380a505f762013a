import type { Grix } from '../../component';
import { requestAction, translate } from '../../core';
import { CategoryForm } from './categoryForm';
import { isNameTaken } from './categoryNames';
import type { CategoryPage } from './categoryPage';
import { removeCategory } from './removeCategory';

/** Renames the relation category that the page names. */
export function editRelationCategory(grix: Grix, page: CategoryPage): void {
  const { id, name } = page.category;
  if (id < 0) return;
  new CategoryForm({
    id: 'tvl-edit-relation-category-dialog',
    title: translate('edit_relation_category'),
    name,
    save: async (changes) => {
      if (changes.name === undefined) return undefined;
      if (await isNameTaken(grix, 1, id, changes.name)) return false;
      const undo = grix.core.undoFields(translate('edit_relation_category'));
      const relationtemplatename = changes.name;
      await requestAction({ action: 'updaterelationtemplate', id, relationtemplatename, ...undo });
      page.setCategory({ id, name: changes.name });
      grix.core.changes.categories.announce('relations');
      grix.diagram.load({ root: -1 });
      return undefined;
    },
  });
}

export const removeRelationCategory = (grix: Grix, page: CategoryPage): Promise<void> =>
  removeCategory(grix, page, 'relations');
