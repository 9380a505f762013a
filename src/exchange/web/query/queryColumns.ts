/** What a column of a query's result says of an item or of the relation to it. */
type Role =
  | 'itemName'
  | 'itemDescription'
  | 'itemImage'
  | 'itemDescriptionImage'
  | 'itemUrl'
  | 'item'
  | 'itemCategory'
  | 'relationName'
  | 'relationCategory';

/** The first that fits tells the role of a column. */
const roles: [RegExp, Role][] = [
  [/^(?:in_|ic?_.*label$)/i, 'itemName'],
  [/^(?:id_|ic?_.*description$)/i, 'itemDescription'],
  [/^ii_/i, 'itemImage'],
  [/^idi_/i, 'itemDescriptionImage'],
  [/^iu_/i, 'itemUrl'],
  [/^i_/i, 'item'],
  [/^ic_/i, 'itemCategory'],
  [/^rn_/i, 'relationName'],
  [/^rc_/i, 'relationCategory'],
];
const dataColumn = /^ud(p?)_([A-Za-z0-9_]{1,64})$/i;

interface DataColumn {
  column: string;
  key: string;
  /** Column that says how exact the field's date is. */
  precision?: string;
}

/** Columns that together make one item in every row. */
export interface ColumnGroup {
  columns: Partial<Record<Role, string>>;
  data: DataColumn[];
  category: string;
}

const roleOf = (column: string): Role | undefined => roles.find(([pattern]) => pattern.test(column))?.[1];

/** Whether a column begins the next item. */
function opensGroup(role: Role, { columns }: ColumnGroup): boolean {
  return (
    columns[role] !== undefined ||
    role === 'relationName' ||
    (role === 'relationCategory' && !columns.relationName) ||
    (role === 'item' && columns.itemName !== undefined)
  );
}

function addData(group: ColumnGroup, column: string, isPrecision: boolean, key: string): void {
  let entry = group.data.find((each) => each.key === key);
  if (!entry) {
    entry = { column: '', key };
    group.data.push(entry);
  }
  entry[isPrecision ? 'precision' : 'column'] = column;
}

/** Sorts the columns of a result into groups by their names. */
export function groupColumns(columns: readonly string[]): ColumnGroup[] {
  const newGroup = (): ColumnGroup => ({ columns: {}, data: [], category: '' });
  const groups = [newGroup()];
  for (const column of columns) {
    const [, isPrecision, key] = dataColumn.exec(column) ?? [];
    if (key) {
      addData(groups.at(-1)!, column, isPrecision !== '', key.toLowerCase());
      continue;
    }
    const role = roleOf(column);
    if (!role) continue;
    if (opensGroup(role, groups.at(-1)!)) groups.push(newGroup());
    const group = groups.at(-1)!;
    group.columns[role] = column;
    if (role === 'itemCategory') group.category = column.replace(/^ic_+/i, '');
  }
  return groups;
}
