import type { LearnItems, LearnReply } from '../items';
import { makeCategoryCards } from './categoryCards';
import { makeDateCards } from './dateCards';
import { makeGapCards } from './gapCards';
import { makeItemCards } from './itemCards';
import type { IsLearned, LearnCard } from './learnCard';
import { makePartsCards } from './partsCards';
import { RelationCards } from './relationCards';
import { Relations } from './relations';
import { WrongNames } from './wrongNames';

/** All cards of a map reply, with pauses in which others can work. */
export function* makeCards(
  items: LearnItems,
  reply: LearnReply,
  isFlow: boolean,
  isLearned: IsLearned,
): Generator<LearnCard | undefined> {
  yield* makeItemCards(items, reply);
  const relations = new Relations();
  for (const _ of relations.read(reply.r, items)) yield;
  const wrongNames = new WrongNames(items, (item) => relations.neighboursOf(item));
  yield;
  yield* new RelationCards(items, relations, wrongNames).make(isFlow, isLearned);
  yield* makePartsCards(items, relations, wrongNames, isLearned);
  yield* makeDateCards(items);
  yield* makeGapCards(items);
  yield* makeCategoryCards(items, reply.it, isLearned);
}
