import { cardFamilies } from '../cards/cardTypes';
import type { LearnOptions } from '../session';

/** Everything is asked, in units of 20. */
export const allOptions: LearnOptions = {
  families: new Set(cardFamilies.filter((family) => family !== 'unlabeled')),
  reviewAll: true,
  noteFilter: 'a',
  unitSize: 20,
  answerCount: 4,
  forced: false,
  atRisk: false,
  browse: false,
  retention: 0.9,
  flashcards: true,
  typing: false,
  trueFalse: true,
  newPerDay: 20,
  reviewsPerDay: 200,
  newToday: 0,
  reviewsToday: 0,
};
