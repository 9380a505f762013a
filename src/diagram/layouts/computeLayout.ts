import type { Point } from '../../core';
import { type LayoutInput, type LayoutResult, withSeed } from './layoutData';
import { placeRadially } from './radialSeed';

/** Milliseconds; what a layout may spend is measured with it. */
export type Clock = () => number;

/** With more items forces would take too long to get anywhere: the rings stand. */
const mostForForces = { items: 600, groups: 1500 } as const;

/** The plain rings around the parents: at hand at once, and what stands when nothing better comes. */
export function seedLayout(input: LayoutInput): LayoutResult {
  return toResult(input, placeRadially(input));
}

/** Places, routes and frames of a diagram, computed here and now. Loads the libraries that the layout needs. */
export async function computeLayout(
  input: LayoutInput,
  clock: Clock = () => performance.now(),
): Promise<LayoutResult> {
  const seed = placeRadially(input);
  if (input.items.length < 2) return toResult(input, seed);
  const { kind, hierarchical, columns, groups } = input.settings;
  const needsForces = kind === 'constrained' && !hierarchical && !columns;
  const most = groups ? mostForForces.groups : mostForForces.items;
  if (kind === 'radial' || (needsForces && input.items.length > most)) {
    const { spaceOutRings } = await import('./radialLayout');
    return toResult(input, seed, spaceOutRings(input, seed, clock));
  }
  if (kind === 'flowchart') {
    const { layOutFlowchart } = await import('./flowchart');
    return layOutFlowchart(input);
  }
  const { layOutNetwork } = await import('./networkLayout');
  return layOutNetwork(input, seed, clock);
}

function toResult(input: LayoutInput, seed: Point[], places = seed): LayoutResult {
  return { items: withSeed(places, seed), relations: input.relations.map(() => ({})), groups: [] };
}
