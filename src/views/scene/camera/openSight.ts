import { Vector3 } from 'three';

/** An item in its scene: a ball, and the label on it. */
interface StandingItem {
  x: number;
  y: number;
  z: number;
  radius: number;
  width: number;
  height: number;
}

/** From where a scene is looked at, as angles: how far round its middle, and how far from above. */
export interface Direction {
  turn: number;
  tilt: number;
}

/** Among more items there is always one behind another. */
const most = 25;
/** Steps by which other directions are tried, and how far they go. */
const step = 0.06;
const [lowest, highest] = [-0.2, 0.7];
/** Texts that stand still can't be read from the side. */
const farthestToRead = 0.7;
/** A hidden item is worth a turn by so many radians. */
const worth = 10;

/** Turns a look at a whole scene as little as it takes to see all its items, as far as that can be. */
export function findOpenSight(
  items: StandingItem[],
  first: Direction,
  textsTurn: boolean,
  placeFor: (direction: Direction) => { camera: Vector3; target: Vector3 },
): Direction {
  if (items.length > most) return first;
  const tried: { direction: Direction; way: number }[] = [];
  const reach = textsTurn ? Math.PI : farthestToRead;
  for (let tilt = lowest; tilt <= highest; tilt += step) {
    for (let turn = 0; turn <= reach; turn += step) {
      const way = turn + Math.abs(tilt - first.tilt);
      tried.push({ direction: { turn: first.turn + turn, tilt }, way });
      if (turn) tried.push({ direction: { turn: first.turn - turn, tilt }, way });
    }
  }
  tried.push({ direction: first, way: 0 });
  let best = { direction: first, cost: Number.POSITIVE_INFINITY };
  for (const { direction, way } of tried.sort((a, b) => a.way - b.way)) {
    if (way >= best.cost) break;
    const { camera, target } = placeFor(direction);
    const cost = way + worth * hiddenShare(items, camera, target, (best.cost - way) / worth);
    if (cost < best.cost) best = { direction, cost };
  }
  return best.direction;
}

interface Box {
  left: number;
  right: number;
  bottom: number;
  top: number;
}

/** How much of all items is hidden by what stands before them, each as a share. It is counted up to a limit. */
function hiddenShare(items: StandingItem[], camera: Vector3, target: Vector3, limit: number): number {
  const ahead = target.clone().sub(camera).normalize();
  const right = new Vector3().crossVectors(ahead, new Vector3(0, 1, 0)).normalize();
  const up = new Vector3().crossVectors(right, ahead);
  const way = new Vector3();
  const seen = items.map(({ x, y, z, radius, width, height }) => {
    way.set(x, y, z).sub(camera);
    const distance = way.dot(ahead);
    const [across, upwards] = [way.dot(right), way.dot(up)];
    const box = (aside: number, from: number, to: number): Box => ({
      left: (across - aside) / distance,
      right: (across + aside) / distance,
      bottom: (upwards + from) / distance,
      top: (upwards + to) / distance,
    });
    return {
      distance,
      own: box(width / 2, 0, radius + height),
      parts: [box(radius, -radius, radius), box(width / 2, radius, radius + height)],
    };
  });
  let hidden = 0;
  for (const { distance, own } of seen) {
    const size = shared(own, own);
    if (!size) continue;
    if (hidden >= limit) break;
    for (const other of seen) {
      if (other.distance < distance) for (const part of other.parts) hidden += shared(own, part) / size;
    }
  }
  return hidden;
}

const shared = (a: Box, b: Box): number =>
  Math.max(0, Math.min(a.right, b.right) - Math.max(a.left, b.left)) *
  Math.max(0, Math.min(a.top, b.top) - Math.max(a.bottom, b.bottom));
