import type { Grix } from '../../component';
import { HostError, tellUntold, translate } from '../../core';
import type { LearnCard } from '../cards/learnCard';
import { writeProperties } from '../cards/memory';

/** A host that doesn't answer holds up the end of learning for so many milliseconds. */
const longestWait = 10_000;

/**
 * Keeps the state of item cards in the properties of their items, where the host has no other place. Each is a change of
 * its own, so those of one run of learning become one undo step at its end.
 */
export class PropertyStore {
  readonly #grix: Grix;
  readonly #unfinished = new Set<Promise<unknown>>();
  #position = -1;
  #learned = 0;

  constructor(grix: Grix) {
    this.#grix = grix;
  }

  /** From here on changes will be joined. */
  async begin(): Promise<void> {
    this.#learned = 0;
    this.#position = await this.#grix.knowledge.steps.next().catch(() => -1);
  }

  save(card: LearnCard): void {
    const label = translate('item_learned', { item: card.front.text });
    const stored = this.#grix.knowledge.items
      .setProperties(card.id, { ...writeProperties(card) }, label)
      .catch((error) => {
        if (!(error instanceof HostError)) throw error;
        tellUntold(error);
      })
      .finally(() => this.#unfinished.delete(stored));
    this.#unfinished.add(stored);
    this.#learned++;
  }

  /** Joins what was learned since the beginning. */
  async end(): Promise<void> {
    const [position, count] = [this.#position, this.#learned];
    this.#position = -1;
    this.#learned = 0;
    if (position < 0 || !count) return;
    const waited = new Promise((resolve) => setTimeout(resolve, longestWait));
    await Promise.race([Promise.all(this.#unfinished), waited]);
    const label = count === 1 ? 'mi_undo_learn_session_one' : 'mi_undo_learn_session';
    await this.#grix.knowledge.steps
      .join(position, translate(label, { count }))
      // The steps stay separate.
      .catch(() => {});
    this.#grix.core.changes.stored.announce();
  }
}
