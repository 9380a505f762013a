import type { Grix } from '../../component';
import { tableRelationNames } from '../../diagram';
import { noCategory } from '../categories/categoryPage';
import type { WantedCategory } from '../templates/templateCategory';
import type { NewItem } from './itemCreation';

/** Names and category of the relation to a new item; one that leads to a property is shown as a table. */
export function nameTableRelation(
  { diagram }: Grix,
  parentId: number,
  category: string,
  { name = '', backName = '', category: own = noCategory }: NonNullable<NewItem['relation']> = {},
): { name: string; backName: string; category: WantedCategory } {
  const drawn = diagram.view.drawn;
  const parent = drawn?.getItem(parentId);
  const parentCategory = drawn?.itemCategories.get(parent?.category ?? -1)?.name ?? '';
  const table = tableRelationNames(parentCategory, category);
  if (!table || (name && backName)) return { name, backName, category: own };
  return {
    name: name || table.name,
    backName: backName || table.backName,
    category: { id: -1, name: 'Property' },
  };
}
