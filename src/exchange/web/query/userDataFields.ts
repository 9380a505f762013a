import type { Grix } from '../../../component';

type FieldType = 'date' | 'text' | 'number' | 'choice' | 'flag';

/** What a data field of items holds. */
export interface UserDataField {
  key: string;
  type: FieldType;
  label?: string;
  /** A date with the time of day. */
  time?: boolean;
  options?: string[];
}

const fields: UserDataField[] = [
  { key: 'start', type: 'date', time: true },
  { key: 'end', type: 'date', time: true },
  { key: 'due', type: 'date', time: true },
  { key: 'birth', type: 'date' },
  { key: 'death', type: 'date' },
  { key: 'birthplace', type: 'text' },
  { key: 'deathplace', type: 'text' },
  { key: 'location', type: 'text' },
  { key: 'status', type: 'choice', options: ['open', 'inprogress', 'done', 'cancelled'] },
  { key: 'priority', type: 'choice', options: ['low', 'medium', 'high', 'critical'] },
  { key: 'estimate', type: 'number' },
  { key: 'assignee', type: 'text' },
];

/** The fields that the open knowledge base has of its own. */
export function ownFields({ core }: Grix): UserDataField[] {
  const { udf } = core.session.diagramProperties;
  return Array.isArray(udf) ? udf.filter((field) => field && typeof field === 'object') : [];
}

export const findUserDataField = (grix: Grix, key: string): UserDataField | undefined =>
  ownFields(grix).find((field) => field.key === key) ?? fields.find((field) => field.key === key);
