import type { ItemShift } from '../../../protocol';
import type { Point } from '../../core';
import type { Body } from '../layouts/arrangement';
import { isSideways, rotatePoint } from '../layouts/layoutFrame';
import { findWayOut } from '../layouts/makeRoom';
import type { DiagramItem } from '../model/diagramItem';
import type { LaidOutItem, LaidOutReply } from '../records';
import type { DiagramView } from '../view';

/**
 * The way of a dropped item, from pixels of the page to the upright, unscaled units in which layouts keep it.
 * Flowcharts keep it as if their ranks stood below one another, whichever way they run.
 */
export function toLayoutUnits(way: Point, view: DiagramView): Point {
  const { zoom, layoutScaleY, rotation } = view;
  const unscaled = { x: way.x / zoom, y: way.y / (layoutScaleY * zoom) };
  if (!view.isFlowchart()) return rotatePoint(unscaled, -rotation);
  const sideways = isSideways(rotation);
  const quarter = sideways ? (view.isFlowchartTopDown() ? -270 : 270) : 0;
  const turned = rotatePoint(unscaled, -rotation - quarter);
  return sideways === view.isFlowchartTopDown() ? { x: turned.y, y: turned.x } : turned;
}

/**
 * The way of dropped items, in pixels. Cards may overlap when the user wants that, but where one would hide another
 * the dropped items go on to the nearest place beside it.
 */
export function wayBesideOthers(
  reply: LaidOutReply,
  dropped: ReadonlySet<number>,
  way: Point,
  zoom: number,
): Point {
  const boxOf = ({ x, y, extentWidth = 0, extentHeight = 0, extentDepth = 0 }: LaidOutItem): Body => ({
    x,
    y: y + (zoom * (extentDepth - extentHeight)) / 2,
    width: zoom * extentWidth,
    height: zoom * (extentHeight + extentDepth),
  });
  const standing = reply.i.filter((record) => !dropped.has(record.i)).map(boxOf);
  const moved = reply.i
    .filter((record) => dropped.has(record.i))
    .map((record) => boxOf({ ...record, x: record.x + way.x, y: record.y + way.y }));
  if (!moved.some((box) => standing.some((other) => hides(box, other)))) return way;
  const out = findWayOut(moved, standing);
  return { x: way.x + out.x, y: way.y + out.y };
}

/** Whether one of two boxes covers more than half of the other. */
function hides(a: Body, b: Body): boolean {
  const common = (axis: 'x' | 'y', side: 'width' | 'height') =>
    Math.max(0, Math.min(a[side], b[side], (a[side] + b[side]) / 2 - Math.abs(a[axis] - b[axis])));
  const least = Math.min(a.width * a.height, b.width * b.height);
  return common('x', 'width') * common('y', 'height') > least / 2;
}

/** The items that were moved with all that hangs on them. In a flowchart each item moves by itself. */
export function movedBranches(
  reply: LaidOutReply,
  view: DiagramView,
  moved: ReadonlySet<number>,
): { branches: Set<number>; tops: Set<number> } {
  if (view.isFlowchart()) return { branches: new Set(moved), tops: new Set(moved) };
  const parents = new Map(reply.i.map((record) => [record.i, record.layoutParent ?? -1]));
  const isCarried = (id: number) => {
    const seen = new Set([id]);
    for (let at = parents.get(id) ?? -1; at >= 0 && !seen.has(at); at = parents.get(at) ?? -1) {
      if (moved.has(at)) return true;
      seen.add(at);
    }
    return false;
  };
  const carried = new Set([...parents.keys()].filter(isCarried));
  const tops = new Set([...moved].filter((id) => !carried.has(id)));
  return { branches: new Set([...tops, ...carried]), tops };
}

/**
 * What to store under the layout's key after items were moved, by item id. Besides them, every item that has no
 * place of its own yet gets its present one, so that only what was moved moves.
 */
export function shiftedPlaces(
  reply: LaidOutReply,
  view: DiagramView,
  moved: ReadonlySet<number>,
  way: Point,
  itemOf: (id: number) => DiagramItem | undefined,
): Map<number, unknown> {
  const places = new Map<number, unknown>();
  const records = new Map(reply.i.map((record) => [record.i, record]));
  const flowchart = view.isFlowchart();
  for (const record of reply.i) {
    const item = itemOf(record.i);
    const parent = records.get(record.layoutParent ?? -1);
    if (!item || (!parent && !flowchart)) continue;
    const stored = item.properties?.[view.shiftKey];
    const moves = moved.has(record.i);
    if (!moves && (flowchart || stored)) continue;
    const offset = {
      x: parent ? (record.flatX ?? Number.NaN) - (parent.flatX ?? Number.NaN) : 0,
      y: parent ? (record.flatY ?? Number.NaN) - (parent.flatY ?? Number.NaN) : 0,
    };
    if (!Number.isFinite(offset.x) || !Number.isFinite(offset.y)) continue;
    const shift = addShift(item.getShift(), offset, moves ? way : { x: 0, y: 0 });
    places.set(record.i, flowchart ? shift : { ...(stored as object), [item.shiftPlace]: shift });
  }
  return places;
}

/** A further move of an item counts from the place that it had before the first one. */
function addShift(before: ItemShift | null | undefined, offset: Point, way: Point): ItemShift {
  if (!before) return { ...way, ox: offset.x, oy: offset.y };
  const hasOrigin = Number.isFinite(before.ox) && Number.isFinite(before.oy);
  return {
    x: before.x + way.x,
    y: before.y + way.y,
    ox: hasOrigin ? before.ox : offset.x - before.x,
    oy: hasOrigin ? before.oy : offset.y - before.y,
  };
}
