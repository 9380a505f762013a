import { Failure } from '../failure';
import { rebuildDerived } from './derived';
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
];

/** Refuses a file from outside whose rows would fail later, and makes its derived rows anew. */
export function checkContent(store: Store): void {
  const fail = (sql: string) => {
    if (store.value(`${sql} LIMIT 1`) !== undefined) throw new Failure(422, damaged);
  };
  if (store.value<string>('PRAGMA quick_check(1)') !== 'ok') throw new Failure(422, damaged);
  for (const table of Object.keys(trackedColumns) as TrackedTable[]) {
    const types = store.all<{ name: string; type: string }>(
      `SELECT name, type FROM pragma_table_info('${table}')`,
    );
    const isWrong = types.map(
      ({ name, type }) => `typeof(${name})<>'${type.toLowerCase().replace(/^int$/, 'integer')}'`,
    );
    fail(`SELECT 1 FROM ${table} WHERE ${isWrong.join(' OR ')}`);
  }
  for (const sql of strayRows) fail(sql);
  store.write(() => rebuildDerived(store));
}
