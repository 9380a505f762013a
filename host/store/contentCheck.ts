import { Failure } from '../failure';
import { rebuildDerived } from './derived';
import { clearHistory } from './history';
import { type TrackedTable, trackedColumns } from './schema';
import type { Store } from './store';

export const damaged = 'This knowledge base is damaged.';

/** Rows that no action writes: each of these finds something only in a damaged or forged file. */
const strayRows = [
  `SELECT 1 WHERE 4<>(SELECT count(*) FROM meta
    WHERE k='dbid' AND typeof(v)='text' OR k IN ('counter','nextpos','rec') AND typeof(v) IN ('integer','real'))`,
  'SELECT 1 FROM relation WHERE f=t OR f NOT IN (SELECT id FROM item) OR t NOT IN (SELECT id FROM item)',
  ...['item', 'relation'].flatMap((table) => [
    `SELECT 1 FROM ${table} WHERE tags NOT LIKE '[%]'`,
    `SELECT 1 FROM ${table}, json_each(tags) j WHERE tags<>'[]' AND j.type<>'integer'`,
  ]),
  ...['progress', 'review'].map((table) => `SELECT 1 FROM ${table} WHERE json_valid(row) IS NOT 1`),
];

interface Column {
  name: string;
  type: string;
}

const tables = Object.keys(trackedColumns) as TrackedTable[];

function columnsOf(store: Store, table: TrackedTable): Column[] {
  return store.all<Column>(`SELECT name, type FROM pragma_table_info('${table}')`);
}

/** How the values of a column stand in the history. */
const jsonTypes = new Map([
  ['TEXT', "'text'"],
  ['REAL', "'real','integer'"],
]);

/** Steps that would bring rows back which no action writes. */
function strayHistory(store: Store): string[] {
  const names = tables.map((table) => `'${table}'`).join();
  return [
    `SELECT 1 FROM image WHERE tbl NOT IN (${names}) OR typeof(row)<>'integer' OR typeof(pos)<>'integer'`,
    `SELECT 1 FROM step WHERE typeof(last)<>'integer' OR undone NOT IN (0, 1)
       OR typeof(label)<>'text' OR typeof(before)<>'text' OR typeof(after)<>'text'`,
    ...tables.flatMap((table) => {
      const kept = trackedColumns[table] as readonly string[];
      const types = columnsOf(store, table)
        .filter(({ name }) => kept.includes(name))
        .map(({ name, type }) => {
          const allowed = jsonTypes.get(type) ?? "'integer'";
          return `WHEN ${kept.indexOf(name)} THEN j.type NOT IN (${allowed})`;
        });
      const images = `image i WHERE i.tbl='${table}' AND i.old IS NOT NULL`;
      return [
        `SELECT 1 FROM ${images} AND json_valid(i.old)=0`,
        `SELECT 1 FROM ${images} AND json_array_length(i.old)<>${kept.length}`,
        `SELECT 1 FROM image i, json_each(i.old) j
           WHERE i.tbl='${table}' AND i.old IS NOT NULL AND CASE j.key ${types.join(' ')} END`,
      ];
    }),
  ];
}

/** Refuses a file from outside whose rows would fail later, and makes its derived rows anew. */
export function checkContent(store: Store): void {
  const finds = (sql: string) => store.value(`${sql} LIMIT 1`) !== undefined;
  const fail = (sql: string) => {
    if (finds(sql)) throw new Failure(422, damaged);
  };
  if (store.value<string>('PRAGMA quick_check(1)') !== 'ok') throw new Failure(422, damaged);
  for (const table of tables) {
    const isWrong = columnsOf(store, table).map(
      ({ name, type }) => `typeof(${name})<>'${type.toLowerCase().replace(/^int$/, 'integer')}'`,
    );
    fail(`SELECT 1 FROM ${table} WHERE id<1 OR ${isWrong.join(' OR ')}`);
  }
  for (const sql of strayRows) fail(sql);
  if (strayHistory(store).some(finds)) clearHistory(store);
  store.write(() => rebuildDerived(store));
}
