/** Nodes and groups (by their places) that have the same neighbours. */
interface PowerGroup {
  nodes: number[];
  groups: number[];
}

/** One line that stands for the links from every node of one end to every node of the other. */
interface PowerEdge {
  from: PowerEnd;
  to: PowerEnd;
}

export type PowerEnd = { node: number } | { group: number };

export interface PowerGraph {
  /** Outer groups stand before the groups in them. */
  groups: PowerGroup[];
  edges: PowerEdge[];
}

interface Module {
  family: number;
  outgoing: Set<number>;
  incoming: Set<number>;
  children: number[];
}

const meet = (a: Set<number>, b: Set<number>): Set<number> => new Set([...a].filter((id) => b.has(id)));

/**
 * Groups nodes so that few lines say what many links said: again and again the two nodes or groups with most
 * neighbours in common are joined. Only nodes of one family join: a frame around items from far apart would
 * tear the drawing. Gives up, with nothing, when `inTime` says no.
 */
export function findPowerGroups(
  families: number[],
  links: { from: number; to: number }[],
  inTime: () => boolean,
): PowerGraph | undefined {
  const modules: Module[] = families.map((family) => ({
    family,
    outgoing: new Set(),
    incoming: new Set(),
    children: [],
  }));
  for (const { from, to } of links) {
    modules[from].outgoing.add(to);
    modules[to].incoming.add(from);
  }
  const roots = new Set(modules.keys());
  const join = (members: number[]) => {
    const [first, ...others] = members.map((id) => modules[id]);
    const id = modules.length;
    const joined: Module = {
      family: first.family,
      outgoing: others.reduce((common, { outgoing }) => meet(common, outgoing), first.outgoing),
      incoming: others.reduce((common, { incoming }) => meet(common, incoming), first.incoming),
      children: members,
    };
    modules.push(joined);
    for (const member of members) roots.delete(member);
    roots.add(id);
    for (const [ours, theirs] of [
      ['outgoing', 'incoming'],
      ['incoming', 'outgoing'],
    ] as const) {
      for (const neighbour of joined[ours]) {
        const back = modules[neighbour][theirs];
        back.add(id);
        for (const member of members) {
          back.delete(member);
          modules[member][ours].delete(neighbour);
        }
      }
    }
  };

  for (const twins of findTwins(modules)) join(twins);
  for (;;) {
    if (!inTime()) return undefined;
    const pair = closestPair(modules, roots);
    if (!pair) return listGroups(modules, roots);
    join(pair);
  }
}

/** Nodes that have all their neighbours in common: most of what there is to join, found at one go. */
function findTwins(modules: Module[]): number[][] {
  const alike = new Map<string, number[]>();
  for (const [id, { family, outgoing, incoming }] of modules.entries()) {
    if (!outgoing.size && !incoming.size) continue;
    const sorted = [outgoing, incoming].map((ids) => [...ids].sort((a, b) => a - b).join());
    const key = [family, ...sorted].join('|');
    const twins = alike.get(key);
    if (twins) twins.push(id);
    else alike.set(key, [id]);
  }
  return [...alike.values()].filter((twins) => twins.length > 1);
}

function closestPair(modules: Module[], roots: Set<number>): [number, number] | undefined {
  const common = new Map<number, number>();
  let best = 0;
  let bestKey = -1;
  for (const { outgoing, incoming } of modules) {
    for (const side of [outgoing, incoming]) {
      if (side.size < 2) continue;
      const members = [...side].filter((id) => roots.has(id)).sort((a, b) => a - b);
      for (let i = 0; i < members.length; i++) {
        for (let j = i + 1; j < members.length; j++) {
          if (modules[members[i]].family !== modules[members[j]].family) continue;
          const key = members[i] * modules.length + members[j];
          const shared = (common.get(key) ?? 0) + 1;
          common.set(key, shared);
          if (shared > best || (shared === best && key < bestKey)) {
            best = shared;
            bestKey = key;
          }
        }
      }
    }
  }
  return best ? [Math.floor(bestKey / modules.length), bestKey % modules.length] : undefined;
}

function listGroups(modules: Module[], roots: Set<number>): PowerGraph {
  const groups: PowerGroup[] = [];
  const ends = new Map<number, PowerEnd>();
  const list = (ids: Iterable<number>, group: PowerGroup | undefined) => {
    for (const id of ids) {
      const { outgoing, incoming, children } = modules[id];
      if (!children.length) {
        ends.set(id, { node: id });
        group?.nodes.push(id);
      } else if (!outgoing.size && !incoming.size) {
        // Its neighbours all went on to a larger group: no frame of its own.
        list(children, group);
      } else {
        ends.set(id, { group: groups.length });
        group?.groups.push(groups.length);
        const inner: PowerGroup = { nodes: [], groups: [] };
        groups.push(inner);
        list(children, inner);
      }
    }
  };
  list(roots, undefined);
  const edges = modules.flatMap(({ outgoing }, id) =>
    [...outgoing].map((to) => ({ from: ends.get(id)!, to: ends.get(to)! })),
  );
  return { groups, edges };
}
