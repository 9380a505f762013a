/*
 * Turns a layout input into final item points, label boxes and joint middles. A first drawing
 * comes from groups, a tree or columns, or else from a fan that forces then pull into shape; after
 * that all kinds take the same steps. Bodies are centred on the middles of labels, while user
 * offsets and results count from the items' points, so `middles` is added or subtracted at each
 * crossing. The list of bodies holds the items first and the joints after them, and later steps
 * rely on that order.
 */
import type { Point } from '../../core';
import { Arrangement, type Body } from './arrangement';
import { linkRelations } from './forces/links';
import { makeSeparations } from './forces/separations';
import { letForcesAct } from './forces/simulation';
import { placeGroups } from './groups/groupedPlaces';
import { framePadding } from './groups/groupFrames';
import type { PowerGraph } from './groups/powerGroups';
import { type LayoutInput, turnFor } from './layoutData';
import { type LayoutFrame, layoutFrame } from './layoutFrame';
import { makeRoom } from './makeRoom';
import { findCarriers, keepOffsets, placeByParents } from './offsets';
import { hangBranches, listInColumns, stackFamilies } from './trees/orderlyTrees';
import { spreadInWedges } from './trees/wedges';

interface LabelPlaces {
  /** Points of the items, and the boxes of their labels. */
  places: Point[];
  labels: Body[];
  /**
   * Middles, in the order of the input's joints.
   */
  joints: Point[];
  /**
   * In radians.
   */
  turn: number;
}

/** Draws the layout's figure, or lets links pull, keeps what the user demands, and moves labels apart. */
export function placeLabels(input: LayoutInput, power: PowerGraph | undefined): LabelPlaces {
  const { items, settings } = input;
  const frame = layoutFrame(settings);
  const middles = items.map(frame.middle);
  const fan = (turn: number) => spreadInWedges(items, turn, () => 200 * settings.stretch);
  const turn = turnFor(input, fan);
  // Trees and columns keep their order even if there are groups; those then only take part in
  // moving labels apart.
  const orderly =
    power?.groups.length && !settings.hierarchical && !settings.columns
      ? placeGroups(input, frame, fan(turn), power)
      : drawTree(input, frame);
  // These drawings give middles, but `makeBodies` expects points and adds the middles itself.
  const start = orderly?.map(({ x, y }, index) => ({ x: x - middles[index].x, y: y - middles[index].y }));
  const bodies = makeBodies(input, frame, start ?? fan(turn), middles);
  if (!orderly) {
    // From the body's centre back to the item's point. Joints have no entry in `middles`, so their
    // point is their centre.
    const points = bodies.map((_, index) => ({ x: -(middles[index]?.x ?? 0), y: -(middles[index]?.y ?? 0) }));
    letForcesAct(bodies, linkRelations(input, frame), { points, lines: [], settings });
  }
  // Only items are passed on here: joints stay where they are until bodies are moved apart.
  const drawn = items.map((_, index) => ({
    x: bodies[index].x - middles[index].x,
    y: bodies[index].y - middles[index].y,
  }));
  for (const [index, { x, y }] of placeByParents(items, drawn).entries()) {
    Object.assign(bodies[index], { x: x + middles[index].x, y: y + middles[index].y });
  }
  const groups = (power?.groups ?? []).map(({ nodes, groups }) => ({
    leaves: nodes,
    groups,
    padding: framePadding,
  }));
  new Arrangement(bodies, makeSeparations(input, frame), groups).moveApart();

  const labels = keepOffsets(items, frame, bodies);
  // Sideways nothing changes about what lies below what.
  const moves = makeRoom(items, labels, findCarriers(items), settings.hierarchical ? 'x' : undefined);
  for (const [index, { x, y }] of moves.entries()) {
    labels[index].x += x;
    labels[index].y += y;
  }
  // Must follow the moves above, or points and labels would no longer fit together.
  const places = labels.map(({ x, y }, index) => ({ x: x - middles[index].x, y: y - middles[index].y }));
  const joints = bodies.slice(items.length).map(({ x, y }) => ({ x, y }));
  return { places, labels, joints, turn };
}

/** The middles of the labels in layouts that need no forces. */
function drawTree(input: LayoutInput, frame: LayoutFrame): Point[] | undefined {
  // Columns win over a hierarchy. Undefined tells the caller to let forces act.
  const { hierarchical, columns, conceptMap, groups, stretch } = input.settings;
  const gap = { x: 30 * stretch, y: (conceptMap ? 90 : 40) * stretch };
  if (columns) return listInColumns(input, frame, { x: 30 * stretch, y: 20 * stretch });
  if (!hierarchical) return undefined;
  return groups ? stackFamilies(input, frame, gap) : hangBranches(input, frame, gap);
}

function makeBodies(input: LayoutInput, frame: LayoutFrame, start: Point[], middles: Point[]): Body[] {
  const { items, relations, joints, settings } = input;
  // The margin is shared by both sides: 12 at stretch 1 leaves 6 around a label.
  const margin = settings.groups ? 12 : settings.hierarchical ? 25 : 35;
  const bodies = items.map((item, index) => ({
    x: start[index].x + middles[index].x,
    y: start[index].y + middles[index].y,
    width: frame.along(item) + margin * settings.stretch,
    height: frame.across(item) + margin * settings.stretch,
  }));
  // Joints name relations by their index in the reply, which need not be their position in this
  // list.
  const byIndex = new Map(relations.map((relation) => [relation.index, relation]));
  for (const joint of joints) {
    const members = joint.relations.map((index) => byIndex.get(index)!);
    const ends = members.flatMap(({ from, to }) => [bodies[from], bodies[to]]);
    // An item counts once for each relation that it ends: with ends at 0 and 100, and at 0 and
    // 200, the joint starts at 300 / 4 = 75. A joint needs at least one relation, as its width
    // comes from the first.
    bodies.push({
      x: ends.reduce((sum, end) => sum + end.x, 0) / ends.length,
      y: ends.reduce((sum, end) => sum + end.y, 0) / ends.length,
      width: 8 * members[0].nameLength + 30,
      height: 40,
    });
  }
  return bodies;
}
