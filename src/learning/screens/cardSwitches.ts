import type { ProgressRow } from '../../../protocol';
import { getStoredBool, htmlToText, parseProperties, storeValue } from '../../core';
import { cardTypes } from '../card';
import type { LearnReply } from '../items';
import type { CardSwitches } from '../session';
import { answerMatches, isSentence } from '../texts/answerTexts';

/** Knowledge bases of one sort share their switches: imported decks "_a", lists of questions "_s", all others "". */
export type SwitchSet = '' | '_a' | '_s';

/** Of fewer items one can't say what they are. */
const fewest = 6;

/** The kinds of cards in the order in which they are offered. */
export const cardFamilies = [
  'items',
  'relations',
  'parts',
  'dates',
  'gaps',
  'categories',
  'unlabeled',
] as const;

export function findSwitchSet(reply: LearnReply, properties: unknown): SwitchSet {
  const record =
    typeof properties === 'string' ? parseProperties<Record<string, unknown>>(properties) : properties;
  if ((record as { lcp?: unknown } | null)?.lcp === 'anki') return '_a';
  let complete = 0;
  let questions = 0;
  // A diagram may show no descriptions: then its reply only says which items have one.
  const isBare = reply.i.every(({ dt }) => !dt);
  for (const { n, dt, d } of reply.i) {
    const name = htmlToText(n).trim();
    const description = htmlToText(dt ?? '').trim();
    if (!name || !(isBare ? d : description)) continue;
    complete++;
    if (isSentence(name) || answerMatches(name, description)) questions++;
  }
  return complete >= fewest && questions * 2 >= complete ? '_s' : '';
}

const keyOf = (family: keyof CardSwitches, set: SwitchSet): string => `memorizecard${family}${set}`;

export function readCardSwitches(set: SwitchSet): CardSwitches {
  const read = (family: keyof CardSwitches, usual: boolean) => getStoredBool(keyOf(family, set), usual);
  return {
    items: read('items', true),
    relations: read('relations', true),
    parts: read('parts', set === ''),
    dates: read('dates', true),
    gaps: read('gaps', true),
    categories: read('categories', set === ''),
    unlabeled: read('unlabeled', false),
  };
}

const familyOfType: Record<number, keyof CardSwitches> = {
  [cardTypes.item]: 'items',
  [cardTypes.relation]: 'relations',
  [cardTypes.category]: 'categories',
  [cardTypes.label]: 'relations',
  [cardTypes.parts]: 'parts',
  [cardTypes.date]: 'dates',
  [cardTypes.gap]: 'gaps',
};

/** Whether a stored card is of a kind that is asked. */
export const isSwitchedOn = ({ 2: type }: ProgressRow, switches: CardSwitches): boolean =>
  switches[familyOfType[type]!];

export function storeCardSwitches(switches: CardSwitches, set: SwitchSet): void {
  for (const family of cardFamilies) storeValue(keyOf(family, set), switches[family]);
}
