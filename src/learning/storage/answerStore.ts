import type { CardKey, ProgressRow, ReviewRow } from '../../../protocol';
import type { Grix } from '../../component';
import { Drafts, guardUnsavedWork, HostError, isNoticeShown, showNotice, translate } from '../../core';
import { cardKey } from '../card';

/** A finished card: its new state, and the answers that led there. */
interface FinishedCard {
  progress: ProgressRow;
  reviews: ReviewRow[];
}

interface StoredCards {
  rows: Map<CardKey, ProgressRow>;
  /** New ones and others that were reviewed since the given time. */
  newCards: number;
  reviewed: number;
}

/** Seconds until what could not be stored is sent again; it takes longer each time. */
const firstPause = 5;
const longestPause = 60;

const timeOf = ({ progress }: FinishedCard): number => progress[8];

/**
 * Sends finished cards to the host. What doesn't arrive is kept in the browser and sent again, also after the page was
 * closed.
 */
export class AnswerStore {
  readonly #grix: Grix;
  readonly #drafts: Drafts<FinishedCard>;
  /** On their way to the host. */
  readonly #sent = new Map<string, FinishedCard>();
  /** What the browser didn't keep: it is lost with the page. */
  readonly #unkept = new Map<string, FinishedCard>();
  #unguard: (() => void) | undefined;
  #last: Promise<unknown> = Promise.resolve();
  #timer = 0;
  #pause = firstPause;
  #removeNotice = () => {};

  constructor(grix: Grix) {
    this.#grix = grix;
    this.#drafts = new Drafts(grix.session, 'answers');
    grix.core.changes.loaded.listen(({ first }) => {
      if (first) void this.#sendLeft();
    });
  }

  async save(card: FinishedCard): Promise<void> {
    const name = `${timeOf(card)} ${cardKey(card.progress)}`;
    const { stay } = this.#grix.session;
    const kept = this.#drafts.keep(name, card).catch(() => {
      this.#unkept.set(name, card);
      this.#unguard ??= guardUnsavedWork(() => this.#unkept.size > 0);
    });
    try {
      await this.#send(name, card, kept);
    } catch {
      // Under another knowledge base this one's cards wait until it is opened again.
      if (stay === this.#grix.session.stay) this.#wait();
    }
  }

  /** Rejects when the host doesn't take it; what the browser keeps of it is only dropped when it does. */
  async #send(name: string, card: FinishedCard, kept?: Promise<unknown>): Promise<void> {
    this.#sent.set(name, card);
    try {
      await this.#grix.knowledge.learning.storeProgress([card.progress], card.reviews);
      await kept;
      await this.#forget(name);
    } finally {
      this.#sent.delete(name);
    }
  }

  async #forget(name: string): Promise<void> {
    this.#unkept.delete(name);
    await this.#drafts.drop(name).catch(() => {});
  }

  #wait(): void {
    const text = translate('learn_answers_wait');
    if (!isNoticeShown(text)) this.#removeNotice = showNotice(text);
    window.clearTimeout(this.#timer);
    this.#timer = window.setTimeout(() => void this.#sendLeft(), this.#pause * 1000);
    this.#pause = Math.min(longestPause, 2 * this.#pause);
  }

  async #sendLeft(): Promise<void> {
    if (!(await this.#findLeft()).length) return;
    try {
      await this.read(0);
    } catch (error) {
      if (!(error instanceof HostError)) throw error;
      if (error.kind !== 'left') this.#wait();
    }
  }

  /** What was not stored earlier, here or in a page that is gone. */
  async #findLeft(): Promise<[name: string, card: FinishedCard][]> {
    const left = new Map(this.#unkept);
    for (const name of await this.#drafts.findLeft().catch(() => [])) {
      const card = await this.#drafts.takeOver(name).catch(() => undefined);
      if (card) left.set(String(name), card);
    }
    return [...left].filter(([name]) => !this.#sent.has(name));
  }

  /**
   * The states of all cards: those of the host, and those that it doesn't have yet, which are sent now. Undefined when it
   * keeps none.
   */
  read(since: number): Promise<StoredCards | undefined> {
    // One after the other: nothing is sent twice.
    const done = this.#last.then(() => this.#read(since));
    this.#last = done.catch(() => {});
    return done;
  }

  async #read(since: number): Promise<StoredCards | undefined> {
    const left = await this.#findLeft();
    const onTheirWay = [...this.#sent];
    const stored = await this.#grix.knowledge.learning.readProgress(since);
    if (!stored) return undefined;
    const rows = new Map(stored.p.map((row) => [cardKey(row), row]));
    const all = { rows, newCards: stored.c?.n ?? 0, reviewed: stored.c?.r ?? 0 };
    let failed = false;
    for (const [name, card] of [...left, ...onTheirWay].sort(([, a], [, b]) => timeOf(a) - timeOf(b))) {
      const key = cardKey(card.progress);
      // The host has it already, or something newer.
      if ((rows.get(key)?.[8] ?? 0) >= timeOf(card)) {
        await this.#forget(name);
        continue;
      }
      rows.set(key, card.progress);
      if (timeOf(card) >= since) all[card.reviews[0]?.[5] === 0 ? 'newCards' : 'reviewed']++;
      if (failed || onTheirWay.some(([sent]) => sent === name)) continue;
      await this.#send(name, card).catch((error: HostError) => {
        // One that the host doesn't take must not hold up the others.
        failed = error.status !== 400;
      });
    }
    if (failed) {
      this.#wait();
    } else if (left.length) {
      this.#pause = firstPause;
      this.#removeNotice();
    }
    return all;
  }
}
