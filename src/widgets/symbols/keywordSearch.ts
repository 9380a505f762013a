import { getLanguage } from '../../core';
import { symbolKeywords } from './symbolKeywords';

/** The search words of an entry in one language: its name, and what else people may call it. */
interface Words {
  name: string[];
  others: string[];
}

const languages = ['de', 'en', 'es'];

/** Text as the search compares it: small letters without accents. */
function normalizeSearchText(text: string): string {
  return text
    .toLowerCase()
    .normalize('NFD')
    .replace(/[\u0300-\u036f]/g, '')
    .replaceAll('ß', 'ss');
}

/** The single words of a query or of a text of search words, without accents. */
function splitKeywords(text: string): string[] {
  return normalizeSearchText(text)
    .split(/[\s-]+/)
    .filter(Boolean);
}

/**
 * Reads "German/English/Spanish" search words, and adds those of all languages together. In each language the name
 * ends at a comma, or with the first word where there is none.
 */
function readWords(text: string): Words[] {
  const all = text.split('/').map((part) => {
    const comma = part.indexOf(',');
    const words = splitKeywords(part.replace(',', ''));
    const name = comma < 0 ? words.slice(0, 1) : splitKeywords(part.slice(0, comma));
    return { name, others: words.slice(name.length) };
  });
  return [...all, { name: [], others: all.flatMap(({ name, others }) => [...name, ...others]) }];
}

/** 0: the query is the name; 1 and 2: its words are whole words of the entry; 3 and 4: they begin words of it. */
function rate(query: string[], { name, others }: Words): number {
  if (query.join(' ') === name.join(' ')) return 0;
  const rates = query.map((word) => {
    if (name.includes(word)) return 1;
    if (others.includes(word)) return 2;
    if (name.some((other) => other.startsWith(word))) return 3;
    return others.some((other) => other.startsWith(word)) ? 4 : Number.POSITIVE_INFINITY;
  });
  return Math.max(...rates);
}

/** Finds entries by the beginnings of their words, in the user's language first. */
export class KeywordIndex<Key> {
  readonly #texts: Iterable<readonly [Key, string]>;
  #entries: [Key, Words[]][] | undefined;

  constructor(texts: Iterable<readonly [Key, string]>) {
    this.#texts = texts;
  }

  /** The entries that a query finds, the best first. */
  find(query: string): Key[] {
    this.#entries ??= [...this.#texts].map(([key, text]) => [key, readWords(text)]);
    const words = splitKeywords(query);
    const own = languages.indexOf(getLanguage());
    const found: { key: Key; rate: number }[] = [];
    for (const [key, entry] of this.#entries) {
      const rates = entry.map((inLanguage, index) => {
        const rating = rate(words, inLanguage);
        if (index === own) return rating;
        if (index === languages.length) return rating + 30;
        // Half a word of another language mostly means something else: "car" is no "cara".
        return rating + (rating < 3 ? 10 : 20);
      });
      const best = Math.min(...rates);
      if (best < Number.POSITIVE_INFINITY) found.push({ key, rate: best });
    }
    found.sort((a, b) => a.rate - b.rate);
    const sure = found.filter(({ rate }) => rate < 20);
    return (sure.length > 0 ? sure : found).map(({ key }) => key);
  }
}

const symbolIndex = new KeywordIndex(symbolKeywords.entries());

/** The built-in symbols that a query finds, by number. */
export const findSymbols = (query: string): Set<number> => new Set(symbolIndex.find(query));
