import type { Arrangement, Body } from './arrangement';
import type { Clock } from './computeLayout';
import { type Link, wishedDistances } from './links';
import { StressModel } from './stress';

const rounds = 30;
/** Forces begin fine enough to keep the order of the drawing that they start from. */
const gentle = 0.75;
/** Longest time that forces may act, and that bodies may take to move apart. */
const patience = 1000;

/** Lets links pull at bodies that stand roughly right, then constraints, then the bodies' own extents. */
export function applyForces(
  arrangement: Arrangement,
  links: Link[],
  clock: Clock,
  adjust: (distances: Float64Array) => void = () => {},
): void {
  const { bodies } = arrangement;
  const deadline = clock() + patience;
  const distances = wishedDistances(bodies.length, links);
  adjust(distances);
  const stress = new StressModel(bodies, distances, links, widthOf(bodies));
  for (let round = 0; round < rounds && clock() < deadline; round++) {
    stress.improve(gentle + ((1 - gentle) * round) / rounds);
    if (round === Math.floor((2 * rounds) / 3)) arrangement.keepApart();
    if (round >= rounds / 3) arrangement.settle();
  }
}

/** Moves bodies as little as it takes for none to cover another. With thousands of them a few may stay covered. */
export function moveApart(arrangement: Arrangement, clock: Clock): void {
  const deadline = clock() + patience;
  arrangement.keepApart();
  for (let i = 0; i === 0 || (i < 25 && clock() < deadline && arrangement.countOverlaps()); i++) {
    arrangement.settle();
  }
}

/** How much wider than high the drawing becomes, as its bodies are. */
export function widthOf(bodies: Body[]): number {
  const sum = (side: 'width' | 'height') => bodies.reduce((total, body) => total + body[side], 0);
  return sum('width') / sum('height');
}
