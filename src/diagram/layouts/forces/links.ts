import type { LayoutInput } from '../layoutData';
import type { LayoutFrame } from '../layoutFrame';
import { breadthOf } from './simulation';

/** Two bodies and how far apart they would like to be. */
export interface Link {
  from: number;
  to: number;
  length: number;
  /** Nearer than this they don't want to be on the page, whichever way that is: forces see it narrower than it is. */
  least?: number;
  /** 1 when missing. */
  strength?: number;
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

/** Forces push neighbours farther apart than their links ask for. */
const closeness = 0.62;
/**
 * So many children of one parent stand in two rings, so that each line runs free between the labels before it. For
 * more, and in large maps, that would take them out of sight.
 */
const crowd = { least: 17, most: 100, map: 600 } as const;
/** Room that a line takes between two labels. */
const lineRoom = 28;

/** Links of a mind map's tree: longer where labels, or the children all around an item, need it. */
export function linkBranches(input: LayoutInput, frame: LayoutFrame): Link[] {
  const { items, settings } = input;
  const labelRoom = branchLabelRoom(input, frame);
  const breadth = breadthOf(settings);
  // As wide as forces see them.
  const size = items.map((item) => (frame.along(item) / breadth + frame.across(item)) / 2);
  const girth = items.map(() => 0);
  for (const [index, { parent }] of items.entries()) if (parent >= 0) girth[parent] += size[index] + lineRoom;
  const isCrowded = items.map(
    ({ children }) => children >= crowd.least && children <= crowd.most && items.length <= crowd.map,
  );
  /** How far the children of an item are from it to stand all around. */
  const around = girth.map((sum, index) => {
    const { children } = items[index];
    if (!children) return 0;
    const side = sum / (index === 0 ? 4 * Math.PI : 3 * Math.PI);
    return isCrowded[index] ? side : Math.min(side, crowdRadius(children, sum / children));
  });
  return items.slice(1).map(({ id, parent, children }, i) => {
    // By their ids neighbours take turns, and none changes its ring when another one goes.
    const isOuter = id % 2 === 1 || children > 0;
    const ring = around[parent] + (isOuter ? size[i + 1] + lineRoom : 0);
    const labels = (size[parent] + size[i + 1]) / 2 + 40;
    const room = Math.max(shortestLink, labels, around[parent], 0.6 * (around[parent] + around[i + 1]));
    const length = Math.max(closeness * room, isCrowded[parent] ? ring : 0, labelRoom[i + 1]);
    const least = settings.stretch * shortestLink;
    return { from: parent, to: i + 1, length: settings.stretch * length, least };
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
