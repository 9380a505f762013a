import type { Grix } from '../component';
import { callDesktop } from '../core';

/** Lets the view follow what commands have changed: once for many of them, or when one needs to see it. */
export class ViewCare {
  readonly #grix: Grix;
  /** The changes that the view knows of. */
  #known: number;

  constructor(grix: Grix) {
    this.#grix = grix;
    this.#known = grix.knowledge.steps.count;
  }

  select(item: number): void {
    this.#grix.diagram.follower.selectWithNext(item);
  }

  hasLoaded(): void {
    this.#known = this.#grix.knowledge.steps.count;
  }

  /** The view is loaded again a moment later, when the user is not in the middle of something. */
  announce(): void {
    const { core, knowledge, session } = this.#grix;
    if (this.#known === knowledge.steps.count) return;
    this.hasLoaded();
    session.itemImageCache.clear();
    core.changes.stored.announce();
    const { root: i } = session;
    callDesktop({ action: 'onitemmodified', i, f: -1, r: -1, search: '', setasroot: 0 });
  }

  /** Resolves when everything stored is on the screen. */
  async catchUp(): Promise<void> {
    const { diagram, views } = this.#grix;
    this.announce();
    await diagram.follower.catchUp();
    await diagram.whenDrawn();
    await views.whiteboards.board.whenStored();
  }
}
