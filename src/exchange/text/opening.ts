import { trimMarks } from '../../core';
import { tidy } from './plainText';

/** What a text is called after: its first words, about this many characters. */
const nameLength = 40;
/** Some languages write no blanks between words. */
const longestName = 120;

/** The first words of a text, ended at a word, and its first sentence. */
export function openingOf(text: string): { words: string; sentence: string } {
  const [sentence = ''] = /^[\s\S]*?(?:(?=\n)|[.!?;](?= )|$)/.exec(text) ?? [];
  const start = Math.max(0, Math.min(nameLength, sentence.length) - 1);
  const rest = text.slice(start).search(/[ !?;:\n]|[.,] |\.\n/);
  const opening = rest < 0 ? text : text.slice(0, start + rest);
  const words = opening.length > longestName ? `${/^.{40}/su.exec(opening)?.[0]}…` : opening;
  return { words: trimMarks(tidy(words)), sentence: tidy(sentence) };
}
