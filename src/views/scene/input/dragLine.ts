import { type Point, toCssRgba } from '../../../core';
import { accentColor, fillCurvedRelation } from '../../../diagram';
import type { ScenePlaces } from './scenePlaces';

const handleRadius = 8;
/** Half widths of a line at its two ends. */
const widths = { startWidth: 2, endWidth: 1.4 };
/** Of the ring around an item, in sides of its square. */
const ringRadius = 0.44;
const rim = 'rgba(255, 255, 255, 0.95)';

interface DragLineEnds {
  /** The end that stays where it is, and the pointer. */
  fixed: Point;
  pointer: Point;
  /** The item that the line is led to, -1 for none. */
  target: number;
  /** The start of a relation is moved: its arrow points at the fixed end. */
  movesStart: boolean;
  /** The fixed end belongs to a relation that is there. */
  hasHandle: boolean;
}

/** Draws over the scene what is dragged: it spares the scene a frame for every step. */
export class DragLine {
  readonly #scene: HTMLCanvasElement;
  readonly #places: ScenePlaces;
  #canvas: HTMLCanvasElement | undefined;
  #isEmpty = true;

  constructor(scene: HTMLCanvasElement, places: ScenePlaces) {
    this.#scene = scene;
    this.#places = places;
  }

  /** The clear canvas over the scene, as large as that. */
  getDragLineCanvas3D(): HTMLCanvasElement {
    if (!this.#canvas) {
      this.#canvas = document.createElement('canvas');
      this.#canvas.className = 'tvl-3d-dragline';
      this.#scene.after(this.#canvas);
    }
    const { clientWidth, clientHeight } = this.#scene;
    const ratio = window.devicePixelRatio || 1;
    const [width, height] = [clientWidth * ratio, clientHeight * ratio].map(Math.round);
    if (this.#canvas.width !== width) this.#canvas.width = width;
    if (this.#canvas.height !== height) this.#canvas.height = height;
    return this.#canvas;
  }

  clearDragLine3D(): void {
    if (!this.#isEmpty) this.#clear();
  }

  /** An empty canvas whose points are those of the page. */
  #clear(): CanvasRenderingContext2D {
    const canvas = this.getDragLineCanvas3D();
    const context = canvas.getContext('2d')!;
    context.resetTransform();
    context.clearRect(0, 0, canvas.width, canvas.height);
    const ratio = canvas.width / Math.max(1, this.#scene.clientWidth);
    const { left, top } = this.#places.frame;
    context.setTransform(ratio, 0, 0, ratio, -left * ratio, -top * ratio);
    this.#isEmpty = true;
    return context;
  }

  drawDragLine3D({ fixed, pointer, target, movesStart, hasHandle }: DragLineEnds): void {
    const square = this.#places.getItemAnchorRect3D(target);
    const free = square ? { x: square.left + square.width / 2, y: square.top + square.height / 2 } : pointer;
    const context = this.#clear();
    this.#isEmpty = false;
    context.fillStyle = toCssRgba(accentColor(), 1);
    const [start, end] = movesStart ? [free, fixed] : [fixed, free];
    const line = { start, end, ...widths, curvature: 0, trajectoryOffset: 0 };
    fillCurvedRelation(context, 1, line, { start: false, end: true });
    if (hasHandle) drawDragHandle(context, fixed);
    if (square) {
      context.beginPath();
      context.arc(free.x, free.y, ringRadius * square.width, 0, 2 * Math.PI);
      stroke(context, 4, rim);
      stroke(context, 2.5, toCssRgba(accentColor(), 1));
    }
  }

  /** Marks the ends by which the selected relation can be led to other items. */
  drawHandles(ends: readonly Point[]): void {
    if (!ends.length && this.#isEmpty) return;
    const context = this.#clear();
    for (const end of ends) drawDragHandle(context, end);
    this.#isEmpty = ends.length === 0;
  }

  remove(): void {
    this.#canvas?.remove();
  }
}

function drawDragHandle(context: CanvasRenderingContext2D, { x, y }: Point): void {
  context.beginPath();
  context.arc(x, y, handleRadius, 0, 2 * Math.PI);
  context.fillStyle = toCssRgba(accentColor(), 1);
  context.fill();
  stroke(context, 2.5, rim);
}

function stroke(context: CanvasRenderingContext2D, width: number, color: string): void {
  context.lineWidth = width;
  context.strokeStyle = color;
  context.stroke();
}
