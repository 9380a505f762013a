import type { DiagramView } from '../diagramView';
import { arcOffset } from '../layouts';
import type { LaidOutReply } from '../records';
import type { Extent } from './boardSurface';
import { pointsOf } from './layoutPoints';

/** Room around the diagram, in unscaled units. */
export const margin = 125;

/** Brings places from unscaled units to the zoom and tilt of the view. */
export function toPixels(reply: LaidOutReply, view: DiagramView): void {
  for (const point of pointsOf(reply)) {
    point.x = Math.round(point.x * view.zoom);
    point.y = Math.round(point.y * view.layoutScaleY * view.zoom);
  }
}

/** Moves a diagram that only pictures show to the corner of a surface of its size, and gives that. */
export function fitAlone(reply: LaidOutReply, view: DiagramView): { width: number; height: number } {
  toPixels(reply, view);
  const { left, top, right, bottom } = extentOf(reply, view);
  const room = margin * view.zoom;
  // Between two pixels lines and texts would be blurred.
  const corner = { x: Math.floor(left - room), y: Math.floor(top - room) };
  for (const point of pointsOf(reply)) {
    point.x -= corner.x;
    point.y -= corner.y;
  }
  return { width: Math.ceil(right + room) - corner.x, height: Math.ceil(bottom + room) - corner.y };
}

/** How far the items of a reply, with their labels and lines, reach on the surface. */
export function extentOf(reply: LaidOutReply, view: DiagramView): Extent {
  const { zoom, drawingScaleY } = view;
  const extent = { left: Infinity, top: Infinity, right: -Infinity, bottom: -Infinity };
  const include = (left: number, top: number, right: number, bottom: number) => {
    extent.left = Math.min(extent.left, left);
    extent.top = Math.min(extent.top, top);
    extent.right = Math.max(extent.right, right);
    extent.bottom = Math.max(extent.bottom, bottom);
  };
  // A ground lies under its cards and not among them.
  const items = view.rootIsGround() && reply.i.length > 1 ? reply.i.slice(1) : reply.i;
  for (const { x, y, extentWidth = 0, extentHeight = 0, extentDepth = 0, extentSymbols = 0 } of items) {
    const half = (extentWidth * zoom) / 2;
    // Free cards stay where they are, whatever is put on them.
    const above = extentHeight + (view.rootIsGround() ? 0 : extentSymbols);
    include(x - half, y - above * zoom, x + half, y + extentDepth * zoom);
  }
  for (const relation of reply.r) for (const { x, y } of relation.path ?? []) include(x, y, x, y);
  for (const group of reply.groups ?? []) for (const { x, y } of group.corners) include(x, y, x, y);
  if (!view.isTrajectory()) return extent;
  const places = new Map(reply.i.map((item) => [item.i, item]));
  for (const { f, t, n } of reply.r) {
    const [from, to] = [places.get(f), places.get(t)];
    if (!from || !to) continue;
    const length = Math.hypot(to.x - from.x, (to.y - from.y) / drawingScaleY);
    const top = (from.y + to.y) / 2 - (drawingScaleY * arcOffset(n, length)) / 2;
    extent.top = Math.min(extent.top, top);
  }
  return extent;
}
