/*
 * Packs each outer group into one rectangular block, moves the blocks as whole bodies, and unpacks
 * them into one middle per item. Blocks and bodies are parallel lists: one index means the same
 * rectangle in both, and the links between blocks use it too. Blocks are built twice, first in
 * item order to learn roughly where everything lands, then with members sorted by where their
 * outside neighbours landed. Both builds list the blocks in the same order, since that depends
 * only on groups and items.
 */
import type { Point } from '../../../core';
import { Arrangement, type Body } from '../arrangement';
import { type Link, roomForLabel } from '../forces/links';
import { breadthOf, letForcesAct } from '../forces/simulation';
import type { LayoutInput } from '../layoutData';
import type { LayoutFrame } from '../layoutFrame';
import { type Block, breakIntoRows, labelBlock, padBlock, stackBlocks } from '../trees/blocks';
import { framePadding } from './groupFrames';
import type { PowerGraph } from './powerGroups';

/**
 * Members of a group stand in rows, so that their frame is small and easy to read; forces place the groups and
 * the items that have none. Then members change places within their group, each toward its own neighbours.
 * Gives the middles of the labels.
 */
export function placeGroups(
  input: LayoutInput,
  frame: LayoutFrame,
  start: Point[],
  power: PowerGraph,
): Point[] {
  const { settings } = input;
  const space = (settings.powerEdges ? 25 : 40) * settings.stretch;
  // A body starts at the mean of its members' points and is larger than its block by `space`, half
  // of it on each side.
  const place = (blocks: Block[], near: Point[]): Body[] =>
    blocks.map(({ width, height, places }) => ({
      ...middleOf(places.map(([node]) => near[node])),
      width: width + space,
      height: height + space,
    }));
  // With all pulls equal, the sorting falls back to item order.
  const blocks = buildBlocks(
    input,
    frame,
    power,
    start.map(() => ({ x: 0, y: 0 })),
  );
  const bodies = place(blocks, start);
  const points = bodies.map(() => ({ x: 0, y: 0 }));
  letForcesAct(bodies, linkBlocks(input, blocks, bodies), { points, lines: [], settings });
  const rough = spreadBlocks(blocks, bodies);
  const sorted = buildBlocks(input, frame, power, findPulls(input, blocks, rough));
  // Sorted rows may break elsewhere and change the size of a block, so the bodies are made anew
  // and have to be moved apart.
  const final = place(sorted, rough);
  new Arrangement(final).moveApart();
  return spreadBlocks(sorted, final);
}

/**
 * An empty list would give 0 / 0, thus NaN: callers pass at least one point.
 */
const middleOf = (points: Point[]): Point => ({
  x: points.reduce((sum, { x }) => sum + x, 0) / points.length,
  y: points.reduce((sum, { y }) => sum + y, 0) / points.length,
});

/** One block for each outer group and each item without a group. */
function buildBlocks(input: LayoutInput, frame: LayoutFrame, power: PowerGraph, pulls: Point[]): Block[] {
  const gap = { x: 14 * input.settings.stretch, y: 14 * input.settings.stretch };
  const build = (group: number): Block => {
    const { nodes, groups } = power.groups[group];
    const inner = breakIntoRows(groups.map(build), gap);
    const inRows = (order: number[]) =>
      breakIntoRows(
        order.map((node) => labelBlock(input, frame, node)),
        gap,
        true,
      );
    const byHeight = nodes.toSorted((a, b) => pulls[a].y - pulls[b].y || a - b);
    // Trial rows tell how many nodes to take at a time: 7 nodes in 3 rows give slices of 3, 3 and
    // 1. The pull's y decides the slice, its x the order in it.
    const perRow = Math.ceil(nodes.length / Math.max(1, inRows(nodes).length));
    const order: number[] = [];
    for (let i = 0; i < nodes.length; i += perRow) {
      order.push(...byHeight.slice(i, i + perRow).sort((a, b) => pulls[a].x - pulls[b].x || a - b));
    }
    return padBlock(stackBlocks([...inRows(order), ...inner], gap.y), framePadding);
  };
  // Nested groups are built by the group around them, so they get no block of their own here.
  const nested = new Set(power.groups.flatMap(({ groups }) => groups));
  const grouped = new Set(power.groups.flatMap(({ nodes }) => nodes));
  return [
    ...power.groups.flatMap((_, group) => (nested.has(group) ? [] : [build(group)])),
    ...input.items.flatMap((_, node) => (grouped.has(node) ? [] : [labelBlock(input, frame, node)])),
  ];
}

function linkBlocks({ relations, settings }: LayoutInput, blocks: Block[], bodies: Body[]): Link[] {
  const owner = ownersOf(blocks);
  const breadth = breadthOf(settings);
  const reach = bodies.map(({ width, height }) => 0.3 * (width / breadth + height));
  const links = new Map<number, Link>();
  for (const relation of relations) {
    const from = Math.min(owner[relation.from], owner[relation.to]);
    const to = Math.max(owner[relation.from], owner[relation.to]);
    if (from === to) continue;
    // Both directions share a key, as `from` is the smaller: blocks 1 and 3 of 5 give 1 * 5 + 3 =
    // 8. The longest link wins, so that the longest label finds room.
    const key = from * blocks.length + to;
    const length = reach[from] + reach[to] + 0.5 * roomForLabel(relation.labelLength);
    if (length > (links.get(key)?.length ?? 0)) links.set(key, { from, to, length });
  }
  return [...links.values()];
}

/** Where each item would like to be in its block: toward its neighbours in other blocks. */
function findPulls({ relations }: LayoutInput, blocks: Block[], places: Point[]): Point[] {
  const owner = ownersOf(blocks);
  const neighbours = places.map((): Point[] => []);
  for (const { from, to } of relations) {
    if (owner[from] === owner[to]) continue;
    neighbours[from].push(places[to]);
    neighbours[to].push(places[from]);
  }
  // Several relations to one neighbour weigh more in the mean. Without neighbours outside its
  // block, an item is pulled to where it already is.
  return places.map((place, node) => middleOf(neighbours[node].length ? neighbours[node] : [place]));
}

function ownersOf(blocks: Block[]): number[] {
  const owner: number[] = [];
  for (const [index, { places }] of blocks.entries()) for (const [node] of places) owner[node] = index;
  return owner;
}

function spreadBlocks(blocks: Block[], bodies: Body[]): Point[] {
  const middles: Point[] = [];
  for (const [index, { width, height, places }] of blocks.entries()) {
    // Uses the block's own size, without the space around it: a body at x 100 with a block 60 wide
    // has its corner at 70, so a place at 10 in it comes to 80.
    const corner = { x: bodies[index].x - width / 2, y: bodies[index].y - height / 2 };
    for (const [node, { x, y }] of places) middles[node] = { x: corner.x + x, y: corner.y + y };
  }
  return middles;
}
