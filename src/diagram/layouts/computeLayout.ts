import type { Point } from '../../core';
import { type LayoutInput, type LayoutResult, withSeed } from './layoutData';
import { placeRadially } from './radialSeed';

/** Milliseconds; what a layout may spend is measured with it. */
export type Clock = () => number;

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
  if (input.settings.kind === 'radial') {
    const { spaceOutRings } = await import('./radialLayout');
    return toResult(input, seed, spaceOutRings(input, seed, clock));
  }
  if (input.settings.kind === 'flowchart') {
    const { layOutFlowchart } = await import('./flowchart');
    return layOutFlowchart(input);
  }
  const { layOutNetwork } = await import('./networkLayout');
  return layOutNetwork(input, seed, clock);
}

function toResult(input: LayoutInput, seed: Point[], places = seed): LayoutResult {
  return { items: withSeed(places, seed), relations: input.relations.map(() => ({})), groups: [] };
}
