import { noCategory, type WantedCategory } from './categories';

/** Items of such a category are properties: they stand in the tables of the items that they belong to. */
const propertyCategory = 'P:';
const tableRow = 'T:';

/** Whether a name or back name, as it is stored, makes its relation a row of a table. */
export const isTableName = (name = ''): boolean => name.startsWith(tableRow);

/** Names of a relation between a property and its item; undefined for an ordinary relation. */
export function tableRelationNames(fromCategory: string, toCategory: string) {
  const rowName = (category: string) =>
    category.startsWith(propertyCategory) ? tableRow + category.slice(propertyCategory.length) : undefined;
  const forward = rowName(toCategory);
  const back = rowName(fromCategory);
  if ((forward ?? back) === undefined) return undefined;
  return { name: forward ?? tableRow, backName: back ?? tableRow };
}

interface RelationNames {
  name: string;
  backName: string;
  category: WantedCategory;
}

/** Names and category of a new relation between items of two categories; one that leads to a property is shown as a table. */
export function nameRelation(
  fromCategory: string,
  toCategory: string,
  own: { name?: string | undefined; backName?: string | undefined; category?: WantedCategory | undefined },
): RelationNames {
  const { name = '', backName = '', category = noCategory } = own;
  const table = tableRelationNames(fromCategory, toCategory);
  if (!table || (name && backName)) return { name, backName, category };
  return {
    name: name || table.name,
    backName: backName || table.backName,
    category: { id: -1, name: 'Property' },
  };
}
