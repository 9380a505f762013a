import type { LearnProgressReply, LearnReviewsReply, ProgressRow, ReviewRow } from '../../protocol';
import { HostError, nativeHost } from '../core';
import type { KnowledgeHost } from './host';

type StoredProgress = Omit<LearnProgressReply, 'r'>;
export type StoredReviews = Omit<LearnReviewsReply, 'r'>;

/** How well the cards of the knowledge base are known. This is no part of its content: it can't be undone. */
export class Learning {
  readonly #host: KnowledgeHost;

  constructor(host: KnowledgeHost) {
    this.#host = host;
  }

  /**
   * The state of all cards, and how many were reviewed since a time in ms. Undefined when the host keeps no such
   * states; a host that doesn't answer rejects.
   */
  async readProgress(since?: number): Promise<StoredProgress | undefined> {
    const fields = since === undefined ? {} : { since: String(since) };
    const reply = await this.#ask(() => this.#host.ask('getlearnprogress', fields));
    return reply?.r === 1 && Array.isArray(reply.p) ? reply : undefined;
  }

  /** Stores the new states of cards, and the answers that led there. */
  async storeProgress(progress: ProgressRow[], reviews: ReviewRow[]): Promise<void> {
    const fields = { progress: JSON.stringify(progress), reviews: JSON.stringify(reviews) };
    await this.#host.ask('setlearnprogress', fields);
  }

  /** All answers since a time in ms, the oldest first; none when the host keeps no answers. */
  async readReviews(since: number): Promise<StoredReviews> {
    const reply = await this.#ask(() => this.#host.ask('getlearnreviews', { since: String(since) }));
    return reply?.r === 1 && Array.isArray(reply.v) ? reply : { v: [], k: [] };
  }

  /** Native hosts that don't know an action give an empty reply. */
  async #ask<Reply>(ask: () => Promise<Reply>): Promise<Reply | undefined> {
    try {
      return await ask();
    } catch (error) {
      if (nativeHost() && error instanceof HostError && error.kind === 'refused') return undefined;
      throw error;
    }
  }
}
