import { Failure } from '../failure';
import { trackedColumns } from './schema';
import type { Store } from './store';

/** Ids from here on stand for records that an import has not stored yet. */
const firstForeignId = 10 ** 11;
/** Everything else that only grows. Beyond it numbers are no longer exact, and SQLite would take any free id. */
const highest = 2 ** 50;

const counted = [...Object.keys(trackedColumns).filter((table) => table !== 'prop'), 'bytes'];
const growing = ['prop.id', 'review.id', 'image.id', 'image.pos', 'step.pos', 'step.last'];

/** Refuses a file whose next records would get no number of their own. Counters that ran ahead are set back. */
export function checkNumbers(store: Store): void {
  const highestOf = (table: string, column = 'id') => store.value(`SELECT max(${column}) FROM ${table}`) ?? 0;
  const isTooHigh =
    counted.some((table) => highestOf(table) >= firstForeignId) ||
    growing.some((column) => highestOf(...(column.split('.') as [string, string])) > highest) ||
    ['counter', 'nextpos', 'rec'].some((key) => !(store.meta(key) <= highest));
  if (isTooHigh) throw new Failure(422, 'The numbers in this knowledge base are used up.');
  const ahead = store.column<string>(
    "SELECT name FROM sqlite_sequence WHERE typeof(seq)<>'integer' OR seq NOT BETWEEN 0 AND ?",
    firstForeignId - 1,
  );
  for (const table of counted.filter((table) => ahead.includes(table))) {
    // Undo may bring back what was deleted.
    const undone = store.value('SELECT max(row) FROM image WHERE tbl=?', table) ?? 0;
    store.run('UPDATE sqlite_sequence SET seq=? WHERE name=?', Math.max(highestOf(table), undone), table);
  }
}
