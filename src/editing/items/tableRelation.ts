import type { Grix } from '../../component';
import type { NewItem } from './itemCreation';

/** Categories of this kind hold properties: their items stand in the table of the item that they belong to. */
const PROPERTY = 'P:';
const TABLE = 'T:';

const tableName = (category: string): string | undefined =>
  category.startsWith(PROPERTY) ? TABLE + category.slice(PROPERTY.length) : undefined;

/** Names and category of the relation to a new item; one that leads to a property is shown as a table. */
export function nameTableRelation(
  { diagram }: Grix,
  parentId: number,
  category: string,
  { name = '', backName = '', category: own = { id: -1, name: '' } }: NonNullable<NewItem['relation']>,
) {
  const drawn = diagram.view.diagram;
  const parent = drawn?.getItem(parentId);
  const forward = tableName(category);
  const back = tableName(drawn?.itemCategories.get(parent?.category ?? -1)?.name ?? '');
  const isTable = (forward ?? back) !== undefined;
  if (!isTable || (name && backName)) return { name, backName, category: own };
  return {
    name: name || (forward ?? TABLE),
    backName: backName || (back ?? TABLE),
    category: { id: -1, name: 'Property' },
  };
}
