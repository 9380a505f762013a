import type { Point } from '../../core';
import type { LayoutInput, LayoutItem } from './layoutData';
import type { LayoutFrame } from './layoutFrame';

/** How much the directions of branches count for their distance, beside the way over the root. */
const directness = 0.8;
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

/** Letters of a relation's label that get room on their line; longer ones may cover what stands beside. */
const readableLetters = 30;
/** Space before and behind such a label, with the arrowhead. */
const labelMargin = 30;

/** Length of a line on which a label with so many letters can be read. */
export const roomForLabel = (letters: number): number =>
  letters ? labelMargin + 7 * Math.min(letters, readableLetters) : 0;

/** Distance that each item needs from its parent for the label of their line to be seen between them. */
export function branchLabelRoom({ items, relations }: LayoutInput, frame: LayoutFrame): number[] {
  const room = items.map(() => 0);
  const reach = items.map((item) => Math.min(frame.along(item), frame.across(item)) / 2);
  for (const { from, to, labelLength } of relations) {
    const child = items[to].parent === from ? to : items[from].parent === to ? from : -1;
    if (child < 0 || !labelLength) continue;
    room[child] = Math.max(room[child], reach[from] + reach[to] + roomForLabel(labelLength));
  }
  return room;
}

/** How far the neighbours of an item are from it when they fill the space around it. */
const crowdRadius = (count: number, size: number) => 0.4 * size * Math.sqrt(count);

/**
 * In a mind map only the tree counts: cross relations don't bend its branches. A branch is as long as its
 * items need to stand side by side, and longer where the branch goes on.
 */
export function linkBranches(input: LayoutInput, frame: LayoutFrame): Link[] {
  const { items, settings } = input;
  const labelRoom = branchLabelRoom(input, frame);
  const size = items.map((item) => (frame.along(item) + frame.across(item)) / 2);
  const girth = items.map(() => 0);
  for (const [index, { parent }] of items.entries()) if (parent >= 0) girth[parent] += size[index] + 20;
  const ring = girth.map((sum, index) => {
    const { children } = items[index];
    const side = sum / (index === 0 ? 4 * Math.PI : 2 * Math.PI);
    return children ? Math.min(side, crowdRadius(children, sum / children)) : 0;
  });
  return items.slice(1).map(({ parent }, i) => {
    const labels = (size[parent] + size[i + 1]) / 2 + 30;
    const length = Math.max(
      shortestLink,
      labels,
      labelRoom[i + 1],
      ring[parent],
      0.6 * (ring[parent] + ring[i + 1]),
    );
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
    const most = Math.max(neighbours[from].size, neighbours[to].size);
    const crowd = Math.max(shortestLink, crowdRadius(most, extent / 2)) * settings.stretch;
    const length = settings.groups ? wished : Math.max(crowd, wished);
    const joint = jointOf.get(index);
    if (joint === undefined) return [{ from, to, length }];
    return [
      { from, to: items.length + joint, length: 0.75 * length },
      { from: items.length + joint, to, length: 0.75 * length },
    ];
  });
}

/**
 * Lengths of the shortest ways from each body to each other, row after row; infinite where none leads. Bodies join
 * one by one over a tree of links, then the links left over shorten what they can: diagrams have few of those.
 */
export function wishedDistances(count: number, links: Link[]): Float64Array {
  const distances = new Float64Array(count * count).fill(Number.POSITIVE_INFINITY);
  const linksOf = Array.from({ length: count }, (): Link[] => []);
  for (const link of links) {
    linksOf[link.from].push(link);
    linksOf[link.to].push(link);
  }
  const joined = new Set<number>();
  const inTree = new Set<Link>();
  for (let start = 0; start < count; start++) {
    if (joined.has(start)) continue;
    const piece = [start];
    joined.add(start);
    distances[start * count + start] = 0;
    for (const at of piece) {
      for (const link of linksOf[at]) {
        const next = link.from === at ? link.to : link.from;
        if (joined.has(next)) continue;
        for (const other of piece) {
          const distance = distances[at * count + other] + link.length;
          distances[next * count + other] = distances[other * count + next] = distance;
        }
        distances[next * count + next] = 0;
        joined.add(next);
        inTree.add(link);
        piece.push(next);
      }
    }
  }
  for (const link of links) if (!inTree.has(link)) takeShortcut(distances, count, link);
  return distances;
}

function takeShortcut(distances: Float64Array, count: number, { from, to, length }: Link): void {
  const nearer = (end: number, other: number): number[] => {
    const found: number[] = [];
    for (let i = 0; i < count; i++) {
      if (distances[end * count + i] + length < distances[other * count + i]) found.push(i);
    }
    return found;
  };
  const behind = nearer(to, from);
  for (const a of nearer(from, to)) {
    const way = distances[from * count + a] + length;
    for (const b of behind) {
      const distance = way + distances[to * count + b];
      if (distance < distances[a * count + b]) {
        distances[a * count + b] = distances[b * count + a] = distance;
      }
    }
  }
}

/**
 * Draws the members of each branch together, so that they lie beyond their parent as seen from the root and not
 * all around it. Branches are as far apart as their directions from the root ask for: wishing them farther would
 * push some onto the root.
 */
export function gatherBranches(distances: Float64Array, items: LayoutItem[], places: Point[]): void {
  const count = items.length;
  const branch: number[] = [];
  for (const [index, { parent }] of items.entries()) branch[index] = parent > 0 ? branch[parent] : index;
  const angles = places.map(({ x, y }) => Math.atan2(y - places[0].y, x - places[0].x));
  for (let i = 1; i < count; i++) {
    for (let j = 1; j < count; j++) {
      const pair = i * count + j;
      if (branch[i] !== branch[j]) {
        const [a, b] = [distances[i], distances[j]];
        const across = Math.sqrt(a * a + b * b - 2 * a * b * Math.cos(angles[i] - angles[j]));
        distances[pair] += directness * (across - distances[pair]);
        continue;
      }
      const inLine = Math.abs(distances[i] - distances[j]) > distances[pair] - 1;
      if (!inLine) distances[pair] *= gathering;
    }
  }
}
