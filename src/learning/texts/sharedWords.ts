import { isFunctionWord } from './functionWords';

/** The words of a text, as `readingKey` gives it, that don't begin others by chance. */
export const findLongWords = (key: string): string[] =>
  (key.match(/\p{L}{4,}/gu) ?? []).filter((word) => !isFunctionWord(word));

/**
 * The words with which one begins in both texts, as "boole" in "boole s logic" and "george boole": who reads one text
 * knows the other by them.
 */
export function findSharedWords(one: string, other: string): string[] {
  const words = findLongWords(other);
  const shared = findLongWords(one).flatMap((word) =>
    words.flatMap((each) => (each.startsWith(word) ? word : word.startsWith(each) ? each : [])),
  );
  return [...new Set(shared)];
}
