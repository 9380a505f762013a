/*
 * Builds the rows that show an item's stored data and, if asked, a chip for each. `createDataRows`
 * takes the schema's fields first and then keys that the schema lacks, and gathers the rows in a
 * Map by key. `joinSpan` comes last, because it needs the finished chips of both dates and changes
 * them in place.
 */
import { escapeHtml, isRichLabel } from '../../core';
import type { DataRow, LaidOutItem } from '../../diagram';
import type { UserDataField } from './definitions';
import { getUserData } from './storedValues';
import type { UserData } from './userData';
import { formatUserDataValue, getDefinitionLabel, hasValue, isFlagSet } from './valueTexts';

type Chip = NonNullable<DataRow['c']>;

const grey = '#64748b';
/**
 * Looked up by the field's key, then by the stored value; a value that is not listed gets grey.
 */
const colors = new Map([
  [
    'status',
    new Map([
      ['inprogress', '#2563eb'],
      ['done', '#16a34a'],
      ['cancelled', '#6b7280'],
    ]),
  ],
  [
    'priority',
    new Map([
      ['medium', '#d97706'],
      ['high', '#ea580c'],
      ['critical', '#dc2626'],
    ]),
  ],
]);

/** Where both dates are there, one chip shows them. */
const spans = [
  ['start', 'end'],
  ['birth', 'death'],
] as const;

/** What was typed into a field is text, whatever it looks like. */
const asLabel = (text: string): string => (isRichLabel(text) ? `<html>${escapeHtml(text)}` : text);

/**
 * The first case that fits decides. `row` still has its plain texts here, since `asLabel` is
 * applied only after the chip is made.
 */
function createChip(key: string, field: UserDataField | null, value: unknown, row: DataRow): Chip {
  const { n, v } = row;
  // A flag gets a row only when it is set, so its name says enough.
  if (field?.type === 'flag') return { t: 'text', v: n };
  const palette = field?.type === 'choice' && colors.get(key);
  if (palette) {
    return { t: key === 'status' ? 'dot' : 'square', v, col: palette.get(String(value)) ?? grey };
  }
  if (key === 'assignee') return { t: 'person', v };
  return { t: 'text', l: n, v, d: Number(field?.type === 'date') };
}

/** The rows that show an item's data, with what they look like as chips. */
export function createDataRows(data: UserData, record: LaidOutItem, asChips: boolean): DataRow[] {
  const values = getUserData(record.properties);
  if (!Object.keys(values).length) return [];
  const { fields } = data.getUserDataSchema();
  const rows = new Map<string, DataRow>();
  const add = (key: string, field: UserDataField | null) => {
    const value = values[key];
    if (!hasValue(value) || (field?.type === 'flag' && !isFlagSet(value))) return;
    const row: DataRow = { n: field ? getDefinitionLabel(field) : key, v: formatUserDataValue(field, value) };
    if (asChips) row.c = createChip(key, field, value, row);
    rows.set(key, { ...row, n: asLabel(row.n), v: asLabel(row.v) });
  };
  for (const field of fields) if (field.table !== false) add(field.key, field);
  // Fields with `table` false count as known too; otherwise the next loop would bring them back
  // under their bare keys.
  const isKnown = (key: string) => key === 'type' || fields.some((field) => field.key === key);
  for (const key of Object.keys(values)) if (!isKnown(key)) add(key, null);
  if (asChips) for (const span of spans) joinSpan(rows, span);
  return [...rows.values()];
}

/**
 * The chip of the first date takes both, and that of the second becomes 'skip'. Both rows stay in
 * the map with their own names and values. With only one date there, its chip stays as it was.
 */
function joinSpan(rows: Map<string, DataRow>, [start, end]: readonly [string, string]): void {
  const [first, last] = [rows.get(start)?.c, rows.get(end)?.c];
  if (!first || !last) return;
  // A narrow card breaks the line between the dates, not inside of them.
  const [from, to] = [first.v, last.v].map((date) => date.replaceAll(' ', '\u00a0'));
  // The only ordinary space is the one after the arrow, so "1 May 2020 → 3 June 2020" can break
  // just there.
  rows.get(start)!.c = { t: 'text', v: `${from}\u00a0→ ${to}`, d: 1 };
  last.t = 'skip';
}
