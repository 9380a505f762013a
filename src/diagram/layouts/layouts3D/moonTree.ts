import type { LayoutInput } from '../layoutData';
import { distance3D, type LayoutInput3D, type Point3D } from './layout3DData';

const rootHeight = 180;
/** From each ring to the moons below it. */
const moonDrop = 90;
const goldenAngle = 2.39996;

/** An item's place seen from the first item of its branch. */
interface Spot extends Point3D {
  item: number;
}

/** A branch with its first item in the middle, and outward along the x axis. */
interface Branch {
  spots: Spot[];
  /** Room that it takes beside its neighbours on a ring, and from its middle outwards. */
  footprint: number;
  reach: number;
}

/**
 * Hangs the branches of the root on a ring below it, and the children of every further item like moons on a circle
 * around and below their parent. Undefined when nothing hangs at the root.
 */
export function placeMoons({ tree, expanded }: LayoutInput3D): Point3D[] | undefined {
  const { items } = tree;
  const children = findChildren(tree);
  if (!children[0]?.length) return undefined;
  const unit = tree.settings.stretch;
  const room = (expanded ? 75 : 55) * unit;

  const branches: Branch[] = [];
  // Children come after their parents.
  for (let item = items.length - 1; item > 0; item--) {
    const own = children[item].map((child) => branches[child]);
    branches[item] = hangMoons(item, own, room, unit);
  }

  const ring = children[0].map((child) => branches[child]);
  const angles = spreadAngles(ring);
  const place = (radius: number) =>
    ring.flatMap(({ spots }, k) => {
      const height = 25 * unit * (1 - Math.sin(angles[k])) + (k % 2 ? -15 : 15) * unit;
      return turnOut(spots, angles[k], radius, height);
    });
  const spots = widen(Math.max(150 * unit, ringRadius(ring, room)), room, place);
  spots.push({ item: 0, x: 0, y: rootHeight * unit, z: 0 });

  const placed = new Set(spots.map(({ item }) => item));
  const loose = [...items.keys()].filter((item) => !placed.has(item));
  for (const [order, item] of loose.entries()) {
    const angle = goldenAngle * order;
    const at = (radius: number) => [
      ...spots,
      { item, x: radius * Math.cos(angle), y: 0, z: radius * Math.sin(angle) },
    ];
    spots.push(widen(2 * room * (1 + 0.2 * order), room, at).at(-1)!);
  }
  const places: Point3D[] = [];
  for (const { item, x, y, z } of spots) places[item] = { x, y, z };
  return places;
}

/** An item hangs at the first item of the level above that a relation joins it to. */
function findChildren({ items, relations }: LayoutInput): number[][] {
  const children = items.map(() => [] as number[]);
  const taken = new Set<number>();
  for (const { from, to } of relations) {
    const [parent, child] = items[from].level < items[to].level ? [from, to] : [to, from];
    if (items[child].level !== items[parent].level + 1 || taken.has(child)) continue;
    taken.add(child);
    children[parent].push(child);
  }
  for (const list of children) list.sort((a, b) => a - b);
  return children;
}

function hangMoons(item: number, children: Branch[], room: number, unit: number): Branch {
  const middle = { item, x: 0, y: 0, z: 0 };
  if (!children.length) return { spots: [middle], footprint: room, reach: room };
  let radius = 0;
  const spots = widen(Math.max(50 * unit, ringRadius(children, room)), room, (wide) => {
    radius = wide;
    const angle = (2 * Math.PI) / children.length;
    return children.flatMap((child, k) => turnOut(child.spots, k * angle, wide, -moonDrop * unit));
  });
  const reach = radius + Math.max(...children.map((child) => child.reach));
  // One or two children stand in line with their parent and the root.
  const footprint = children.length > 2 ? reach : Math.max(room, ...children.map((child) => child.footprint));
  return { spots: [middle, ...spots], footprint, reach };
}

function ringRadius(branches: Branch[], room: number): number {
  if (branches.length <= 2) return 1.2 * room;
  return branches.reduce((sum, { footprint }) => sum + footprint, 0) / Math.PI;
}

/** Directions on the ring by the size of the branches. Those that go on stand in front. */
function spreadAngles(ring: Branch[]): number[] {
  const steps = ring.map(({ footprint }, k) => footprint + ring[(k + 1) % ring.length].footprint);
  const scale = (2 * Math.PI) / steps.reduce((sum, step) => sum + step, 0);
  let angle = 0;
  const angles = steps.map((step) => {
    const own = angle;
    angle += step * scale;
    return own;
  });
  const parents = angles.filter((_, k) => ring[k].spots.length > 1);
  if (!parents.length) return angles;
  const turn = Math.PI / 2 - (parents[0] + parents.at(-1)!) / 2;
  return angles.map((own) => own + turn);
}

/** Places of a branch that hangs on a ring. */
function turnOut(spots: Spot[], angle: number, radius: number, height: number): Spot[] {
  const [cosine, sine] = [Math.cos(angle), Math.sin(angle)];
  return spots.map(({ item, x, y, z }) => ({
    item,
    x: cosine * (x + radius) - sine * z,
    y: y + height,
    z: sine * (x + radius) + cosine * z,
  }));
}

/** Widens a ring until none of its items stands in another's place. */
function widen(radius: number, room: number, place: (radius: number) => Spot[]): Spot[] {
  let spots = place(radius);
  for (let wide = radius; isCrowded(spots, room); spots = place(wide)) wide *= 1.08;
  return spots;
}

function isCrowded(spots: Spot[], room: number): boolean {
  const sorted = spots.toSorted((a, b) => a.x - b.x);
  return sorted.some((spot, index) => {
    for (let i = index + 1; i < sorted.length && sorted[i].x - spot.x < room; i++) {
      if (distance3D(spot, sorted[i]) < room) return true;
    }
    return false;
  });
}
