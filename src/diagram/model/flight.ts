import type { Point } from '../../core';

/** Where something that leaves the diagram flies to: outwards, three times as far from the centre. */
export const flyOut = (from: Point, centre: Point): Point => ({
  x: centre.x + 3 * (from.x - centre.x),
  y: centre.y + 3 * (from.y - centre.y),
});

/** What has no direction, because it lies around the centre, leaves below the middle. */
export const leaveBelow = (centre: Point): Point => ({ x: 1.5 * centre.x, y: 3 * centre.y });

export const isNear = (value: number, centre: number): boolean =>
  value > (2 / 3) * centre && value < (4 / 3) * centre;

/** Progress runs from 0 (before) to 1000 (after). */
export const interpolate = (before: number, after: number, progress: number): number =>
  (before * (1000 - progress) + after * progress) / 1000;

/** The progress at which what leaves is gone, and what is new begins to show. */
export const changeover = 300;
