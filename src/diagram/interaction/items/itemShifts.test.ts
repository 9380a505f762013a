/*
 * Checks where a dropped card comes to rest when standing cards are in its way, at two zooms.
 */
import { expect, it } from 'vitest';
import type { LaidOutItem } from '../../records';
import { wayBesideOthers } from './itemShifts';

/** Cards of 100 by 60 pixels at zoom 1. */
const cardAt = (i: number, x: number, y: number) =>
  ({ i, x, y, extentWidth: 100, extentHeight: 50, extentDepth: 10 }) as LaidOutItem;
/**
 * At zoom 1 their boxes leave 20 pixels between them, too few for a third; at 0.5 they leave 50,
 * enough for its 30 with 10 on either side.
 */
const standing = [cardAt(2, 300, 0), cardAt(3, 300, 80)];

it.each([
  ['onto a free place', { x: 100, y: 200 }, 1, { x: 100, y: 200 }],
  ['over the edge of another', { x: 230, y: -20 }, 1, { x: 230, y: -20 }],
  ['exactly onto another', { x: 300, y: 0 }, 1, { x: 300, y: -70 }],
  ['exactly onto another, in a smaller view', { x: 300, y: 0 }, 0.5, { x: 300, y: 40 }],
])('drops an item %s', (_, way, zoom, place) => {
  expect(wayBesideOthers([cardAt(1, 0, 0)], standing, way, zoom)).toEqual(place);
});
