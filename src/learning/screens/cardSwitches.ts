import type { ProgressRow } from '../../../protocol';
import { getStoredBool, htmlToText, parseProperties, storeValue } from '../../core';
import { type CardFamily, cardFamilies, cardTypes, findCardType } from '../cards/cardTypes';
import type { LearnReply } from '../items';
import { answerMatches, isSentence } from '../texts/answerTexts';

/** Knowledge bases of one sort share their switches: imported decks "_a", lists of questions "_s", all others "". */
export type SwitchSet = '' | '_a' | '_s';

/** Of fewer items one can't say what they are. */
const fewest = 6;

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

const keyOf = (family: CardFamily, set: SwitchSet): string => `memorizecard${family}${set}`;

/** Whether a family is on until somebody switches it. */
function isUsual(family: CardFamily, set: SwitchSet): boolean {
  if (family === 'parts' || family === 'categories') return set === '';
  return family !== 'unlabeled';
}

/** The families that are switched on. */
export const readCardSwitches = (set: SwitchSet): ReadonlySet<CardFamily> =>
  new Set(cardFamilies.filter((family) => getStoredBool(keyOf(family, set), isUsual(family, set))));

/** Whether a stored card is of a family that is asked. */
export function isSwitchedOn({ 2: number }: ProgressRow, families: ReadonlySet<CardFamily>): boolean {
  const type = findCardType(number);
  return type !== undefined && families.has(cardTypes[type].family);
}

export function storeCardSwitches(families: ReadonlySet<CardFamily>, set: SwitchSet): void {
  for (const family of cardFamilies) storeValue(keyOf(family, set), families.has(family));
}
