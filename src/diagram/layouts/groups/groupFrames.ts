import type { GroupFrame } from '../../records';
import { type Body, boxAround, boxOf } from '../arrangement';
import type { LayoutInput, RelationRoute } from '../layoutData';
import type { PowerEnd, PowerGraph } from './powerGroups';

/** Space between the labels of a group and its frame, and between a frame and the frames in it. */
export const framePadding = 14;

/** Draws a frame around each group, and ends relations at frames where one line stands for several. */
export function frameGroups(
  input: LayoutInput,
  labels: Body[],
  power: PowerGraph,
  routes: RelationRoute[],
): GroupFrame[] {
  const { items, settings } = input;
  const members = power.groups.map(() => [] as number[]);
  const boxes = power.groups.map(() => ({ left: 0, right: 0, top: 0, bottom: 0 }));
  // Groups in a group stand behind it: the innermost come first.
  for (let index = power.groups.length - 1; index >= 0; index--) {
    const { nodes, groups } = power.groups[index];
    members[index].push(...nodes, ...groups.flatMap((group) => members[group]));
    const inside = [...nodes.map((node) => boxOf(labels[node])), ...groups.map((group) => boxes[group])];
    boxes[index] = boxAround(inside, framePadding);
  }
  const ids = nameFrames(members.map((places) => places.map((place) => items[place].id)));
  const frames = boxes.map(
    ({ left, right, top, bottom }, index): GroupFrame => ({
      id: ids[index],
      corners: [
        { x: left, y: top },
        { x: right, y: top },
        { x: right, y: bottom },
        { x: left, y: bottom },
      ],
      members: new Set(members[index].map((place) => items[place].id)),
      reach: new Set(),
    }),
  );
  if (settings.powerEdges) combineRelations(input, power, members, frames, routes);
  return frames;
}

/** The smallest id of its items names a frame, so that it keeps its name; an outer frame yields to an inner one. */
function nameFrames(members: number[][]): (number | string)[] {
  const taken = new Set<number | string>();
  return members
    .toReversed()
    .map((ids) => {
      let name: number | string = Math.min(...ids);
      while (taken.has(name)) name = `${name}+`;
      taken.add(name);
      return name;
    })
    .reverse();
}

function combineRelations(
  { items, relations }: LayoutInput,
  power: PowerGraph,
  members: number[][],
  frames: GroupFrame[],
  routes: RelationRoute[],
): void {
  const places = (end: PowerEnd) => ('group' in end ? members[end.group] : [end.node]);
  const frame = (end: PowerEnd) => ('group' in end ? frames[end.group] : undefined);
  const edges = new Map<string, { from?: GroupFrame; to?: GroupFrame }>();
  for (const { from, to } of power.edges) {
    const ends = { from: frame(from), to: frame(to) };
    for (const start of places(from)) {
      for (const end of places(to)) {
        edges.set(`${start}:${end}`, ends);
        ends.from?.reach.add(items[end].id);
        ends.to?.reach.add(items[start].id);
      }
    }
  }
  for (const [index, { from, to }] of relations.entries()) {
    const ends = edges.get(`${from}:${to}`);
    if (!ends?.from && !ends?.to) continue;
    routes[index] = { fromGroup: ends.from?.id, toGroup: ends.to?.id };
  }
}
