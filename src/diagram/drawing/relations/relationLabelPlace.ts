import { directionBetween, extendSegment, type Point, pointDistance } from '../../../core';
import { laneOf } from '../../layouts/lines/parallelLines';
import type { DiagramItem } from '../../model/diagramItem';
import type { DiagramRelation } from '../../model/diagramRelation';
import type { Area, Frame } from '../frame';
import { shapeExtent } from '../labelGap';
import { headLength, shifted } from './arrowheads';
import { cardAround, crossArea, pointBetween } from './cardEdge';
import { controlPoint, curvePoint } from './relationCurve';
import type { End } from './relationEnds';
import type { RelationForm } from './relationForm';
import type { LabelPlace, RelationLabel } from './relationLabel';
import { TakenAreas } from './takenAreas';

/** Where a label stands at its line. */
export interface LabelSpot {
  /** Way from the line's start, as a share of the whole. */
  share: number;
  /** Stands on the other side than it would by itself. */
  turned: boolean;
  /** How much of the text there is room for. */
  part: number;
}

/** A line with its label. */
export interface LabelledLine {
  relation: DiagramRelation;
  form: RelationForm;
  label: RelationLabel;
  ends: [End, End];
}

export interface PlacedLabel {
  place: LabelPlace;
  label: RelationLabel;
}

/** Puts a label at its line. Gives the label too: it may have to be shortened. */
export function placeLabel(frame: Frame, line: LabelledLine): PlacedLabel {
  const { relation, form, label } = line;
  const { start, end, curvature, trajectoryOffset } = form;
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
  const rail = railOf(frame, line);
  const { share, turned, part } = frame.spotOf(relation) ?? { share: rail.middle, turned: false, part: 1 };
  const at = rail.at(share);
  const along = rail.directionAt(share);
  return {
    place: {
      ...place,
      start: label.centred ? at : shifted(at, along, -1, 0),
      end: label.centred ? at : shifted(at, along, 1, 0),
      side: turned ? (-place.side as 1 | -1) : place.side,
      offset: 0,
    },
    label: { ...label, text: shorten(label.text, part) },
  };
}

/** The line along which a label can move, as it is seen. */
interface Rail {
  at(share: number): Point;
  directionAt(share: number): Point;
  /** How much of a label that reaches so far to both sides stands beside the line's bends and ends. */
  overhang(share: number, half: number): number;
  /** Where the label stands when nothing is in its way: at the apex of a curve, or amid a segment. */
  middle: number;
  /** How far it may move from there. */
  reach: number;
}

function railOf(frame: Frame, { relation, form, ends }: LabelledLine): Rail {
  const { view } = frame.diagram;
  const tilt = ({ x, y }: Point): Point => ({ x, y: y * frame.scaleY });
  if (!view.isMindMap() || form.bends.length) {
    const line = uncovered(frame, form, ends).map(tilt);
    const joined = view.isConceptMap() && line.length === 3 && relation.jointAfter;
    return joined ? jointRail(line) : routeRail(line);
  }
  const [start, end] = [tilt(form.start), tilt(form.end)];
  const control = tilt(controlPoint(form.start, form.end, form.curvature, 0));
  const at = (share: number) => curvePoint(start, control, end, share);
  const directionAt = (share: number) => directionBetween(at(share + 0.01), at(share - 0.01));
  return { at, directionAt, overhang: () => 0, middle: 0.5, reach: 0.28 };
}

/** The label of several relations stands where their lines meet. */
function jointRail([start, joint]: Point[]): Rail {
  const along = directionBetween(joint, start);
  return { at: () => joint, directionAt: () => along, overhang: () => 0, middle: 0.5, reach: 0 };
}

