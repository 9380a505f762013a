/*
 * Lays out a diagram in steps that build on one another: find groups, place items under
 * constraints, frame the groups, then add joints or routes. The routes array has one entry per
 * relation and is filled along the way. Framing comes before routing, because relations that end
 * at a group's frame are not led around labels.
 */
import type { Point } from '../../core';
import type { Clock } from './computeLayout';
import { layOutWithConstraints } from './constraintLayout';
import { frameGroups } from './groupFrames';
import { type LayoutInput, type LayoutResult, type RelationRoute, withSeed } from './layoutData';
import { findPowerGroups } from './powerGroups';

/** Grouping that takes longer is given up: the diagram then has no frames. */
const groupingPatience = 2500;

/** A layout with forces, and with frames and routes where it has them. */
export async function layOutConstrained(
  input: LayoutInput,
  seed: Point[],
  clock: Clock,
): Promise<LayoutResult> {
  const { settings, items, relations } = input;
  // The limit holds for the grouping alone; the later steps get the clock itself.
  const deadline = clock() + groupingPatience;
  const power = settings.groups
    ? findPowerGroups(
        items.map(({ parent }) => parent),
        relations,
        () => clock() < deadline,
      )
    : undefined;
  const { places, labels, joints } = layOutWithConstraints(input, seed, power, clock);
  const routes: RelationRoute[] = relations.map(() => ({}));
  const groups = power ? frameGroups(input, labels, power, routes) : [];
  if (settings.conceptMap) {
    // Joints name relations by their index, while routes go by place: index 7 at place 2 means
    // routes[2].
    const places = new Map(relations.map(({ index }, place) => [index, place]));
    for (const [index, joint] of input.joints.entries()) {
      for (const relation of joint.relations) routes[places.get(relation)!].joint = joints[index];
    }
  } else if (settings.routesEdges) {
    const { routeAround } = await import('./edgeRoutes');
    const free = routes.flatMap((route, index) =>
      (route.fromGroup ?? route.toGroup) === undefined ? [index] : [],
    );
    const paths = routeAround(
      places,
      labels,
      free.map((index) => relations[index]),
      clock,
    );
    // Paths come in the order of free: if that is [0, 3], paths[1] belongs to routes[3].
    for (const [i, index] of free.entries()) routes[index].route = paths[i];
  }
  return { items: withSeed(places, seed), relations: routes, groups };
}
