import type { WordFrequencies } from './wordFrequencies';
import { opensClause, type Words } from './words';

/** Where a term stands in the text: at most once for each sentence. */
export interface Occurrence {
  sentence: number;
  /** Place of the word in the sentence. */
  word: number;
  form: string;
}

export interface Term {
  /** Too common or too short to say anything. */
  isStop: boolean;
  /** A phrase that is not complete yet. */
  endsInStop?: boolean;
  count: number;
  occurrences: Occurrence[];
  /** Its forms by sentence, once they were asked for. */
  forms?: Map<number, string>;
}

/** Entries of the sequence that are no terms: a place that a phrase has taken, and the end of a clause. */
export const gap = 0;
export const clauseBreak = 1;

export interface TermText {
  sentences: string[];
  /** By id; the first two are the gap and the clause break. */
  terms: Term[];
  /** The text as ids of terms. */
  sequence: number[];
}

/** Splits a text into its sentences and terms. */
export function readTerms(text: string, words: Words, frequencies: WordFrequencies): TermText {
  const sentences: string[] = [];
  const noTerm = (): Term => ({ isStop: true, count: 0, occurrences: [] });
  const terms = [noTerm(), noTerm()];
  const sequence: number[] = [];
  const byStem = new Map<string, number>();
  let sentence: string[] = [];

  for (const { 0: token, index } of text.matchAll(/\S+/g)) {
    const endsLine = /[\r\n]/.test(text[index + token.length] ?? '');
    const place = { sentence: sentences.length, word: sentence.push(token) - 1 };
    if (endsLine || words.endsSentence(token)) {
      sentences.push(sentence.join(' '));
      sentence = [];
    }
    if (opensClause(token)) sequence.push(clauseBreak);
    const form = words.trimWordPunctuation(token, false);
    const stem = words.stemWord(form.toLowerCase());
    if (!stem) continue;
    let id = byStem.get(stem);
    if (id === undefined) {
      id = terms.push({ isStop: frequencies.isStopStem(stem), count: 0, occurrences: [] }) - 1;
      byStem.set(stem, id);
    }
    const term = terms[id]!;
    term.count++;
    if (term.occurrences.at(-1)?.sentence !== place.sentence) term.occurrences.push({ ...place, form });
    sequence.push(id);
    if (endsLine || words.endsClause(token)) sequence.push(clauseBreak);
  }
  if (sentence.length) sentences.push(sentence.join(' '));
  return { sentences, terms, sequence };
}

/** Where both terms stand, as the first one does. */
export function sharedOccurrences(first: Term, second: Term): Occurrence[] {
  second.forms ??= new Map(second.occurrences.map(({ sentence, form }) => [sentence, form]));
  const { forms } = second;
  return first.occurrences.flatMap((occurrence) => {
    const form = forms.get(occurrence.sentence);
    return form === undefined ? [] : [{ ...occurrence, form: `${occurrence.form} ${form}` }];
  });
}
