import type { Point } from '../../core';
import type { Body } from './arrangement';
import type { LayoutItem } from './layoutData';

/** Space that is left between a label and the one that it gives way to. */
const gap = 10;

/**
 * How far labels move so that none stands where the user moved another. Labels with the same carrier keep their
 * places to one another, and may cover each other if the user wants that. `axis` is the only way they may go.
 */
export function makeRoom(items: LayoutItem[], labels: Body[], carriers: number[], axis?: 'x' | 'y'): Point[] {
  const moves = labels.map(() => ({ x: 0, y: 0 }));
  if (!items.some(({ offset }) => offset)) return moves;
  const pieces = new Map<number, number[]>();
  for (const [index, carrier] of carriers.entries()) {
    const piece = pieces.get(carrier);
    if (piece) piece.push(index);
    else pieces.set(carrier, [index]);
  }
  const isHeld = (piece: number[]) => piece.some((index) => items[index].offset);
  const standing: Body[] = [];
  const settle = (piece: number[]) => {
    const boxes = piece.map((index) => labels[index]);
    const move = isFree(boxes, standing) ? { x: 0, y: 0 } : findWayOut(boxes, standing, axis);
    for (const index of piece) {
      moves[index] = move;
      standing.push({ ...labels[index], x: labels[index].x + move.x, y: labels[index].y + move.y });
    }
  };
  const all = [...pieces.values()];
  for (const piece of all.filter(isHeld).sort((a, b) => b.length - a.length)) settle(piece);
  // Who stands well stays; the others look for a place among them.
  const crowded: number[][] = [];
  for (const piece of all) {
    if (isHeld(piece)) continue;
    if (isFree([labels[piece[0]]], standing)) settle(piece);
    else crowded.push(piece);
  }
  for (const piece of crowded) settle(piece);
  return moves;
}

const reach = (a: Body, b: Body, side: 'width' | 'height') => (a[side] + b[side]) / 2;

/** Whether none of the boxes covers one that stands. */
export function isFree(boxes: Body[], standing: Body[]): boolean {
  return !boxes.some((box) =>
    standing.some(
      (other) =>
        Math.abs(box.x - other.x) < reach(box, other, 'width') - 1 &&
        Math.abs(box.y - other.y) < reach(box, other, 'height') - 1,
    ),
  );
}

/** The shortest straight move that takes all boxes clear of those that stand. */
export function findWayOut(boxes: Body[], standing: Body[], axis?: 'x' | 'y'): Point {
  const x = axis === 'y' ? Number.POSITIVE_INFINITY : shortestMove(boxes, standing, 'x');
  const y = axis === 'x' ? Number.POSITIVE_INFINITY : shortestMove(boxes, standing, 'y');
  return Math.abs(x) <= Math.abs(y) ? { x, y: 0 } : { x: 0, y };
}

function shortestMove(boxes: Body[], standing: Body[], axis: 'x' | 'y'): number {
  const [along, across, other] =
    axis === 'x' ? (['width', 'height', 'y'] as const) : (['height', 'width', 'x'] as const);
  /** Moves that end on a standing box. */
  const blocked = boxes
    .flatMap((box) =>
      standing
        .filter((body) => Math.abs(box[other] - body[other]) < reach(box, body, across))
        .map((body) => {
          const distance = reach(box, body, along) + gap;
          return { from: body[axis] - box[axis] - distance, to: body[axis] - box[axis] + distance };
        }),
    )
    .sort((a, b) => a.from - b.from);
  let [back, ahead] = [0, 0];
  for (const { from, to } of blocked) if (from < ahead && to > ahead) ahead = to;
  for (const { from, to } of blocked.sort((a, b) => b.to - a.to)) if (to > back && from < back) back = from;
  return ahead <= -back ? ahead : back;
}
