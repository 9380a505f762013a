import type { Point } from '../../core';
import type { LayoutInput, LayoutResult } from './layoutData';
import { layoutFrame } from './layoutFrame';
import { giveWay } from './offsets';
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
    const { drawRings } = await import('./radialLayout');
    return afterMoves(input, drawRings(input));
  }
  if (kind === 'flowchart') {
    const { layOutFlowchart } = await import('./flowchart');
    return layOutFlowchart(input);
  }
  const isTooLarge = groups && !hierarchical && !columns && input.items.length > mostForGroups;
  if (!routesEdges || isTooLarge) {
    const { drawMindMap } = await import('./mindMap');
    return afterMoves(input, drawMindMap(input));
  }
  const { layOutNetwork } = await import('./networkLayout');
  return layOutNetwork(input, clock);
}

/** A drawing that knows nothing of the user's moves gives way to them: so they change nothing else. */
function afterMoves(input: LayoutInput, { places, turn }: { places: Point[]; turn: number }): LayoutResult {
  return toResult(input, giveWay(input.items, layoutFrame(input.settings), places), turn);
}

function toResult(input: LayoutInput, places: Point[], turn = 0): LayoutResult {
  return { items: places, relations: input.relations.map(() => ({})), groups: [], turn };
}
