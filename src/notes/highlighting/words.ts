/** What may stand in front of a word, and after a short one. */
const opening = String.raw`\s\p{Ps}\p{Pi}\p{Pf}"'„¿¡–—、。，！？：；・`;
const closing = String.raw`\s\p{Pe}\p{Pi}\p{Pf}"'“,.!?;:…–—、。，！？：；・`;
/** These scripts set no blanks between words: a word ends where the name ends. */
const unspaced = ['Han', 'Hiragana', 'Katakana', 'Thai', 'Lao', 'Khmer', 'Myanmar']
  .map((script) => String.raw`\p{Script=${script}}`)
  .join('');

const opener = new RegExp(`[${opening}]`, 'gu');
const closer = new RegExp(`[${closing}]`, 'uy');
const ending = new RegExp(String.raw`(?:(?![${unspaced}])[\p{L}\p{M}])*`, 'uy');
const hasUnspaced = new RegExp(`[${unspaced}]`, 'u');
const digits = /\d\d/y;

const matchesAt = (pattern: RegExp, text: string, at: number): boolean => {
  pattern.lastIndex = at;
  return pattern.test(text);
};

/** The places where a word can begin, from left to right. */
export function* wordStarts(text: string): Generator<number> {
  yield 0;
  opener.lastIndex = 0;
  while (opener.test(text)) {
    const start = opener.lastIndex;
    yield start;
    opener.lastIndex = start;
  }
}

/**
 * Whether a phrase that was found may end there. Only longer ones stand for words that go on, and a number never
 * for a longer number.
 */
export const mayEndAt = (text: string, start: number, end: number): boolean =>
  end === text.length ||
  matchesAt(closer, text, end) ||
  (end - start >= 3 ? !matchesAt(digits, text, end - 1) : hasUnspaced.test(text.slice(start, end)));

/** The end of the word that goes on behind a phrase: "planet" stands for "planets". */
export function endOfWord(text: string, end: number): number {
  ending.lastIndex = end;
  return end + ending.exec(text)![0].length;
}
