import type { Point } from '../../../core';
import type { Body } from '../arrangement';
import type { LayoutSettings } from '../layoutData';

/** Space around a label that others keep free. */
const gap = 9;
/** Lines keep this far from the labels that they pass. */
const clearance = 3;

/** Whether two labels stand too close to each other. */
export const covers = (a: Body, b: Body): boolean =>
  Math.abs(a.x - b.x) < (a.width + b.width) / 2 + gap &&
  Math.abs(a.y - b.y) < (a.height + b.height) / 2 + gap;

const side = (a: Point, b: Point, c: Point): number => (b.x - a.x) * (c.y - a.y) - (b.y - a.y) * (c.x - a.x);

/** Whether the line from a to b crosses the one from c to d. */
export const crosses = (a: Point, b: Point, c: Point, d: Point): boolean =>
  side(a, b, c) * side(a, b, d) < 0 && side(c, d, a) * side(c, d, b) < 0;

/** Whether a label hides a part of a line. */
export function hides({ x, y, width, height }: Body, line: Point[]): boolean {
  const [reachX, reachY] = [width / 2 + clearance, height / 2 + clearance];
  for (let i = 1; i < line.length; i++) {
    const [from, to] = [line[i - 1], line[i]];
    if (from.x < x - reachX && to.x < x - reachX) continue;
    if (from.x > x + reachX && to.x > x + reachX) continue;
    if (from.y < y - reachY && to.y < y - reachY) continue;
    if (from.y > y + reachY && to.y > y + reachY) continue;
    const [dx, dy] = [to.x - from.x, to.y - from.y];
    // The label lies on both sides of the line when its middle is nearer than its corners reach across.
    const middle = Math.abs(dx * (y - from.y) - dy * (x - from.x));
    if (middle < Math.abs(dx) * reachY + Math.abs(dy) * reachX) return true;
  }
  return false;
}

/**
 * How far the middle of a mind map's line lies aside, as a share of its length and for its way in the layout: lines
 * bow by up to a tenth, depending on their direction on the page.
 */
export function drawnBow(
  { curved, rotation }: LayoutSettings,
  upward: boolean,
): (x: number, y: number) => number {
  if (!curved) return () => 0;
  const angle = (rotation * Math.PI) / 90;
  const [cosine, sine] = [Math.cos(angle), Math.sin(angle)];
  const most = upward ? -0.2 : 0.2;
  return (x, y) => (most * (cosine * x * y + (sine * (x * x - y * y)) / 2)) / (x * x + y * y || 1);
}
