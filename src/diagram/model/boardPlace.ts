import type { ItemProperties, ItemShift } from '../../../protocol';
import type { Point } from '../../core';

/** Under which free cards keep their places, by the id of the item on which they lie. */
export const boardKey = 'shift16';

type Places = Record<string, ItemShift | null>;

/** Where a card lies on a board, in unscaled units from the place of the board's item. */
export function storedPlace(properties: ItemProperties | null, ground: number): Point | undefined {
  const { x, y, ox, oy } =
    (properties?.[boardKey] as Places | undefined)?.[ground] ?? ({} as Partial<ItemShift>);
  return Number.isFinite(x) && Number.isFinite(y) ? { x: x! + (ox || 0), y: y! + (oy || 0) } : undefined;
}

const exact = (value: number): number => Math.round(100 * value) / 100;

/** A card's places with that on one board changed. */
export function withPlace(properties: ItemProperties | null, ground: number, { x, y }: Point): Places {
  return { ...properties?.[boardKey], [ground]: { x: exact(x), y: exact(y), ox: 0, oy: 0 } };
}
