import type { LayoutRelation } from '../layoutData';

/** Relations of the same two items: they share a way with room for all their lines. */
export interface Way {
  from: number;
  to: number;
  /** Places in the list of relations. */
  relations: number[];
  /** It leads back to an item from which one comes to it. */
  isReturn: boolean;
}

/**
 * The ways between items, in an order from which few of them cross: of several returns to one item the first passes on
 * one side of the chart, the others on the other side. `positions` tells in which order the items come.
 */
export function findWays(relations: readonly LayoutRelation[], positions: readonly number[]): Way[] {
  const byEnds = new Map<string, Way>();
  for (const [place, { from, to }] of relations.entries()) {
    const isOnwards = positions[from] < positions[to];
    const key = isOnwards ? `${from} ${to}` : `${to} ${from}`;
    const way = byEnds.get(key);
    if (!way) byEnds.set(key, { from, to, relations: [place], isReturn: false });
    else {
      if (isOnwards) Object.assign(way, { from, to });
      way.relations.push(place);
    }
  }
  const near = ({ from, to }: Way) => Math.min(positions[from], positions[to]);
  const far = ({ from, to }: Way) => Math.max(positions[from], positions[to]);
  const ways = [...byEnds.values()].sort((a, b) => far(a) - far(b) || near(a) - near(b));
  markReturns(ways, positions);

  const start = ({ from, to, isReturn }: Way) => positions[isReturn ? to : from];
  const firstReturns = new Map<number, Way>();
  const aside = new Set<Way>();
  for (const way of ways.filter(({ isReturn }) => isReturn)) {
    const first = firstReturns.get(way.to);
    if (first) aside.add(first);
    else firstReturns.set(way.to, way);
  }
  return ways.sort((a, b) => start(a) - start(b) || Number(aside.has(b)) - Number(aside.has(a)));
}

/** Goes all ways from the first item on. */
function markReturns(ways: readonly Way[], positions: readonly number[]): void {
  const leaving: Way[][] = positions.map(() => []);
  for (const way of ways) leaving[way.from].push(way);
  const isPassed: boolean[] = [];
  const isOnTheWay: boolean[] = [];
  const visit = (item: number) => {
    if (isPassed[item]) return;
    isPassed[item] = isOnTheWay[item] = true;
    for (const way of leaving[item]) {
      way.isReturn = isOnTheWay[way.to] ?? false;
      visit(way.to);
    }
    isOnTheWay[item] = false;
  };
  for (const item of positions.keys()) visit(item);
}
