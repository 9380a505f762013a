/*
 * Checks the arcs of roundedPolygonPath with a context that records only their centres and radii,
 * rounded to thousandths.
 */
import { expect, it } from 'vitest';
import { roundedPolygonPath } from './canvasPaths';

it('gives no corner more than half of an edge', () => {
  const arcs: number[][] = [];
  const context = {
    beginPath() {},
    closePath() {},
    arc: (...arc: number[]) => arcs.push(arc.slice(0, 3).map((value) => Math.round(value * 1000) / 1000)),
  };
  const square = [
    { x: 0, y: 0 },
    { x: 10, y: 0 },
    { x: 10, y: 10 },
    { x: 0, y: 10 },
  ];
  roundedPolygonPath(context as never, square, 9);
  // Radius 9 would need 9 of each edge; half of 10 leaves 5.
  expect(arcs).toEqual([1, 2, 3, 4].map(() => [5, 5, 5]));
  arcs.length = 0;
  roundedPolygonPath(context as never, square.reverse(), 2);
  expect(arcs).toEqual([
    [2, 8, 2],
    [8, 8, 2],
    [8, 2, 2],
    [2, 2, 2],
  ]);
});
