import {
  contrastVariant,
  directionBetween,
  ellipsePointToward,
  extendSegment,
  type Point,
  pointDistance,
  type Rgb,
  segmentPolygonCrossing,
  shapeFactors,
  toCssRgba,
} from '../../core';
import type { DiagramGroup } from '../model/diagramGroup';
import type { DiagramItem } from '../model/diagramItem';
import { arrows, type DiagramRelation, lineStyles } from '../model/diagramRelation';
import { type Frame, isMuted, isWaiting, mutedColor } from './frame';
import { pictureFactor, shapeStretch } from './labelGap';
import { drawRelationLabel, type LabelPlace, type RelationLabel } from './relationLabel';
import {
  type ArrowEnds,
  controlPoint,
  curvePoint,
  fillCurvedRelation,
  fillDottedCurvedRelation,
  fillDottedPolylineRelation,
  fillPolylineRelation,
  type MidArrows,
  roundBends,
} from './relationShapes';
import { nearestPointOnPolygon, shapePolygon } from './shapes';

const overrideColor: Rgb = [255, 196, 0];
const slightBend = 0.1;

/** One end of a relation: an item, or the frame of a group. */
interface End {
  item: DiagramItem;
  group: DiagramGroup | undefined;
  corners: Point[] | undefined;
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

export interface SelectedRelation {
  relation: DiagramRelation;
  start: SelectedEnd;
  end: SelectedEnd;
}

/** Draws all relations, from the last to the first; tells where the selected one ends. */
export function drawRelations(frame: Frame): SelectedRelation | undefined {
  const { diagram, context, scaleY } = frame;
  const bundles: Bundles = { drawn: new Set(), labelled: new Set(), labels: [] };
  let selected: SelectedRelation | undefined;
  context.save();
  context.scale(1, scaleY);
  for (let i = diagram.relations.length - 1; i >= 0; i--) {
    selected = drawRelation(frame, diagram.relations[i], bundles) ?? selected;
  }
  // No line runs across a label.
  for (const draw of bundles.labels) draw();
  context.restore();
  return selected;
}

/** Lines between the same two frames are drawn and labelled once. */
interface Bundles {
  drawn: Set<string>;
  labelled: Set<string>;
  labels: (() => void)[];
}

function drawRelation(
  frame: Frame,
  relation: DiagramRelation,
  bundles: Bundles,
): SelectedRelation | undefined {
  const { diagram, context, progress, zoom, scaleY } = frame;
  const { view } = diagram;
  relation.drawn = undefined;
  let visible = relation.visibilityAt(progress);
  const from = endOf(frame, relation.fromItem, relation.fromGroup);
  const to = endOf(frame, relation.toItem, relation.toGroup);
  if (visible <= 0 || !from || !to || isCut(from, progress) || isCut(to, progress)) return undefined;
  if (from.corners) from.centre = nearestPointOnPolygon(from.corners, to.centre);
  if (to.corners) to.centre = nearestPointOnPolygon(to.corners, from.centre);
  const isSelected = view.editMode && relation.id === diagram.selectedRelationId;
  if (from.item.hidden || to.item.hidden) visible /= 5;

  const heads = arrowsOf(relation, progress);
  const bend = bendOf(frame, relation, from, to);
  const bends = relation.interpolateBendPoints(from.centre, to.centre, progress);
  const [startWidth, endWidth] = halfWidths(frame, relation, from, to);
  const { start, end } = clipEnds(frame, from, to, bends, bend.curvature, heads.ends);
  const length = pointDistance(start, end);
  const curvature = bend.reach > 0 ? (bend.curvature * length) / (bend.reach / slightBend) : 0;
  const trajectory = view.isTrajectory() ? 0.75 * (1 + relation.parallelIndex) * length : 0;
  relation.drawn = {
    start: { x: start.x, y: start.y * scaleY },
    end: { x: end.x, y: end.y * scaleY },
    curvature,
    trajectoryOffset: trajectory,
    startWidth,
    endWidth,
  };
  // Shapes that overlap hide what is between them.
  const passed =
    !bends.length &&
    (end.x - start.x) * (to.centre.x - from.centre.x) + (end.y - start.y) * (to.centre.y - from.centre.y) < 0;

  const line = view.isMindMap() ? undefined : roundBends([start, ...bends, end], 18 * zoom);
  if (!passed && isLineInArea(frame, [start, ...bends, end], Math.max(Math.abs(2 * curvature), trajectory))) {
    const fill = (dotted: boolean, scale: number, arrowEnds: ArrowEnds) => {
      if (line) {
        const draw = dotted ? fillDottedPolylineRelation : fillPolylineRelation;
        draw(context, zoom, line, (scale * (startWidth + endWidth)) / 2, arrowEnds, heads.within);
      } else {
        const draw = dotted ? fillDottedCurvedRelation : fillCurvedRelation;
        draw(
          context,
          zoom,
          start,
          end,
          scale * startWidth,
          scale * endWidth,
          curvature,
          trajectory,
          arrowEnds,
        );
      }
    };
    if (isSelected) {
      context.fillStyle = toCssRgba(
        contrastVariant(diagram.backgroundColor, [255, 255, 255], [0, 0, 0]),
        0.33,
      );
      fill(false, 4, heads.ends);
    }
    const inverted = diagram.setting('irc', 0) !== 0;
    const source = inverted ? to : from;
    const color =
      isMuted(frame, source.item) && !source.group
        ? mutedColor
        : relation.getLineColor(source.item, source.group, 'icd')[0];
    const bundle = bundleKey(relation);
    if (!relation.isInvisible() && !(bundle && bundles.drawn.has(bundle))) {
      context.fillStyle = toCssRgba(color, 0.9 * visible);
      drawKnob(context, from, heads.ends.start, start, 2 * startWidth);
      drawKnob(context, to, heads.ends.end, end, 2 * endWidth);
      fill(relation.getLineStyle() === lineStyles.dotted, 1, heads.ends);
      bundles.drawn.add(bundle);
    }
    if (!relation.isInvisible() && !(bundle && bundles.labelled.has(bundle))) {
      const points = uncovered(frame, [start, ...bends, end], from, to);
      const label = labelOf(frame, relation, source, color, visible);
      if (label) {
        bundles.labelled.add(bundle);
        const place = labelPlace(frame, relation, points, startWidth + endWidth, label, [from, to]);
        bundles.labels.push(() => drawRelationLabel(context, place, label));
      }
    }
  }
  return isSelected
    ? {
        relation,
        start: selectedEnd(frame, from, heads.ends.start),
        end: selectedEnd(frame, to, heads.ends.end),
      }
    : undefined;
}

function endOf(frame: Frame, itemIndex: number, groupIndex: number): End | undefined {
  const { diagram, progress, scaleY } = frame;
  const item = diagram.items[itemIndex];
  if (!item) return undefined;
  const place = item.placeAt(progress);
  const size = item.getFontScale() * place.radius;
  const group = diagram.groups[groupIndex];
  if (!group) {
    return { item, group, corners: undefined, centre: { x: place.x, y: place.y / scaleY }, size };
  }
  const corners = group.interpolateCorners(progress);
  const centre = { x: (corners[0].x + corners[2].x) / 2, y: (corners[0].y + corners[2].y) / 2 };
  return { item, group, corners, centre, size };
}

/** Relations come after the things that they join, and go before them. */
function isCut({ item, group }: End, progress: number): boolean {
  if (isWaiting(item, progress) || (item.disappearing && progress > 150)) return true;
  return !!group && ((!group.visibleBefore && progress < 300) || (!group.visibleAfter && progress > 150));
}

function bundleKey({ fromItem, toItem, fromGroup, toGroup }: DiagramRelation): string {
  if (fromGroup < 0 && toGroup < 0) return '';
  const ends = [fromGroup < 0 ? `i${fromItem}` : `g${fromGroup}`, toGroup < 0 ? `i${toItem}` : `g${toGroup}`];
  return ends.sort().join('');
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
  const collapsed = diagram.setting('sdrao', 0) !== 0 || view.collapseDuplicateRelations > 0;
  const straight = view.routesEdges() || view.isFlowchart();
  if (relation.parallelCount > 1 && !collapsed) {
    const reach = Math.max(30 * zoom, slightBend * length);
    if (straight) return { curvature: 0, reach };
    const { parallelCount: count, parallelIndex: index } = relation;
    const side = (to.item.id > from.item.id ? 1 : -1) * (index % 2 === 0 ? -1 : 1);
    const step = count % 2 === 0 ? 0.5 + Math.floor(index / 2) : Math.floor((1 + index) / 2);
    return { curvature: side * reach * step, reach };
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
  const middle = { x: (from.centre.x + to.centre.x) / 2, y: (from.centre.y + to.centre.y) / 2 };
  const outwards = (middle.x - centre.x) * -way.y + (middle.y - centre.y) * way.x;
  return outwards >= 0 ? sagitta : -sagitta;
}

interface Heads {
  ends: ArrowEnds;
  within: MidArrows;
}

function arrowsOf(relation: DiagramRelation, progress: number): Heads {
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

/** Cuts the line off where it would run into a shape, and keeps arrowheads clear of it. */
function clipEnds(
  frame: Frame,
  from: End,
  to: End,
  bends: Point[],
  curvature: number,
  heads: ArrowEnds,
): { start: Point; end: Point } {
  const chord = directionBetween(to.centre, from.centre);
  const bow = frame.diagram.view.isTrajectory() ? 0 : 2 * curvature;
  const middle = {
    x: (from.centre.x + to.centre.x) / 2 - chord.y * bow,
    y: (from.centre.y + to.centre.y) / 2 + chord.x * bow,
  };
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
  const ringed = item.id === diagram.rootId && view.markRoot > 0;
  const pictured = item.isPictured();
  // Without a reason to stop earlier a line runs to the centre: the shape covers it.
  if (!ringed && !hasArrow && !view.isTrajectory() && !pictured) return centre;
  const shape = item.getShape();
  const factor = shapeFactors[shape] ?? 1;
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

function isLineInArea({ area, scaleY }: Frame, points: Point[], bow: number): boolean {
  const reach = bow + 40;
  let [left, top, right, bottom] = [Infinity, Infinity, -Infinity, -Infinity];
  for (const { x, y } of points) {
    left = Math.min(left, x);
    right = Math.max(right, x);
    top = Math.min(top, y * scaleY);
    bottom = Math.max(bottom, y * scaleY);
  }
  return (
    right + reach > area.left &&
    left - reach < area.right &&
    bottom + reach > area.top &&
    top - reach < area.bottom
  );
}

/** A line that joins a frame without an arrow ends in a dot. */
function drawKnob(
  context: CanvasRenderingContext2D,
  end: End,
  hasArrow: boolean,
  at: Point,
  radius: number,
): void {
  if (!end.group || hasArrow) return;
  context.beginPath();
  context.arc(at.x, at.y, radius, 0, 2 * Math.PI);
  context.fill();
}

/** A routed line without the parts that run behind the cards of its ends: there its label would be hidden. */
function uncovered(frame: Frame, points: Point[], from: End, to: End): Point[] {
  if (frame.diagram.view.isMindMap()) return points;
  const line = [...points];
  const last = line.length - 1;
  line[0] = leaveCard(frame, line[1], line[0], from);
  line[last] = leaveCard(frame, line[last - 1], line[last], to);
  return line;
}

/** Where a segment that ends at an item runs into the item's card; its end when it does not. */
function leaveCard({ cardOf, scaleY }: Frame, inner: Point, outer: Point, end: End): Point {
  const card = end.group ? undefined : cardOf(end.item);
  if (!card) return outer;
  const way = { x: outer.x - inner.x, y: outer.y - inner.y };
  let [enter, leave] = [0, 1];
  for (const [start, length, low, high] of [
    [inner.x, way.x, card.left, card.right],
    [inner.y, way.y, card.top / scaleY, card.bottom / scaleY],
  ]) {
    if (length === 0) {
      if (start < low || start > high) return outer;
      continue;
    }
    const [a, b] = [(low - start) / length, (high - start) / length];
    enter = Math.max(enter, Math.min(a, b));
    leave = Math.min(leave, Math.max(a, b));
  }
  if (enter >= leave || enter === 0) return outer;
  return { x: inner.x + enter * way.x, y: inner.y + enter * way.y };
}

function labelOf(
  { diagram, marks, zoom }: Frame,
  relation: DiagramRelation,
  source: End,
  lineColor: Rgb,
  visible: number,
): RelationLabel | undefined {
  const { view } = diagram;
  const replaced = marks?.relationLabels.get(relation.id);
  const text = replaced ?? relation.label;
  const tag = (view.labels.categories && diagram.relationCategories.get(relation.category)?.name) || '';
  if (replaced === '' || (!text && !tag)) return undefined;
  const label = {
    text,
    fontName: relation.getLabelFontName(),
    fontSize: (view.isConceptMap() ? 16 : 13) * relation.getLabelFontScale() * visible * zoom,
    alpha: visible,
    tag,
    centred: view.isConceptMap(),
  };
  if (replaced !== undefined) return { ...label, background: overrideColor, color: [0, 0, 0] };
  const background = diagram.setting('hrl', 1) ? lineColor : undefined;
  return { ...label, background, color: relation.getTextColor(source.item, source.group, 'icd')[0] };
}

/** Mind maps have their labels at the apex of the curve, other layouts on a segment of the routed line. */
function labelPlace(
  frame: Frame,
  relation: DiagramRelation,
  points: Point[],
  width: number,
  label: RelationLabel,
  ends: End[],
): LabelPlace {
  const { scaleY } = frame;
  const { view } = frame.diagram;
  const { curvature, trajectoryOffset } = relation.drawn!;
  const side = curvature >= 0 ? 1 : -1;
  if (view.isMindMap()) {
    const [start, end] = [points[0], points[points.length - 1]];
    const apex: LabelPlace = {
      start,
      end,
      side,
      offset: curvature,
      width,
      trajectory: trajectoryOffset,
      scaleY,
    };
    return trajectoryOffset ? apex : (besideCards(frame, apex, label, ends) ?? apex);
  }
  const [start, end] = view.isConceptMap() ? jointOf(relation, points) : middleSegment(points);
  return { start, end, side, offset: 0, width, trajectory: 0, scaleY };
}

/** Where else on its curve a label may stand when a card covers the middle. */
const otherShares = [0.5, 0.6, 0.4, 0.68, 0.32, 0.76, 0.24];

/** The first place on the curve that the cards of its ends leave free; undefined for the middle. */
function besideCards(
  { cardOf, scaleY }: Frame,
  { start, end, side, offset, width }: LabelPlace,
  { text, tag, fontSize }: RelationLabel,
  ends: End[],
): LabelPlace | undefined {
  const cards = ends.flatMap(({ item, group }) => (group ? [] : (cardOf(item) ?? [])));
  const control = controlPoint(start, end, offset, 0);
  const half = 0.32 * fontSize * Math.max(text.length, tag.length) + 0.8 * fontSize;
  for (const share of otherShares) {
    const middle = curvePoint(start, control, end, share);
    const ahead = curvePoint(start, control, end, share + 0.02);
    const along = directionBetween(ahead, middle);
    const at = (way: number): Point => ({ x: middle.x + way * along.x, y: middle.y + way * along.y });
    const covered = [-half, 0, half].some((way) => {
      const { x, y } = at(way);
      return cards.some(
        (card) => x > card.left && x < card.right && y * scaleY > card.top && y * scaleY < card.bottom,
      );
    });
    if (covered) continue;
    if (share === 0.5) return undefined;
    return { start: at(-half), end: at(half), side, offset: 0, width, trajectory: 0, scaleY };
  }
  return undefined;
}

/** The segment in the middle of a routed line, of two the longer one. */
export function middleSegment(points: Point[]): [Point, Point] {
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

function selectedEnd({ zoom, scaleY }: Frame, end: End, hasArrow: boolean): SelectedEnd {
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

/** The label's text, with what a screenshot puts in its place. */
export const getRelationLabelText = (frame: Frame, relation: DiagramRelation): string =>
  frame.marks?.relationLabels.get(relation.id) ?? relation.label;
