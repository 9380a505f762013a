import { isRecord } from '../../core';

export type UserDataFieldType = 'date' | 'text' | 'number' | 'choice' | 'flag';

/** What a data field of items holds. Knowledge bases keep their own ones in this form. */
export interface UserDataField {
  key: string;
  type: UserDataFieldType;
  /** Key of its text, or the text itself. */
  label: string;
  /** Dates: with the time of day. */
  time?: boolean;
  /** Numbers: digits behind the decimal separator. */
  decimals?: number;
  /** False keeps it off the item in the diagram. */
  table?: false;
  /** Dates: key of the field that holds an earlier one. */
  after?: string;
  /** Choices. */
  options?: string[];
  optionLabels?: Record<string, unknown>;
}

/** How the timeline draws an item: from a date to another, or a date alone. */
export interface TimelineSpan {
  start: string;
  end: string | null;
  shape: 'milestone' | null;
}

/** A kind of item, and the fields that it is offered. */
export interface UserDataType {
  key: string;
  label: string;
  fields: string[];
  timeline: TimelineSpan[];
}

const fieldTypes: readonly unknown[] = ['date', 'text', 'number', 'choice', 'flag'];

export const builtInFields: readonly UserDataField[] = [
  { key: 'start', type: 'date', time: true, label: 'field_start' },
  { key: 'end', type: 'date', time: true, after: 'start', label: 'field_end' },
  { key: 'due', type: 'date', time: true, label: 'field_due' },
  { key: 'birth', type: 'date', time: false, label: 'field_birth' },
  { key: 'death', type: 'date', time: false, after: 'birth', label: 'field_death' },
  { key: 'birthplace', type: 'text', label: 'field_birthplace' },
  { key: 'deathplace', type: 'text', label: 'field_deathplace' },
  { key: 'location', type: 'text', label: 'field_location' },
  {
    key: 'status',
    type: 'choice',
    options: ['open', 'inprogress', 'done', 'cancelled'],
    label: 'field_status',
  },
  {
    key: 'priority',
    type: 'choice',
    options: ['low', 'medium', 'high', 'critical'],
    label: 'field_priority',
  },
  { key: 'estimate', type: 'number', decimals: 1, label: 'field_estimate' },
  { key: 'assignee', type: 'text', label: 'field_assignee' },
];

const span = (start: string, end: string): TimelineSpan => ({ start, end, shape: null });
const due: TimelineSpan = { start: 'due', end: null, shape: 'milestone' };

export const builtInTypes: readonly UserDataType[] = [
  { key: '', label: 'type_none', fields: ['start', 'end'], timeline: [span('start', 'end')] },
  {
    key: 'task',
    label: 'type_task',
    fields: ['start', 'due', 'end', 'status', 'priority', 'estimate', 'assignee'],
    timeline: [span('start', 'end'), due],
  },
  { key: 'milestone', label: 'type_milestone', fields: ['due', 'status'], timeline: [due] },
  {
    key: 'event',
    label: 'type_event',
    fields: ['start', 'end', 'location'],
    timeline: [span('start', 'end')],
  },
  {
    key: 'person',
    label: 'type_person',
    fields: ['birth', 'death', 'birthplace', 'deathplace'],
    timeline: [span('birth', 'death')],
  },
];

export const isValidUserDataKey = (value: unknown): value is string =>
  typeof value === 'string' && /^\w{1,64}$/.test(value);

/** A field is kept under its key beside the item's type, in a plain record. */
const isFieldKey = (value: unknown): value is string =>
  isValidUserDataKey(value) && value !== 'type' && value !== '__proto__';

const labelOf = ({ label }: Record<string, unknown>, key: string): string =>
  typeof label === 'string' && label !== '' ? label : key;

/** The field that a stored record defines; null when it defines none. */
export function normalizeUserDataField(record: unknown): UserDataField | null {
  if (!isRecord(record) || !isFieldKey(record.key)) return null;
  const { key, type, time, decimals, table, after, options, optionLabels } = record;
  return {
    key,
    type: fieldTypes.includes(type) ? (type as UserDataFieldType) : 'text',
    label: labelOf(record, key),
    ...(time !== undefined && { time: Boolean(time) }),
    ...(typeof decimals === 'number' && { decimals: Math.min(6, Math.max(0, Math.round(decimals))) }),
    ...(table === false && { table }),
    ...(isFieldKey(after) && { after }),
    ...(Array.isArray(options) && { options: options.filter(isValidUserDataKey) }),
    ...(isRecord(optionLabels) && { optionLabels }),
  };
}

function normalizeSpan(record: unknown): TimelineSpan[] {
  if (!isRecord(record) || !isFieldKey(record.start)) return [];
  const { start, end, shape } = record;
  return [{ start, end: isFieldKey(end) ? end : null, shape: shape === 'milestone' ? shape : null }];
}

/** The type that a stored record defines; null when it defines none. */
export function normalizeUserDataType(record: unknown): UserDataType | null {
  if (!isRecord(record) || (record.key !== '' && !isValidUserDataKey(record.key))) return null;
  const { key, fields, timeline } = record;
  return {
    key,
    label: labelOf(record, key),
    fields: Array.isArray(fields) ? fields.filter(isFieldKey) : [],
    timeline: Array.isArray(timeline) ? timeline.flatMap(normalizeSpan) : [],
  };
}

/** Own definitions take the place of those with the same key, or follow behind them. */
export function mergeDefinitions<T extends { key: string }>(
  defaults: readonly T[],
  own: unknown,
  normalize: (record: unknown) => T | null,
): T[] {
  const merged = [...defaults];
  for (const record of Array.isArray(own) ? own : []) {
    const definition = normalize(record);
    if (!definition) continue;
    const index = merged.findIndex(({ key }) => key === definition.key);
    merged.splice(index < 0 ? merged.length : index, 1, definition);
  }
  return merged;
}
