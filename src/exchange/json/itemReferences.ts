import type { ImportedItem, ImportedRelation } from '../../../protocol';
import { parseProperties } from '../../core';

/** The new id for one that a text or a place names; undefined leaves it. */
export type FindId = (id: string) => number | undefined;

const link = /(itemid:\/\/)(-?\d+)/gi;

const mapLinks = (text: string, find: FindId): string =>
  text.replace(link, (whole, start, id) => (find(id) === undefined ? whole : `${start}${find(id)}`));

/** Places that an item was given by hand are kept by the item that it hangs on there: "12", or "12:3" with a level. */
function mapPlaces(places: Record<string, unknown>, find: FindId): Record<string, unknown> {
  return Object.fromEntries(
    Object.entries(places).map(([place, value]) => {
      const [, id = '', level = ''] = /^(-?\d+)(:.*)?$/.exec(place) ?? [];
      const found = find(id);
      return [found === undefined ? place : `${found}${level}`, value];
    }),
  );
}

function mapProperties(text: string, find: FindId): string {
  const properties = text.includes('"shift') ? parseProperties<Record<string, unknown>>(text) : null;
  if (!properties) return mapLinks(text, find);
  for (const [key, places] of Object.entries(properties)) {
    if (/^shift\d+$/.test(key) && typeof places === 'object' && places) {
      properties[key] = mapPlaces(places as Record<string, unknown>, find);
    }
  }
  return mapLinks(JSON.stringify(properties), find);
}

const texts = ['n', 'b', 'd', 'u', 'a'] as const;

/** Those fields of a record in which ids of items have to change, changed. */
export function mapItemReferences(
  record: Partial<ImportedItem & ImportedRelation>,
  find: FindId,
): Partial<ImportedItem & ImportedRelation> {
  const changed: Partial<ImportedItem & ImportedRelation> = {};
  for (const key of texts) {
    const text = record[key];
    const mapped = text && mapLinks(text, find);
    if (mapped !== text) changed[key] = mapped;
  }
  const properties = record.o && mapProperties(record.o, find);
  if (properties !== record.o) changed.o = properties;
  // A note travels with all that was read from it.
  if (changed.a !== undefined) Object.assign(changed, { at: record.at, an: record.an, ad: record.ad });
  return changed;
}
