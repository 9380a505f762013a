/*
 * Takes the moon tree for the levels layout if that yields places, otherwise the forces, and
 * shifts everything so that the root, or the middle where heights matter, lies at zero.
 */
import { applyForces3D } from './forces3D';
import { hasLevels, type LayoutInput3D, layoutIds3D, type Point3D } from './layout3DData';
import { placeMoons } from './moonTree';

/** Places of all items for the 3D view, around its middle. */
export function computeLayout3D(input: LayoutInput3D): Point3D[] {
  // Without places there is no root to read, and the middle would be NaN.
  if (!input.tree.items.length) return [];
  const moons = input.layout === layoutIds3D.levels ? placeMoons(input) : undefined;
  const places = moons ?? applyForces3D(input);
  const centre = hasLevels(input.layout) ? middleOf(places) : places[0];
  const { x, y, z } = centre;
  return places.map((place) => ({ x: place.x - x, y: place.y - y, z: place.z - z }));
}

function middleOf(places: Point3D[]): Point3D {
  const middle = (axis: keyof Point3D) => {
    const values = places.map((place) => place[axis]);
    // Halfway between the outermost places, not their mean: 0, 0 and 90 give 45.
    return (Math.min(...values) + Math.max(...values)) / 2;
  };
  return { x: middle('x'), y: middle('y'), z: middle('z') };
}
