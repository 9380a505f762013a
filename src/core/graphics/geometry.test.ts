import { expect, it } from 'vitest';
import * as geometry from './geometry';

const points = (...pairs: [number, number][]) => pairs.map(([x, y]) => ({ x, y }));

it('keeps the real bends of a routed line', () => {
  const line = points([0, 0], [10, 0], [20, 0], [20, 10], [30, 10]);
  expect(geometry.simplifyPolyline(line)).toEqual(points([20, 0], [20, 10]));
  expect(geometry.simplifyPolyline(points([0, 0], [10, 0], [2, 0]))).toEqual([]);
  expect(geometry.simplifyPolyline(points([0, 0], [1, 1]))).toBeUndefined();
});

it('finds where lines leave shapes', () => {
  const centre = { x: 5, y: 5 };
  expect(geometry.ellipsePointToward(centre, { x: 5, y: -90 }, 20, 10)).toEqual({ x: 5, y: -5 });
  expect(geometry.ellipsePointToward(centre, { x: 90, y: 5 }, 20, 10)).toEqual({ x: 25, y: 5 });
  expect(geometry.ellipsePointToward(centre, { x: 5, y: 90 }, 10, 20)).toEqual({ x: 5, y: 25 });
  const square = points([0, 0], [10, 0], [10, 10], [0, 10]);
  expect(geometry.segmentPolygonCrossing(centre, { x: 50, y: 5 }, square)).toEqual({ x: 10, y: 5 });
  const [a, b, c, d] = points([0, 0], [1, 0], [0, 1], [1, 1]);
  const parallel = geometry.lineIntersection(a!, b!, c!, d!);
  expect(parallel).toEqual({ x: 1e9, y: 1e9 });
});

it('carries the spacing of samples over the corners', () => {
  const samples: geometry.Point[] = [];
  geometry.samplePolyline(points([0, 0], [10, 0], [10, 10]), samples, 4, 1, 2);
  expect(samples).toEqual(points([1, 0], [5, 0], [9, 0], [10, 3], [10, 7]));
});
