import type { Words } from './words';

const digits = 'ABCDEFGHIJKLMNOPQRSTUVWXYZabcdefghijklmnopqrstuvwxyz0123456789+/';
const digitValues = new Map([...digits].map((digit, value) => [digit, value]));

/**
 * Writes a list of words with their frequencies: how many letters a word shares with the one before, how many
 * follow, these letters, and the frequency as two digits over a power of 64. All numbers are single digits.
 */
export function writeWordList(words: Iterable<[word: string, frequency: number]>): string {
  let previous = '';
  let text = '';
  for (const [word, frequency] of words) {
    let shared = 0;
    while (shared < 63 && shared < previous.length && word[shared] === previous[shared]) shared++;
    const exponent = Math.floor(Math.log(4095 / frequency) / Math.log(64));
    const mantissa = Math.round(frequency * 64 ** exponent);
    const rest = word.slice(shared);
    text += digits[shared]! + digits[rest.length]! + rest;
    text += digits[mantissa >> 6]! + digits[mantissa & 63]! + digits[exponent]!;
    previous = word;
  }
  return text;
}

export function* readWordList(text: string): Generator<[word: string, frequency: number]> {
  const digit = (place: number) => digitValues.get(text[place]!) ?? 0;
  let word = '';
  for (let place = 0; place < text.length; ) {
    const end = place + 2 + digit(place + 1);
    word = word.slice(0, digit(place)) + text.slice(place + 2, end);
    yield [word, (64 * digit(end) + digit(end + 1)) / 64 ** digit(end + 2)];
    place = end + 3;
  }
}

/** More frequent stems say nothing about a text. */
const stopFrequency = 5e-4;

/** How often words are used in ordinary texts. */
export class WordFrequencies {
  readonly #words: Words;
  readonly #byStem = new Map<string, number>();
  readonly #ownStopStems: Set<string>;
  /** Words that the list lacks count as rare as the rarest one. */
  readonly #missing: number;

  constructor(words: Words, list: string, stopWords: string[]) {
    this.#words = words;
    for (const [word, frequency] of readWordList(list)) {
      const stem = words.stemWord(word);
      this.#byStem.set(stem, (this.#byStem.get(stem) ?? 0) + frequency);
    }
    let missing = 1;
    for (const frequency of this.#byStem.values()) missing = Math.min(missing, frequency);
    this.#missing = missing;
    this.#ownStopStems = new Set(stopWords.map((word) => words.stemWord(word)));
  }

  isStopStem(stem: string): boolean {
    return (
      stem.length < 2 ||
      /^[-+.,\d]*$/.test(stem) ||
      this.#ownStopStems.has(stem) ||
      (this.#byStem.get(stem) ?? 0) > stopFrequency
    );
  }

  /** How often a word or phrase can be expected. */
  ofPhrase(phrase: string): number {
    const rarity = phrase
      .toLowerCase()
      .split(/\s+/)
      .filter(Boolean)
      .reduce((sum, word) => sum + 1 / (this.#byStem.get(this.#words.stemWord(word)) ?? this.#missing), 0);
    return rarity ? 1 / rarity : this.#missing;
  }
}
