import { Calculator } from 'webcola';
import type { LayoutInput, LayoutItem } from './layoutData';
import type { LayoutFrame } from './layoutFrame';

/** Share of their distance that the members of a branch keep. */
const gathering = 0.75;

/** Two bodies and how far apart they would like to be. */
export interface Link {
  from: number;
  to: number;
  length: number;
}

/** No two items of a diagram without frames come closer than this. */
const shortestLink = 150;

/**
 * In a mind map only the tree counts: cross relations don't bend its branches. A branch is as long as its
 * items need to stand side by side, and longer where the branch goes on.
 */
export function linkBranches({ items, settings }: LayoutInput, frame: LayoutFrame): Link[] {
  const size = items.map((item) => (frame.along(item) + frame.across(item)) / 2);
  const girth = items.map(() => 0);
  for (const [index, { parent }] of items.entries()) if (parent >= 0) girth[parent] += size[index] + 20;
  const ring = girth.map((sum, index) => sum / (index === 0 ? 4 * Math.PI : 2 * Math.PI));
  return items.slice(1).map(({ parent }, i) => {
    const labels = (size[parent] + size[i + 1]) / 2 + 30;
    const length = Math.max(shortestLink, labels, ring[parent], 0.6 * (ring[parent] + ring[i + 1]));
    return { from: parent, to: i + 1, length: settings.stretch * length };
  });
}

/** Links of all relations, longer where the two ends have many other neighbours. */
export function linkRelations(input: LayoutInput, frame: LayoutFrame): Link[] {
  const { items, relations, joints, settings } = input;
  const closeness = settings.powerEdges ? 0.4 : 1;
  const neighbours = items.map(() => new Set<number>());
  for (const { from, to } of relations) {
    neighbours[from].add(to);
    neighbours[to].add(from);
  }
  const jointOf = new Map(joints.flatMap((joint, place) => joint.relations.map((index) => [index, place])));
  return relations.flatMap(({ index, from, to }) => {
    const a = items[from];
    const b = items[to];
    const extent = Math.min(frame.along(a) + frame.along(b), frame.across(a) + frame.across(b));
    const base = 1.3 * settings.stretch * (25 * closeness + 0.5 * extent);
    let strangers = neighbours[from].size + neighbours[to].size;
    for (const neighbour of neighbours[from]) if (neighbours[to].has(neighbour)) strangers -= 2;
    const wished = Math.min(base, 45 * (1 + settings.stretch * Math.sqrt(strangers)));
    const length = settings.groups ? wished : Math.max(shortestLink * settings.stretch, wished);
    const joint = jointOf.get(index);
    if (joint === undefined) return [{ from, to, length }];
    return [
      { from, to: items.length + joint, length: 0.75 * length },
      { from: items.length + joint, to, length: 0.75 * length },
    ];
  });
}

/** Lengths of the shortest ways from each body to each other, row after row. */
export function wishedDistances(count: number, links: Link[]): Float64Array {
  const matrix = new Calculator(
    count,
    links,
    (link) => link.from,
    (link) => link.to,
    (link) => link.length,
  ).DistanceMatrix();
  const distances = new Float64Array(count * count);
  for (const [i, row] of matrix.entries()) distances.set(row, i * count);
  return distances;
}

/**
 * Draws the members of each branch together, so that they lie beyond their parent as seen from the root and not
 * all around it.
 */
export function gatherBranches(distances: Float64Array, items: LayoutItem[]): void {
  const count = items.length;
  const branch: number[] = [];
  for (const [index, { parent }] of items.entries()) branch[index] = parent > 0 ? branch[parent] : index;
  for (let i = 1; i < count; i++) {
    for (let j = 1; j < count; j++) {
      const pair = i * count + j;
      const inLine = Math.abs(distances[i] - distances[j]) > distances[pair] - 1;
      if (branch[i] === branch[j] && !inLine) distances[pair] *= gathering;
    }
  }
}
