import type { Grix } from '../../component';
import { requestAction, translate } from '../../core';
import { askQuestion } from '../../widgets';
import type { CategoryPage } from './categoryPage';

const kinds = {
  items: {
    action: 'deleteitemtemplate',
    title: 'delete_item_category',
    question: 'question_before_delete_item_category_dlg',
  },
  relations: {
    action: 'deleterelationtemplate',
    title: 'delete_relation_category',
    question: 'question_before_delete_relation_category_dlg',
  },
} as const;

/** Deletes the category that the page names, after a question. */
export async function removeCategory(
  grix: Grix,
  page: CategoryPage,
  kind: 'items' | 'relations',
): Promise<void> {
  const { id, name } = page.category;
  if (id < 0) return;
  const { action, title, question } = kinds[kind];
  const content = translate(question, { name });
  if (!(await askQuestion({ title: translate(title), content, width: 400 }))) return;
  await requestAction({ action, id, ...grix.core.undoFields(translate(title)) });
  page.forget(id);
  grix.core.changes.categories.announce(kind);
  await grix.diagram.load({ root: -1 });
}
