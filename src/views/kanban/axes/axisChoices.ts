/*
 * Works out what can be switched on or off on an axis, and the list of values after one such
 * switch. Both functions only read the grid and return new lists; storing them is up to the
 * caller. Names are compared in normalized form, and null stands for the collecting band.
 */
import { getAxisEntryRole } from '../cardCells';
import type { KanbanGrid } from '../kanban';
import {
  isReservedTagName,
  type KanbanAxisEntry,
  type KanbanBand,
  nameOfValue,
  normalizeName,
  toAxisValue,
} from './axisValues';

/** What can become a column or lane, or is one. */
export interface AxisChoice {
  name: string;
  value: KanbanAxisEntry;
  on: boolean;
}

/** Everything that may stand on an axis: the collecting band first, then what fits the axis best. */
export function getAxisChoices(
  { columns, lanes, names, roles, categoryAxis }: KanbanGrid,
  ofLanes: boolean,
  noValue: string,
): AxisChoice[] {
  const [own, other] = ofLanes ? [lanes, columns] : [columns, lanes];
  const isTagOnly = categoryAxis >= 0 && categoryAxis !== Number(ofLanes);
  // Null rather than its name, so a category that happens to be called the same isn't taken for
  // the collecting band.
  const onAxis = new Set(own.map(({ name, none }) => (none ? null : normalizeName(name))));
  const hasNoCategory = ({ id, none }: KanbanBand) => id < 0 && !none;
  const categories = [...names.byId].flatMap(([id, name]) => {
    // On an axis for tags only, another category is still offered if it is already there, so that
    // it can be switched off.
    const isOffered = !isTagOnly || roles.get(id) === 't' || onAxis.has(normalizeName(name));
    return name.trim() && !isReservedTagName(name) && isOffered ? [name] : [];
  });
  const tags = other.filter((band) => hasNoCategory(band) && getAxisEntryRole(band, roles) === 't');
  const values: KanbanAxisEntry[] = [
    ...categories,
    ...own.filter(hasNoCategory).map(toAxisValue),
    ...tags.map(({ name }) => ({ n: name, r: 't' as const })),
  ];
  const classes = ofLanes ? ['t', 'c'] : ['c', 't'];
  const classOf = (value: KanbanAxisEntry, key: string) => {
    // An entry with a role of its own keeps it; others are looked up by name. For lanes, 't' ranks
    // 0, 'c' 1 and no role 2; for columns the first two swap.
    const role = typeof value === 'object' ? value?.r : roles.get(names.byName.get(key) ?? -1);
    return role ? classes.indexOf(role) : classes.length;
  };
  const byKey = new Map<string, { key: string; rank: number; choice: AxisChoice }>();
  for (const value of values) {
    const name = nameOfValue(value, names)!.trim();
    const key = normalizeName(name);
    // The first value of a name wins, so a category goes before a band or tag of the same name.
    if (!byKey.has(key))
      byKey.set(key, { key, rank: classOf(value, key), choice: { name, value, on: onAxis.has(key) } });
  }
  const sorted = [...byKey.values()].sort((a, b) => a.rank - b.rank || (a.key < b.key ? -1 : 1));
  return [{ name: noValue, value: null, on: onAxis.has(null) }, ...sorted.map(({ choice }) => choice)];
}

/** The axis with a value more at its end, or without it. */
export function toggleAxisValue(
  { columns, lanes, categoryAxis }: KanbanGrid,
  ofLanes: boolean,
  { name, value }: AxisChoice,
  on: boolean,
): KanbanAxisEntry[] {
  const isMeant = (band: KanbanBand) =>
    value === null ? band.none : !band.none && normalizeName(band.name) === normalizeName(name);
  // The value is taken out even when it is switched on, so one that is already there moves to the
  // end instead of standing twice.
  const values = (ofLanes ? lanes : columns).filter((band) => !isMeant(band)).map(toAxisValue);
  if (!on) return values;
  const isTag = value !== null && categoryAxis >= 0 && categoryAxis !== Number(ofLanes);
  return [...values, isTag ? { n: name, r: 't' } : value];
}
