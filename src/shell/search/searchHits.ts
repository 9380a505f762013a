import type { SearchDataHit } from '../../../protocol';
import { splitSentences } from './sentences';
import { findWords, type Match } from './wordMatches';

interface MarkedSentence {
  text: string;
  matches: Match[];
}

export interface Hit {
  id: number;
  title: string;
  sentences: MarkedSentence[];
}

/** What an item holds of the searched words: the sentences with all of them, else those with some. */
export function readHit({ i: id, n, t, a }: SearchDataHit, words: readonly string[]): Hit {
  const names = splitSentences(n);
  const sentences = [...names, ...[t, ...a.map(({ c }) => c)].flatMap(splitSentences)];
  const marked = sentences.map((text) => ({ text, ...findWords(text, words) }));
  const withAll = marked.filter(({ found }) => found === words.length);
  const shown = withAll.length ? withAll : marked.filter(({ found }) => found > 0);
  return { id, title: names.join(' '), sentences: shown.map(({ text, matches }) => ({ text, matches })) };
}
