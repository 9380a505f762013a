import { symbolKeywords } from './symbolKeywords';

/** Text as the search compares it: small letters without accents. */
function normalizeSearchText(text: string): string {
  return text
    .toLowerCase()
    .normalize('NFD')
    .replace(/[\u0300-\u036f]/g, '')
    .replaceAll('ß', 'ss');
}

/** The single words of a query or of a text of search words, without accents. */
export function splitKeywords(text: string): string[] {
  return normalizeSearchText(text)
    .split(/[\s-]+/)
    .filter(Boolean);
}

/** Whether every word of the query begins one of the entry's search words. A blank query matches everything. */
export function keywordMatch(query: string, keywords: readonly string[]): boolean {
  return splitKeywords(query).every((word) => keywords.some((keyword) => keyword.startsWith(word)));
}

let symbolKeywordIndex: string[][] | undefined;

/** Whether a built-in symbol is found by the query. */
export function symbolMatches(query: string, index: number): boolean {
  symbolKeywordIndex ??= symbolKeywords.map(splitKeywords);
  return keywordMatch(query, symbolKeywordIndex[index] ?? []);
}
