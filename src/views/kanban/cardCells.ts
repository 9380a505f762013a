import type { GridCell } from '../cardGrid/cardGrid';
import { type AxisRole, type KanbanBand, normalizeName } from './axes/axisValues';

/** What of an item decides on its place: its category and its tags. */
export interface Classified {
  /** Category, -1 for none. */
  ti: number;
  tg?: readonly number[];
}

const findNoValueIndex = (bands: readonly KanbanBand[]): number => bands.findIndex(({ none }) => none);

const tagsOf = ({ tg }: Classified): readonly number[] => tg ?? [];

/** The first band that is the item's category or one of its tags, -1 when none is. */
const findItemAxisIndex = (item: Classified, bands: readonly KanbanBand[]): number =>
  bands.findIndex(({ id }) => id >= 0 && (id === item.ti || tagsOf(item).includes(id)));

/**
 * Where an item belongs; -1 where no column or lane fits. Where the same value stands on both axes, it counts on one of
 * them only: the item's other value decides on the other axis.
 */
export function getItemCell(
  item: Classified,
  columns: readonly KanbanBand[],
  lanes: readonly KanbanBand[],
): GridCell {
  const cell = { column: findItemAxisIndex(item, columns), lane: findItemAxisIndex(item, lanes) };
  const shared = columns[cell.column]?.id;
  if (shared === undefined || shared !== lanes[cell.lane]?.id) return cell;
  if (shared !== item.ti) {
    const ofCategory = ({ id }: KanbanBand) => id >= 0 && id === item.ti;
    const column = columns.findIndex(ofCategory);
    if (column >= 0) return { ...cell, column };
    const lane = lanes.findIndex(ofCategory);
    return lane >= 0 ? { ...cell, lane } : cell;
  }
  const ofOtherTag = ({ id }: KanbanBand) => id !== shared && tagsOf(item).includes(id);
  const lane = lanes.findIndex(ofOtherTag);
  if (lane >= 0) return { ...cell, lane };
  const column = columns.findIndex(ofOtherTag);
  return column >= 0 ? { ...cell, column } : cell;
}

/** By category id: whether it is used as a category or only as a tag. */
export type AxisRoles = Map<number, AxisRole>;

/** Where an item stands: what fits no column or lane goes where such cards are collected, if there is such a place. */
export function getCardCell(
  item: Classified,
  columns: readonly KanbanBand[],
  lanes: readonly KanbanBand[],
): GridCell {
  const { column, lane } = getItemCell(item, columns, lanes);
  return {
    column: column < 0 ? findNoValueIndex(columns) : column,
    lane: !lanes.length ? 0 : lane < 0 ? findNoValueIndex(lanes) : lane,
  };
}

/** A category that any item has as its own counts as one for the whole board. */
export function getAxisRoles(items: readonly Classified[], bands: readonly KanbanBand[]): AxisRoles {
  const roles: AxisRoles = new Map();
  const tag = (id: number) => roles.get(id) ?? roles.set(id, 't');
  for (const item of items) {
    if (item.ti >= 0) roles.set(item.ti, 'c');
    for (const id of tagsOf(item)) if (id !== item.ti) tag(id);
  }
  for (const { id, role } of bands) {
    if (id < 0) continue;
    if (role === 'c') roles.set(id, 'c');
    else if (role === 't') tag(id);
  }
  return roles;
}

export function getAxisEntryRole(band: KanbanBand | undefined, roles: AxisRoles, forceTag = false): AxisRole {
  return forceTag ? 't' : (band?.role ?? roles.get(band?.id ?? -1) ?? 'c');
}

/** The axis that carries the categories: 0 the columns, 1 the lanes, -1 neither. An item has only one category. */
export function getCategoryAxis(
  columns: readonly KanbanBand[],
  lanes: readonly KanbanBand[],
  roles: AxisRoles,
): 0 | 1 | -1 {
  const isCategory = (band: KanbanBand) => !band.none && getAxisEntryRole(band, roles) === 'c';
  return columns.some(isCategory) ? 0 : lanes.some(isCategory) ? 1 : -1;
}

