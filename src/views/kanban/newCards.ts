/*
 * Connects new cards with the cells of the board, in both directions. A cell is turned into the
 * category and tags that a card made there gets, and a card whose names fit no stored column or
 * lane makes the board add a collecting one.
 */
import type { Named } from '../../../protocol';
import { translate } from '../../core';
import type { NewCard } from '../../diagram';
import type { Workspace } from '../../workspace';
import type { GridCell } from '../cardGrid/cardGrid';
import { type AxisChange, withCollecting } from './axes/axes';
import { nameOfValue, normalizeName, readAxisValues } from './axes/axisValues';
import { valuesOfCell } from './cardCells';
import type { KanbanGrid } from './kanban';

/** What a new card gets from its cell. */
export function getCellCategoryAndTags(grid: KanbanGrid, { column, lane }: GridCell): NewCard {
  // A board without lanes has an empty list, so the lane is undefined here.
  const bands = { column: grid.columns[column], lane: grid.lanes[lane] };
  let category: NewCard['category'];
  const tags: Named[] = [];
  for (const [{ id, name }, role] of valuesOfCell(bands, grid.roles, grid.categoryAxis)) {
    if (role === 't') tags.push({ i: id, n: name });
    else category = { id, name };
  }
  return { category, tags };
}

/**
 * Makes a card. Where no column or lane fits it, one that collects such cards is added, in the same undo step: it would
 * not be seen otherwise.
 */
export async function ensureNoValueAxisEntries<Card>(
  grix: Workspace,
  grid: KanbanGrid,
  names: readonly (string | undefined)[],
  create: () => Promise<Card>,
): Promise<Card> {
  const { kanban } = grix.diagram.view;
  const wanted = new Set(names.map(normalizeName));
  // An axis without stored entries, or with a null entry, needs no addition. With the columns To
  // do and Done, the lane Team A and a card named Done and Team B, only `lv` is missing an entry.
  const missing = (['cv', 'lv'] as const).filter((axis) => {
    const values = readAxisValues(kanban?.[axis] ?? null);
    if (!values?.length || values.includes(null)) return false;
    return !values.some((value) => wanted.has(normalizeName(nameOfValue(value, grid.names))));
  });
  if (!kanban || !missing.length) return create();
  const addCollecting: AxisChange = (read) =>
    Object.fromEntries(missing.map((axis) => [axis, withCollecting(read(axis))]));
  // The card comes first: if making it fails, the axes stay as they are.
  return grix.knowledge.steps.inOne(translate('new_item'), async () => {
    const card = await create();
    await grix.views.kanban?.axes.changeStored(addCollecting, translate('kb_no_value'));
    return card;
  });
}
