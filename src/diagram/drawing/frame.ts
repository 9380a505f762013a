import type { Point, Rgb } from '../../core';
import type { Diagram } from '../model/diagram';
import type { DiagramItem } from '../model/diagramItem';
import type { DiagramRelation } from '../model/diagramRelation';
import { changeover } from '../model/flight';
import type { FrameColors } from './paintedCards/frameColors';
import type { LabelSpot } from './relations/relationLabelPlace';
import type { RelationLine } from './relations/relationLine';

/** What a screenshot changes about the diagram. */
export interface ScreenshotMarks {
  /** Items drawn in grey, without shadows. */
  mutedItems: ReadonlySet<number>;
  /** Texts that replace relation labels, by relation id. */
  relationLabels: ReadonlyMap<number, string>;
}

export interface Area {
  left: number;
  top: number;
  right: number;
  bottom: number;
}

export const isSameArea = (one: Area, other: Area): boolean =>
  one.left === other.left &&
  one.top === other.top &&
  one.right === other.right &&
  one.bottom === other.bottom;

export const isWithin = (inner: Area, outer: Area): boolean =>
  inner.left >= outer.left &&
  inner.top >= outer.top &&
  inner.right <= outer.right &&
  inner.bottom <= outer.bottom;

/** What is selected, as far as the drawing shows it. */
export interface Selected {
  readonly items: readonly number[];
  /** -1 for none. */
  readonly relation: number;
  isSelected(item: number): boolean;
  /** What is no longer on the screen is no longer selected. */
  keepOnly(items: readonly number[], keepRelation: boolean): void;
}

/** One picture of a transition on its way to a canvas. */
export interface Frame {
  diagram: Diagram;
  /** Those that may be in sight: items from back to front, by their places in the diagram. */
  drawOrder: readonly number[];
  relations: readonly DiagramRelation[];
  context: CanvasRenderingContext2D;
  /** From 0 (the geometry before) to 1000. */
  progress: number;
  zoom: number;
  /** Factor of drawn heights in a tilted view. */
  scaleY: number;
  /** Line width factor of the knowledge base. */
  lineFactor: number;
  /** Canvas pixels per page pixel. */
  ratio: number;
  /** The part of the drawing surface that is worth drawing. */
  area: Area;
  marks: ScreenshotMarks | undefined;
  selected: Selected;
  colors: FrameColors;
  /** Lines that are known already, of a diagram that rests. */
  lines: Map<DiagramRelation, RelationLine | undefined> | undefined;
  /** The label card of an item in this frame. */
  cardOf(item: DiagramItem): Area | undefined;
  /** Where the label of a relation stands at its line. */
  spotOf(relation: DiagramRelation): LabelSpot | undefined;
}

export const mutedColor: Rgb = [148, 163, 184];

export const isMuted = (frame: Frame, item: DiagramItem | undefined): boolean =>
  !!item && !!frame.marks?.mutedItems.has(item.id);

export function isInArea(area: Area, { x, y }: Point, reachX: number, reachY = reachX): boolean {
  return (
    x + reachX > area.left && x - reachX < area.right && y + reachY > area.top && y - reachY < area.bottom
  );
}

/** Newcomers wait for a moment, so that what leaves makes room first. */
export const isWaiting = (item: DiagramItem, progress: number): boolean =>
  item.appearing && progress < changeover;
export const isGone = (item: DiagramItem, progress: number): boolean =>
  item.disappearing && progress > changeover;

/** How much is seen of an item or frame that comes or goes, from 0 to 1. */
export function presenceAt(
  { appearing, disappearing }: Pick<DiagramItem, 'appearing' | 'disappearing'>,
  progress: number,
  goneAt = changeover,
): number {
  // The ground of free cards was never seen and won't be.
  if (appearing && disappearing) return 0;
  if (appearing) return Math.max(0, Math.min(1, (progress - changeover) / changeover));
  return disappearing ? Math.max(0, 1 - progress / goneAt) : 1;
}
