import { placeRadially } from '../trees/radialSeed';
import type { LayoutInput3D, Point3D } from './layout3DData';

/** Items of the 3D view stand closer than their wide labels let them on a page. */
const closeness = 0.35;
const levelHeight = 55;

/** The rings of a mind map laid flat, each level below the one before: where forces begin, or what stands without them. */
export function seedPlaces({ tree }: LayoutInput3D): Point3D[] {
  const drop = levelHeight * tree.settings.stretch;
  return placeRadially(tree).map(({ x, y }, index) => ({
    x: closeness * x,
    y: -drop * tree.items[index].level,
    z: closeness * y,
  }));
}
