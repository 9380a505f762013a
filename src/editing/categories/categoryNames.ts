import { isSameName, showNotice, translate } from '../../core';
import type { CategoryKind } from '../../knowledge';
import type { Workspace } from '../../workspace';

/** Whether another category has the name already; the user reads it then. Nobody could tell the two apart. */
export async function isNameTaken(
  { knowledge }: Workspace,
  kind: CategoryKind,
  id: number,
  name: string,
): Promise<boolean> {
  const found = await knowledge.categories.find(kind, name);
  const other = found.find((category) => category.id !== id && isSameName(category.name, name));
  if (other) showNotice(translate('category_name_taken', { name: other.name }));
  return other !== undefined;
}
