import type { LayoutItem, LayoutRelation } from '../layoutData';
import { spreadInWedges, startAngle } from './wedges';

/** Times that siblings are sorted; mostly they come to rest before. */
const rounds = 10;

/**
 * The order in which a fan is spread so that relations across it are short: each branch turns towards those that it is
 * related to. Gives the places of the items, parents before their children.
 */
export function orderByRelations(items: LayoutItem[], across: LayoutRelation[]): number[] {
  const children = items.map((): number[] => []);
  for (const [index, { parent }] of items.entries()) if (parent >= 0) children[parent].push(index);
  const list = () => {
    const order = [0];
    for (const index of order) order.push(...children[index]);
    return order;
  };
  for (let round = 0; round < rounds; round++) {
    const angles = spreadInWedges(items, 0, () => 1, list()).map(({ x, y }) => Math.atan2(y, x));
    const pull = items.map(() => ({ x: 0, y: 0 }));
    for (const { from, to } of across) {
      const [one, other] = [branchTo(items, from), branchTo(items, to)];
      for (const [branch, rest, end] of [
        [one, other, to],
        [other, one, from],
      ] as const) {
        for (const index of branch) {
          if (rest.has(index)) continue;
          pull[index].x += Math.cos(angles[end]);
          pull[index].y += Math.sin(angles[end]);
        }
      }
    }
    for (const [parent, siblings] of children.entries()) {
      const middle = parent === 0 ? startAngle + Math.PI : angles[parent];
      // Around the root branches go half the way: all at once would run past each other.
      const eagerness = parent === 0 ? 0.5 : 1;
      const wishes = new Map(
        siblings.map((index) => {
          const { x, y } = pull[index];
          const turn = x || y ? wayRound(Math.atan2(y, x) - angles[index]) : 0;
          return [index, wayRound(angles[index] - middle) + eagerness * turn];
        }),
      );
      siblings.sort((a, b) => wishes.get(a)! - wishes.get(b)!);
    }
  }
  return list();
}

/** An angle as the shorter way round. */
const wayRound = (angle: number): number => Math.atan2(Math.sin(angle), Math.cos(angle));

/** An item and all above it but the root. */
function branchTo(items: LayoutItem[], index: number): Set<number> {
  const branch = new Set<number>();
  for (let at = index; at > 0; at = items[at].parent) branch.add(at);
  return branch;
}
