import type { Grix } from '../../component';
import { translate } from '../../core';
import type { DiagramItem } from '../../diagram';
import { numberOf, type ScreenplayAction, textOf } from './action';

/** A text of the string table, when it begins with "T:"; else the text itself. */
export const spoken = (value: unknown): string => {
  const text = textOf(value);
  return text.startsWith('T:') ? translate(text.slice(2)) : text;
};

/** Those that can be seen, in the order in which scripts count them. */
export function shownItems({ diagram, views }: Grix): DiagramItem[] {
  const items = (diagram.view.drawn?.items ?? []).filter(({ disappearing }) => !disappearing);
  const { columns } = views.shown;
  const sight = views.shown.look();
  // Cells have no shape.
  return items.filter(({ id, after }) => (columns ? sight.item(id) !== undefined : after.radius > 0));
}

/** The first of the shown items whose name contains a text, or a later one of them. */
export function itemByName(grix: Grix, name: unknown, hit: unknown = 0): DiagramItem | undefined {
  const wanted = spoken(name).toLowerCase();
  if (!wanted) return undefined;
  return shownItems(grix).filter(({ text }) => text.toLowerCase().includes(wanted))[numberOf(hit)];
}

/** The item remembered last, or so many before it. */
function itemByHistory(grix: Grix, back: number): DiagramItem | undefined {
  const item = grix.diagram.view.drawn?.getItem(grix.presentation.run.items.at(-1 - back) ?? -1);
  return item?.disappearing ? undefined : item;
}

/** How items are named: from the newest remembered one, by their place in the diagram, or by their text. */
type ItemKey = 'bi' | 'ii' | 'in' | 'bif' | 'iif' | 'inf' | 'bit' | 'iit' | 'int';
export const itself = ['bi', 'ii', 'in'] as const;
export const source = ['bif', 'iif', 'inf'] as const;
export const target = ['bit', 'iit', 'int'] as const;

/** The item that a step names. Its first key that says something counts: scripts fill the others with -1 and "". */
export function findItem(
  grix: Grix,
  step: ScreenplayAction,
  keys: readonly ItemKey[] = itself,
): DiagramItem | undefined {
  for (const key of keys) {
    const value = Array.isArray(step[key]) ? (step[key] as unknown[])[0] : step[key];
    const place = numberOf(value, -1);
    if (key.startsWith('in') && textOf(value)) return itemByName(grix, value);
    if (key.startsWith('bi') && place >= 0) return itemByHistory(grix, place);
    if (key.startsWith('ii') && place >= 0) return shownItems(grix)[place];
  }
  return undefined;
}
