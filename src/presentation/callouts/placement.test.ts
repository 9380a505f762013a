/*
 * Checks the geometry of callouts with plain numbers and without a page. Most cases share a window
 * of 1000 by 800 and a callout of 200 by 100, and the table rows name only what differs from that.
 * Expected positions are worked out from the gaps and margins in the placement code, so changing
 * one of those constants shifts many rows at once.
 */
import { expect, it } from 'vitest';
import type { CalloutOptions } from './calloutOptions';
import {
  type Box,
  hidesLess,
  leaderStart,
  moveClear,
  placeCalloutBox,
  placeDockedBox,
  placeTail,
  type Surroundings,
} from './placement';

const window = { width: 1000, height: 800 };
const size = { width: 200, height: 100 };
const box = (left: number, top: number, width: number, height: number): Box => ({ left, top, width, height });
/**
 * The target point is the centre of its rectangle, so middle points at 500, 400.
 */
const at = (rect: Box) => ({ x: rect.left + rect.width / 2, y: rect.top + rect.height / 2, rect });
const middle = at(box(450, 380, 100, 40));

// The usual gap is 76, so the right side starts at 550 + 76 = 626 and the left at 450 - 76 - 200 =
// 174; centred on 400, the top is 350. All four sides have full room in the first row, and the
// right wins as the first one tried. Another callout in the way cuts a score to a quarter but does
// not rule out a wanted side.
it.each<[string, CalloutOptions, Box, Partial<Surroundings>, [number, number]]>([
  ['stands where there is most room', {}, middle.rect, {}, [626, 350]],
  ['stands nearer as a bubble', { style: 'bubble' }, middle.rect, {}, [568, 350]],
  ['takes the wanted side', { placement: 'top', distance: 10 }, middle.rect, {}, [400, 270]],
  [
    'leaves the wanted side when it would hide its target',
    { placement: 'right' },
    box(900, 380, 90, 40),
    {},
    [624, 350],
  ],
  ['never hides a point', { placement: 'right' }, box(990, 400, 0, 0), {}, [788, 350]],
  [
    'leaves the wanted side to what is kept clear',
    { placement: 'right' },
    middle.rect,
    { avoid: [box(700, 0, 300, 800)] },
    [174, 350],
  ],
  [
    'takes the wanted side beside another callout',
    { placement: 'right' },
    middle.rect,
    { placed: [box(700, 300, 200, 200)] },
    [626, 350],
  ],
  [
    'goes out of the way of another callout',
    {},
    middle.rect,
    { placed: [box(700, 300, 200, 200)] },
    [174, 350],
  ],
  ['lets edges touch', {}, middle.rect, { placed: [box(826, 300, 100, 200)] }, [626, 350]],
  ['stands where it was put, also outside', { x: -50, y: 790 }, middle.rect, {}, [-50, 790]],
])('%s', (_, options, rect, around, [left, top]) => {
  expect(placeCalloutBox(options, at(rect), size, { window, ...around })).toMatchObject({ left, top });
});

it('stands below the shape of an item, and not between it and its card', () => {
  // The rectangle ends at 420 but the shape at 460, so below means 460 + 10 = 470. Above, the foot
  // plays no part: 380 - 10 - 100 = 270.
  const target = { ...middle, foot: 460 };
  expect(placeCalloutBox({ placement: 'bottom', distance: 10 }, target, size, { window }).top).toBe(470);
  expect(placeCalloutBox({ placement: 'top', distance: 10 }, target, size, { window }).top).toBe(270);
});

it('begins at the upper left when it is larger than the window', () => {
  const large = { width: 1200, height: 900 };
  // The upper limit, 1000 - 1200 - 12, is negative and gives way to the margin of 12.
  expect(placeCalloutBox({}, middle, large, { window })).toMatchObject({ left: 12, top: 12 });
  expect(placeDockedBox({}, large, { window })).toMatchObject({ left: 12, top: 12 });
});

