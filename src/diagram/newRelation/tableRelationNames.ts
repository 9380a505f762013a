/** Items of such a category are properties: they stand in the tables of the items that they belong to. */
const propertyCategory = 'P:';
const tableRow = 'T:';

/** Names of a relation between a property and its item; undefined for an ordinary relation. */
export function tableRelationNames(fromCategory: string, toCategory: string) {
  const rowName = (category: string) =>
    category.startsWith(propertyCategory) ? tableRow + category.slice(propertyCategory.length) : undefined;
  const forward = rowName(toCategory);
  const back = rowName(fromCategory);
  if ((forward ?? back) === undefined) return undefined;
  return { name: forward ?? tableRow, backName: back ?? tableRow };
}
