import type { Point, Rgb } from '../../core';
import type { GroupFrame } from '../records';
import type { Diagram } from './diagram';
import type { DiagramItem } from './diagramItem';
import { flyOut, interpolate, isNear, leaveBelow } from './flight';

type Corners = [Point, Point, Point, Point];

/** A frame around items that belong together, or a column or lane of a board. */
export class DiagramGroup {
  readonly diagram: Diagram;
  readonly id: number | string;
  frame: GroupFrame;
  members: number[] = [];
  label = '';
  /** Centred or left-aligned. */
  labelAlignment: 'c' | 'l' = 'c';
  /** -1: as wide as the frame. */
  labelWidth = -1;
  color: Rgb | undefined;
  /** Boards: 0 column, 1 lane, and the index of its value. */
  axis: 0 | 1 | undefined;
  valueIndex: number | undefined;
  cornersBefore: Corners;
  cornersAfter: Corners;
  /** 0 or 1 at both ends of a transition. */
  visibleBefore: number;
  visibleAfter: number;

  constructor(diagram: Diagram, frame: GroupFrame, removed: boolean, centre: Point) {
    this.diagram = diagram;
    this.id = frame.id;
    this.frame = frame;
    const [first, , third] = frame.corners;
    const aroundCentre = [first, third].every((p) => isNear(p.x, centre.x) && isNear(p.y, centre.y));
    const away = frame.corners.map((corner) => {
      if (!removed) return { ...centre };
      return aroundCentre ? leaveBelow(centre) : flyOut(corner, centre);
    }) as Corners;
    this.cornersBefore = removed ? copyCorners(frame) : away;
    this.cornersAfter = removed ? away : copyCorners(frame);
    this.visibleBefore = removed ? 1 : 0;
    this.visibleAfter = removed ? 0 : 1;
    this.setGroupLabel(frame);
  }

  initGroupFromMap(frame: GroupFrame): void {
    this.frame = frame;
    this.cornersAfter = copyCorners(frame);
    this.visibleAfter = 1;
    this.setGroupLabel(frame);
  }

  setGroupLabel(frame: GroupFrame): void {
    this.members = [...frame.members];
    this.label = frame.label ?? '';
    this.labelAlignment = frame.labelAlignment ?? 'c';
    this.labelWidth = frame.labelWidth ?? -1;
    this.color = frame.color;
    this.axis = frame.axis;
    this.valueIndex = frame.axis === undefined ? undefined : frame.valueIndex;
  }

  /** The corners at a progress from 0 to 1000, heights as before the view's tilt. */
  interpolateCorners(progress: number): Corners {
    const scaleY = this.diagram.view.drawingScaleY;
    return this.cornersAfter.map((after, i) => ({
      x: interpolate(this.cornersBefore[i].x, after.x, progress),
      y: interpolate(this.cornersBefore[i].y, after.y, progress) / scaleY,
    })) as Corners;
  }

  get appearing(): boolean {
    return !this.visibleBefore;
  }

  get disappearing(): boolean {
    return !this.visibleAfter;
  }

  visibilityAt(progress: number): number {
    return interpolate(this.visibleBefore, this.visibleAfter, progress);
  }

  /** Its own colour, else the one that most of its items have. */
  getGroupColor(): Rgb {
    if (this.color) return this.color;
    const counts = new Map<string, { count: number; item: DiagramItem }>();
    for (const id of this.members) {
      const item = this.diagram.getItem(id);
      if (!item) continue;
      const key = item.computeItemColor('ici')[0].join();
      counts.set(key, { count: (counts.get(key)?.count ?? 0) + 1, item });
    }
    const [most] = [...counts.values()].sort((one, other) => other.count - one.count);
    return most?.item.computeItemColor('icd')[0] ?? [148, 163, 184];
  }
}

/** The frame's own corners move when the reply is laid out again. */
const copyCorners = ({ corners }: GroupFrame): Corners => corners.map(({ x, y }) => ({ x, y })) as Corners;
