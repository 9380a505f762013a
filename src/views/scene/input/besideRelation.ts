import { type Point, pointDistance } from '../../../core';

/** An area of the page. */
export interface Box {
  left: number;
  top: number;
  width: number;
  height: number;
}

/** The middle of a line, and the direction that leads away from it: up, or left where it is upright. */
export interface MidNormal {
  middle: Point;
  normal: Point;
}

export function midNormalOf(start: Point, end: Point): MidNormal {
  const middle = { x: (start.x + end.x) / 2, y: (start.y + end.y) / 2 };
  const length = pointDistance(start, end);
  if (length <= 1) return { middle, normal: { x: 0, y: -1 } };
  const x = -(end.y - start.y) / length;
  const y = (end.x - start.x) / length;
  const turned = y > 0 || (y === 0 && x > 0) ? -1 : 1;
  return { middle, normal: { x: turned * x, y: turned * y } };
}

/** How far a box of this size reaches from its middle toward the line and away from it. */
export const reachAlong = ({ x, y }: Point, width: number, height: number): number =>
  (Math.abs(x) * width + Math.abs(y) * height) / 2;

/** Puts a box beside a line, on the side of its normal (1) or on the other (-1). */
export function placeBesideRelation(
  { middle, normal }: MidNormal,
  side: 1 | -1,
  { width, height }: Pick<Box, 'width' | 'height'>,
  gap: number,
): Box {
  const distance = side * (gap + reachAlong(normal, width, height));
  const left = middle.x + distance * normal.x - width / 2;
  const top = middle.y + distance * normal.y - height / 2;
  return { left, top, width, height };
}

/** Whether a box lies wholly inside another. */
export const isWithin = (box: Box, frame: Box): boolean =>
  box.left >= frame.left &&
  box.top >= frame.top &&
  box.left + box.width <= frame.left + frame.width &&
  box.top + box.height <= frame.top + frame.height;

/** Whether two boxes have more in common than a strip of so many pixels. */
export const overlaps = (one: Box, other: Box, strip = 0): boolean =>
  one.left + strip < other.left + other.width &&
  other.left + strip < one.left + one.width &&
  one.top + strip < other.top + other.height &&
  other.top + strip < one.top + one.height;

/** The smallest box that holds the points. */
export function boxAround(points: readonly Point[]): Box | undefined {
  if (!points.length) return undefined;
  const [xs, ys] = [points.map(({ x }) => x), points.map(({ y }) => y)];
  const [left, top] = [Math.min(...xs), Math.min(...ys)];
  return { left, top, width: Math.max(...xs) - left, height: Math.max(...ys) - top };
}

export function boxOnPage(element: Element): Box {
  const { left, top, width, height } = element.getBoundingClientRect();
  return { left: left + window.scrollX, top: top + window.scrollY, width, height };
}
