import { keepUsable } from './storedTypes';

/** The record in a stored property text; null when there is none or it can't be read. */
export function parseProperties<T extends object>(text: string | null | undefined): T | null {
  if (!text) return null;
  try {
    const value: unknown = JSON.parse(text);
    return typeof value === 'object' && !Array.isArray(value) ? (value as T | null) : null;
  } catch {
    return null;
  }
}

/** The same for drawing: without what is not of its key's type. */
export function readFormats<T extends object>(text: string | null | undefined): T | null {
  const record = parseProperties<T>(text);
  return record && keepUsable(record);
}

/** False for a text that is there but can't be read: it must not be written over. */
export const canEditProperties = (text: string | null | undefined): boolean =>
  !text || text.trim() === 'null' || parseProperties(text) !== null;

interface WithProperties {
  o: string;
  properties?: object | null;
}

/** Reads the property texts of a map reply's items and relations, once for all readers. */
export function parseRecordProperties(reply: { i: WithProperties[]; r: WithProperties[] }): void {
  for (const record of [...reply.i, ...reply.r]) record.properties = readFormats(record.o);
}

/** What differs between two states of a record; undefined for what was taken out. */
export function changedFields<T extends object>(before: T | null | undefined, now: T): Partial<T> {
  const keys = Object.keys({ ...before, ...now }) as (keyof T)[];
  const changed = keys.filter((key) => JSON.stringify(now[key]) !== JSON.stringify(before?.[key]));
  return Object.fromEntries(changed.map((key) => [key, now[key]])) as Partial<T>;
}

/** A stored text with these fields changed; null when it can't be read. */
export const withFields = (text: string | null | undefined, changes: object): string | null =>
  canEditProperties(text) ? JSON.stringify({ ...parseProperties(text), ...changes }) : null;
