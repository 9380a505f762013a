import { type Point, pointInPolygon } from '../../core';
import { shapeExtent } from '../drawing/labelGap';
import type { ItemLabel } from '../drawing/labels/itemLabels';
import { relationHitPolygon } from '../drawing/relations/relationCurve';
import { isFar } from '../drawing/relations/relationLine';
import { offsetPolyline } from '../drawing/shapes';
import type { Diagram } from '../model/diagram';
import type { DiagramItem } from '../model/diagramItem';
import type { DiagramRelation } from '../model/diagramRelation';
import type { HitResult } from '../model/hitResult';

export interface HitOptions {
  /** Fingers need more room around relations and frames. */
  touch?: boolean;
  skipRelations?: boolean;
  skipItems?: boolean;
}

interface Target {
  item: DiagramItem;
  index: number;
  label: Pick<ItemLabel, 'left' | 'top' | 'width' | 'height'> | undefined;
  /** From the point to the item's centre. */
  dx: number;
  dy: number;
  /** Half the size of its shape with some room around it. */
  reach: Point;
}

/**
 * What lies under a point of the drawing surface. Items are asked twice: the middle of a card wins over
 * everything, its surroundings only where no relation passes.
 */
export function hitTest(
  diagram: Diagram,
  labelOf: (id: number) => Target['label'],
  { x, y }: Point,
  { touch = false, skipRelations = false, skipItems = false }: HitOptions = {},
): HitResult | undefined {
  const { zoom, editMode } = diagram.view;
  const tolerance = (touch ? 20 : 5) * zoom;
  const result = (found: Partial<HitResult>): HitResult => ({
    x,
    y,
    itemIndex: -1,
    relationIndex: -1,
    groupIndex: -1,
    ...found,
  });

  const targets: Target[] = [];
  for (const [index, item] of skipItems ? [] : diagram.items.entries()) {
    if (item.disappearing) continue;
    const radius = item.getFontScale() * item.after.radius;
    const reach = diagram.view.hasOnlyCards()
      ? { x: 0, y: 0 }
      : item.isPictured()
        ? shapeExtent(item, radius)
        : { x: 1.2 * (radius + 15 * zoom), y: 0.8 * (radius + 15 * zoom) };
    targets.push({ item, index, label: labelOf(item.id), dx: x - item.after.x, dy: y - item.after.y, reach });
  }
  const onShape = ({ dx, dy, reach }: Target, size: number) =>
    editMode && (dx / (size * reach.x)) ** 2 + (dy / (size * reach.y)) ** 2 < 1;
  const inLabel = ({ label }: Target, margin: number) =>
    !!label &&
    x > label.left + margin * label.width &&
    x < label.left + (1 - margin) * label.width &&
    y > label.top + margin * label.height &&
    y < label.top + (1 - margin) * label.height;
  const nearPoint = ({ label, dx, dy, reach }: Target, size: number, room: number) =>
    !!label && reach.x > 0 && Math.abs(dx) < size * reach.x + room && Math.abs(dy) < size * reach.y + room;

  const core =
    targets.find((target) => onShape(target, 0.5) || inLabel(target, 0.25)) ??
    targets.find((target) => nearPoint(target, 0.5, 0));
  if (core) return result({ itemIndex: core.index });
  if (!skipRelations) {
    // Most relations are far away: their lines need not be known.
    const area = { left: x - tolerance, right: x + tolerance, top: y - tolerance, bottom: y + tolerance };
    const around = { diagram, area, zoom, progress: 1000 };
    const relationIndex = diagram.relations.findIndex(
      (relation) => !isFar(around, relation) && isOnRelation(relation, x, y, tolerance),
    );
    if (relationIndex >= 0) return result({ relationIndex });
  }
  const around =
    targets.find((target) => onShape(target, 1) || inLabel(target, 0)) ??
    targets.find((target) => nearPoint(target, 1, tolerance));
  if (around) return result({ itemIndex: around.index });
  const groupIndex = diagram.groups.findIndex(
    ({ visibleAfter, cornersAfter }) => visibleAfter > 0 && isNearBox(cornersAfter, x, y, tolerance),
  );
  return groupIndex < 0 ? undefined : result({ groupIndex });
}

function isNearBox(points: readonly Point[], x: number, y: number, room: number): boolean {
  let [left, top, right, bottom] = [Infinity, Infinity, -Infinity, -Infinity];
  for (const point of points) {
    left = Math.min(left, point.x);
    right = Math.max(right, point.x);
    top = Math.min(top, point.y);
    bottom = Math.max(bottom, point.y);
  }
  return x > left - room && x < right + room && y > top - room && y < bottom + room;
}

function isOnRelation(relation: DiagramRelation, x: number, y: number, tolerance: number): boolean {
  const { drawn, visibleAfter, diagram } = relation;
  if (!drawn || visibleAfter === 0) return false;
  const { start, end, startWidth, endWidth, curvature } = drawn;
  const { view } = diagram;
  const trajectory = drawn.trajectoryOffset * view.drawingScaleY;
  const width = 4 * Math.max(startWidth, endWidth) + tolerance;
  if (view.isMindMap() && !relation.bendsAfter?.length) {
    // Most relations are far away; outlines are made only of those nearby.
    if (!isNearBox([start, end], x, y, width + 2 * Math.abs(curvature) + Math.abs(trajectory))) return false;
    const [from, to] = [4 * startWidth + tolerance, 4 * endWidth + tolerance];
    return pointInPolygon(x, y, relationHitPolygon(start, end, from, to, curvature, trajectory));
  }
  const line = [start, ...(relation.bendsAfter ?? []), end];
  if (!isNearBox(line, x, y, width)) return false;
  const half = 2 * (startWidth + endWidth) + tolerance;
  const outline: Point[] = [];
  offsetPolyline(line, outline, half, false);
  offsetPolyline(line, outline, half, true);
  return pointInPolygon(x, y, outline);
}

/** Whether two hovers rest on the same thing. */
export const isSameHoverTarget = (a: HitResult | undefined, b: HitResult | undefined): boolean =>
  a?.itemIndex === b?.itemIndex && a?.relationIndex === b?.relationIndex && a?.groupIndex === b?.groupIndex;
