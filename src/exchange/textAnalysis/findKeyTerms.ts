import { mergeCollocations } from './collocations';
import { splitWords } from './languages';
import { clauseBreak, type Occurrence, readTerms, sharedOccurrences, type Term } from './terms';
import { WordFrequencies } from './wordFrequencies';
import { type WordOptions, Words } from './words';

export interface AnalysisOptions extends WordOptions {
  /** What the user adds, separated by blanks. */
  stopWords: string;
}

/** A term of the text with the sentences that it stands in, the best ones first. */
export interface KeyTerm {
  name: string;
  /** The sentence that introduces it. */
  introduction: string;
  mentions: { sentence: string; form: string }[];
}

/** Two terms that belong together, the more important one first. */
export interface TermPair {
  first: KeyTerm;
  second: KeyTerm;
  sharedSentences: string[];
}

/** Shorter sentences introduce nothing. */
const shortestIntroduction = 60;
/** Only clauses without any punctuation are longer. */
const longestSegment = 100;
const mostRelations = 13;

interface Pair {
  first: Term;
  second: Term;
  score: number;
}

/** Short sentences say little, and long ones too much. */
const costOf = (length: number): number => (length < 120 ? 600 * ((120 - length) / 120) ** 2 : length - 120);

/** Gives every term the first long sentence that no other term has; those that find none are left out. */
function introduce(
  sequence: number[],
  terms: Term[],
  sentences: string[],
): { introductions: Map<Term, string>; segments: Term[][] } {
  const introductions = new Map<Term, string>();
  const refused = new Set<Term>();
  const taken = new Set<number>();
  const segments: Term[][] = [[]];
  for (const id of sequence) {
    const term = terms[id]!;
    if (id === clauseBreak || segments.at(-1)!.length === longestSegment) segments.push([]);
    if (term.isStop || refused.has(term)) continue;
    if (!introductions.has(term)) {
      const isFree = ({ sentence }: Occurrence) =>
        !taken.has(sentence) && sentences[sentence]!.length > shortestIntroduction;
      const own = term.occurrences.find(isFree);
      if (!own) {
        refused.add(term);
        continue;
      }
      taken.add(own.sentence);
      introductions.set(term, sentences[own.sentence]!);
    }
    segments.at(-1)!.push(term);
  }
  return { introductions, segments };
}

function countPairs(segments: Term[][]): Pair[] {
  const partners = new Map<Term, Map<Term, Pair>>();
  const pairs: Pair[] = [];
  for (const segment of segments) {
    for (const [index, first] of segment.entries()) {
      for (const second of segment.slice(index + 1)) {
        if (first === second) continue;
        let pair = partners.get(first)?.get(second) ?? partners.get(second)?.get(first);
        if (!pair) {
          pair = { first, second, score: 0 };
          pairs.push(pair);
          partners.set(first, (partners.get(first) ?? new Map()).set(second, pair));
        }
        pair.score++;
      }
    }
  }
  return pairs;
}

/**
 * Finds the terms that a text uses far more often than its language does, and which of them belong together.
 * `list` holds the word frequencies of the language, "" where there are none.
 */
export function findKeyTerms(text: string, list: string, options: AnalysisOptions): TermPair[] {
  const words = new Words(options);
  const frequencies = new WordFrequencies(words, list, splitWords(options.stopWords));
  const content = readTerms(text, words, frequencies);
  mergeCollocations(content);
  const { sentences, terms, sequence } = content;
  const { introductions, segments } = introduce(sequence, terms, sentences);
  const pairs = countPairs(segments);

  const total = terms.reduce((sum, { count }) => sum + count, 0);
  const keyness = new Map<Term, number>();
  for (const term of introductions.keys()) {
    const { count, occurrences } = term;
    const expected = occurrences.reduce(
      (sum, { form }) => sum + frequencies.ofPhrase(words.trimWordPunctuation(form, true)),
      0,
    );
    keyness.set(term, (count * occurrences.length) / (total * expected));
    const lengthOf = ({ sentence }: Occurrence) => sentences[sentence]!.length;
    const cost = (occurrence: Occurrence) => costOf(lengthOf(occurrence)) + 8 * occurrence.word;
    occurrences.sort((a, b) => cost(a) - cost(b) || lengthOf(a) - lengthOf(b));
  }
  for (const pair of pairs) pair.score += Math.log(keyness.get(pair.first)! * keyness.get(pair.second)!);
  pairs.sort((a, b) => b.score - a.score);

  const keyTerms = new Map<Term, KeyTerm>();
  const describe = (term: Term): KeyTerm => {
    const mentions = term.occurrences.map(({ sentence, form }) => ({ sentence: sentences[sentence]!, form }));
    const known = keyTerms.get(term) ?? {
      name: words.withoutElision(mentions[0]!.form),
      introduction: introductions.get(term)!,
      mentions,
    };
    keyTerms.set(term, known);
    return known;
  };
  const relations = new Map<Term, number>();
  return pairs.slice(0, Math.ceil(pairs.length / 10)).flatMap(({ first, second }) => {
    const ends = keyness.get(second)! > keyness.get(first)! ? [second, first] : [first, second];
    if (ends.some((term) => (relations.get(term) ?? 0) >= mostRelations)) return [];
    for (const term of ends) relations.set(term, (relations.get(term) ?? 0) + 1);
    const shared = sharedOccurrences(ends[0]!, ends[1]!).map(({ sentence }) => sentences[sentence]!);
    return [{ first: describe(ends[0]!), second: describe(ends[1]!), sharedSentences: shared }];
  });
}