// The lower place is 800 - 100 - 96 = 604, the upper one 12. A panel up to 300 moves the start to
// 312, and centring in the rest gives 550. A dialog pushes the callout up only if it begins at 120
// or lower, which leaves room for the callout above it: 300 does, 100 does not.
it.each<[string, CalloutOptions, Partial<Parameters<typeof placeDockedBox>[2]>, [number, number]]>([
  ['at the lower edge', {}, {}, [400, 604]],
  ['in its corner', { dock: 'bottom-right' }, {}, [784, 604]],
  ['at the top', { dock: 'top' }, {}, [400, 12]],
  ['below the toolbar', { dock: 'top' }, { toolbar: box(300, 10, 400, 44) }, [400, 60]],
  ['beside a panel', {}, { avoid: [box(0, 0, 300, 800)] }, [550, 604]],
  ['over a panel that leaves no room', {}, { avoid: [box(0, 0, 800, 800)] }, [400, 604]],
  ['above the timeline', {}, { avoid: [box(0, 500, 1000, 300)] }, [400, 388]],
  ['above a dialog that fills the lower half', {}, { flip: [box(300, 300, 400, 400)] }, [400, 12]],
  [
    'where it is when the dialog would be covered at the top',
    {},
    { flip: [box(300, 100, 400, 400)] },
    [400, 604],
  ],
  [
    'where less of a dialog is covered that begins at the top',
    { dock: 'top' },
    { flip: [box(0, 0, 1000, 610)] },
    [400, 604],
  ],
  [
    'on what is kept clear rather than on a dialog above it',
    { dock: 'top' },
    { flip: [box(0, 0, 1000, 500)], avoid: [box(0, 500, 1000, 300)] },
    [400, 604],
  ],
  ['at the other edge to make room', {}, { isAside: true }, [400, 12]],
  ['where it was put', { x: 20, y: 30 }, { flip: [box(0, 300, 900, 400)] }, [20, 30]],
])('docks %s', (_, options, edges, [left, top]) => {
  expect(placeDockedBox(options, size, { window, ...edges })).toMatchObject({ left, top });
});

// A point is widened by 8 on each side to a square of 16. At 598 it reaches from 590 to 606, and
// the callout at 604 covers 2 of its 16 rows, a share of 0.125, which is above the least gain of
// 0.05.
it.each<[boolean, string, Box[]]>([
  [true, 'the hand works beneath it', [box(500, 650, 0, 0)]],
  [true, 'the hand works just beside it', [box(500, 598, 0, 0)]],
  [false, 'the hand works elsewhere', [box(500, 400, 0, 0)]],
  [false, 'the hand works at both edges', [box(500, 650, 0, 0), box(500, 40, 0, 0)]],
  [false, 'what is to be seen fills the window', [box(0, 0, 1000, 800)]],
  [true, 'the hand works beneath it in what fills the window', [box(0, 0, 1000, 800), box(500, 650, 0, 0)]],
])('makes room: %s, when %s', (isBetter, _, seen) => {
  const [present, other] = [false, true].map((isAside) => placeDockedBox({}, size, { window, isAside }));
  expect(hidesLess(other!, present!, seen)).toBe(isBetter);
});

// In the fourth row 332 and 348 are blocked by one or the other box. Of the free places, 192 is
// 158 away and 548 is 198 away, so 192 wins. In the last row both ways out lie beyond the margins.
it.each<[string, Box[], number]>([
  ['stays where it covers nothing', [box(400, 0, 200, 300)], 350],
  ['goes below what it covers', [box(400, 260, 200, 100)], 368],
  ['goes above what it covers', [box(400, 440, 200, 100)], 332],
  ['passes by what lies there, too', [box(400, 440, 200, 100), box(400, 300, 200, 40)], 192],
  ['stays where it has nowhere to go', [box(400, 60, 200, 680)], 350],
])('%s', (_, others, top) => {
  expect(moveClear(box(400, 350, 200, 100), others, window).top).toBe(top);
});

it('points the tail of a bubble to its target, inside the rounded corners', () => {
  const bubble = box(100, 100, 200, 100);
  // Positions are relative to the bubble. A tail of 20 sticks out by half, hence 200 - 10 = 190,
  // and along the side it stays between 14 and the length less 34.
  expect(placeTail(bubble, { x: 400, y: 150 }, 20)).toEqual({ x: 190, y: 40 });
  expect(placeTail(bubble, { x: 0, y: 90 }, 20)).toEqual({ x: -10, y: 14 });
  expect(placeTail(bubble, { x: 290, y: 400 }, 20)).toEqual({ x: 166, y: 90 });
  expect(placeTail(bubble, { x: 200, y: 0 }, 20)).toEqual({ x: 90, y: -10 });
});

it('begins the line at the border of the box, and where a fixed one is to be seen from', () => {
  const card = box(100, 100, 200, 100);
  expect(leaderStart(card, { x: 500, y: 150 }, {})).toEqual({ x: 300, y: 150 });
  expect(leaderStart(card, { x: 200, y: 700 }, {})).toEqual({ x: 200, y: 200 });
  // A target at the very centre gives no direction, so the line starts there.
  expect(leaderStart(card, { x: 200, y: 150 }, {})).toEqual({ x: 200, y: 150 });
  // A box with a fixed place uses the side facing away from its placement, wherever the target
  // lies.
  expect(leaderStart(card, { x: 0, y: 0 }, { x: 100, y: 100, placement: 'left' })).toEqual({
    x: 300,
    y: 150,
  });
});
