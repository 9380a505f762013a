import type { Point } from '../../core';
import type { Body } from './arrangement';
import type { Clock } from './computeLayout';
import type { LayoutInput, LayoutItem } from './layoutData';
import { layoutFrame } from './layoutFrame';
import { branchLabelRoom } from './links';
import { covers, crosses } from './sight';

const directions = 32;
const step = 50;
const farthest = 2000;
/** A line that leads over another one is worth as much as this way around. */
const detour = 120;
/** After this time the branches left over stay where they began. */
const patience = 500;

/**
 * Once the user has moved something, everything that was there keeps its place. Each branch that came later is
 * drawn by itself, and put near its parent and the place that it had, where it covers no one and crosses few lines.
 */
export function placeNewBranches(
  input: LayoutInput,
  branches: number[][],
  labels: Body[],
  draw: (branch: LayoutInput) => Body[],
  clock: Clock,
): void {
  const deadline = clock() + patience;
  const { items, settings } = input;
  const labelRoom = branchLabelRoom(input, layoutFrame(settings));
  const isNew = new Set(branches.flat());
  const standing = items.flatMap((_, index) => (isNew.has(index) ? [] : [index]));
  for (const branch of branches) {
    if (clock() > deadline) return;
    const [top] = branch;
    const parent = labels[items[top].parent];
    const { stood } = items[top];
    const shape = draw(cutOut(input, branch));
    const others = standing.filter((index) => index !== items[top].parent);
    const lines = others.flatMap((index): [Body, Body][] =>
      items[index].parent >= 0 ? [[labels[items[index].parent], labels[index]]] : [],
    );
    const boxes = standing.map((index) => labels[index]);
    const at = (place: Point) =>
      shape.map((body) => ({ ...body, x: place.x + body.x - shape[0].x, y: place.y + body.y - shape[0].y }));
    let best: { place: Point; cost: number } | undefined;
    const nearest = Math.max(3 * step, labelRoom[top]);
    for (let way = nearest; way < Math.min(farthest, best?.cost ?? farthest); way += step) {
      for (let turn = 0; turn < directions; turn++) {
        const angle = (2 * Math.PI * turn) / directions;
        const place = { x: parent.x + way * Math.cos(angle), y: parent.y + way * Math.sin(angle) };
        const bodies = at(place);
        if (bodies.some((body) => boxes.some((box) => covers(body, box)))) continue;
        const own = bodies.map((body, i) => [
          i ? bodies[branch.indexOf(items[branch[i]].parent)] : parent,
          body,
        ]);
        const crossings = own.reduce(
          (sum, [from, to]) => sum + lines.filter((line) => crosses(from, to, ...line)).length,
          0,
        );
        const moved = stood ? Math.hypot(place.x - parent.x - stood.x, place.y - parent.y - stood.y) : 0;
        const cost = way + detour * crossings + moved;
        if (!best || cost < best.cost) best = { place, cost };
      }
    }
    if (best)
      for (const [i, { x, y }] of at(best.place).entries()) Object.assign(labels[branch[i]], { x, y });
    standing.push(...branch);
  }
}

/** Branches without a place of their own whose neighbours have one, each from its top down. */
export function findNewBranches(items: LayoutItem[]): number[][] {
  const isPlaced = items.map(({ offset }) => offset !== undefined);
  const holds = [...isPlaced];
  for (let i = items.length - 1; i > 0; i--) if (holds[i]) holds[items[i].parent] = true;
  const branchOf = new Map<number, number[]>();
  for (const [index, { parent }] of items.entries()) {
    if (parent < 0 || holds[index]) continue;
    const branch = branchOf.get(parent);
    if (branch) {
      branch.push(index);
      branchOf.set(index, branch);
    } else if (isPlaced[parent] || holds[parent]) branchOf.set(index, [index]);
  }
  return [...new Set(branchOf.values())];
}

/** A branch as a diagram of its own. */
function cutOut({ items, relations, settings }: LayoutInput, branch: number[]): LayoutInput {
  const placeOf = new Map(branch.map((index, place) => [index, place]));
  const level = items[branch[0]].level;
  return {
    settings,
    items: branch.map((index) => ({
      ...items[index],
      parent: placeOf.get(items[index].parent) ?? -1,
      level: items[index].level - level,
      previous: undefined,
    })),
    relations: relations.flatMap((relation) => {
      const [from, to] = [placeOf.get(relation.from), placeOf.get(relation.to)];
      return from === undefined || to === undefined ? [] : { ...relation, from, to };
    }),
    joints: [],
  };
}