function routeRail(line: Point[]): Rail {
  const lengths = line.slice(1).map((point, i) => pointDistance(line[i], point));
  const total = lengths.reduce((sum, length) => sum + length, 0) || 1;
  const find = (share: number) => {
    let way = share * total;
    let index = 0;
    while (index < lengths.length - 1 && way > lengths[index]) way -= lengths[index++];
    return { index, way, length: lengths[index] };
  };
  const longest = middleSegment(lengths);
  const before = lengths.slice(0, longest).reduce((sum, length) => sum + length, 0);
  return {
    at(share) {
      const { index, way, length } = find(share);
      return pointBetween(line[index], line[index + 1], length ? way / length : 0);
    },
    directionAt(share) {
      const { index } = find(share);
      return directionBetween(line[index + 1], line[index]);
    },
    overhang(share, half) {
      const { way, length } = find(share);
      return (Math.max(0, half - way) + Math.max(0, half - (length - way))) / (2 * half);
    },
    middle: (before + lengths[longest] / 2) / total,
    reach: 0.4,
  };
}

/** The segment in the middle of a routed line, of two the longer one. */
function middleSegment(lengths: number[]): number {
  const index = Math.floor((lengths.length - 1) / 2);
  return lengths.length % 2 === 0 && lengths[index + 1] > lengths[index] ? index + 1 : index;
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

/** How much of a label is left when no place has room for all of it. */
const shortened = [1, 0.8, 0.6, 0.4, 0.25];
const fewestLetters = 3;

function shorten(text: string, part: number): string {
  return part < 1 ? `${text.slice(0, Math.floor(part * text.length) - 1).trimEnd()}…` : text;
}

/** Places that are tried on each side of the middle. */
const tries = 6;
/** Labels move for no less than this share of theirs. */
const worthwhile = 0.05;
/** Looks at places; labels left over after that keep clear of their own ends only. No clock: a map looks the same. */
const patience = 200_000;

/**
 * Finds a place for every label where neither cards nor other labels cover it, as far as there is one. A label that
 * the cards of its own ends leave too little room is shortened.
 */
export function findLabelSpots(frame: Frame, lines: LabelledLine[]): Map<number, LabelSpot> {
  const { diagram, zoom } = frame;
  // A label is covered when its middle line comes this close.
  const taken = new TakenAreas(8 * zoom);
  // Large diagrams have many cards, and often no labels at their lines.
  if (lines.length)
    for (const item of diagram.items) for (const area of areasOf(frame, item)) taken.add(area);
  const spots = new Map<number, LabelSpot>();
  for (const line of lines) {
    if (line.form.trajectoryOffset) continue;
    const { spot, strip } = findSpot(frame, line, taken);
    spots.set(line.relation.id, spot);
    const high = 0.8 * line.label.fontSize;
    for (let step = 0; step <= strip.steps; step++) {
      const { x, y } = pointOf(strip, step, strip.aside);
      taken.add({ left: x - high, right: x + high, top: y - high, bottom: y + high });
    }
  }
  return spots;
}

/** An item's card and its shape. */
function areasOf(frame: Frame, item: DiagramItem): Area[] {
  const card = frame.cardOf(item);
  const { x, y, radius } = item.placeAt(frame.progress);
  if (!card || radius <= 0) return [];
  const reach = shapeExtent(item, item.getFontScale() * radius);
  const high = reach.y * frame.scaleY;
  return [card, { left: x - reach.x, right: x + reach.x, top: y - high, bottom: y + high }];
}

/** A label at its line: the point of the line beside its middle, half its length, and how far off its middle is. */
interface Strip {
  middle: Point;
  along: Point;
  half: number;
  aside: number;
  /** No card is so small that it stands between two of the points at these steps. */
  steps: number;
}

const pointOf = ({ middle, along, half, steps }: Strip, step: number, aside: number): Point =>
  shifted(middle, along, half * ((2 * step) / steps - 1), aside);

/** Whether the strip between the line and the label's outer edge is free of some areas. */
function isClear(strip: Strip, areas: Area[]): boolean {
  const { middle, half, steps, aside } = strip;
  const reach = half + 2 * Math.abs(aside);
  return areas.every(({ left, right, top, bottom }) => {
    if (middle.x + reach < left || middle.x - reach > right) return true;
    if (middle.y + reach < top || middle.y - reach > bottom) return true;
    for (const edge of [0, 2 * aside]) {
      for (let step = 0; step <= steps; step++) {
        const { x, y } = pointOf(strip, step, edge);
        if (x > left && x < right && y > top && y < bottom) return false;
      }
    }
    return true;
  });
}

/** How much of a label is covered, as far as it matters: counting ends beyond the given share. */
function coverOf(strip: Strip, taken: TakenAreas, most: number): number {
  const count = strip.steps + 1;
  let covered = 0;
  for (let step = 0; step < count && covered <= most * count; step++) {
    if (taken.has(pointOf(strip, step, strip.aside))) covered++;
  }
  return covered / count;
}

interface Spot {
  spot: LabelSpot;
  strip: Strip;
}

/** The strips that a label of so many letters would take at its line. */
type StripAt = (share: number, turned: boolean, letters: number) => Strip;

function findSpot(frame: Frame, line: LabelledLine, taken: TakenAreas): Spot {
  const { label, form, relation, ends } = line;
  const rail = railOf(frame, line);
  const upright = { ...frame, scaleY: 1 };
  const own = ends
    .flatMap((end) => [cardAround(upright, end), pictureOf(frame, end)])
    .filter((area) => area !== undefined);
  const side = (form.curvature || laneOf(relation.record)) >= 0 ? 1 : -1;
  const stripAt = stripsOf(rail, label, side);
  for (const part of label.centred || !label.text ? [1] : shortened) {
    const letters = shorten(label.text, part).length;
    if (part < 1 && letters < fewestLetters) break;
    const best = leastCovered(rail, label, part, stripAt, own, taken);
    if (best) return best;
  }
  const usual = { share: rail.middle, turned: false, part: 1 };
  return { spot: usual, strip: stripAt(rail.middle, false, label.text.length) };
}

function stripsOf(rail: Rail, { fontSize, tag, centred }: RelationLabel, side: number): StripAt {
  return (share, turned, letters) => {
    const half = 0.32 * fontSize * Math.max(letters, tag.length) + 0.8 * fontSize;
    return {
      middle: rail.at(share),
      along: centred ? { x: 1, y: 0 } : rail.directionAt(share),
      half,
      aside: centred ? 0 : (turned ? -side : side) * 0.8 * fontSize,
      steps: Math.ceil((2 * half) / (1.5 * fontSize)),
    };
  };
}

/** Shares of the line from its usual place outwards. */
function sharesOf({ middle, reach }: Rail): number[] {
  const shares = [middle];
  for (let i = 1; i <= tries && reach; i++) {
    const away = (i / tries) * reach;
    shares.push(...[middle + away, middle - away].filter((share) => share > 0.05 && share < 0.95));
  }
  return shares;
}

/** The place with the least in its way for a part of a label; undefined when its own ends leave it none. */
function leastCovered(
  rail: Rail,
  { text, centred }: RelationLabel,
  part: number,
  stripAt: StripAt,
  own: Area[],
  taken: TakenAreas,
): Spot | undefined {
  const letters = shorten(text, part).length;
  let best: Spot | undefined;
  let least = Number.POSITIVE_INFINITY;
  for (const turned of centred ? [false] : [false, true]) {
    for (const share of sharesOf(rail)) {
      const strip = stripAt(share, turned, letters);
      const overhang = centred ? 0 : rail.overhang(share, strip.half);
      const most = least - worthwhile - overhang;
      if (most < 0 || (!centred && !isClear(strip, own))) continue;
      const cost = overhang + (taken.looks < patience ? coverOf(strip, taken, most) : 0);
      if (cost > least - worthwhile) continue;
      least = cost;
      best = { spot: { share, turned, part }, strip };
      if (cost === 0) return best;
    }
  }
  return best;
}

/** Where an end's picture is, without the corners that a round one leaves free. */
function pictureOf({ progress, scaleY }: Frame, { item, group }: End): Area | undefined {
  if (group || !item.isPictured()) return undefined;
  const { x, y, radius } = item.placeAt(progress);
  const reach = shapeExtent(item, 0.85 * item.getFontScale() * radius);
  const high = reach.y * scaleY;
  return { left: x - reach.x, right: x + reach.x, top: y - high, bottom: y + high };
}