/** The columns and lanes of a board, and what they are to its cards. */
export interface Bands {
  columns: KanbanBand[];
  lanes: KanbanBand[];
  roles: AxisRoles;
  /** The axis that carries the categories: 0 columns, 1 lanes, -1 neither. */
  categoryAxis: 0 | 1 | -1;
}

export type Axis = 'columns' | 'lanes';

/**
 * The axes on which a card has no place any more, although the column or lane is still there in which it stood: its
 * category or tags have changed. Whoever takes a column away doesn't want to see its cards. `open` are the axes whose
 * collecting band is there only as long as it's needed.
 */
export function findLostAxes(
  before: Pick<Bands, Axis> & { layout: { cells: number[][][] } },
  cards: readonly ((Classified & { i: number }) | undefined)[],
  now: Pick<Bands, Axis>,
  newNames: ReadonlyMap<number, string>,
  open: readonly Axis[],
): Axis[] {
  const places = new Map<number, GridCell>();
  for (const [column, lanes] of before.layout.cells.entries())
    for (const [lane, ids] of lanes.entries()) for (const id of ids) places.set(id, { column, lane });
  const sides = [
    ['columns', 'column'],
    ['lanes', 'lane'],
  ] as const;
  const isLost = ([axis, side]: (typeof sides)[number]) =>
    cards.some((card) => {
      const place = card && places.get(card.i);
      const band = place && before[axis][place[side]];
      if (!band || getCardCell(card, now.columns, now.lanes)[side] >= 0) return false;
      const name = normalizeName(newNames.get(band.id) ?? band.name);
      return band.none ? open.includes(axis) : now[axis].some((one) => normalizeName(one.name) === name);
    });
  return sides.filter(isLost).map(([axis]) => axis);
}

/** What a card is to have after it was put into a cell. */
export interface CardValues {
  /** Undefined: stays; an empty name takes the category away. */
  category?: { id: number; name: string };
  /** Ids, and names where there is no category yet. */
  tags: (number | string)[];
}

/** The cell's bands that say something about its cards, each with its role. Only one of them can be the category. */
export function valuesOfCell(
  { column, lane }: { column?: KanbanBand; lane?: KanbanBand },
  roles: AxisRoles,
  categoryAxis: number,
): [KanbanBand, AxisRole][] {
  const columnRole = getAxisEntryRole(column, roles);
  const isTaken = column?.none ? categoryAxis === 0 : columnRole === 'c';
  const laneRole = getAxisEntryRole(lane, roles, isTaken);
  const values: [KanbanBand | undefined, AxisRole][] = [
    [column, columnRole],
    [lane, laneRole],
  ];
  return values.filter((value): value is [KanbanBand, AxisRole] => !!value[0] && !value[0].none);
}

/**
 * A card gives up the values of the columns when it goes to another column, and those of the lanes when it goes to another
 * lane, and takes those of its cell. Everything else stays.
 */
export function getMovedCardChanges(
  card: Classified,
  cell: GridCell,
  { columns, lanes, roles, categoryAxis }: Bands,
): CardValues {
  const before = getCardCell(card, columns, lanes);
  const left = [
    ...(before.column === cell.column ? [] : columns),
    ...(before.lane === cell.lane ? [] : lanes),
  ].map(({ id }) => id);
  const isLeft = (id: number) => id >= 0 && left.includes(id);
  const isOnAxis = [...columns, ...lanes].some(({ id }) => id >= 0 && id === card.ti);
  const tags = new Set<number | string>(tagsOf(card).filter((id) => !isLeft(id)));
  let category: CardValues['category'] = isLeft(card.ti) ? { id: -1, name: '' } : undefined;
  const target = { column: columns[cell.column], lane: lanes[cell.lane] };
  for (const [{ id, name }, role] of valuesOfCell(target, roles, categoryAxis)) {
    const isOwn = id >= 0 && id === card.ti && !category;
    if (isOwn || tags.has(id)) continue;
    if (role === 't') tags.add(id >= 0 ? id : name);
    else {
      // The card stays in the lane that was its category.
      if (isOnAxis && !category) tags.add(card.ti);
      category = { id, name };
    }
  }
  return { ...(category && { category }), tags: [...tags] };
}
