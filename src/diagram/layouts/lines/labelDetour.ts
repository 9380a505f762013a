import type { Point } from '../../../core';
import type { LayoutItem } from '../layoutData';
import { rotatePoint } from '../layoutFrame';

/**
 * The bends that lead a line from an item's point beside the item's own label, with a gap, to where the line goes next;
 * none where it doesn't run under that label anyway. Labels stay upright on a page that is turned. `slope` is how much of
 * the room under the label it takes: 0 for a line that leaves level.
 */
export function passLabel(
  item: LayoutItem,
  place: Point,
  next: Point,
  { gap, rotation, slope = 0 }: { gap: number; rotation: number; slope?: number },
): Point[] {
  const start = rotatePoint(place, rotation);
  const end = rotatePoint(next, rotation);
  const [aside, up] = [Math.abs(end.x - start.x), start.y - end.y];
  const reach = item.width / 2;
  // The shape takes as much room above the point as below it, and then the label begins.
  if (up <= item.depth || (aside * item.depth) / up > reach) return [];
  const x = start.x + (end.x < start.x ? -1 : 1) * (reach + gap);
  const bends = [{ x, y: start.y - slope * item.depth }];
  if (aside < reach + gap) bends.push({ x, y: start.y - item.height });
  return bends.map((bend) => rotatePoint(bend, -rotation));
}
