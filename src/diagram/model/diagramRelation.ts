import type { RelationProperties } from '../../../protocol';
import { itemRights, type Point, type Rgb, readColor } from '../../core';
import {
  controlPoint,
  curvePoint,
  nearestPointOnRelation,
  type RelationCurve,
} from '../drawing/relations/relationCurve';
import type { BendPoint, LaidOutRelation } from '../records';
import { lineOn, textOn } from './cardColors';
import type { Diagram } from './diagram';
import type { DiagramGroup } from './diagramGroup';
import type { DiagramItem } from './diagramItem';
import { changeover, interpolate } from './flight';
import type { ColorVariant } from './itemColor';

export const lineStyles = { solid: 0, dotted: 1, invisible: 2 } as const;
/** Bits of the arrow mode. */
export const arrows = { start: 1, end: 2 } as const;

/** Places of the frames at which a relation ends in the diagram's list; -1 when it ends at the item. */
interface JoinedGroups {
  fromGroup: number;
  toGroup: number;
}

export interface RelationEnds extends JoinedGroups {
  fromItem: number;
  toItem: number;
}

export class DiagramRelation implements RelationEnds {
  readonly diagram: Diagram;
  record: LaidOutRelation;
  fromItem = -1;
  toItem = -1;
  fromGroup = -1;
  toGroup = -1;
  readonly #groupsBefore: JoinedGroups;

  id = -1;
  category = -1;
  tags: number[] = [];
  label = '';
  /** Place among the relations of the same two items, and their number. */
  parallelIndex = 0;
  parallelCount = 1;
  link = '';
  visibleUpToLevel = 0;
  properties: RelationProperties | null = null;
  rights: number = itemRights.all;

  bendsBefore: BendPoint[] | undefined;
  bendsAfter: BendPoint[] | undefined;
  /** Relations with the same label share a joint at their start ("f") or end ("t"). */
  jointBefore: 'f' | 't' | undefined;
  jointAfter: 'f' | 't' | undefined;
  visibleBefore: number;
  visibleAfter: number;

  constructor(diagram: Diagram, record: LaidOutRelation, ends: RelationEnds, removed: boolean) {
    this.diagram = diagram;
    this.record = record;
    this.#groupsBefore = ends;
    this.visibleBefore = removed ? 1 : 0;
    this.visibleAfter = removed ? 0 : 1;
    if (removed) {
      this.bendsBefore = copyPathPoints(record.path);
      this.jointBefore = record.jointSide;
    } else {
      this.bendsAfter = copyPathPoints(record.path);
      this.jointAfter = record.jointSide;
    }
    this.setRelationFieldsFromMap(record, ends);
  }

  initRelationFromMap(record: LaidOutRelation, ends: RelationEnds): void {
    this.setRelationFieldsFromMap(record, ends);
    this.visibleAfter = 1;
    this.bendsAfter = copyPathPoints(record.path);
    this.jointAfter = record.jointSide;
  }

  setRelationFieldsFromMap(record: LaidOutRelation, ends: RelationEnds): void {
    this.record = record;
    this.fromItem = ends.fromItem;
    this.toItem = ends.toItem;
    this.fromGroup = ends.fromGroup;
    this.toGroup = ends.toGroup;
    this.id = record.r;
    this.category = record.tr;
    this.tags = record.tg ?? [];
    this.label = record.l || record.s || '';
    this.parallelIndex = record.n;
    this.parallelCount = record.c;
    this.link = record.u ?? '';
    this.visibleUpToLevel = record.v;
    this.properties = record.properties;
    this.rights = record.ar ?? itemRights.all;
  }

  /** Its line on the drawing surface; undefined when the last frame left the relation out. */
  get drawn(): RelationCurve | undefined {
    return this.diagram.findCurve(this);
  }

  /** The frames at which it ends: a relation that joins others than before changes over while it is out of sight. */
  groupsAt(progress: number): JoinedGroups {
    return progress < changeover ? this.#groupsBefore : this;
  }

  visibilityAt(progress: number): number {
    const visible = interpolate(this.visibleBefore, this.visibleAfter, progress);
    const { fromGroup, toGroup } = this.#groupsBefore;
    if (fromGroup === this.fromGroup && toGroup === this.toGroup) return visible;
    return visible * Math.min(1, Math.abs(progress - changeover) / changeover);
  }

  /** A format: a relation with a loaded category takes every one from there and ignores its own. */
  getStyleProperty<K extends keyof RelationProperties>(key: K): RelationProperties[K] | null {
    const category = this.diagram.relationCategories.get(this.category);
    return (category ? category.properties : this.properties)?.[key] ?? null;
  }

  hasRight(bits: number): boolean {
    return (this.rights & bits) !== 0;
  }

