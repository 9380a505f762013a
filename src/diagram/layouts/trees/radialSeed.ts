import type { Point } from '../../../core';
import { branchLabelRoom } from '../forces/links';
import type { LayoutInput, LayoutItem } from '../layoutData';
import { layoutFrame } from '../layoutFrame';
import { startAngle } from './wedges';

/** How much each item of a branch adds to the share of the circle that the branch gets. */
const childWeight = 0.25;

interface Extents {
  along: number;
  across: number;
}

const sum = (values: number[]) => values.reduce((total, value) => total + value, 0);
const mean = (values: number[]) => (values.length ? sum(values) / values.length : 0);

/** Places every item on a ring around its parent, the root at (0, 0): a mind map by itself. */
export function placeRadially(input: LayoutInput, turn = 0): Point[] {
  const { items, settings } = input;
  if (!items.length) return [];
  const frame = layoutFrame(settings);
  const { along, across } = frame;
  const grandchildren = new Array<number>(items.length).fill(0);
  for (const item of items) {
    const grandparent = items[item.parent]?.parent ?? -1;
    if (grandparent >= 0) grandchildren[grandparent]++;
  }
  const shares = items.map(() => 1);
  for (let i = items.length - 1; i > 0; i--) {
    // A branch of n items below its first has the share 1 + n / 4.
    shares[items[i].parent] += shares[i] - 1 + childWeight;
  }
  const ringStep = baseDistance(input);
  const upward = settings.hierarchical ? findUpward(input) : undefined;
  const places: Point[] = [{ x: 0, y: 0 }];
  /** Half the angle in which an item may spread its children, and the half angle of its own place. */
  const spread = new Array<number>(items.length).fill(Math.PI);
  const slot = new Array<number>(items.length).fill(Math.PI);

  const labelRoom = branchLabelRoom(input, frame);

  const distanceOf = (run: number[], parent: number, siblings: Extents) => {
    const extents = siblings.along + along(items[parent]) + siblings.across + across(items[parent]);
    const crowd = 2 + Math.sqrt(items[parent].children + childWeight * grandchildren[parent]);
    const labels = Math.max(...run.map((index) => labelRoom[index]));
    const least = Math.max(150, labels) * settings.stretch;
    return Math.max(least, 0.225 * (crowd * ringStep + settings.stretch * extents));
  };
  /** `ring` counts outwards from the distance, in steps of one label. */
  const place = (index: number, angle: number, distance: number, ring: number, siblings: Extents) => {
    const parent = items[index].parent;
    const grandparent = items[parent].parent;
    const at = places[parent];
    const outward =
      grandparent < 0 ? 0 : Math.atan2(at.y - places[grandparent].y, at.x - places[grandparent].x);
    const [cosine, sine] = [Math.cos(angle + outward), Math.sin(angle + outward)];
    const step = Math.abs(cosine) * siblings.along + Math.abs(sine) * siblings.across + ringGap;
    places[index] = {
      x: at.x + Math.round((distance + ring * step) * cosine),
      y: at.y + Math.round((distance + ring * step) * sine),
    };
  };

  for (const level of levelsOf(items)) {
    for (const run of siblingRuns(items, level)) {
      const siblings = {
        along: mean(run.map((index) => along(items[index]))),
        across: mean(run.map((index) => across(items[index]))),
      };
      const parent = items[run[0]].parent;
      const total = sum(run.map((index) => shares[index]));
      const half = (index: number) => (spread[parent] * shares[index]) / total;
      let angle = -spread[parent];
      if (items[parent].parent < 0) angle = turn + firstAngle(run, half, upward);
      else if (upward) angle = turnUpwardOut(run, half, upward) ?? angle;
      const distance = distanceOf(run, parent, siblings);
      const rings = countRings(run.length, 2 * spread[parent], distance, siblings);
      for (const [order, index] of run.entries()) {
        angle += half(index);
        // Whoever has children stands outside, where there is room for them.
        const ring = items[index].children ? rings - 1 : order % rings;
        place(index, angle, distance, ring, siblings);
        slot[index] = half(index);
        angle += half(index);
      }
    }
    // Children may lean over to the room beside their parent's place.
    for (const [i, index] of level.entries()) {
      const before = slot[level[(i + level.length - 1) % level.length]];
      const after = slot[level[(i + 1) % level.length]];
      const lean = items[index].level === 1 ? slot[index] : (before + after) / 2;
      spread[index] = Math.min(Math.PI / 2, slot[index] + lean);
    }
  }
  return places;
}

/** So many children of one parent stand on one ring, however little room it has. */
const oneRing = 16;
/** Space between the rings of a crowd. */
const ringGap = 10;

/** A crowd of children takes as many rings around its parent as it needs to stand side by side. */
function countRings(count: number, angle: number, distance: number, { along, across }: Extents): number {
  const size = (along + across) / 2 + ringGap;
  let rings = 1;
  for (let room = 0; count > oneRing; rings++) {
    room += (angle * (distance + (rings - 1) * size)) / size;
    if (room >= count) break;
  }
  return rings;
}

/** Places of the items by level, without the root. */
function levelsOf(items: LayoutItem[]): number[][] {
  const levels: number[][] = [];
  for (const [index, item] of items.entries()) {
    if (index === 0) continue;
    levels[item.level - 1] ??= [];
    levels[item.level - 1].push(index);
  }
  return levels;
}

function siblingRuns(items: LayoutItem[], level: number[]): number[][] {
  const runs: number[][] = [];
  for (const index of level) {
    const run = runs.at(-1);
    if (run && items[run[0]].parent === items[index].parent) run.push(index);
    else runs.push([index]);
  }
  return runs;
}

/** The items with a relation that leads from them to their parent. */
function findUpward({ items, relations }: LayoutInput): Set<number> {
  return new Set(relations.filter(({ from, to }) => items[from].parent === to).map(({ from }) => from));
}

/** The item that points up to its parent stands straight outward, between its siblings. Gives the first angle. */
function turnUpwardOut(
  run: number[],
  half: (index: number) => number,
  upward: Set<number>,
): number | undefined {
  const up = run.find((index) => upward.has(index));
  if (up === undefined) return undefined;
  const others = run.filter((index) => index !== up);
  const before = others.splice(0, Math.floor(run.length / 2));
  run.splice(0, run.length, ...before, up, ...others);
  return -half(up) - 2 * sum(before.map(half));
}

/** Where the ring around the root begins. An item whose relation leads up to the root stands above it. */
function firstAngle(run: number[], half: (index: number) => number, upward: Set<number> | undefined): number {
  let angle = startAngle;
  for (const index of upward ? run : []) {
    if (upward?.has(index)) return angle - half(index);
    angle -= 2 * half(index);
  }
  return angle;
}

/** Rings are wider where relations are many or have long labels. */
function baseDistance({ relations, settings }: LayoutInput): number {
  const density = 0.75 + Math.min(1, relations.length / 150);
  return 100 * settings.stretch * density + 5 * mean(relations.map(({ labelLength }) => labelLength));
}
