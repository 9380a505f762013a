import type { Grix } from '../../component';
import { requestAction, showNotice, translate } from '../../core';

/** Names that differ only in case mean the same category. */
export const isSameName = (first: string, second: string): boolean =>
  first.trim().toLowerCase() === second.trim().toLowerCase();

/** Whether another category has the name already; the user reads it then. Nobody could tell the two apart. */
export async function isNameTaken(
  grix: Grix,
  templatetype: 0 | 1,
  id: number,
  name: string,
): Promise<boolean> {
  const { database } = grix.core.session;
  const request = { search: name, maxsearchresults: 50, templatetype, database };
  const { h } = await requestAction({ action: 'searchtemplate', ...request });
  const other = h.find(({ i, v }) => i !== id && isSameName(v, name));
  if (other) showNotice(translate('category_name_taken', { name: other.v }));
  return other !== undefined;
}
