import type { Point } from '../../core';
import { Arrangement, type Body } from './arrangement';
import { BranchLines } from './branchLines';
import type { Clock } from './computeLayout';
import { applyForces, moveApart } from './forces';
import { placeGroups } from './groupedPlaces';
import { framePadding } from './groupFrames';
import type { LayoutInput, LayoutItem } from './layoutData';
import { type LayoutFrame, layoutFrame } from './layoutFrame';
import { gatherBranches, linkBranches, linkRelations } from './links';
import { makeRoom } from './makeRoom';
import { findNewBranches, placeNewBranches } from './newBranches';
import { findCarriers, keepOffsets, placeByParents } from './offsets';
import { hangBranches, listInColumns, stackFamilies } from './orderlyTrees';
import type { PowerGraph } from './powerGroups';
import { placeRadially } from './radialSeed';
import { makeSeparations } from './separations';
import { spreadInWedges } from './wedges';

interface LabelPlaces {
  /** Points of the items, and the boxes of their labels. */
  places: Point[];
  labels: Body[];
  joints: Point[];
}

/** Lets links pull, keeps what the layout and the user demand, and moves labels apart. */
export function placeLabels(
  input: LayoutInput,
  seed: Point[],
  power: PowerGraph | undefined,
  clock: Clock,
): LabelPlaces {
  const { items, settings } = input;
  const frame = layoutFrame(settings);
  const middles = items.map(frame.middle);
  const fan = spreadInWedges(items, seed, 200 * settings.stretch);
  const orderly =
    power?.groups.length && !settings.hierarchical && !settings.columns
      ? placeGroups(input, frame, fan, power, clock)
      : drawTree(input, frame);
  const start = orderly?.map(({ x, y }, index) => ({ x: x - middles[index].x, y: y - middles[index].y }));
  const bodies = makeBodies(input, frame, placeByParents(items, start ?? fan), middles);
  const groups = (power?.groups ?? []).map(({ nodes, groups }) => ({
    leaves: nodes,
    groups,
    padding: framePadding,
  }));
  const arrangement = new Arrangement(bodies, makeSeparations(input, frame), groups);
  const isMindMap = !orderly && !settings.routesEdges;
  const newBranches = isMindMap ? findNewBranches(items) : [];
  const added = new Set(newBranches.flat());
  const isLoose = ({ parent, offset }: LayoutItem, index: number) =>
    parent >= 0 && !offset && !added.has(index);
  // Where the user placed everything that was there nothing is left to forces.
  if (!isMindMap || items.some(isLoose)) {
    if (isMindMap) {
      const gather = (distances: Float64Array) => gatherBranches(distances, items, bodies);
      applyForces(arrangement, linkBranches(input, frame), clock, gather);
    } else if (!orderly) applyForces(arrangement, linkRelations(input, frame), clock);
    moveApart(arrangement, clock);
  }

  const labels = keepOffsets(items, frame, bodies);
  const draw = (branch: LayoutInput) => placeLabels(branch, placeRadially(branch), undefined, clock).labels;
  placeNewBranches(input, newBranches, labels, draw, clock);
  // Sideways nothing changes about what lies below what.
  const moves = makeRoom(items, labels, findCarriers(items), settings.hierarchical ? 'x' : undefined);
  for (const [index, { x, y }] of moves.entries()) {
    labels[index].x += x;
    labels[index].y += y;
  }
  if (isMindMap) new BranchLines(input, frame, labels).uncover();
  const places = labels.map(({ x, y }, index) => ({ x: x - middles[index].x, y: y - middles[index].y }));
  return { places, labels, joints: bodies.slice(items.length).map(({ x, y }) => ({ x, y })) };
}

/** The middles of the labels in layouts that need no forces. */
function drawTree(input: LayoutInput, frame: LayoutFrame): Point[] | undefined {
  const { hierarchical, columns, conceptMap, groups, stretch } = input.settings;
  const gap = { x: 30 * stretch, y: (conceptMap ? 90 : 40) * stretch };
  if (columns) return listInColumns(input, frame, { x: 30 * stretch, y: 20 * stretch });
  if (!hierarchical) return undefined;
  return groups ? stackFamilies(input, frame, gap) : hangBranches(input, frame, gap);
}

function makeBodies(input: LayoutInput, frame: LayoutFrame, start: Point[], middles: Point[]): Body[] {
  const { items, relations, joints, settings } = input;
  const margin = settings.groups ? 12 : settings.hierarchical ? 25 : 35;
  const bodies = items.map((item, index) => ({
    x: start[index].x + middles[index].x,
    y: start[index].y + middles[index].y,
    width: frame.along(item) + margin * settings.stretch,
    height: frame.across(item) + margin * settings.stretch,
  }));
  const byIndex = new Map(relations.map((relation) => [relation.index, relation]));
  for (const joint of joints) {
    const members = joint.relations.map((index) => byIndex.get(index)!);
    const ends = members.flatMap(({ from, to }) => [bodies[from], bodies[to]]);
    bodies.push({
      x: ends.reduce((sum, end) => sum + end.x, 0) / ends.length,
      y: ends.reduce((sum, end) => sum + end.y, 0) / ends.length,
      width: 8 * members[0].nameLength + 30,
      height: 40,
    });
  }
  return bodies;
}
