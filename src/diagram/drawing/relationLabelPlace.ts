import { directionBetween, dotProduct, extendSegment, type Point, pointDistance } from '../../core';
import { laneOf } from '../layouts/parallelLines';
import type { DiagramRelation } from '../model/diagramRelation';
import { headLength, shifted } from './arrowheads';
import { cardAround, crossArea, pointBetween } from './cardEdge';
import type { Area, Frame } from './frame';
import { shapeExtent } from './labelGap';
import { controlPoint, curvePoint } from './relationCurve';
import type { End } from './relationEnds';
import type { RelationForm } from './relationForm';
import type { LabelPlace, RelationLabel } from './relationLabel';

/**
 * Mind maps have their labels at the apex of the curve, other layouts on a segment of the routed line. Gives the
 * label too: it may have to be shortened.
 */
export function placeLabel(
  frame: Frame,
  relation: DiagramRelation,
  form: RelationForm,
  label: RelationLabel,
  ends: [End, End],
): { place: LabelPlace; label: RelationLabel } {
  const { start, end, curvature, trajectoryOffset } = form;
  const { view } = frame.diagram;
  const tilt = ({ x, y }: Point): Point => ({ x, y: y * frame.scaleY });
  const place: LabelPlace = {
    start,
    end,
    side: (curvature || laneOf(relation.record)) >= 0 ? 1 : -1,
    offset: curvature,
    width: form.startWidth + form.endWidth,
    trajectory: trajectoryOffset,
    scaleY: frame.scaleY,
  };
  if (trajectoryOffset) return { place, label };
  if (view.isMindMap()) {
    const apex = curvePoint(start, controlPoint(start, end, curvature, 0), end, 0.5);
    return besideCards(frame, { ...place, ...chordAt(tilt(apex), tilt(start), tilt(end)) }, label, ends);
  }
  const line = uncovered(frame, form, ends).map(tilt);
  const [from, to] = view.isConceptMap() ? jointOf(relation, line) : middleSegment(line);
  return { place: { ...place, start: from, end: to }, label };
}

/** The straight line between two ends, moved along itself until its middle lies beside the curve's apex. */
function chordAt(apex: Point, start: Point, end: Point): Pick<LabelPlace, 'start' | 'end' | 'offset'> {
  const along = directionBetween(end, start);
  const middle = pointBetween(start, end, 0.5);
  const way = { x: apex.x - middle.x, y: apex.y - middle.y };
  const shift = dotProduct(way, along);
  const offset = way.y * along.x - way.x * along.y;
  return { start: shifted(start, along, shift, 0), end: shifted(end, along, shift, 0), offset };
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
const otherShares = [0.5, 0.55, 0.45, 0.6, 0.4, 0.66, 0.34, 0.72, 0.28, 0.78, 0.22];
/** How much of a label is left when no place has room for all of it. */
const shortened = [1, 0.8, 0.6, 0.4, 0.25];
const fewestLetters = 3;

/** The first place at the curve that its ends leave free, with as much of the label as fits there. */
function besideCards(
  frame: Frame,
  place: LabelPlace,
  label: RelationLabel,
  ends: End[],
): { place: LabelPlace; label: RelationLabel } {
  const upright = { ...frame, scaleY: 1 };
  const taken = ends
    .flatMap((end) => [cardAround(upright, end), pictureOf(frame, end)])
    .filter((area) => area !== undefined);
  const { text } = label;
  for (const part of shortened) {
    const letters = Math.floor(part * text.length);
    if (part < 1 && letters < fewestLetters) break;
    const shown = part < 1 ? { ...label, text: `${text.slice(0, letters - 1).trimEnd()}…` } : label;
    for (const side of place.side > 0 ? ([1, -1] as const) : ([-1, 1] as const)) {
      const free = findFreePlace({ ...place, side }, shown, taken);
      if (free) return { place: free, label: shown };
    }
  }
  return { place, label };
}

/** Where an end's picture is, without the corners that a round one leaves free. */
function pictureOf({ progress, scaleY }: Frame, { item, group }: End): Area | undefined {
  if (group || !item.isPictured()) return undefined;
  const { x, y, radius } = item.placeAt(progress);
  const reach = shapeExtent(item, 0.85 * item.getFontScale() * radius);
  const high = reach.y * scaleY;
  return { left: x - reach.x, right: x + reach.x, top: y - high, bottom: y + high };
}

function findFreePlace(
  place: LabelPlace,
  { text, tag, fontSize }: RelationLabel,
  taken: Area[],
): LabelPlace | undefined {
  const { start, end, offset, side } = place;
  const control = controlPoint(start, end, offset, 0);
  const half = 0.32 * fontSize * Math.max(text.length, tag.length) + 0.8 * fontSize;
  const outer = side * 1.6 * fontSize;
  // No card is so small that it stands between two of these points.
  const steps = Math.ceil((2 * half) / (1.5 * fontSize));
  const ways = Array.from({ length: steps + 1 }, (_, step) => half * ((2 * step) / steps - 1));
  const isFree = ({ x, y }: Point) =>
    !taken.some(({ left, right, top, bottom }) => x > left && x < right && y > top && y < bottom);
  for (const share of otherShares) {
    const middle = curvePoint(start, control, end, share);
    const along = directionBetween(curvePoint(start, control, end, share + 0.02), middle);
    const at = (way: number, aside = 0): Point => ({
      x: middle.x + way * along.x - aside * along.y,
      y: middle.y + way * along.y + aside * along.x,
    });
    if (!ways.every((way) => isFree(at(way)) && isFree(at(way, outer)))) continue;
    return share === 0.5 ? place : { ...place, start: at(-half), end: at(half), offset: 0 };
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
  const middle = pointBetween(start, end, 0.5);
  return [middle, middle];
}
