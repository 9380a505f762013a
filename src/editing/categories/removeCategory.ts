/*
 * Asks, deletes, clears the page and reloads the diagram, in that order, for items and relations
 * alike.
 */
import { translate } from '../../core';
import type { CategoryKind } from '../../knowledge';
import { askQuestion } from '../../widgets';
import type { Workspace } from '../../workspace';
import type { CategoryPage } from './categoryPage';

/**
 * The keys are the category kinds, so the kind picks its texts directly.
 */
const kinds = {
  items: {
    title: 'delete_item_category',
    question: 'question_before_delete_item_category_dlg',
  },
  relations: {
    title: 'delete_relation_category',
    question: 'question_before_delete_relation_category_dlg',
  },
} as const;

/** Deletes the category that the page names, after a question. */
export async function removeCategory(grix: Workspace, page: CategoryPage, kind: CategoryKind): Promise<void> {
  const { id, name } = page.category;
  if (id < 0) return;
  const { title, question } = kinds[kind];
  const content = translate(question, { name });
  if (!(await askQuestion({ title: translate(title), content, width: 400 }))) return;
  await grix.knowledge.categories.delete(kind, id, translate(title));
  // Uses the id read before the question, so a category chosen on the page since then stays.
  page.forget(id);
  await grix.diagram.load();
}
