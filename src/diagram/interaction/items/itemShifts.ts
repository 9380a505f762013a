import type { ItemShift } from '../../../../protocol';
import type { Point } from '../../../core';
import type { DiagramView } from '../../diagramView';
import type { Body } from '../../layouts/arrangement';
import { isSideways, rotatePoint } from '../../layouts/layoutFrame';
import { findWayOut } from '../../layouts/makeRoom';
import type { DiagramItem } from '../../model/diagramItem';
import type { LaidOutItem, LaidOutReply } from '../../records';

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
 * The way of dropped items, in pixels. Others give way to them, but not those that the user placed, nor the root: where
 * a card would hide one of these, the dropped items go on to the nearest place beside it.
 */
export function wayBesideOthers(
  dropped: readonly LaidOutItem[],
  standing: readonly LaidOutItem[],
  way: Point,
  zoom: number,
): Point {
  const boxOf = ({ x, y, extentWidth = 0, extentHeight = 0, extentDepth = 0 }: LaidOutItem): Body => ({
    x,
    y: y + (zoom * (extentDepth - extentHeight)) / 2,
    width: zoom * extentWidth,
    height: zoom * (extentHeight + extentDepth),
  });
  const others = standing.map(boxOf);
  const moved = dropped.map(boxOf).map((box) => ({ ...box, x: box.x + way.x, y: box.y + way.y }));
  if (!moved.some((box) => others.some((other) => hides(box, other)))) return way;
  const out = findWayOut(moved, others);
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

/** Whether the user chose this place; with x and y 0 it is only noted where the item stood. */
export const isChosen = (shift: ItemShift | null | undefined): boolean =>
  !!shift && (shift.x !== 0 || shift.y !== 0);

/**
 * What to store under the layout's key after items were moved, by item id. While cards are closed the places of all
 * others are noted: there the next layout begins, so that only what was moved moves.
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
  const takesNotes = !flowchart && view.expandItems <= 0;
  const root = reply.i[0]?.i ?? -1;
  for (const record of reply.i) {
    const item = itemOf(record.i);
    const parent = records.get(record.layoutParent ?? -1);
    const moves = moved.has(record.i);
    if (!item || (!parent && !flowchart) || (!moves && !takesNotes)) continue;
    const offset = {
      x: parent ? (record.flatX ?? Number.NaN) - (parent.flatX ?? Number.NaN) : 0,
      y: parent ? (record.flatY ?? Number.NaN) - (parent.flatY ?? Number.NaN) : 0,
    };
    if (!Number.isFinite(offset.x) || !Number.isFinite(offset.y)) continue;
    const before = item.getShift();
    const note = { x: 0, y: 0, ox: offset.x, oy: offset.y, r: root, s: view.stretch };
    if (!moves && before) {
      // A copy has the place of its original, where it does not stand.
      const isHeld = isChosen(before) && apart(offset, placeOf(before)) < 1;
      const isNotedHere = !isChosen(before) && (before.r ?? root) === root;
      if (isHeld || (!isChosen(before) && !isNotedHere) || sameNote(before, note)) continue;
    }
    const shift = moves ? moveOn(before, note, way) : note;
    const stored = item.properties?.[view.shiftKey];
    places.set(record.i, flowchart ? shift : { ...(stored as object), [item.shiftPlace]: shift });
  }
  return places;
}

const placeOf = ({ x, y, ox = 0, oy = 0 }: ItemShift): Point => ({ x: ox + x, y: oy + y });
const apart = (a: Point, b: Point): number => Math.hypot(a.x - b.x, a.y - b.y);
const sameNote = (before: ItemShift, note: ItemShift): boolean =>
  !isChosen(before) && before.s === note.s && apart(placeOf(before), placeOf(note)) < 1;

/** A further move of an item counts from the place that it had before the first one. */
function moveOn(before: ItemShift | null | undefined, note: ItemShift, way: Point): ItemShift {
  if (!before || !isChosen(before)) return { ...note, ...way };
  const hasOrigin = Number.isFinite(before.ox) && Number.isFinite(before.oy);
  return {
    ...before,
    x: before.x + way.x,
    y: before.y + way.y,
    ox: hasOrigin ? before.ox : note.ox! - before.x,
    oy: hasOrigin ? before.oy : note.oy! - before.y,
  };
}
