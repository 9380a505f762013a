import { type Point, pointDistance } from '../../../core';
import type { DiagramView } from '../../diagramView';
import { arcOffset, laneOf } from '../../layouts/lines/parallelLines';
import { arrows, type DiagramRelation } from '../../model/diagramRelation';
import type { Frame } from '../frame';
import { shapeExtent } from '../labelGap';
import { type ArrowEnds, headLength } from './arrowheads';
import { cardAround, isFarFromCard, pointBetween, tipBeforeCard } from './cardEdge';
import {
  controlPoint,
  fillCurvedRelation,
  fillDottedCurvedRelation,
  type RelationCurve,
  sampleQuadraticCurve,
} from './relationCurve';
import { clipEnds, type End } from './relationEnds';
import {
  fillDottedPolylineRelation,
  fillPolylineRelation,
  type MidArrows,
  roundBends,
} from './relationRoute';

/** How far a relation bows out, as a share of its length. */
const slightBend = 0.1;

interface Heads {
  ends: ArrowEnds;
  within: MidArrows;
}

/** The line of a relation as it is drawn, before the view's tilt. */
export interface RelationForm extends RelationCurve {
  bends: Point[];
  heads: Heads;
}

/** Where a relation runs between its ends, and how wide. */
export function formOf(frame: Frame, relation: DiagramRelation, from: End, to: End): RelationForm {
  const { progress } = frame;
  const heads = arrowsOf(relation, progress);
  const bends = withoutHidden(relation.interpolateBendPoints(from.centre, to.centre, progress), from, to);
  const bend = bends.length ? { curvature: 0, reach: 0 } : bendOf(frame, relation, from, to);
  const [startWidth, endWidth] = halfWidths(frame, relation, from, to);
  const between = (start: Point, end: Point): RelationForm => {
    const length = pointDistance(start, end);
    return {
      start,
      end,
      bends,
      curvature: bend.reach > 0 ? (bend.curvature * length) / (bend.reach / slightBend) : 0,
      trajectoryOffset: frame.diagram.view.isTrajectory() ? arcOffset(relation.parallelIndex, length) : 0,
      startWidth,
      endWidth,
      heads,
    };
  };
  const { start, end } = clipEnds(frame, from, to, bends, bend.curvature, heads.ends);
  const form = between(start, end);
  const [first, last] = [heads.ends.start && from, heads.ends.end && to].map(
    (joined, i) => joined && tipInSight(frame, form, joined, i === 1),
  );
  return first || last ? between(first || start, last || end) : form;
}

/** The bends that the shapes at both ends leave in sight. */
function withoutHidden(bends: Point[], from: End, to: End): Point[] {
  const isFree = (bend: Point) =>
    [from, to].every(({ item, group, centre, size }) => {
      const reach = shapeExtent(item, size);
      return group || Math.hypot((bend.x - centre.x) / reach.x, (bend.y - centre.y) / reach.y) > 1;
    });
  return bends.every(isFree) ? bends : bends.filter(isFree);
}

/** An arrowhead that the card of its item would cover moves to the edge of the card. */
function tipInSight(frame: Frame, form: RelationForm, joined: End, atEnd: boolean): Point | undefined {
  const { zoom } = frame;
  const card = cardAround(frame, joined, 4 * zoom);
  if (!card) return undefined;
  const { start, end, bends, curvature, trajectoryOffset } = form;
  const head = headLength(form.endWidth, zoom);
  if (isFarFromCard(atEnd ? end : start, card, head)) return undefined;
  const line: Point[] = [];
  if (curvature || trajectoryOffset) {
    sampleQuadraticCurve(line, start, controlPoint(start, end, curvature, trajectoryOffset), end);
  } else line.push(start, ...bends, end);
  return tipBeforeCard(atEnd ? line.reverse() : line, card, head);
}

/** Thinner dots would melt into a line. */
const thinnestDots = 0.65;

/** A line that is too short for its arrowheads is drawn smaller, so that they don't reach back over its start. */
function sizeFor({ start, end, bends, endWidth, heads }: RelationForm, zoom: number): number {
  const taken = (Number(heads.ends.start) + Number(heads.ends.end)) * headLength(endWidth, zoom);
  if (taken === 0 || bends.length) return 1;
  return Math.min(1, pointDistance(start, end) / (1.1 * taken));
}

/** Fills the line of a relation, or one that is wider by a scale. */
export function fillRelation(
  context: CanvasRenderingContext2D,
  view: DiagramView,
  form: RelationForm,
  scale: number,
  dotted = false,
): void {
  const { start, end, bends, heads } = form;
  const size = sizeFor(form, view.zoom);
  const zoom = size * view.zoom;
  const [startWidth, endWidth] = [form.startWidth, form.endWidth].map((width) =>
    Math.max(scale * size * width, dotted ? thinnestDots : 0),
  );
  if (view.isMindMap() && !bends.length) {
    const fill = dotted ? fillDottedCurvedRelation : fillCurvedRelation;
    fill(context, zoom, { ...form, startWidth, endWidth }, heads.ends);
  } else {
    const fill = dotted ? fillDottedPolylineRelation : fillPolylineRelation;
    const halfWidth = (startWidth + endWidth) / 2;
    const length = headLength(halfWidth, zoom);
    const [atStart, atEnd] = [heads.ends.start, heads.ends.end].map((hasHead) => (hasHead ? length : 0));
    const points = roundBends([start, ...bends, end], (view.isMindMap() ? 80 : 18) * zoom, atStart, atEnd);
    fill(context, zoom, { points, halfWidth, ...heads });
  }
}

