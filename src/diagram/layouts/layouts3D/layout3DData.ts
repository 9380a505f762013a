import type { Point } from '../../../core';
import type { LayoutInput } from '../layoutData';

/** Layouts of the 3D view by their stored number. */
export const layoutIds3D = {
  radial: 0,
  levels: 1,
  bothSides: 2,
  relationDirection: 3,
  spherical: 4,
} as const;

/** Heights count upwards. */
export interface Point3D extends Point {
  z: number;
}

/** All that a layout of the 3D view needs to know. Plain data: it travels to the worker. */
export interface LayoutInput3D {
  layout: number;
  /** Items show their descriptions and need more room. */
  expanded: boolean;
  /** The tree with its relations, as the layouts of the diagram get it. */
  tree: LayoutInput;
}

/** In these layouts heights mean something: they stand upright, and their middle is the middle of the view. */
export function hasLevels(layout: number): boolean {
  const { levels, bothSides, relationDirection } = layoutIds3D;
  return layout === levels || layout === bothSides || layout === relationDirection;
}

export const distance3D = (a: Point3D, b: Point3D) => Math.hypot(a.x - b.x, a.y - b.y, a.z - b.z);
