/*
 * Checks the emoji table as a whole, then runs real searches over one index built from it,
 * changing the interface language per case.
 */
import { afterEach, expect, test } from 'vitest';
import { setLanguage } from '../../core';
import { KeywordIndex } from '../symbols';
import { emojiGroups } from './emojiGroups';

// The language is global state: without this reset, the last Spanish case would leak into the test
// that follows it.
afterEach(() => setLanguage('en'));

test('the groups have their sizes, and no emoji comes twice', () => {
  expect(emojiGroups.map(([title, entries]) => [title, entries.length, entries[0]![0]])).toEqual([
    ['emoji_group_smileys', 99, '😀'],
    ['emoji_group_people', 47, '👋'],
    ['emoji_group_nature', 68, '🐶'],
    ['emoji_group_food', 47, '🍎'],
    ['emoji_group_travel', 47, '🚗'],
    ['emoji_group_activities', 43, '⚽'],
    ['emoji_group_objects', 103, '💡'],
    ['emoji_group_symbols', 75, '✅'],
  ]);
  const all = emojiGroups.flatMap(([, entries]) => entries);
  // The eight sizes add up to 529, so a duplicate, even across groups, makes the set smaller.
  expect(new Set(all.map(([emoji]) => emoji)).size).toBe(529);
  // Each emoji takes at most 3 UTF-16 units, and its words need three non-empty parts between
  // slashes.
  expect(all.filter(([emoji, words]) => emoji.length > 3 || !/^.+[/].+[/]./.test(words))).toEqual([]);
});

const index = new KeywordIndex(emojiGroups.flatMap(([, entries]) => entries));

test.each([
  ['en', 'coffee', '☕'],
  ['en', 'fire', '🔥'],
  ['en', 'car', '🚗'],
  ['en', 'red hea', '❤️'],
  ['en', 'fussb', '⚽'],
  ['en', 'rot heart', '❤️'],
  ['de', 'kaffee', '☕'],
  ['de', 'herz', '❤️'],
  ['de', 'car', '🚗'],
  ['de', 'rocket', '🚀'],
  ['es', 'futbol', '⚽'],
  ['es', 'coche', '🚗'],
])('in "%s" the search "%s" finds %s first', (language, query, expected) => {
  setLanguage(language);
  expect(index.find(query)[0]).toBe(expected);
});

test('half a word of another language finds nothing as long as something else is found', () => {
  // The Spanish words of this emoji contain "cara", so "car" is only half a word while "cara" is a
  // whole one.
  expect(index.find('car')).not.toContain('😃');
  expect(index.find('cara')).toContain('😃');
  expect(index.find('xyz')).toEqual([]);
});
