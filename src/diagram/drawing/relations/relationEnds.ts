import { ellipsePointToward, extendSegment, type Point, segmentPolygonCrossing } from '../../../core';
import type { DiagramGroup } from '../../model/diagramGroup';
import type { DiagramItem } from '../../model/diagramItem';
import { type Frame, presenceAt } from '../frame';
import { pictureFactor, shapeStretch } from '../labelGap';
import { shapeFactors, shapePolygon } from '../shapes';
import type { ArrowEnds } from './arrowheads';
import { controlPoint } from './relationCurve';

/** One end of a relation: an item, or the frame of a group. */
export interface End {
  item: DiagramItem;
  group: DiagramGroup | undefined;
  corners: Point[] | undefined;
  /** The item's card, where the line ends at it. */
  card?: Point[];
  /** Where the line would go if it were not cut off at the shape. */
  centre: Point;
  /** Radius at which the line is cut off; at first that of the item. */
  size: number;
}

/** The end of the selected relation, for the frame that shows it. */
export interface SelectedEnd {
  centre: Point;
  width: number;
  height: number;
}

export function endOf(frame: Frame, itemIndex: number, groupIndex: number): End | undefined {
  const { diagram, progress, scaleY } = frame;
  const item = diagram.items[itemIndex];
  if (!item) return undefined;
  const place = item.now;
  const size = item.getFontScale() * place.radius;
  const group = diagram.groups[groupIndex];
  if (!group) {
    const card = diagram.view.hasOnlyCards() ? frame.cardOf(item) : undefined;
    if (card) {
      const { left, top, right, bottom } = card;
      const corners = [
        { x: left, y: top },
        { x: right, y: top },
        { x: right, y: bottom },
        { x: left, y: bottom },
      ].map(({ x, y }) => ({ x, y: y / scaleY }));
      const centre = { x: (left + right) / 2, y: (top + bottom) / 2 / scaleY };
      return { item, group, corners: undefined, card: corners, centre, size };
    }
    return { item, group, corners: undefined, centre: { x: place.x, y: place.y / scaleY }, size };
  }
  const corners = group.interpolateCorners(progress);
  const centre = { x: (corners[0].x + corners[2].x) / 2, y: (corners[0].y + corners[2].y) / 2 };
  return { item, group, corners, centre, size };
}

/** How much is seen of a relation at this end: it comes with what it joins, and goes before that. */
export function presenceOfEnd({ item, group }: End, progress: number): number {
  const ofItem = presenceAt(item, progress, 150);
  return group ? Math.min(ofItem, presenceAt(group, progress, 150)) : ofItem;
}

/** Cuts the line off where it would run into a shape, and keeps arrowheads clear of it. */
export function clipEnds(
  frame: Frame,
  from: End,
  to: End,
  bends: Point[],
  curvature: number,
  heads: ArrowEnds,
): { start: Point; end: Point } {
  const bow = frame.diagram.view.isTrajectory() ? 0 : curvature;
  const middle = controlPoint(from.centre, to.centre, bow, 0);
  return {
    start: clipEnd(frame, from, to.centre, bends[0] ?? middle, heads.start),
    end: clipEnd(frame, to, from.centre, bends.at(-1) ?? middle, heads.end),
  };
}

function clipEnd(frame: Frame, end: End, other: Point, toward: Point, hasArrow: boolean): Point {
  const { diagram, zoom } = frame;
  const { view } = diagram;
  const { item, centre } = end;
  const gap = view.isTrajectory() ? 0 : 4 * zoom;
  if (end.group) return hasArrow ? extendSegment(other, centre, -gap) : centre;
  if (end.card) {
    const edge = segmentPolygonCrossing(centre, toward, end.card);
    return hasArrow ? extendSegment(other, edge, -gap) : edge;
  }
  const ringed = item.id === diagram.rootId && view.markRoot > 0;
  const pictured = item.isPictured();
  // Without a reason to stop earlier a line runs to the centre: the shape covers it.
  if (!ringed && !hasArrow && !view.isTrajectory() && !pictured) return centre;
  const shape = item.getShape();
  const factor = shapeFactors.get(shape) ?? 1;
  const ring = 0.9 + (hasArrow ? 0.15 : 0);
  if (pictured) end.size *= (pictureFactor + (ringed ? ring : 0.15)) / factor;
  else if (ringed) end.size *= 1 + ring / factor;
  if (hasArrow && !view.routesEdges()) end.size += gap / factor;
  const size = end.size * factor;
  const stretch = shapeStretch(item);
  const polygon = shapePolygon(centre, 2 * stretch.x * size, 2 * stretch.y * size, shape);
  return polygon.length
    ? segmentPolygonCrossing(centre, toward, polygon)
    : ellipsePointToward(centre, toward, stretch.x * size, stretch.y * size);
}

export function selectedEnd({ zoom, scaleY }: Frame, end: End, hasArrow: boolean): SelectedEnd {
  const size = end.size / (hasArrow ? 1.15 : 1);
  const corners = end.corners;
  const across = corners ? Math.abs(corners[2].x - corners[0].x) : 3 * size;
  const down = corners ? Math.abs(corners[2].y - corners[0].y) * scaleY : 2 * size;
  return {
    centre: { x: end.centre.x, y: end.centre.y * scaleY },
    width: Math.max(44 * zoom, across),
    height: Math.max(44 * zoom, down),
  };
}
