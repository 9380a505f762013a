/*
 * Checks the plane geometry behind shapes and relation lines with small figures that can be
 * verified by hand. Two helpers turn text such as '0,0 10,0' into points and back, so that whole
 * outlines compare as one string.
 */
import { describe, expect, it } from 'vitest';
import { type Point, pointInPolygon } from '../../core';
import { relationHitPolygon } from './relations/relationCurve';
import { roundBends } from './relations/relationRoute';
import { nearestPointOnPolygon, offsetPolyline, shapePolygon } from './shapes';

const points = (text: string): Point[] =>
  text.split(' ').map((pair) => {
    const [x, y] = pair.split(',').map(Number);
    return { x, y };
  });
/**
 * Two decimals swallow rounding errors, and the plus before toFixed turns 9.00 back into 9.
 */
const text = (list: Point[]) => list.map(({ x, y }) => `${+x.toFixed(2)},${+y.toFixed(2)}`).join(' ');

describe('pointInPolygon', () => {
  // A square whose side at y 10 is dented to 5,5: at x 5 the inside ends at y 5, so 5,8 lies
  // outside.
  const arrow = '0,0 10,0 10,10 5,5 0,10';
  it.each([
    ['inside', 5, 2, true],
    ['at the height of a corner', 2, 5, true],
    ['in the notch', 5, 8, false],
    ['on an edge', 10, 5, false],
    ['on a corner', 0, 0, false],
    ['beside it at the height of an edge', -5, 0, false],
    ['outside', 20, 5, false],
  ])('%s', (_, x, y, inside) => {
    expect(pointInPolygon(x, y, points(arrow))).toBe(inside);
  });
});

it('finds the nearest point of an outline', () => {
  const square = shapePolygon({ x: 0, y: 0 }, 10, 10, 'rect');
  expect(nearestPointOnPolygon(square, { x: 20, y: 30 })).toEqual({ x: 5, y: 5 });
  expect(nearestPointOnPolygon(square, { x: 1, y: -20 })).toEqual({ x: 1, y: -5 });
});

describe('offsetPolyline', () => {
  // At distance 1 the first line shifts to y 1 and x 9, meeting in 9,1. Reversed, it starts from
  // the other end and runs outside the corner through 11,-1.
  it.each([
    ['mitres a right angle', '0,0 10,0 10,10', false, '0,1 9,1 9,10'],
    ['comes back on the other side', '0,0 10,0 10,10', true, '11,10 11,-1 0,-1'],
    ['leaves a straight line alone', '0,0 10,0', false, '0,1 10,1'],
  ])('%s', (_, line, reverse, expected) => {
    const output: Point[] = [];
    offsetPolyline(points(line), output, 1, reverse);
    expect(text(output)).toBe(expected);
  });

  it('cuts off a corner whose mitre would reach far out', () => {
    const output: Point[] = [];
    // The full mitre of this sharp corner would reach to about x 120; the cut lies near twice the
    // distance, at about 102.
    offsetPolyline(points('0,0 100,0 0,10'), output, 1, true);
    expect(Math.max(...output.map(({ x }) => x))).toBeLessThan(103);
  });
});

it('outlines a relation for hit tests', () => {
  const [start, end] = points('0,0 100,0');
  expect(text(relationHitPolygon(start, end, 2, 1, 0, 0))).toBe('0,2 100,1 100,-1 0,-2');
  expect(relationHitPolygon(start, start, 2, 1, 0, 0)).toEqual([]);
  const curved = relationHitPolygon(start, end, 2, 2, 10, 0);
  // The band follows the arc, so the middle of the straight way is no longer in it.
  expect(pointInPolygon(50, 10, [...curved])).toBe(true);
  expect(pointInPolygon(50, 0, [...curved])).toBe(false);
});

it('rounds bends between fixed ends', () => {
  const line = roundBends(points('0,0 100,0 100,100'), 10);
  expect([line[0], line.at(-1)]).toEqual(points('0,0 100,100'));
  // Both segments are 100 long and leave room for the full radius, so the curve begins 10 before
  // the bend.
  expect(text(line.slice(1, 2))).toBe('90,0');
  expect(line.some(({ x, y }) => x === 100 && y === 0)).toBe(false);
});
