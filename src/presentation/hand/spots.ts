import type { Grix } from '../../component';
import type { Point } from '../../core';
import { findElement } from '../selectors';
import { middleOf } from './hand';

/** Something in the view that the hand can go to, and click or drag. */
interface Spot {
  /** Where it is now; undefined once it is gone. */
  aim: () => Point | undefined;
  /** What gets the click, whatever lies over it. */
  on?: Element;
}

/** What a load may need, on a slow host, until scripts go on without it. */
export const loadTime = 10_000;
const restTime = 3000;
const scrollTime = 500;

/** Brings an item or a relation into sight, and tells where it is. */
async function show(grix: Grix, place: { item: number } | { relation: number }): Promise<Spot | undefined> {
  const { presentation, views } = grix;
  const { run } = presentation;
  await run.within(restTime, views.whenStill());
  // The camera of a scene flies only where it must.
  const middle = views.shown.traits.flat;
  const shown = views.places.show(place, { middle, duration: scrollTime });
  if (!(await run.within(loadTime, shown))) return undefined;
  return {
    aim: () => {
      const box = views.places.find(place);
      return box && middleOf(box);
    },
  };
}

/** The card of an item, its cell, or its sign in space. */
export async function showItem(grix: Grix, item: number): Promise<Spot | undefined> {
  const spot = await show(grix, { item });
  const label = grix.views.shown.traits.flat ? grix.diagram.drawing.labels.get(item) : undefined;
  if (!spot || !label) return spot;
  const aim = () => {
    const middle = spot.aim();
    const { image, header } = label.content;
    // A click on its picture would open that.
    const name = middle && image && header.getBoundingClientRect();
    return name?.height ? middleOf(name) : middle;
  };
  return { aim, on: label.element };
}

/** The point of a relation at which one clicks for it. Items may lie over it. */
export async function showRelation(grix: Grix, relation: number): Promise<Spot | undefined> {
  const spot = await show(grix, { relation });
  const canvas = grix.views.shown.traits.flat ? findElement('.canvas9', grix.element) : undefined;
  return spot && { ...spot, on: canvas };
}
