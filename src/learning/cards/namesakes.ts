import type { LearnItem } from '../items';
import { findLongWords } from '../texts/sharedWords';

/** Among so many there is a wrong answer, or none at all. */
const enough = 100;

const startOf = (word: string): string => word.slice(0, 4);

/** Finds items by the beginning of a long word in their names. */
export class Namesakes {
  readonly #items = new Map<string, LearnItem[]>();
  readonly #words = new Map<string, string[]>();

  constructor(items: readonly LearnItem[]) {
    for (const item of items) for (const word of findLongWords(item.key)) this.#add(word, item);
  }

  #add(word: string, item: LearnItem): void {
    const items = this.#items.get(word);
    if (items) {
      items.push(item);
      return;
    }
    this.#items.set(word, [item]);
    const start = startOf(word);
    const words = this.#words.get(start);
    if (words) words.push(word);
    else this.#words.set(start, [word]);
  }

  find(beginnings: readonly string[]): LearnItem[] {
    const found = new Set<LearnItem>();
    for (const beginning of beginnings) {
      const words = this.#words.get(startOf(beginning)) ?? [];
      for (const word of words.filter((each) => each.startsWith(beginning))) {
        for (const item of this.#items.get(word)!) {
          if (found.size === enough) return [...found];
          found.add(item);
        }
      }
    }
    return [...found];
  }
}
