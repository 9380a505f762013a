import type { Point } from '../../core';
import { Arrangement } from './arrangement';
import { BranchLines } from './branchLines';
import type { LayoutInput } from './layoutData';
import { layoutFrame } from './layoutFrame';
import { makeRoom } from './makeRoom';
import { findCarriers, keepOffsets, placeByParents } from './offsets';
import { makeSeparations } from './separations';

/** Space between labels. */
const gap = 10;

/** The rings of the seed with the user's offsets, widened and moved as little as labels need to be read. */
export function spaceOutRings(input: LayoutInput, seed: Point[]): Point[] {
  const { items, settings } = input;
  const frame = layoutFrame(settings);
  const middles = items.map(frame.middle);
  const separations = makeSeparations(input, frame);
  let arrangement: Arrangement;
  let scale = 1;
  // Rings much wider than they need to be would leave the page empty: only large crowds get them.
  const isCrowded = () => arrangement.countOverlaps() > items.length * (scale < 1.35 ? 0.25 : 1);
  do {
    arrangement = new Arrangement(
      placeByParents(items, seed, scale).map(({ x, y }, index) => ({
        x: x + middles[index].x,
        y: y + middles[index].y,
        width: frame.along(items[index]) + gap,
        height: frame.across(items[index]) + gap,
      })),
      separations,
    );
    scale *= 1.1;
  } while (scale < 2.5 && isCrowded());
  arrangement.moveApart();
  const labels = keepOffsets(items, frame, arrangement.bodies);
  const moves = makeRoom(items, labels, findCarriers(items));
  for (const [index, { x, y }] of moves.entries()) {
    labels[index].x += x;
    labels[index].y += y;
  }
  new BranchLines(input, frame, labels).uncover();
  return labels.map(({ x, y }, index) => ({ x: x - middles[index].x, y: y - middles[index].y }));
}
