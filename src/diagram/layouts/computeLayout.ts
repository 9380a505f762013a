import type { Point } from '../../core';
import type { LayoutInput, LayoutResult } from './layoutData';
import { layoutFrame } from './layoutFrame';
import { giveWay } from './offsets';
import { placeRadially } from './trees/radialSeed';

/** Milliseconds; what a layout may spend is measured with it. */
export type Clock = () => number;

/** With more items groups would take too long to find. */
const mostForGroups = 1500;

/** Up to so many items lines are led around them in a tenth of a second. */
const mostToLeadAround = 250;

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
    const { drawRings } = await import('./trees/radialLayout');
    return afterMoves(input, drawRings(input));
  }
  if (kind === 'board') {
    const { placeCards } = await import('./placeCards');
    return toResult(input, placeCards(input));
  }
  if (kind === 'flowchart') {
    const { layOutFlowchart } = await import('./flowchart');
    return layOutFlowchart(input);
  }
  const isTooLarge = groups && !hierarchical && !columns && input.items.length > mostForGroups;
  if (!routesEdges || isTooLarge) {
    const { drawMindMap } = await import('./trees/mindMap');
    return afterMoves(input, drawMindMap(input));
  }
  const { layOutNetwork } = await import('./networkLayout');
  return layOutNetwork(input, clock);
}

/** A drawing that knows nothing of the user's moves gives way to them: so they change nothing else. */
async function afterMoves(
  input: LayoutInput,
  drawing: { places: Point[]; turn: number },
): Promise<LayoutResult> {
  const { items, relations, settings } = input;
  const frame = layoutFrame(settings);
  const places = giveWay(items, frame, drawing.places);
  const result = toResult(input, places, drawing.turn);
  const across = relations.flatMap(({ from, to }, index) =>
    items[from].parent === to || items[to].parent === from ? [] : [index],
  );
  if (!settings.leadsAcross || !across.length || items.length > mostToLeadAround) return result;
  const { routeAround } = await import('./lines/edgeRoutes');
  const labels = items.map((item, index) => {
    const middle = frame.middle(item);
    const size = { width: frame.along(item), height: frame.across(item) };
    return { x: places[index].x + middle.x, y: places[index].y + middle.y, ...size };
  });
  const routes = routeAround(
    places,
    labels,
    across.map((index) => relations[index]),
    () => 0,
  );
  for (const [place, index] of across.entries()) result.relations[index].route = routes[place];
  return result;
}

function toResult(input: LayoutInput, places: Point[], turn = 0): LayoutResult {
  return { items: places, relations: input.relations.map(() => ({})), groups: [], turn };
}
