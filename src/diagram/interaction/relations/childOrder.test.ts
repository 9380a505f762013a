/*
 * Checks orderByAngle with three children a quarter turn apart, in both directions and without
 * children.
 */
import { expect, it } from 'vitest';
import { orderByAngle } from './childOrder';

it('puts a new child behind the one that precedes it on the way around', () => {
  const centre = { x: 0, y: 0 };
  const children = [
    { place: { x: 10, y: 0 }, order: 10 },
    { place: { x: 0, y: 10 }, order: 20 },
    { place: { x: -10, y: 0 }, order: 30 },
  ];
  const order = (x: number, y: number, clockwise = true) =>
    orderByAngle(centre, children, { x, y }, clockwise);
  // The last drop, at -90 degrees, is 270, 180 and 90 degrees past the children, so 30 wins.
  expect([order(5, 5), order(-5, 5), order(0, -9)]).toEqual([10, 20, 30]);
  expect(order(5, 5, false)).toBe(20);
  expect(orderByAngle(centre, [], { x: 1, y: 1 })).toBe(-1);
});
