import { hsvToRgb, type Rgb, uniqueValues } from '../../core';
import { type KanbanBand, normalizeName } from './axes/axisValues';

/** What a column or lane stands for. */
export const idOf = ({ id, name, none }: KanbanBand): string =>
  none ? 'none' : id >= 0 ? `${id}` : `n_${normalizeName(name)}`;

const colorOf = (number: number): Rgb => hsvToRgb((110 + 151 * number) % 360, 80, 100);

/** Most boards have three columns before the one for the rest. */
const numberOfNone = 3;

/**
 * Colours for columns and lanes, by `idOf`, should their categories have none. They go by the order in which these were
 * made, and so they stay wherever a column is moved. Lanes come behind the columns.
 */
export function chooseColors(columns: readonly KanbanBand[], lanes: readonly KanbanBand[]): Map<string, Rgb> {
  // Those that are missing would be made now.
  const age = ({ id }: KanbanBand) => (id >= 0 ? id : Number.MAX_SAFE_INTEGER);
  const sorted = [columns, lanes].flatMap((bands) =>
    bands.filter(({ none }) => !none).sort((one, other) => age(one) - age(other)),
  );
  const colors = new Map([['none', colorOf(numberOfNone)]]);
  for (const [place, id] of uniqueValues(sorted.map(idOf)).entries())
    colors.set(id, colorOf(place < numberOfNone ? place : place + 1));
  return colors;
}
