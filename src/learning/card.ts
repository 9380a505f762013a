import type { CardKey, ProgressRow } from '../../protocol';

/** What a card is about, which its id names. */
export const targetKinds = { item: 0, relation: 1 } as const;
export type TargetKind = (typeof targetKinds)[keyof typeof targetKinds];

/** 1 is never used. */
export const cardStates = { new: 0, review: 2, relearning: 3 } as const;

/** 1 forgotten, 2 known with effort, 3 known, 4 known at once. */
export type Rating = 1 | 2 | 3 | 4;

/** What the scheduling knows of a card. Times are in ms. */
export interface Memory {
  state: number;
  /** Days until it is remembered with a probability of 90 %; 0 for a new card. */
  stability: number;
  /** 1 to 10; 0 for a new card. */
  difficulty: number;
  /** -1 for a new card. */
  dueTime: number;
  /** 0 for none. */
  lastReview: number;
  reps: number;
  lapses: number;
  /** Days from the last review to the next one; -1 for none. */
  interval: number;
}

/** A text as plain text, and as markup where it is more than that. */
export interface Wording {
  text: string;
  /** Cleaned, without the marker `<html>`. */
  html?: string | undefined;
}

/** The name under which the state of a card is stored. */
export const cardKey = (row: Readonly<Pick<ProgressRow, 0 | 1 | 2 | 3>>): CardKey =>
  `${row[0]}:${row[1]}:${row[2]}:${row[3]}`;
