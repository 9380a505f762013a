import { directionBetween, extendSegment, type Point, pointDistance } from '../../core';
import type { DiagramRelation } from '../model/diagramRelation';
import { headLength } from './arrowheads';
import { cardAround, crossArea, pointBetween } from './cardEdge';
import type { Frame } from './frame';
import { controlPoint, curvePoint } from './relationCurve';
import type { End } from './relationEnds';
import type { RelationForm } from './relationForm';
import type { LabelPlace, RelationLabel } from './relationLabel';

/** Mind maps have their labels at the apex of the curve, other layouts on a segment of the routed line. */
export function labelPlace(
  frame: Frame,
  relation: DiagramRelation,
  form: RelationForm,
  label: RelationLabel,
  ends: [End, End],
): LabelPlace {
  const { start, end, curvature, trajectoryOffset } = form;
  const { view } = frame.diagram;
  const place: LabelPlace = {
    start,
    end,
    side: curvature >= 0 ? 1 : -1,
    offset: curvature,
    width: form.startWidth + form.endWidth,
    trajectory: trajectoryOffset,
    scaleY: frame.scaleY,
  };
  if (trajectoryOffset) return place;
  if (view.isMindMap()) return besideCards(frame, place, label, ends) ?? place;
  const line = uncovered(frame, form, ends);
  const [from, to] = view.isConceptMap() ? jointOf(relation, line) : middleSegment(line);
  return { ...place, start: from, end: to };
}

/** A routed line without its arrowheads and the parts behind the cards of its ends: no label stands there. */
function uncovered(frame: Frame, form: RelationForm, [from, to]: [End, End]): Point[] {
  const line = [form.start, ...form.bends, form.end];
  const last = line.length - 1;
  const taken = headLength((form.startWidth + form.endWidth) / 2, frame.zoom);
  const leave = (inner: Point, outer: Point, end: End, hasHead: boolean) => {
    const free = leaveCard(frame, inner, outer, end);
    return hasHead && pointDistance(inner, free) > 2 * taken ? extendSegment(inner, free, -taken) : free;
  };
  line[0] = leave(line[1], line[0], from, form.heads.ends.start);
  line[last] = leave(line[last - 1], line[last], to, form.heads.ends.end);
  return line;
}

/** Where a segment that ends at an item runs into the item's card; its end when it does not. */
function leaveCard(frame: Frame, inner: Point, outer: Point, end: End): Point {
  const card = cardAround(frame, end);
  const [enter] = (card && crossArea(card, inner, outer)) ?? [0];
  return enter > 0 ? pointBetween(inner, outer, enter) : outer;
}

/** Where else on its curve a label may stand when a card covers the middle. */
const otherShares = [0.5, 0.6, 0.4, 0.68, 0.32, 0.76, 0.24];

/** The first place on the curve that the cards of its ends leave free; undefined for the middle. */
function besideCards(
  frame: Frame,
  place: LabelPlace,
  { text, tag, fontSize }: RelationLabel,
  ends: End[],
): LabelPlace | undefined {
  const { start, end, offset } = place;
  const cards = ends.flatMap((joined) => cardAround(frame, joined) ?? []);
  const control = controlPoint(start, end, offset, 0);
  const half = 0.32 * fontSize * Math.max(text.length, tag.length) + 0.8 * fontSize;
  for (const share of otherShares) {
    const middle = curvePoint(start, control, end, share);
    const ahead = curvePoint(start, control, end, share + 0.02);
    const along = directionBetween(ahead, middle);
    const at = (way: number): Point => ({ x: middle.x + way * along.x, y: middle.y + way * along.y });
    const covered = [-half, 0, half].some((way) => {
      const { x, y } = at(way);
      return cards.some(({ left, right, top, bottom }) => x > left && x < right && y > top && y < bottom);
    });
    if (covered) continue;
    if (share === 0.5) return undefined;
    return { ...place, start: at(-half), end: at(half), offset: 0 };
  }
  return undefined;
}

/** The segment in the middle of a routed line, of two the longer one. */
function middleSegment(points: Point[]): [Point, Point] {
  const count = points.length;
  let index = Math.round((count - (count % 2 ? 3 : 2)) / 2);
  const lengthAt = (i: number) => pointDistance(points[i], points[i + 1]);
  if (count % 2 && lengthAt(index + 1) > lengthAt(index)) index++;
  return [points[index], points[index + 1]];
}

/** In concept maps the label stands on the joint, or in the middle of its segment. */
function jointOf(relation: DiagramRelation, points: Point[]): [Point, Point] {
  if (points.length === 3 && relation.jointAfter) return [points[1], points[1]];
  const [start, end] = middleSegment(points);
  const middle = { x: (start.x + end.x) / 2, y: (start.y + end.y) / 2 };
  return [middle, middle];
}
