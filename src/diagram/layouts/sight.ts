import type { Point } from '../../core';
import type { Body } from './arrangement';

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
