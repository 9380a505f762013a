import type { Point } from '../core';

/** Cards of a board that are dragged. The first of them is under the pointer, the others come along. */
export interface BoardMoves {
  /** Shows where they would land; the way is that of the pointer on the surface. */
  follow?(cards: readonly number[], way: Point): void;
  /** They would land elsewhere, or were dropped. */
  release?(): void;
  /** Stores their new places. `landed` hears of cards that go another way than the pointer. */
  drop(
    cards: readonly number[],
    way: Point,
    landed: (ways: ReadonlyMap<number, Point>) => void,
  ): Promise<void>;
}

/** A layout in which the user arranges cards by hand. What leaves something out goes on there as in any diagram. */
export interface Board {
  readonly moves: BoardMoves;
}
