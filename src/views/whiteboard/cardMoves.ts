import type { Point } from '../../core';
import { type BoardMoves, toLayoutUnits, withPlace } from '../../diagram';
import type { Workspace } from '../../workspace';

/** Moves cards of the open whiteboard, each by itself. Places that were not stored yet are, on the way. */
export class CardMoves implements BoardMoves {
  readonly #grix: Workspace;

  constructor(grix: Workspace) {
    this.#grix = grix;
  }

  async drop(moved: readonly number[], way: Point): Promise<void> {
    const { diagram, editing } = this.#grix;
    const { view } = diagram;
    const { x, y } = toLayoutUnits(way, view);
    const [whiteboard, ...cards] = view.reply!.i;
    const places = new Map<number, unknown>();
    for (const card of cards) {
      const place = view.boardPlaceOf(card, whiteboard.i);
      const moves = moved.includes(card.i);
      if (!place || !(moves || view.givenPlaces.has(card.i))) continue;
      const after = moves ? { x: place.x + x, y: place.y + y } : place;
      places.set(card.i, withPlace(card.properties, whiteboard.i, after));
    }
    await editing.shifts.store(moved[0], places, new Set(moved), way);
  }
}
