import type { UserDataField } from '../../../editing';

/** A value of a result, in the standard form of such queries. */
export interface QueryValue {
  /** "uri" for another entity. */
  type?: string;
  value?: string;
  datatype?: string;
}

export type QueryRow = Record<string, QueryValue | undefined>;

export interface QueryResult {
  columns: string[];
  rows: QueryRow[];
}

/** Reads an answer; undefined when it is none. */
export function readQueryResult(text: string | null): QueryResult | undefined {
  try {
    const { head, results } = JSON.parse(text ?? '');
    const isResult = Array.isArray(head.vars) && Array.isArray(results.bindings);
    return isResult ? { columns: head.vars.map(String), rows: results.bindings } : undefined;
  } catch {
    return undefined;
  }
}

export const textOf = (row: QueryRow, column: string | undefined): string =>
  column === undefined ? '' : String(row[column]?.value ?? '');

const typeOf = ({ datatype = '' }: QueryValue): string => /#(\w+)$/.exec(datatype)?.[1] ?? '';

const dayFormat = new Intl.DateTimeFormat('de-DE', { timeZone: 'UTC' });

/** A value as the name of an item; dates without their time, which says nothing there. */
export function toLabel(value: QueryValue): string {
  const text = String(value.value ?? '');
  if (typeOf(value) !== 'dateTime') return text;
  const isBeforeChrist = text.startsWith('-');
  const date = new Date(text.replace(/^-/, '-00'));
  if (Number.isNaN(date.getTime())) return text;
  return dayFormat.format(date).replace(/ v\. Chr\.$/, '') + (isBeforeChrist ? ' BC' : '');
}

const numbers = ['decimal', 'integer', 'int', 'long', 'float', 'double'];

/** The kind of a field that nobody has defined yet. */
export function guessFieldType(value: QueryValue): UserDataField['type'] {
  const type = typeOf(value);
  if (type === 'dateTime') return 'date';
  if (numbers.includes(type)) return 'number';
  return type === 'boolean' ? 'flag' : 'text';
}

/** A date as exact as it is known: 9 a year, 10 a month. */
function toDate(text: string, precision: string, withTime: boolean): string | undefined {
  if (!/^\d{4}-\d\d-\d\dT\d\d:\d\d/.test(text)) return undefined;
  const exactness = precision ? Number(precision) : 11;
  if (exactness <= 9) return text.slice(0, 4);
  if (exactness === 10) return text.slice(0, 7);
  return withTime && text.slice(11, 16) !== '00:00' ? text.slice(0, 16) : text.slice(0, 10);
}

/** The value as a data field keeps it; undefined when it doesn't fit. */
export function toFieldValue(
  { value = '' }: QueryValue,
  precision: string,
  type: UserDataField['type'],
  field?: UserDataField | null,
): string | number | boolean | undefined {
  switch (type) {
    case 'date':
      return toDate(value, precision, field?.time ?? false);
    case 'number':
      return value.trim() === '' || Number.isNaN(Number(value)) ? undefined : Number(value);
    case 'flag':
      return value === 'true' || value === '1' ? true : undefined;
    case 'choice':
      return field?.options?.includes(value) ? value : undefined;
    default:
      return value;
  }
}
