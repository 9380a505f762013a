import { Arrangement } from '../arrangement';
import { type Link, wishedDistances } from '../forces/links';
import { separateHeights } from './heights';
import { type LayoutInput3D, layoutIds3D, type Point3D } from './layout3DData';
import { seedPlaces } from './seedPlaces';
import { StressModel } from './stress';

const mostRounds = 40;
/** Pairs of items that may be looked at in all rounds: with thousands of items the rings stand. */
const patience = 20_000_000;
const linkLength = 35;
/** Lengths of relations, of the way from the middle of a sphere, and of what nothing joins, in link lengths. */
const lengths = { relation: 1.5, sphere: 1.25, loose: 3 } as const;
/** Neighbours all around an item need a sphere on which they have this much room. */
const crowdRoom = 50;

/** Lets relations pull their items together in space, from the rings of the mind map. */
export function applyForces3D(input: LayoutInput3D): Point3D[] {
  const { items } = input.tree;
  const bodies = seedPlaces(input).map((place) => ({ ...place, width: 0, height: 0 }));
  const heights = separateHeights(input);
  const arrangement = new Arrangement(bodies, heights);
  const rounds = Math.min(mostRounds, Math.floor(patience / items.length ** 2));
  if (rounds >= mostRounds / 4) {
    const links = linkItems(input);
    const stress = new StressModel(bodies, wishedDistances(items.length, links), links, 1);
    for (let round = 0; round < rounds; round++) {
      stress.improve(round / rounds);
      if (heights.length && round >= rounds / 4) arrangement.settle();
    }
  } else if (heights.length) arrangement.settle();
  return bodies.map(({ x, y, z }) => ({ x, y, z }));
}

function linkItems({ layout, tree }: LayoutInput3D): Link[] {
  const { items, relations, settings } = tree;
  const unit = linkLength * settings.stretch;
  const neighbours = items.map(() => 0);
  for (const { from, to } of relations) {
    neighbours[from]++;
    neighbours[to]++;
  }
  const crowdRadius = (count: number) => settings.stretch * crowdRoom * Math.sqrt(count / (4 * Math.PI));
  const links = relations.map(({ from, to }): Link => {
    const crowd = crowdRadius(Math.max(neighbours[from], neighbours[to]));
    return { from, to, length: Math.max(lengths.relation * unit, crowd) };
  });
  const joined = new Set(relations.flatMap(({ from, to }) => [`${from}:${to}`, `${to}:${from}`]));
  for (const [index, { parent }] of items.entries()) {
    if (index === 0) continue;
    if (layout === layoutIds3D.spherical) {
      const length = Math.max(lengths.sphere * unit, crowdRadius(items.length));
      links.push({ from: 0, to: index, length });
    } else if (!joined.has(`${parent}:${index}`)) {
      links.push({ from: parent, to: index, length: lengths.loose * unit });
    }
  }
  return links;
}
