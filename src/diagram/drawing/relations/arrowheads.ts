import type { Point } from '../../../core';
import { pathCircle, tracePolyline } from '../canvas/canvasPaths';

/** Which ends carry an arrowhead. */
export interface ArrowEnds {
  start: boolean;
  end: boolean;
}

/** How far arrowheads of a diagram at this zoom stand out beyond the line's half width. */
export const arrowUnit = (halfWidth: number, zoom: number) => halfWidth + 6 * zoom;

/** An arrowhead: its length and the notch at which the line joins it, in arrow units. */
export const head = { length: 3, notch: 2.25, looseNotch: 2 } as const;

/** How much of a line its arrowhead takes. */
export const headLength = (halfWidth: number, zoom: number): number =>
  head.length * arrowUnit(halfWidth, zoom);

/** The point moved along a direction and to its left. */
export const shifted = (p: Point, u: Point, along: number, aside: number): Point => ({
  x: p.x + u.x * along - u.y * aside,
  y: p.y + u.y * along + u.x * aside,
});

/** An arrowhead that stands by itself. */
export function traceArrow(
  context: CanvasRenderingContext2D,
  tip: Point,
  u: Point,
  unit: number,
  halfWidth: number,
) {
  tracePolyline(context, [
    shifted(tip, u, -head.length * unit, halfWidth + unit),
    tip,
    shifted(tip, u, -head.length * unit, -halfWidth - unit),
    shifted(tip, u, -head.looseNotch * unit, 0),
  ]);
  context.closePath();
}

export const back = (u: Point): Point => ({ x: -u.x, y: -u.y });

export function traceDot(context: CanvasRenderingContext2D, centre: Point, radius: number): void {
  context.moveTo(centre.x + radius, centre.y);
  pathCircle(context, centre, radius);
}
