import type { CategoryProperties, ItemProperties } from '../../../protocol';
import { isRecord, parseProperties } from '../../core';

/** The values of an item by field key, and the key of its `type`. */
export type UserDataValues = Record<string, unknown>;

/** The data of an item, from its properties as a record or as stored. A field may be called "constructor", too. */
export function getUserData(properties: ItemProperties | string | null | undefined): UserDataValues {
  const record = typeof properties === 'string' ? parseProperties<ItemProperties>(properties) : properties;
  const data = record?.ud;
  return { __proto__: null, ...(isRecord(data) && data) };
}

/** The same for the type that a category's stored properties name. */
export const readCategoryType = (properties: string | null | undefined): string =>
  String(parseProperties<CategoryProperties>(properties)?.udtype ?? '');
