import type { LaidOutItem, LaidOutReply } from '../../records';

/** An item's place in the tree: places of items and parents count in the order of the tree. */
interface TreeNode {
  /** Its place in the reply. */
  index: number;
  parent: number;
  level: number;
  children: number;
}

/** Stands for the item that one was reached from, until there is one. */
const unreached = -2;

/**
 * The tree by which a diagram is laid out: found breadth first from its root along the links to parents, so
 * that all items of a level and all children of one parent stand together.
 */
export function buildSpanningTree(reply: LaidOutReply, focus?: number): TreeNode[] {
  const items = reply.i;
  if (!items.length) return [];
  const chosen = Math.max(
    0,
    items.findIndex(({ i }) => i === focus),
  );
  const start = items[chosen].p >= 0 && items[chosen].c === 0 ? items[chosen].p : chosen;
  const neighbours = findNeighbours(items);

  const order: number[] = [];
  const from = new Int32Array(items.length).fill(unreached);
  const search = (first: number, cameFrom: number) => {
    from[first] = cameFrom;
    for (let i = order.push(first) - 1; i < order.length; i++) {
      const at = order[i];
      const came = from[at];
      const parent = items[at].p;
      const sequence = came < 0 ? -1 : items[came].sn;
      const rank = (next: number) => {
        if (next === came) return 0;
        if (came !== parent && sequence !== -1 && items[next].sn > sequence) return 1;
        return next === parent ? 2 : 3;
      };
      const next = neighbours[at].filter((neighbour) => from[neighbour] === unreached);
      next.sort((a, b) => rank(a) - rank(b) || items[a].sn - items[b].sn || items[a].i - items[b].i);
      for (const neighbour of next) {
        // Two items may each be the other's parent.
        if (from[neighbour] !== unreached) continue;
        from[neighbour] = at;
        order.push(neighbour);
      }
    }
  };
  search(start, start === chosen ? -1 : chosen);
  // What no link reaches hangs at the root, each piece with its own tree.
  for (const index of items.keys()) if (from[index] === unreached) search(index, start);
  return listTree(order, from);
}

function listTree(order: number[], from: Int32Array): TreeNode[] {
  const [start] = order;
  const levels = new Int32Array(from.length);
  for (const index of order) if (index !== start) levels[index] = levels[from[index]] + 1;
  const sorted = order.toSorted((a, b) => levels[a] - levels[b]);
  const places = new Int32Array(from.length);
  for (const [place, index] of sorted.entries()) places[index] = place;
  const nodes: TreeNode[] = sorted.map((index) => ({
    index,
    parent: index === start ? -1 : places[from[index]],
    level: levels[index],
    children: 0,
  }));
  for (const node of nodes) if (node.parent >= 0) nodes[node.parent].children++;
  return nodes;
}

function findNeighbours(items: LaidOutItem[]): number[][] {
  const neighbours = items.map((): number[] => []);
  for (const [index, { p }] of items.entries()) {
    if (!items[p] || p === index) continue;
    neighbours[index].push(p);
    neighbours[p].push(index);
  }
  return neighbours;
}
