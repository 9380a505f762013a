import type { CardKey, ProgressRow } from '../../protocol';
import { inPieces } from '../core';
import { cardKey } from './card';
import type { IsLearned, LearnCard } from './cards/learnCard';
import { makeCards } from './cards/makeCards';
import { readRow } from './cards/memory';
import { LearnItems, type LearnReply } from './items';
import { Lookalikes } from './questions/lookalikes';
import { QuestionMaker } from './questions/makeQuestion';
import type { QuizQuestion } from './questions/question';
import { normalizeAnswerText } from './texts/answerTexts';

type ProgressRows = ReadonlyMap<CardKey, ProgressRow>;

/**
 * Everything that can be asked about a map reply, whatever is switched on: sessions choose from it without the host.
 * Only one of them may be answered, because the cards are the same.
 */
export class LearnData {
  readonly items: LearnItems;
  /** In the order of the tree. */
  readonly cards: readonly LearnCard[];
  readonly lookalikes: Lookalikes;
  #answerNames: ReadonlySet<string> | undefined;

  private constructor(items: LearnItems, cards: readonly LearnCard[]) {
    this.items = items;
    this.cards = cards;
    this.lookalikes = new Lookalikes(cards);
  }

  /** The names of all items as they are compared with what someone typed. */
  get answerNames(): ReadonlySet<string> {
    this.#answerNames ??= new Set(this.items.usable.map(({ name }) => normalizeAnswerText(name)));
    return this.#answerNames;
  }

  /** A card as an exam asks it, with so many answers; undefined when it can't be asked so. */
  makeExamQuestion(card: LearnCard, answerCount: number): QuizQuestion | undefined {
    const options = { answerCount, flashcards: false, typing: false, trueFalse: false };
    return new QuestionMaker(options, this.lookalikes).makeChoice(card);
  }

  /** Makes the cards without holding up the page; `rows` holds the states of those that were learned. */
  static async prepare(reply: LearnReply, rows: ProgressRows, isFlow = false): Promise<LearnData> {
    const items = new LearnItems();
    await inPieces(items.read(reply));
    const inOrder: LearnCard[][] = items.all.map(() => []);
    const isLearned: IsLearned = ({ key }) => rows.size > 0 && rows.has(cardKey(key));
    // Most cards have no row: their ids tell it without a key for each.
    const learnedIds = new Set([...rows.values()].map(([, id]) => id));
    await inPieces(makeCards(items, reply, isFlow, isLearned), (card) => {
      if (!card) return;
      const { id } = card;
      const row = learnedIds.has(id) && rows.get(cardKey(card.key));
      if (row) Object.assign(card, readRow(row));
      inOrder[card.treeOrder]!.push(card);
    });
    return new LearnData(items, inOrder.flat());
  }
}