  /** The line's colour, and whether it was derived from the group or item at the line's source. */
  getLineColor(
    item: DiagramItem | undefined,
    group: DiagramGroup | undefined,
    variant: ColorVariant,
  ): [Rgb, boolean] {
    const own = readColor(this.getStyleProperty('rc'));
    if (own) return [own, false];
    const source = group?.getGroupColor() ?? item?.computeItemColor(variant)[0];
    return [source ? lineOn(this.diagram.backgroundColor, source) : [148, 163, 184], true];
  }

  getTextColor(
    item: DiagramItem | undefined,
    group: DiagramGroup | undefined,
    variant: ColorVariant,
  ): [Rgb, boolean] {
    const own = readColor(this.getStyleProperty('tc'));
    if (own) return [own, false];
    const behind = this.diagram.setting('hrl', 1)
      ? this.getLineColor(item, group, variant)[0]
      : this.diagram.backgroundColor;
    return [textOn(behind, [239, 239, 239], [34, 34, 34]), true];
  }

  getLineStyle(): number {
    return this.getStyleProperty('ls') ?? lineStyles.solid;
  }

  /** Being invisible belongs to the relation itself, never to its category. */
  isInvisible(): boolean {
    return this.properties?.ls === lineStyles.invisible;
  }

  getLineWidth(): number {
    return this.getStyleProperty('lw') ?? 1;
  }

  /** 0 none, 1 at the start, 2 at the end, 3 at both. */
  getArrowMode(): number {
    return this.getStyleProperty('la') ?? arrows.end;
  }

  getLabelFontName(): string {
    return this.getStyleProperty('lfn') ?? 'Verdana';
  }

  getLabelFontScale(): number {
    return this.getStyleProperty('lfs') ?? 1;
  }

  /** Bend points between start and end at a progress from 0 to 1000, heights as before the view's tilt. */
  interpolateBendPoints(start: Point, end: Point, progress: number): Point[] {
    const scaleY = this.diagram.view.drawingScaleY;
    const before = this.bendsBefore ?? [];
    const after = this.bendsAfter ?? [];
    if (!before.length && !after.length) return [];
    let points: Point[];
    if (progress <= 0) points = before;
    else if (progress >= 1000) points = after;
    else {
      const middle = { x: (start.x + end.x) / 2, y: ((start.y + end.y) / 2) * scaleY };
      const count = Math.max(before.length, after.length);
      const from = padded(before, count, middle);
      const to = padded(after, count, middle);
      points = from.map((point, i) => ({
        x: interpolate(point.x, to[i].x, progress),
        y: interpolate(point.y, to[i].y, progress),
      }));
    }
    return points.map(({ x, y }) => (scaleY === 0 ? { x: 0, y: 0 } : { x, y: y / scaleY }));
  }

  /** Its line as last drawn, before the view's tilt. */
  getUntiltedCurve(): RelationCurve | undefined {
    const { drawn } = this;
    return drawn && { ...drawn, start: this.#untilted(drawn.start), end: this.#untilted(drawn.end) };
  }

  #untilted({ x, y }: Point): Point {
    return { x, y: y / this.diagram.view.drawingScaleY };
  }

  /** The point of the drawn relation where its label stands, or would stand. */
  getLabelAnchor(): Point | undefined {
    return this.getNearestPoint();
  }

  /** The point of the drawn relation next to a place on the surface, or else to the middle of its curve. */
  getNearestPoint(place?: Point): Point | undefined {
    const curve = this.getUntiltedCurve();
    if (!curve) return undefined;
    const { start, end, curvature, trajectoryOffset } = curve;
    const control = controlPoint(start, end, curvature, trajectoryOffset);
    const near = place ? this.#untilted(place) : curvePoint(start, control, end, 0.5);
    const { x, y } = nearestPointOnRelation(near, start, control, end, this.getBendPoints());
    return { x, y: y * this.diagram.view.drawingScaleY };
  }

  /** The routed line from end to end as last drawn; undefined for the curves of mind maps. */
  getBendPoints(): Point[] | undefined {
    const curve = this.getUntiltedCurve();
    if (!curve || (this.diagram.view.isMindMap() && !this.bendsAfter?.length)) return undefined;
    const { start, end } = curve;
    return [start, ...this.interpolateBendPoints(start, end, 1000), end];
  }
}

function copyPathPoints(points: BendPoint[] | undefined): BendPoint[] | undefined {
  return points?.map((point) => ({ ...point }));
}

/** Brings a line to the given number of points by repeating its middle one. */
function padded(points: Point[], count: number, middle: Point): Point[] {
  const centre = Math.floor((points.length - 1) / 2);
  const fill = new Array<Point>(count - points.length).fill(points[centre] ?? middle);
  return [...points.slice(0, centre + 1), ...fill, ...points.slice(centre + 1)];
}
