import { Spherical, Vector3 } from 'three';
import { extentOf, labelsOf } from '../labels/labelObjects';
import type { ItemBody } from '../objects/sceneObjects';

/** Turns that are tried, as angles, and so many directions for each. */
const turns = [0.25, 0.5, 0.75, 1, 1.5, 2];
const directions = 8;
/** Nobody looks straight down or up. */
const steepest = 0.4;
/** A label that is half hidden is worth a turn by one radian. */
const worth = 2;

/** An item with its label as it is seen: half its size, and the middle, all for a distance of 1. */
interface Seen {
  x: number;
  y: number;
  across: number;
  up: number;
  distance: number;
}

/** Turns a look at an item a little where something else would stand before its label. */
export function findClearSight(
  sight: Spherical,
  target: Vector3,
  item: ItemBody,
  all: readonly ItemBody[],
): Spherical {
  const others = all.filter((body) => body !== item);
  const costOf = (tried: Spherical, turn: number) => turn + worth * hiddenShare(tried, target, item, others);
  let best = { sight, cost: costOf(sight, 0) };
  for (const turn of turns) {
    if (turn >= best.cost) break;
    for (let index = 0; index < directions; index++) {
      const direction = (2 * Math.PI * index) / directions;
      const phi = sight.phi + turn * Math.sin(direction);
      if (phi < steepest || phi > Math.PI - steepest) continue;
      const theta = sight.theta + (turn * Math.cos(direction)) / Math.sin(phi);
      const tried = new Spherical(sight.radius, phi, theta);
      const cost = costOf(tried, turn);
      if (cost < best.cost) best = { sight: tried, cost };
    }
  }
  return best.sight;
}

/** How much of an item and its label others hide, as a share; more than 1 where several are in the way. */
function hiddenShare(sight: Spherical, target: Vector3, item: ItemBody, others: readonly ItemBody[]): number {
  const back = new Vector3().setFromSpherical(sight);
  const camera = back.clone().add(target);
  const ahead = back.negate().normalize();
  const right = new Vector3().crossVectors(ahead, new Vector3(0, 1, 0)).normalize();
  const up = new Vector3().crossVectors(right, ahead);
  const see = (body: ItemBody): Seen => {
    const label = labelsOf(body).find(({ tvlSymbols }) => !tvlSymbols);
    const { width, height } = label ? extentOf(label) : { width: 0, height: 0 };
    const { radius } = body.tvlItem;
    const way = body.position.clone().sub(camera);
    const distance = way.dot(ahead);
    return {
      distance,
      x: way.dot(right) / distance,
      // The label stands on the ball.
      y: (way.dot(up) + height / 2) / distance,
      across: Math.max(width / 2, radius) / distance,
      up: (height / 2 + radius) / distance,
    };
  };
  const own = see(item);
  let hidden = 0;
  for (const other of others) {
    const seen = see(other);
    if (seen.distance <= 0 || seen.distance >= own.distance) continue;
    const across = overlap(own.x, own.across, seen.x, seen.across);
    const along = overlap(own.y, own.up, seen.y, seen.up);
    hidden += (across * along) / (4 * own.across * own.up);
  }
  return hidden;
}

const overlap = (one: number, half: number, other: number, otherHalf: number): number =>
  Math.max(0, Math.min(one + half, other + otherHalf) - Math.max(one - half, other - otherHalf));
