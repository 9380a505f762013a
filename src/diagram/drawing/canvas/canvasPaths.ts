/*
 * Traces circles, open polylines and rounded polygons on a canvas path, leaving stroke and fill to
 * the caller. roundedPolygonPath begins a path of its own, while the other two add to the one they
 * are given.
 */
import type { Point } from '../../../core';

export const pathCircle = (path: CanvasPath, { x, y }: Point, radius: number): void =>
  path.arc(x, y, radius, 0, 2 * Math.PI);

export function tracePolyline(path: CanvasPath, points: Point[]): void {
  if (points.length < 2) return;
  path.moveTo(points[0]!.x, points[0]!.y);
  for (const { x, y } of points.slice(1)) path.lineTo(x, y);
}

/** A new closed path along the polygon; no corner's arc uses more than half of an edge beside it. */
export function roundedPolygonPath(context: CanvasRenderingContext2D, points: Point[], radius: number): void {
  context.beginPath();
  let previous = points.at(-1);
  for (const [i, corner] of points.entries()) {
    const next = points[(i + 1) % points.length]!;
    const back = toward(corner, previous!);
    const forth = toward(corner, next);
    const cross = back.x * forth.y - back.y * forth.x;
    const dot = back.x * forth.x + back.y * forth.y;
    let turn = Math.asin(Math.max(-1, Math.min(1, cross)));
    let side = 1;
    let anticlockwise = false;
    // The arcsine reaches only 90 degrees; a negative dot product means that the edges open wider.
    if (dot < 0) {
      if (turn < 0) {
        turn = Math.PI + turn;
      } else {
        turn = Math.PI - turn;
        side = -1;
        anticlockwise = true;
      }
    } else if (turn > 0) {
      side = -1;
      anticlockwise = true;
    }
    const half = turn / 2;
    const room = Math.min(back.length / 2, forth.length / 2);
    // Distance from the corner to where the arc touches the edges: at a right angle it equals the
    // radius.
    let tangent = Math.abs((Math.cos(half) * radius) / Math.sin(half));
    let arcRadius = radius;
    if (tangent > room) {
      tangent = room;
      arcRadius = Math.abs((tangent * Math.sin(half)) / Math.cos(half));
    }
    // No lineTo is needed, for arc joins its start to the end of the previous arc.
    context.arc(
      corner.x + forth.x * tangent - forth.y * arcRadius * side,
      corner.y + forth.y * tangent + forth.x * arcRadius * side,
      arcRadius,
      back.angle + (side * Math.PI) / 2,
      forth.angle - (side * Math.PI) / 2,
      anticlockwise,
    );
    previous = corner;
  }
  context.closePath();
}

function toward(from: Point, to: Point): Point & { length: number; angle: number } {
  const dx = to.x - from.x;
  const dy = to.y - from.y;
  // Points that coincide get length 1 and no direction instead of a division by zero.
  const length = Math.hypot(dx, dy) || 1;
  return { x: dx / length, y: dy / length, length, angle: Math.atan2(dy, dx) };
}
