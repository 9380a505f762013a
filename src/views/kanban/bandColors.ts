import { hsvToRgb, type Rgb } from '../../core';
import { type CategoryNames, isReservedTagName, type KanbanBand, normalizeName } from './axes/axisValues';

/** What a column or lane stands for. */
export const idOf = ({ id, name, none }: KanbanBand): string =>
  none ? 'none' : id >= 0 ? `${id}` : `n_${normalizeName(name)}`;

const colorOf = (number: number): Rgb => hsvToRgb((110 + 151 * number) % 360, 80, 100);

/** Most boards have three columns before the one for the rest. */
const numberOfNone = 3;
/** Those of all others: what looks like one of the first comes last. */
const numbers = [0, 1, 2, 4, 9, 6, 10, 11, 8, 5, 7];

/**
 * Colours for columns and lanes whose categories have none, by `idOf`. Each follows from the place of its category among
 * all that there are, and so it stays whatever becomes of the other bands. Where two would be the same, the later one
 * takes the next that is free.
 */
export function chooseColors(bands: readonly KanbanBand[], { byId }: CategoryNames): Map<string, Rgb> {
  const known = [...byId].filter(([, name]) => !isReservedTagName(name)).map(([id]) => id);
  const missing = bands.filter(({ id, none }) => id < 0 && !none);
  // As if those that are missing were made now.
  const all = new Set([...known.sort((a, b) => a - b).map(String), ...missing.map(idOf)]);
  const wanted = new Set(bands.map(idOf));
  const colors = new Map([['none', colorOf(numberOfNone)]]);
  const taken = new Set<number>();
  for (const [place, id] of [...all].entries()) {
    if (!wanted.has(id)) continue;
    // After so many the next colours lie between them.
    const further = 12 * Math.floor(taken.size / numbers.length);
    const numberAt = (turn: number) => numbers[turn % numbers.length] + further;
    let turn = place;
    while (taken.has(numberAt(turn))) turn++;
    taken.add(numberAt(turn));
    colors.set(id, colorOf(numberAt(turn)));
  }
  return colors;
}
