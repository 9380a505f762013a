/**
 * All that cards ask, in the order in which it is offered: the number that is stored, and the family that is switched on
 * and off. Assistants read the names. `screens/cardSwitches.ts` says whether a family is on from the start, and
 * `host/store/askable.ts` knows by the number when a stored card can't be asked now.
 */
export const cardTypes = {
  /** An item's name for its description, and the other way round. */
  description: { number: 0, family: 'items' },
  /** The other end of a relation. */
  connection: { number: 1, family: 'relations' },
  /** How two items are related. */
  label: { number: 3, family: 'relations' },
  /** All that belongs to an item. */
  parts: { number: 4, family: 'parts' },
  date: { number: 5, family: 'dates' },
  /** A highlighted passage of a description. */
  gap: { number: 6, family: 'gaps' },
  category: { number: 2, family: 'categories' },
} as const;
export type CardType = keyof typeof cardTypes;

/** Connections by relations without a name are a family of their own. */
export type CardFamily = (typeof cardTypes)[CardType]['family'] | 'unlabeled';
export const cardFamilies: readonly CardFamily[] = [
  ...new Set(Object.values(cardTypes).map(({ family }) => family)),
  'unlabeled',
];

/** What a stored card asks; undefined when only a newer version knows it. */
export const findCardType = (number: number): CardType | undefined =>
  (Object.keys(cardTypes) as CardType[]).find((type) => cardTypes[type].number === number);
