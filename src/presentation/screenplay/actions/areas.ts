import type { Grix } from '../../../component';
import type { Point } from '../../../core';
import type { DiagramItem } from '../../../diagram';
import type { ScreenArea } from '../../../views';

/** The smallest area around all that are there; undefined for none. */
export function unionRect(areas: readonly (ScreenArea | undefined)[]): ScreenArea | undefined {
  const found = areas.filter((area) => area !== undefined);
  return found.length
    ? {
        left: Math.min(...found.map(({ left }) => left)),
        top: Math.min(...found.map(({ top }) => top)),
        right: Math.max(...found.map(({ right }) => right)),
        bottom: Math.max(...found.map(({ bottom }) => bottom)),
      }
    : undefined;
}

/** What to show of an area that is too large: the surroundings of a place in it, and no more beyond its edges than needed. */
export function partAround(area: ScreenArea, { x, y }: Point, width: number, height: number): ScreenArea {
  const begin = (from: number, to: number, middle: number, length: number) =>
    length >= to - from
      ? (from + to - length) / 2
      : Math.max(from, Math.min(to - length, middle - length / 2));
  const left = begin(area.left, area.right, x, width);
  const top = begin(area.top, area.bottom, y, height);
  return { left, top, right: left + width, bottom: top + height };
}

export const isInside = ({ x, y }: Point, { left, top, right, bottom }: ScreenArea): boolean =>
  x >= left && x <= right && y >= top && y <= bottom;

/** Where the point of an item is in the window: the middle of its shape, or below its card. */
export function pointOf({ diagram }: Grix, { now }: DiagramItem): Point {
  const { left, top } = diagram.surface.getBoundingClientRect();
  return { x: left + now.x, y: top + now.y };
}
