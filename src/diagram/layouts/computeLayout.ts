import type { Point } from '../../core';
import { type LayoutInput, type LayoutResult, turnFor } from './layoutData';
import { placeRadially } from './radialSeed';

/** Milliseconds; what a layout may spend is measured with it. */
export type Clock = () => number;

/** With more items groups would take too long to find. */
const mostForGroups = 1500;

/** The plain rings around the parents: at hand at once, and what stands when nothing better comes. */
export function ringLayout(input: LayoutInput): LayoutResult {
  return toResult(input, placeRadially(input));
}

/** Places, routes and frames of a diagram, computed here and now. Loads the libraries that the layout needs. */
export async function computeLayout(
  input: LayoutInput,
  clock: Clock = () => performance.now(),
): Promise<LayoutResult> {
  const { kind, hierarchical, columns, groups, routesEdges } = input.settings;
  if (input.items.length < 2) return ringLayout(input);
  if (kind === 'radial') {
    const { spaceOutRings } = await import('./radialLayout');
    const turn = turnFor(input, (turn) => placeRadially(input, turn));
    return toResult(input, spaceOutRings(input, placeRadially(input, turn)), turn);
  }
  if (kind === 'flowchart') {
    const { layOutFlowchart } = await import('./flowchart');
    return layOutFlowchart(input);
  }
  const isTooLarge = groups && !hierarchical && !columns && input.items.length > mostForGroups;
  if (!routesEdges || isTooLarge) {
    const { layOutMindMap } = await import('./mindMap');
    const { places, turn } = layOutMindMap(input);
    return toResult(input, places, turn);
  }
  const { layOutNetwork } = await import('./networkLayout');
  return layOutNetwork(input, clock);
}

function toResult(input: LayoutInput, places: Point[], turn = 0): LayoutResult {
  return { items: places, relations: input.relations.map(() => ({})), groups: [], turn };
}
