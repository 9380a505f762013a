/*
 * Splits text into sentences word by word: a word that closes a sentence flushes the words
 * gathered so far, and the end of a line flushes the rest.
 */
import { htmlToTextLines } from '../../core';

const abbreviations = new Set(['mr.', 'ms.', 'mrs.', 'etc.']);
const opening = /^[([{«»"'„“‘’”]+/;
const closing = /[\d)\]}»„“"'‘’”([{«]+$/;
/** Numbers of lists: "1." or "12." */
const listNumber = /^\d{0,2}\.$/;

function endsSentence(word: string): boolean {
  // Trailing digits and quotes go first, so a footnote as in "hot.12" still ends a sentence.
  // "3.14" becomes "3.", which the list number test then rejects.
  const stripped = word.replace(closing, '');
  if (!/[.!?;]$/.test(stripped) || listNumber.test(word) || listNumber.test(stripped)) return false;
  // Opening signs go too, so that "(Mr." is still found as "mr.".
  const bare = word.replace(opening, '').replace(/[\d)\]}»„“"'‘’”([{«!?;]+$/, '');
  return !abbreviations.has(bare.toLowerCase());
}

/** The sentences of a text or of rich text; each line ends one. */
export function splitSentences(text: string): string[] {
  const sentences: string[] = [];
  for (const line of htmlToTextLines(text).split(/[\r\n]+/)) {
    let sentence: string[] = [];
    for (const word of line.split(/\s+/).filter(Boolean)) {
      sentence.push(word);
      if (!endsSentence(word)) continue;
      sentences.push(sentence.join(' '));
      sentence = [];
    }
    if (sentence.length) sentences.push(sentence.join(' '));
  }
  return sentences;
}
