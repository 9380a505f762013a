import { Graph, layout } from '@dagrejs/dagre';
import type { Point } from '../../core';
import { roomForLabel } from './forces/links';
import type { LayoutInput, LayoutItem, LayoutResult, RelationRoute } from './layoutData';
import { isSideways, layoutFrame } from './layoutFrame';
import { findWays, type Way } from './lines/flowchartWays';
import { passLabel } from './lines/labelDetour';
import { laneWidth } from './lines/parallelLines';
import { makeRoom } from './makeRoom';

/** Ranks never close up, however little the layout is stretched. */
const smallestRankGap = 30;

/** Ranks of items along the relations, with routes that keep to the gaps between them. */
export function layOutFlowchart({ items, relations, settings }: LayoutInput): LayoutResult {
  const { direction, rotation, stretch } = settings;
  // On a page turned sideways the ranks change their direction, so that labels still fit into them.
  const swapped = isSideways(rotation);
  const rankDirection = swapped === (direction === 'TB') ? 'LR' : 'TB';
  const quarter = swapped ? (direction === 'TB' ? 1 : -1) : 0;
  const frame = layoutFrame({ ...settings, rotation: rotation - quarter * 270 });
  const gap = (15 + 10 * stretch) / 2;
  const graph = new Graph();
  graph.setGraph({
    rankdir: rankDirection,
    nodesep: 2 * gap,
    ranksep: smallestRankGap + Math.max(0, 50 * (stretch - 1)),
    edgesep: 20,
    rankalign: rankDirection === 'TB' ? 'bottom' : 'center',
  });
  graph.setDefaultEdgeLabel(() => ({}));

  const order = sortItems(items);
  const names = items.map(() => '');
  for (const [position, index] of order.entries()) {
    const item = items[index];
    names[index] = nodeName(position);
    graph.setNode(names[index], {
      width: frame.along(item) + (rankDirection === 'LR' ? 5 * item.children : 0),
      height: frame.across(item) + (rankDirection === 'TB' ? 10 * item.children : 0),
    });
  }
  const ways = findWays(relations, names.map(Number));
  /** The layout takes returns the other way round. */
  const nameEnds = ({ from, to, isReturn }: Way) =>
    (isReturn ? [names[to], names[from]] : [names[from], names[to]]) as [string, string];
  for (const way of ways) {
    // The gap between the ranks counts as well.
    const letters = Math.max(...way.relations.map((place) => relations[place].labelLength));
    const length = Math.max(20, roomForLabel(letters) - smallestRankGap);
    const breadth = 20 + laneWidth * (way.relations.length - 1);
    const [width, height] = rankDirection === 'TB' ? [breadth, length] : [length, breadth];
    graph.setEdge(...nameEnds(way), { width, height, labelpos: 'c' });
  }
  layout(graph);

  const turn = ({ x, y }: Point): Point => (quarter ? { x: -quarter * y, y: quarter * x } : { x, y });
  const across = direction === 'TB' ? 'x' : 'y';
  const nodes = order.map((index) => turn(graph.node(names[index]) as Point)[across]);
  // The chart is as good the other way round: the first child stands on the left, or above.
  const side = runsBackwards(order, items, nodes) ? -1 : 1;
  const read = ({ x, y }: Point): Point => (rankDirection === 'TB' ? { x: side * x, y } : { x, y: side * y });
  // Offsets belong to the chart as it stands with its ranks below one another.
  const shifts = items.map(({ offset }) => {
    const { x, y } = offset ?? { x: 0, y: 0 };
    return turn(rankDirection === 'LR' ? { x: y, y: x } : { x, y });
  });
  const middles = items.map(frame.middle);
  const places = items.map((_, index) => {
    const { x, y } = read(graph.node(names[index]) as Point);
    return turn({ x: x - middles[index].x, y: y - middles[index].y });
  });
  // What the user moved stays there; labels that it would cover step aside within their rank.
  const upright = layoutFrame(settings);
  const labels = items.map((item, index) => ({
    ...add(add(places[index], shifts[index]), upright.middle(item)),
    width: upright.along(item),
    height: upright.across(item),
  }));
  const carriers = items.map(({ offset }, index) => (offset ? -1 : index));
  for (const [index, move] of makeRoom(items, labels, carriers, across).entries()) {
    shifts[index] = add(shifts[index], move);
  }
  const routes: RelationRoute[] = relations.map(() => ({}));
  for (const way of ways) {
    const { from, to, isReturn } = way;
    const { points } = graph.edge(...nameEnds(way)) as { points: Point[] };
    if (isReturn) points.reverse();
    const end = { x: -middles[to].x, y: -middles[to].y };
    const inner = points
      .slice(1, -1)
      .map(read)
      .map((point, i) => {
        const share = (i + 1) / (points.length - 1);
        // To the next column a line runs at the height of the shapes; a longer one stays in its gap beside the labels.
        const level = rankDirection === 'LR' && points.length === 3 ? add(point, end) : point;
        return add(turn(level), mix(shifts[from], shifts[to], share));
      });
    const [first, last] = [add(places[from], shifts[from]), add(places[to], shifts[to])];
    const beside = { gap, rotation };
    if (rankDirection === 'LR') {
      // An arrow ends at the shape, not at the label above it, and runs apart from those that leave there.
      const bends = passLabel(items[to], last, inner.at(-1) ?? first, { ...beside, slope: 0.8 });
      inner.push(...bends.reverse());
    } else if (isReturn) inner.unshift(...passLabel(items[from], first, inner[0] ?? last, beside));
    const route = [first, ...inner, last];
    for (const place of way.relations) {
      routes[place].route = relations[place].from === from ? route : route.toReversed();
    }
  }
  return {
    items: places.map((place, index) => add(place, shifts[index])),
    relations: routes,
    groups: [],
    turn: 0,
  };
}

const nodeName = (position: number) => String(position).padStart(8, '0');
const add = (a: Point, b: Point): Point => ({ x: a.x + b.x, y: a.y + b.y });
const mix = (a: Point, b: Point, share: number): Point => ({
  x: a.x + (b.x - a.x) * share,
  y: a.y + (b.y - a.y) * share,
});

/** Whether most children come before their elder siblings. `places` go with the order. */
function runsBackwards(order: number[], items: LayoutItem[], places: number[]): boolean {
  const last = new Map<number, number>();
  let balance = 0;
  for (const [position, index] of order.entries()) {
    const { parent } = items[index];
    const before = last.get(parent);
    if (before !== undefined) balance += Math.sign(places[position] - before);
    last.set(parent, places[position]);
  }
  return balance < 0;
}

/** Places of the items in the order in which they came. */
function sortItems(items: LayoutItem[]): number[] {
  return items.map((_, index) => index).sort((a, b) => items[a].index - items[b].index);
}
