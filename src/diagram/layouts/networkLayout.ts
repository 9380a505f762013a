/*
 * Turns a prepared input into places for items and a route entry for each relation. Grouping comes
 * first because the placing of labels takes its result, and frames and paths then build on the
 * placed labels. One `routes` array, parallel to `relations`, is filled in step by step along the
 * way.
 */
import type { Clock } from './computeLayout';
import { frameGroups } from './groups/groupFrames';
import { findPowerGroups } from './groups/powerGroups';
import { placeLabels } from './labelPlaces';
import type { LayoutInput, LayoutResult, RelationRoute } from './layoutData';

/** Grouping that takes longer is given up: the diagram then has no frames. */
const groupingPatience = 2500;

/** A layout with forces, and with frames and routes where it has them. */
export async function layOutNetwork(input: LayoutInput, clock: Clock): Promise<LayoutResult> {
  const { settings, items, relations } = input;
  const deadline = clock() + groupingPatience;
  const power = settings.groups
    ? findPowerGroups(
        items.map(({ parent }) => parent),
        relations,
        () => clock() < deadline,
      )
    : undefined;
  const { places, labels, joints, turn } = placeLabels(input, power);
  const routes: RelationRoute[] = relations.map(() => ({}));
  const groups = power ? frameGroups(input, labels, power, routes) : [];
  if (settings.conceptMap) {
    // Joints name relations by their `index`, which need not be their position in `relations`, so
    // this map leads from one to the other.
    const places = new Map(relations.map(({ index }, place) => [index, place]));
    for (const [index, joint] of input.joints.entries()) {
      for (const relation of joint.relations) routes[places.get(relation)!].joint = joints[index];
    }
  }
  if (settings.routesEdges) {
    const { routeAround } = await import('./lines/edgeRoutes');
    // Has to run after joints and groups are entered: a relation with any of these gets no path.
    // With free = [0, 3], `paths[1]` goes to `routes[3]`.
    const free = routes.flatMap(({ joint, fromGroup, toGroup }, index) =>
      (joint ?? fromGroup ?? toGroup) === undefined ? [index] : [],
    );
    const paths = routeAround(
      places,
      labels,
      free.map((index) => relations[index]),
      clock,
    );
    for (const [i, index] of free.entries()) routes[index].route = paths[i];
  }
  return { items: places, relations: routes, groups, turn };
}
