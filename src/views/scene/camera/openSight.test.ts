import { Vector3 } from 'three';
import { expect, it } from 'vitest';
import { type Direction, findOpenSight } from './openSight';

const item = (x: number, z: number) => ({ x, y: 0, z, radius: 4, width: 40, height: 12 });
const root = item(0, 0);
const placeFor = ({ turn, tilt }: Direction) => ({
  target: new Vector3(),
  camera: new Vector3().setFromSphericalCoords(165, Math.PI / 2 - tilt, turn),
});
const find = (items: (typeof root)[], textsTurn = true) =>
  findOpenSight(items, { turn: 0, tilt: 0 }, textsTurn, placeFor);

it('looks at a scene from where no item hides another, and turns no farther than it must', () => {
  expect(find([root, item(-60, 0), item(60, 0)])).toEqual({ turn: 0, tilt: 0 });
  const { turn, tilt } = find([root, item(-60, 20), item(60, 20), item(0, -60)]);
  expect(Math.abs(turn) + tilt).toBeGreaterThan(0.1);
  expect(Math.abs(turn) + tilt).toBeLessThan(0.6);
});

it('reads texts that stand still from before them', () => {
  // They stand one behind the other in all directions but from the side.
  const wall = Array.from({ length: 14 }, (_, index) => ({ ...item(0, 12 * index - 80), height: 60 }));
  expect(Math.abs(find(wall, false).turn)).toBeLessThan(0.75);
  expect(Math.abs(find(wall).turn)).toBeGreaterThan(0.75);
});
