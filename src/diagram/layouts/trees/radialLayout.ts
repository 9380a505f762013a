import type { Point } from '../../../core';
import { Arrangement } from '../arrangement';
import { type LayoutInput, turnFor } from '../layoutData';
import { layoutFrame } from '../layoutFrame';
import { BranchLines } from './branchLines';
import { placeRadially } from './radialSeed';

/** Space between labels. */
const gap = 10;

/** Rings around the parents, widened and moved as little as labels need to be read. */
export function drawRings(input: LayoutInput): { places: Point[]; turn: number } {
  const { items, settings } = input;
  const turn = turnFor(input, (turn) => placeRadially(input, turn));
  const rings = placeRadially(input, turn);
  const frame = layoutFrame(settings);
  const middles = items.map(frame.middle);
  let arrangement: Arrangement;
  let scale = 1;
  // Rings much wider than they need to be would leave the page empty: only large crowds get them.
  const isCrowded = () => arrangement.countOverlaps() > items.length * (scale < 1.35 ? 0.25 : 1);
  do {
    arrangement = new Arrangement(
      rings.map(({ x, y }, index) => ({
        x: scale * x + middles[index].x,
        y: scale * y + middles[index].y,
        width: frame.along(items[index]) + gap,
        height: frame.across(items[index]) + gap,
      })),
    );
    scale *= 1.1;
  } while (scale < 2.5 && isCrowded());
  arrangement.moveApart();
  const labels = arrangement.bodies.map(({ x, y }, index) => ({
    x,
    y,
    width: frame.along(items[index]),
    height: frame.across(items[index]),
  }));
  new BranchLines(input, frame, labels).uncover();
  return { places: labels.map(({ x, y }, i) => ({ x: x - middles[i].x, y: y - middles[i].y })), turn };
}
