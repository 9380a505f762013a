import type { CardKey, ItemProperties, ProgressRow, ReviewRow } from '../../../protocol';
import type { Grix } from '../../component';
import { nativeHost } from '../../core';
import { cardKey, targetKinds } from '../card';
import { cardTypes } from '../cards/cardTypes';
import { ItemCard } from '../cards/itemCards';
import type { LearnCard } from '../cards/learnCard';
import { readProperties, toRow } from '../cards/memory';
import { getNoLearnItems, type LearnReply, readItemProperties } from '../items';
import type { ReviewResult } from '../scheduling/fsrs';
import { midnight } from '../scheduling/localDays';
import type { StoreCard } from '../session';
import { readLabel } from '../texts/markup';
import { AnswerStore } from './answerStore';
import { readLocalSession, saveLocally } from './localSession';
import { PropertyStore } from './propertyStore';

/** What is stored of the cards. */
export interface LearnProgress {
  rows: Map<CardKey, ProgressRow>;
  /** The host keeps the states of all cards; else there is one for each item, in another place. */
  keepsRows: boolean;
  /** Cards learned since midnight: new ones, and others. */
  newToday: number;
  reviewsToday: number;
  /** Where finished cards go; undefined when there is no place for them. */
  storeCard: StoreCard | undefined;
}

const toReviewRow = (card: LearnCard, result: ReviewResult, time: number): ReviewRow => [
  ...card.key,
  ...result,
  0,
  time,
];

/** Reads how well the cards are known, and stores it, wherever the host keeps it. */
export class ProgressStore {
  readonly #grix: Grix;
  readonly #answers: AnswerStore;
  readonly #properties: PropertyStore;

  constructor(grix: Grix) {
    this.#grix = grix;
    this.#answers = new AnswerStore(grix);
    this.#properties = new PropertyStore(grix);
  }

  /**
   * What the host keeps, together with what could not be stored yet. Rejects when the host doesn't answer: that doesn't
   * mean that nothing was learned.
   */
  async load(): Promise<LearnProgress> {
    const stored = await this.#answers.read(midnight(Date.now()));
    if (!stored) {
      const storeCard = this.#storeElsewhere();
      return { rows: new Map(), keepsRows: false, newToday: 0, reviewsToday: 0, storeCard };
    }
    const { rows, newCards, reviewed } = stored;
    const storeCard: StoreCard = (card, results, now) => {
      const reviews = results.map((result) => toReviewRow(card, result, now));
      void this.#answers.save({ progress: card.toRow(), reviews });
    };
    return { rows, keepsRows: true, newToday: newCards, reviewsToday: reviewed, storeCard };
  }

  /** Adds the states of items that are kept elsewhere; a host that keeps rows gets them. */
  adoptOldStates(reply: LearnReply, { rows, keepsRows }: LearnProgress): void {
    const { session } = this.#grix;
    const local = readLocalSession(session.loadedDatabase);
    const isOnlyLocal = !keepsRows && !this.#grix.options.editmode && !nativeHost();
    const excluded = getNoLearnItems(reply);
    const found: ProgressRow[] = [];
    for (const record of reply.i) {
      const key = [targetKinds.item, record.i, cardTypes.description.number, 0] as const;
      if (rows.has(cardKey(key)) || (!local.has(record.i) && !record.o?.includes('"nttl"'))) continue;
      // The host may have a newer state of a card that can't be asked now.
      if (excluded.has(record.i) || !readLabel(record.dt ?? '').text) continue;
      const own: ItemProperties | null = isOnlyLocal ? null : readItemProperties(record);
      const memory = readProperties((keepsRows || isOnlyLocal ? local.get(record.i) : undefined) ?? own);
      if (memory.dueTime < 0) continue;
      const row = toRow(key, { ...memory, reps: Math.max(1, memory.reps) });
      rows.set(cardKey(key), row);
      found.push(row);
    }
    // When it fails they are found again next time.
    if (keepsRows && found.length) this.#grix.knowledge.learning.storeProgress(found, []).catch(() => {});
  }

  /** For a host that keeps no rows. */
  #storeElsewhere(): StoreCard | undefined {
    if (this.#grix.options.editmode) {
      return (card) => {
        if (card instanceof ItemCard) this.#properties.save(card);
      };
    }
    const { loadedDatabase } = this.#grix.session;
    return nativeHost() ? undefined : (card) => void saveLocally(loadedDatabase, card);
  }

  /** Learning begins, and ends: what is stored as changes of items in between becomes one undo step. */
  async begin({ keepsRows }: LearnProgress): Promise<void> {
    if (!keepsRows && this.#grix.options.editmode) await this.#properties.begin();
  }
  end(): Promise<void> {
    return this.#properties.end();
  }
}
