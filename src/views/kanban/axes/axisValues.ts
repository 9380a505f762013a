import type { KanbanSettings } from '../../../diagram';

/** A column or lane as it is stored: null collects the cards that fit no other; a number is an item category. */
export type KanbanAxisEntry = null | number | string | { n: string; r: AxisRole };

/** A value is the category of its cards, or one of their tags. */
export type AxisRole = 'c' | 't';

/** A column or lane of the board. */
export interface KanbanBand {
  name: string;
  /** Item category, -1 while none has the name. */
  id: number;
  /** Where it was laid down. */
  role?: AxisRole;
  /** Collects the cards that fit no other band. */
  none?: boolean;
}

/** Item categories by id and, normalised, by name. */
export interface CategoryNames {
  byId: Map<number, string>;
  byName: Map<string, number>;
}

export const normalizeName = (value: unknown): string =>
  typeof value === 'string' ? value.trim().toLowerCase() : '';

/** Such names have a meaning for the program: they never become columns or lanes. */
export const isReservedTagName = (value: unknown): boolean => normalizeName(value).startsWith('#');

export const findCategoryIDByName = ({ byName }: CategoryNames, name: string): number =>
  byName.get(normalizeName(name)) ?? -1;

/** The stored values of an axis; undefined when there are none or they can't be read. */
export function readAxisValues(text: KanbanSettings['cv']): KanbanAxisEntry[] | undefined {
  let values: unknown;
  try {
    values = JSON.parse(text ?? 'null');
  } catch {
    return undefined;
  }
  return Array.isArray(values) ? values.flatMap(readValue) : undefined;
}

function readValue(value: unknown): KanbanAxisEntry[] {
  if (value === null || typeof value === 'number') return [value];
  if (typeof value === 'string') return value.trim() ? [value.trim()] : [];
  const { n, r } = value as { n?: unknown; r?: unknown };
  return typeof n === 'string' && n.trim() ? [{ n: n.trim(), r: r === 't' ? 't' : 'c' }] : [];
}

export const toAxisValue = ({ name, role, none }: KanbanBand): KanbanAxisEntry =>
  none ? null : role ? { n: name, r: role } : name;

/** A stored value under the new name of its category. */
export function renameValue(value: KanbanAxisEntry, before: string, after: string): KanbanAxisEntry {
  const isMeant = (name: string) => normalizeName(name) === normalizeName(before);
  if (value === null || typeof value === 'number') return value;
  if (typeof value === 'string') return isMeant(value) ? after : value;
  return isMeant(value.n) ? { ...value, n: after } : value;
}

/** The name that a stored value goes by; undefined for the collecting band. */
export const nameOfValue = (value: KanbanAxisEntry, { byId }: CategoryNames): string | undefined =>
  value === null
    ? undefined
    : typeof value === 'number'
      ? byId.get(value)
      : typeof value === 'string'
        ? value
        : value.n;

/** The bands that stored values stand for; `noValue` is the name of the collecting one. */
export function resolveAxis(
  values: readonly KanbanAxisEntry[],
  names: CategoryNames,
  noValue: string,
): KanbanBand[] {
  const bands: KanbanBand[] = [];
  const seen = new Set<string | null>();
  for (const value of values) {
    const name = nameOfValue(value, names)?.trim() ?? '';
    const key = value === null ? null : normalizeName(name);
    if (key === '' || isReservedTagName(key) || seen.has(key)) continue;
    seen.add(key);
    if (value === null) bands.push({ name: noValue, id: -1, none: true });
    else {
      const id = typeof value === 'number' ? value : findCategoryIDByName(names, name);
      const role = typeof value === 'object' ? { role: value.r } : {};
      bands.push({ name, id, ...role });
    }
  }
  return bands;
}
