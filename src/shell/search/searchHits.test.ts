/*
 * These tests run raw items through the search and compare the marked sentences that come out.
 * Each row gives the searched words, the fields of one item and the expected sentences, where
 * square brackets stand around every match. The words pass through foldWords first, since readHit
 * expects them folded.
 */
import { expect, it } from 'vitest';
import { readHit } from './searchHits';
import { foldWords } from './wordMatches';

/**
 * The name defaults to one that none of the rows search for, so the title is the same in each
 * expected result.
 */
const search = (words: string[], fields: { n?: string; t?: string; c?: string }) => {
  const { n = 'Name', t = '', c } = fields;
  const { title, sentences } = readHit({ i: 1, n, t, a: c ? [{ c }] : [] }, foldWords(words));
  // Brackets go in from the last match to the first, because each insertion shifts the text behind
  // it and would spoil the offsets of later matches.
  const mark = ({ text, matches }: (typeof sentences)[number]) =>
    matches.reduceRight(
      (marked, { start, end }) =>
        `${marked.slice(0, start)}[${marked.slice(start, end)}]${marked.slice(end)}`,
      text,
    );
  return [title, ...sentences.map(mark)];
};

it.each([
  [
    'sentences with all words',
    ['sun', 'hot'],
    { t: 'The Sun is hot. The Sun shines.' },
    ['The [Sun] is [hot].'],
  ],
  [
    'else those with some',
    ['sun', 'moon'],
    { t: 'The Sun shines. Nothing. A moon!' },
    ['The [Sun] shines.', 'A [moon]!'],
  ],
  ['else the name alone', ['beyond'], { t: 'Nothing.' }, []],
  ['beginnings of words only', ['art'], { t: 'Artists start the party.' }, ['[Art]ists start the party.']],
  ['accents and capitals', ['uber'], { t: 'ÜBERALL İz.' }, ['[ÜBER]ALL İz.']],
  ['texts of attachments', ['ring'], { c: 'one\ntwo rings\nthree' }, ['two [ring]s']],
  [
    'abbreviations and list numbers',
    ['x'],
    { t: 'Mr. X came. 12. x y. In 1989. X' },
    ['Mr. [X] came.', '12. [x] y.', '[X]'],
  ],
  [
    'what a keyboard writes otherwise, and not the quotation marks around the words',
    ["“hubble's", 'big-bang»,'],
    { t: 'Hubble’s big–bang.' },
    ['[Hubble’s] [big–bang].'],
  ],
  ['scripts without spaces', ['月'], { t: '満月です。' }, ['満[月]です。']],
])('finds %s', (_, words, fields, expected) => {
  expect(search(words, fields)).toEqual(['Name', ...expected]);
});
