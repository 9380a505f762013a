import type { ItemFormat, RelationProperties } from '../../../protocol';
import { canEditProperties, parseProperties, setOrDeleteField } from '../../core';

export const itemStyle = ['ic', 'tc', 'fn', 'iw', 'is', 'iis', 'sym'] as const satisfies (keyof ItemFormat)[];
/** Without the line style: invisible is only ever a single relation. */
export const categoryRelationStyle = [
  'rc',
  'tc',
  'lw',
  'la',
  'lfn',
  'lfs',
] as const satisfies (keyof RelationProperties)[];
export const relationStyle = [...categoryRelationStyle, 'ls'] as const;

/** The part of a property text with these keys. */
export function pickKeys<Key extends string>(
  text: string | undefined,
  keys: readonly Key[],
): Partial<Record<Key, unknown>> {
  const properties = parseProperties<Record<string, unknown>>(text) ?? {};
  return Object.fromEntries(
    keys.flatMap((key) => (properties[key] === undefined ? [] : [[key, properties[key]]])),
  ) as Partial<Record<Key, unknown>>;
}

export const isEmpty = (record: object): boolean => Object.keys(record).length === 0;

/** A property text, "" for no properties. */
export const toPropertyText = (record: object): string => (isEmpty(record) ? '' : JSON.stringify(record));

/**
 * The property text with these keys as in the style; what the style lacks is taken out. Undefined when that changes
 * nothing, or the text can't be read.
 */
export function withStyle<Key extends string>(
  text: string,
  style: Partial<Record<Key, unknown>>,
  keys: readonly Key[],
): string | undefined {
  if (!canEditProperties(text)) return undefined;
  const properties = parseProperties<Record<string, unknown>>(text) ?? {};
  for (const key of keys) setOrDeleteField(properties, key, style[key]);
  const changed = JSON.stringify(properties);
  return changed === text || (isEmpty(properties) && !text) ? undefined : changed;
}
