import { arcOffset } from '../../layouts/lines/parallelLines';
import type { DiagramItem } from '../../model/diagramItem';
import type { DiagramRelation } from '../../model/diagramRelation';
import type { Area, Frame } from '../frame';
import { nearestPointOnPolygon } from '../shapes';
import type { RelationCurve } from './relationCurve';
import { type End, endOf, presenceOfEnd } from './relationEnds';
import { formOf, type RelationForm } from './relationForm';

/** A relation as it stands in a frame. */
export interface RelationLine {
  from: End;
  to: End;
  form: RelationForm;
  /** How much is seen of it, from 0 to 1. */
  visible: number;
}

/** The line of a relation on the drawing surface. */
export function curveOf(frame: Frame, relation: DiagramRelation): RelationCurve | undefined {
  const form = lineOf(frame, relation)?.form;
  if (!form) return undefined;
  const { scaleY } = frame;
  const { start, end, curvature, trajectoryOffset, startWidth, endWidth } = form;
  return {
    start: { x: start.x, y: start.y * scaleY },
    end: { x: end.x, y: end.y * scaleY },
    curvature,
    trajectoryOffset,
    startWidth,
    endWidth,
  };
}

type Geometry = Pick<Frame, 'diagram' | 'zoom' | 'progress'>;

/** Tells at little cost that a relation can't be in sight. */
export function isFar(frame: Geometry & Pick<Frame, 'area'>, relation: DiagramRelation): boolean {
  const box = boxOf(frame, relation);
  const { left, top, right, bottom } = frame.area;
  return !!box && (box.right < left || box.left > right || box.bottom < top || box.top > bottom);
}

/** An area that a relation never leaves. One that joins frames may run anywhere. */
export function boxOf({ diagram, zoom, progress }: Geometry, relation: DiagramRelation): Area | undefined {
  const { fromGroup, toGroup } = relation.groupsAt(progress);
  const from = diagram.items[relation.fromItem];
  const to = diagram.items[relation.toItem];
  if (!from || !to || fromGroup >= 0 || toGroup >= 0) return undefined;
  const [a, b] = [from.now, to.now];
  let left = Math.min(a.x, b.x);
  let right = Math.max(a.x, b.x);
  let top = Math.min(a.y, b.y);
  let bottom = Math.max(a.y, b.y);
  const reach = bowOf(relation, from, to, Math.hypot(b.x - a.x, b.y - a.y)) + 60 * Math.max(1, zoom);
  for (const bends of [relation.bendsBefore, relation.bendsAfter]) {
    for (const { x, y } of bends ?? []) {
      left = Math.min(left, x);
      right = Math.max(right, x);
      top = Math.min(top, y);
      bottom = Math.max(bottom, y);
    }
  }
  return { left: left - reach, top: top - reach, right: right + reach, bottom: bottom + reach };
}

/** How far a line can leave the straight way at most. */
export function bowOf(relation: DiagramRelation, from: DiagramItem, to: DiagramItem, length: number): number {
  const { view } = relation.diagram;
  if (view.isTrajectory()) return 2 * arcOffset(relation.parallelIndex, length);
  if (!view.isMindMap()) return 0;
  if (relation.parallelCount > 1) return relation.parallelCount * Math.max(30 * view.zoom, 0.1 * length);
  const isBranch = from.layoutParentId === to.id || to.layoutParentId === from.id;
  return (isBranch ? 0.1 : 0.35) * length;
}

/** A relation's line in this frame, and how much is seen of it; undefined when it is not there. */
export function lineOf(frame: Frame, relation: DiagramRelation): RelationLine | undefined {
  const { lines } = frame;
  if (!lines) return findLine(frame, relation);
  if (!lines.has(relation)) lines.set(relation, findLine(frame, relation));
  return lines.get(relation);
}

function findLine(frame: Frame, relation: DiagramRelation): RelationLine | undefined {
  const { progress } = frame;
  const { fromGroup, toGroup } = relation.groupsAt(progress);
  const from = endOf(frame, relation.fromItem, fromGroup);
  const to = endOf(frame, relation.toItem, toGroup);
  if (!from || !to || isLeftOut(frame, relation)) return undefined;
  let visible =
    relation.visibilityAt(progress) * Math.min(presenceOfEnd(from, progress), presenceOfEnd(to, progress));
  if (visible <= 0) return undefined;
  if (from.corners) from.centre = nearestPointOnPolygon(from.corners, to.centre);
  if (to.corners) to.centre = nearestPointOnPolygon(to.corners, from.centre);
  if (from.item.hidden || to.item.hidden) visible /= 5;
  return { from, to, form: formOf(frame, relation, from, to), visible };
}

/**
 * On a board the cards' places say that they belong to it, and lines across the columns would hide what matters: only
 * those of selected cards are seen.
 */
function isLeftOut({ diagram, selected }: Frame, { id, fromItem, toItem }: DiagramRelation): boolean {
  const { view, rootId, items } = diagram;
  if (!view.hasOnlyCards() || selected.relation === id) return false;
  const ends = [items[fromItem].id, items[toItem].id];
  return ends.includes(rootId) || !ends.some((end) => selected.isSelected(end));
}

export function isInSight({ area, scaleY }: Frame, { from, to, form }: RelationLine): boolean {
  const { start, end, bends, curvature, trajectoryOffset } = form;
  // Shapes that overlap hide what is between them.
  const way = { x: to.centre.x - from.centre.x, y: to.centre.y - from.centre.y };
  if (!bends.length && (end.x - start.x) * way.x + (end.y - start.y) * way.y < 0) return false;
  const reach = Math.max(Math.abs(2 * curvature), trajectoryOffset) + 40;
  const points = [start, ...bends, end];
  const [across, down] = [points.map(({ x }) => x), points.map(({ y }) => y * scaleY)];
  return (
    Math.max(...across) + reach > area.left &&
    Math.min(...across) - reach < area.right &&
    Math.max(...down) + reach > area.top &&
    Math.min(...down) - reach < area.bottom
  );
}