/** Room between a relation and the outer edge of the seam that marks it. */
const seam = 3;

/** Marks the line of a relation with a seam all around it; the line itself is drawn over that. */
export function edgeRelation(
  context: CanvasRenderingContext2D,
  view: DiagramView,
  form: RelationForm,
  color: string,
): void {
  // Filled, too, for a line that is not drawn over it. One path: where both overlap the colour would be twice as deep.
  context.save();
  context.fillStyle = 'transparent';
  fillRelation(context, view, form, 1);
  context.strokeStyle = color;
  context.lineWidth = 2 * seam * Math.max(0.7, view.zoom);
  context.lineJoin = 'round';
  context.stroke();
  context.restore();
}

/** The arrowheads of a relation at a progress from 0 to 1000; those of labelled ones may stand within the line. */
export function arrowsOf(relation: DiagramRelation, progress: number): Heads {
  const mode = relation.getArrowMode();
  const joint = progress > 500 ? relation.jointAfter : relation.jointBefore;
  const none = { start: false, end: false };
  if (joint === 'f') return { ends: none, within: { first: [0.4, 0.5, 0.6], last: [0.5] } };
  if (joint === 't') return { ends: none, within: { first: [0.5], last: [0.4, 0.5, 0.6] } };
  if (relation.diagram.view.isConceptMap() && relation.label) {
    return { ends: none, within: { first: [0.25, 0.75] } };
  }
  return { ends: { start: (mode & arrows.start) !== 0, end: (mode & arrows.end) !== 0 }, within: {} };
}

/** Lines taper: thick where a relation starts, thin where its arrow stands. */
function halfWidths(frame: Frame, relation: DiagramRelation, from: End, to: End): [number, number] {
  const { diagram, zoom, scaleY, lineFactor } = frame;
  const { view } = diagram;
  const tilt = scaleY ** 0.4;
  const [thick, medium, thin] = [0.5, 0.3, 0.1].map((part) => 1 + (part * lineFactor) / tilt);
  const mode = relation.getArrowMode();
  const [atStart, atEnd] = [mode === arrows.start, mode === arrows.end];
  const routed = from.group || to.group ? 1.35 : 0.9;
  const base = relation.getLineWidth() * zoom * (view.routesEdges() ? routed : 1);
  const startFactor = view.isTrajectory() || atEnd ? thick : atStart ? thin : medium;
  const endFactor = view.isTrajectory() || atStart ? thick : atEnd ? thin : medium;
  return [
    base * startFactor * (1 + lineFactor * (atEnd ? 0.05 : 0.025) * from.size),
    base * endFactor * (1 + lineFactor * (atStart ? 0.05 : 0.025) * to.size),
  ];
}

/** How far a relation bows sideways before it is cut off at its ends, and what that is measured by. */
function bendOf(
  frame: Frame,
  relation: DiagramRelation,
  from: End,
  to: End,
): { curvature: number; reach: number } {
  const { diagram, zoom } = frame;
  const { view } = diagram;
  const way = { x: to.centre.x - from.centre.x, y: to.centre.y - from.centre.y };
  const length = Math.hypot(way.x, way.y);
  const straight = view.routesEdges() || view.isFlowchart();
  if (relation.parallelCount > 1 && !diagram.collapsesDuplicates) {
    const reach = Math.max(30 * zoom, slightBend * length);
    return { curvature: straight ? 0 : reach * laneOf(relation.record), reach };
  }
  const reach = slightBend * length;
  if (straight || view.drawsStraightRelations()) return { curvature: 0, reach };
  const around =
    view.isMindMap() && !view.isTrajectory() ? bendAroundRoot(frame, from, to, way, length) : undefined;
  return { curvature: around ?? reach * Math.sin(2 * Math.atan2(way.x, way.y)), reach };
}

/** Cross connections of a mind map follow the circle around its root. */
function bendAroundRoot(frame: Frame, from: End, to: End, way: Point, length: number): number | undefined {
  const { diagram, progress, scaleY } = frame;
  const root = diagram.getItem(diagram.rootId);
  if (!root || root.parentId >= 0 || from.item === root || to.item === root) return undefined;
  if (from.item.layoutParentId === to.item.id || to.item.layoutParentId === from.item.id) return undefined;
  const place = root.placeAt(progress);
  const centre = { x: place.x, y: place.y / scaleY };
  const half = length / 2;
  const radius = (pointDistance(centre, from.centre) + pointDistance(centre, to.centre)) / 2;
  const sagitta = Math.min(0.7 * half, radius > half ? radius - Math.sqrt(radius ** 2 - half ** 2) : half);
  const middle = pointBetween(from.centre, to.centre, 0.5);
  const outwards = (middle.x - centre.x) * -way.y + (middle.y - centre.y) * way.x;
  return outwards >= 0 ? sagitta : -sagitta;
}
