import { Cdt, corridorRoute, Polyline, Point as RoutePoint } from '@msagl/core';
import type { Point } from '../../../core';
import type { Body } from '../arrangement';
import type { Clock } from '../computeLayout';
import { Neighbours } from '../forces/neighbours';

/** Space between a routed line and the labels that it passes. */
const clearance = 3;
/** Longest time that routing may take; relations left over run straight. */
const patience = 5000;

interface Box {
  left: number;
  right: number;
  top: number;
  bottom: number;
}

/** Ways from item to item around the labels in between, both ends included; undefined where none was found. */
export function routeAround(
  places: Point[],
  labels: Body[],
  relations: { from: number; to: number }[],
  clock: Clock,
): (Point[] | undefined)[] {
  const boxes = labels.map(({ x, y, width, height }) => ({
    left: x - width / 2 - clearance,
    right: x + width / 2 + clearance,
    top: y - height / 2 - clearance,
    bottom: y + height / 2 + clearance,
  }));
  const neighbours = findNeighbours(boxes);
  const isFree = (start: Point, end: Point, ...ends: number[]) => {
    let free = true;
    neighbours.eachNear(start.x, start.y, end.x, end.y, 0, (index) => {
      free &&= ends.includes(index) || !crosses(start, end, boxes[index]);
    });
    return free;
  };
  const tops = labels.map((label, index) => topOf(label, places[index]));
  const direct = relations.map(({ from, to }): Point[] | undefined => {
    const [start, end] = [places[from], places[to]];
    if (isFree(start, end, from, to)) return [start, end];
    // What comes from above runs behind the label that it leads to, not around its neighbours.
    if (isFree(start, tops[to], from, to)) return [start, tops[to], end];
    return isFree(tops[from], end, from, to) ? [start, tops[from], end] : undefined;
  });
  if (!direct.includes(undefined)) return direct;
  const deadline = clock() + patience;
  const { network, outlines } = triangulate(boxes);
  return relations.map(({ from, to }, index) => {
    if (direct[index] || clock() > deadline) return direct[index];
    try {
      const [start, end] = [places[from], places[to]].map(({ x, y }) => new RoutePoint(x, y));
      const route = corridorRoute(network, start, end, outlines[from], outlines[to]);
      return route ? [...route].map(({ x, y }) => ({ x, y })) : undefined;
    } catch {
      // A line that finds no way runs straight.
      return undefined;
    }
  });
}

/** The middle of a label's edge away from the item's point. */
function topOf({ x, y, width, height }: Body, point: Point): Point {
  const length = Math.hypot(x - point.x, y - point.y);
  if (length < 1) return point;
  const [along, across] = [(x - point.x) / length, (y - point.y) / length];
  const reach = (Math.abs(along) * width + Math.abs(across) * height) / 2 + clearance;
  return { x: x + along * reach, y: y + across * reach };
}

function triangulate(boxes: Box[]): { network: Cdt; outlines: (Polyline | undefined)[] } {
  // Outlines that cut each other can't be triangulated: of labels that the user put together one counts.
  const free = boxes.map(() => true);
  findNeighbours(boxes, 1).eachOverlap((a, b) => {
    free[Math.max(a, b)] = false;
  });
  const outlines = boxes.map((box, index) => (free[index] ? outline(box) : undefined));
  const margin = 200;
  const hull = outline({
    left: Math.min(...boxes.map((box) => box.left)) - margin,
    right: Math.max(...boxes.map((box) => box.right)) + margin,
    top: Math.min(...boxes.map((box) => box.top)) - margin,
    bottom: Math.max(...boxes.map((box) => box.bottom)) + margin,
  });
  const network = new Cdt([], [...outlines.filter((line) => line !== undefined), hull], []);
  network.run();
  return { network, outlines };
}

function outline({ left, right, top, bottom }: Box): Polyline {
  return Polyline.mkClosedFromPoints([
    new RoutePoint(left, top),
    new RoutePoint(left, bottom),
    new RoutePoint(right, bottom),
    new RoutePoint(right, top),
  ]);
}

/** Boxes that come closer than the gap count as overlapping. */
function findNeighbours(boxes: Box[], gap = 0): Neighbours {
  const numbers = (measure: (box: Box) => number) => Float64Array.from(boxes, measure);
  return new Neighbours({
    x: numbers(({ left, right }) => (left + right) / 2),
    y: numbers(({ top, bottom }) => (top + bottom) / 2),
    width: numbers(({ left, right }) => right - left + gap),
    height: numbers(({ top, bottom }) => bottom - top + gap),
  });
}

function crosses(from: Point, to: Point, { left, right, top, bottom }: Box): boolean {
  let enter = 0;
  let leave = 1;
  for (const [start, way, low, high] of [
    [from.x, to.x - from.x, left, right],
    [from.y, to.y - from.y, top, bottom],
  ]) {
    if (way === 0) {
      if (start < low || start > high) return false;
      continue;
    }
    const [near, far] = way > 0 ? [low, high] : [high, low];
    enter = Math.max(enter, (near - start) / way);
    leave = Math.min(leave, (far - start) / way);
  }
  return enter < leave;
}
