import type { QueryItemsReply } from '../../protocol';
import type { Fields } from '../fields';
import { dateNumber, isDataKey, monthOf, userData } from '../store/dates';
import type { Store } from '../store/store';
import type { Action } from './action';

const usualResults = 5000;

interface Comparison {
  key: string;
  operator: '>=' | '<';
  date: number;
}

/** The comparisons of a filter, which must all hold; undefined when it can't be understood. */
function comparisonsOf(filter: unknown): Comparison[] | undefined {
  const { op, k, v, c } = (filter ?? {}) as Record<string, unknown>;
  if (op === 'and' && Array.isArray(c)) {
    const parts = c.map(comparisonsOf);
    return parts.every((part) => part !== undefined) ? parts.flat() : undefined;
  }
  const date = dateNumber(v);
  if (!isDataKey(k) || date === undefined || (op !== 'ge' && op !== 'lt')) return undefined;
  return [{ key: k, operator: op === 'ge' ? '>=' : '<', date }];
}

/** One key, or the JSON text of a list of keys. */
function sortKeys(fields: Fields): string[] | undefined {
  const text = fields.text('sort') ?? '';
  const keys = text.trim().startsWith('[') ? fields.array('sort')! : [text];
  return keys.length && keys.every(isDataKey) ? keys : undefined;
}

export const queryitems: Action<'queryitems'> = (store, fields) => {
  const refused: QueryItemsReply = { n: 1 };
  const keys = sortKeys(fields);
  const filter = fields.record('filter');
  const comparisons = Object.keys(filter).length ? comparisonsOf(filter) : [];
  const group = fields.text('groupby') ?? '';
  if (!keys || !comparisons || comparisons.length > 100 || !['', 'month'].includes(group)) return refused;

  const conditions = comparisons.map(
    ({ operator }) =>
      `AND EXISTS(SELECT 1 FROM dated x WHERE x.item=d.item AND x.field=? AND x.t${operator}?)`,
  );
  const from = `FROM dated d WHERE d.field IN (${keys.map(() => '?').join(',')}) ${conditions.join(' ')}`;
  const values = [...keys, ...comparisons.flatMap(({ key, date }) => [key, date])];
  if (group) return { n: 0, b: countMonths(store.tuples(`SELECT d.item, d.t ${from}`, ...values)) };

  const limit = fields.int('maxresults') < 1 ? usualResults : fields.int('maxresults');
  const direction = fields.flag('descending') ? 'DESC' : 'ASC';
  // With a single key the index gives the order; the earliest of several must be looked for.
  const ids = store.column(
    keys.length === 1
      ? `SELECT d.item ${from} ORDER BY d.t ${direction}, d.item ${direction} LIMIT ?`
      : `SELECT d.item ${from} GROUP BY d.item ORDER BY min(d.t) ${direction}, d.item ${direction} LIMIT ?`,
    ...values,
    limit + 1,
  );
  const wanted = fields.array('fields');
  return {
    n: 0,
    i: ids.slice(0, limit).map((id) => readItem(store, id, wanted && new Set(wanted))),
    m: ids.length > limit ? 1 : 0,
  };
};

function readItem(store: Store, id: number, wanted: Set<unknown> | undefined) {
  const item = store.get<{ plain: string; cat: number; props: string }>(
    'SELECT plain, cat, props FROM item WHERE id=?',
    id,
  )!;
  const data = Object.entries(userData(item.props)).filter(([key]) => !wanted || wanted.has(key));
  return { i: id, n: item.plain, ti: item.cat, o: Object.fromEntries(data) };
}

/** How many items have a date in each month; one with two dates in a month counts once. */
function countMonths(dates: [item: number, date: number][]): { b: string; c: number }[] {
  const months = new Map<string, { first: number; items: Set<number> }>();
  for (const [item, date] of dates) {
    const name = monthOf(date);
    const month = months.get(name) ?? { first: date, items: new Set() };
    months.set(name, month);
    month.items.add(item);
  }
  return [...months]
    .sort(([, one], [, two]) => one.first - two.first)
    .map(([name, { items }]) => ({ b: name, c: items.size }));
}
