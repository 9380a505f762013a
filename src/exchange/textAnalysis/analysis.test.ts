/*
 * Checks the text analysis from its parts up to its result: reading and writing word lists,
 * recognising the ends of clauses and sentences, stemming, finding pairs of terms and making rows
 * of them. The cases for lists and terms use the word lists that the application ships, read from
 * disk. One short text about bees serves the searches both with and without a list.
 */
import { readFileSync } from 'node:fs';
import { join } from 'node:path';
import { expect, it } from 'vitest';
import { findKeyTerms, type TermPair } from './findKeyTerms';
import { makeTermRows } from './termRows';
import { readWordList, writeWordList } from './wordFrequencies';
import { Words } from './words';

const root = join(import.meta.dirname, '..', '..', '..');
/**
 * The list is a script that declares a variable, so it runs as the body of a function that returns
 * this variable. Nothing becomes global, and `code` must name an existing file.
 */
const listOf = (code: string): string =>
  new Function(
    `${readFileSync(join(root, 'public', 'wordlists', `wf_${code}.js`), 'utf8')}; return wf_${code};`,
  )();
/**
 * Endings and abbreviations of the user stay empty, so results depend on the language and the stop
 * words alone.
 */
const options = (language: string, stopWords = '') => ({
  language,
  stopWords,
  endings: '',
  abbreviations: '',
});

it('reads and writes lists of words', () => {
  expect([...readWordList('ADtheDICDBnAyC')]).toEqual([
    ['the', 0.048828125],
    ['then', 0.01220703125],
  ]);
  const words: [string, number][] = [
    ["'s", 0.9],
    ['über', 0.031],
    ['übernächste', 0.0000021],
  ];
  const read = [...readWordList(writeWordList(words))];
  for (const [index, [word, frequency]] of words.entries()) {
    expect(read[index]![0]).toBe(word);
    // Writing may round a frequency, so the ratio is compared: it must lie within 0.05 of 1. A
    // plain difference at this precision would accept nearly anything for 0.0000021.
    expect(read[index]![1] / frequency).toBeCloseTo(1, 1);
  }
});

it.each(['de', 'en', 'es', 'fr', 'it'])('ships a whole list for %s', (code) => {
  const words = new Map(readWordList(listOf(code)));
  const sum = [...words.values()].reduce((total, frequency) => total + frequency, 0);
  expect(words.size).toBeGreaterThan(19_000);
  // The frequencies are shares of a whole: their sum may miss 1 by less than 0.005.
  expect(sum).toBeCloseTo(1, 2);
});

// A full stop alone decides nothing: "12." and "Mr." end neither clause nor sentence, while "123."
// ends both. A closing quotation mark after the stop doesn't hide it.
it.each([
  ['de', 'z.B.', false, false],
  ['en', 'Mr.', false, false],
  ['en', '(Mr.', false, false],
  ['en', '12.', false, false],
  ['en', '123.', true, true],
  ['en', 'word,', true, false],
  ['en', 'Hi!', true, true],
  ['en', 'end.”', true, true],
  ['en', 'word', false, false],
])('%s: after %s a clause ends: %s, a sentence: %s', (language, token, clause, sentence) => {
  const words = new Words(options(language));
  expect([words.endsClause(token), words.endsSentence(token)]).toEqual([clause, sentence]);
});

it('brings words to their stems', () => {
  const stem = (language: string, word: string) => new Words(options(language)).stemWord(word);
  // A stem is a key for comparing words, not a word to show.
  expect(stem('en', 'blessings')).toBe('bl');
  expect(stem('en', 'don’t')).toBe('don');
  expect(stem('fr', 'l’économie')).toBe(stem('fr', 'économie'));
  expect(stem('it', "dell'ape")).toBe(stem('it', 'ape'));
  expect(stem('fr', "aujourd'hui")).toBe("aujourd'hui");
  expect(new Words(options('ud')).stemWord('words')).toBe('words');
  // The second argument decides about the last full stop: false keeps it as part of the
  // abbreviation, true takes it off as well.
  expect(new Words(options('de')).trimWordPunctuation('(z.B.,', false)).toBe('z.B.');
  expect(new Words(options('de')).trimWordPunctuation('(z.B.,', true)).toBe('z.B');
});

/**
 * "beekeeper" stands once in each of the five sentences, "bank of England" three times in two of
 * them, the first and the fourth. Changing the wording shifts these counts and may change the
 * terms found.
 */
const bees = `The bank of England keeps bees, and its beekeeper says that they like the roof of the bank of England.
A beekeeper catches every swarm in May, and he gives the swarm an empty hive with <combs> & wax.
In summer the beekeeper takes honey from the hive, but he leaves enough for the winter to come.
The bank of England sells the honey of its hive to visitors who ask the beekeeper politely for it.
A swarm that finds no hive in time builds its combs in a hollow tree, far from any beekeeper.`;

it('finds phrases and terms that belong together, none of them common words', () => {
  const pairs = findKeyTerms(bees, listOf('en'), options('en'));
  const names = pairs.flatMap(({ first, second }) => [first.name, second.name]);
  // A term can belong to several pairs, so names are compared as a set.
  expect(new Set(names)).toEqual(new Set(['beekeeper', 'bank of England']));
  for (const { first, sharedSentences } of pairs) {
    expect(first.introduction).toContain(first.name);
    expect(sharedSentences.length).toBeGreaterThan(0);
  }
  expect(findKeyTerms('Short. Texts. Say nothing.', listOf('en'), options('en'))).toEqual([]);
});

it('works without a list, by the stop words of the user', () => {
  const find = (stopWords: string) =>
    findKeyTerms(bees, '', options('ud', stopWords)).flatMap(({ first, second }) => [
      first.name,
      second.name,
    ]);
  // The counterpart to the next check: without stop words "the" gets into the terms, so it is the
  // user's words that keep it out below.
  expect(find('').join(' ')).toMatch(/\bthe\b/i);
  expect(find('the of and a in its he for that it to from with is any')).toEqual([
    'bank of England',
    'beekeeper',
  ]);
});

it('marks terms before it escapes them, and describes each once', () => {
  // Both terms share one sentence, and "R&D" holds a sign that escaping changes. Were the sentence
  // escaped first, it would read "R&amp;D" and the form "R&D" would no longer be found for
  // marking.
  const amp = {
    name: 'amp',
    introduction: 'R&D built an amp <loud>',
    mentions: [] as TermPair['first']['mentions'],
  };
  amp.mentions = [{ sentence: amp.introduction, form: 'amp' }];
  const other = { ...amp, name: 'R&D', mentions: [{ sentence: amp.introduction, form: 'R&D' }] };
  const pair = { first: amp, second: other, sharedSentences: [amp.introduction] };
  // The same pair goes in twice, so that the second row shows what is left out for terms already
  // described: three of its cells remain filled.
  const [header, first, second] = makeTermRows([pair, pair]);
  expect(header).toHaveLength(7);
  expect(first).toEqual([
    'amp',
    '<html>R&amp;D built an <font size="4"><b>amp</b></font> &lt;loud&gt;</html>',
    '<html>R&amp;D built an <b>amp</b> &lt;loud&gt;</html>',
    '<html><ul><li>R&amp;D built an amp &lt;loud&gt;</li></ul></html>',
    'R&D',
    '<html><font size="4"><b>R&amp;D</b></font> built an amp &lt;loud&gt;</html>',
    '<html><b>R&amp;D</b> built an amp &lt;loud&gt;</html>',
  ]);
  expect(second!.filter(Boolean)).toHaveLength(3);
});
