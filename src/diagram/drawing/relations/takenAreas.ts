/*
 * Enters areas into a grid of square cells and tests points against them. An area, widened by the
 * room, is listed in each cell it touches, so a lookup reads just the one cell under the point.
 */
import type { Point } from '../../../core';
import type { Area } from '../frame';

const cellSize = 100;
const cellAt = (x: number, y: number) => 100_000 * Math.floor(x / cellSize) + Math.floor(y / cellSize);

/** Tells quickly whether a place is taken, however many areas there are. */
export class TakenAreas {
  readonly #room: number;
  readonly #cells = new Map<number, Area[]>();
  /** How often was asked. */
  looks = 0;

  /** `room` is kept free around each area. */
  constructor(room: number) {
    this.#room = room;
  }

  add({ left, top, right, bottom }: Area): void {
    const room = this.#room;
    const area = { left: left - room, top: top - room, right: right + room, bottom: bottom + room };
    // One step past the far edge, clamped to it, reaches the last cell: from 90 to 110 enters
    // columns 0 and 1.
    for (let x = area.left; x < area.right + cellSize; x += cellSize) {
      for (let y = area.top; y < area.bottom + cellSize; y += cellSize) {
        const cell = cellAt(Math.min(x, area.right), Math.min(y, area.bottom));
        const known = this.#cells.get(cell);
        // From 0 to 50 the clamped step hits column 0 twice; the area is then still the last entry
        // and isn't listed again.
        if (!known) this.#cells.set(cell, [area]);
        else if (known.at(-1) !== area) known.push(area);
      }
    }
  }

  has({ x, y }: Point): boolean {
    this.looks++;
    const near = this.#cells.get(cellAt(x, y));
    return !!near?.some(({ left, top, right, bottom }) => x > left && x < right && y > top && y < bottom);
  }
}
