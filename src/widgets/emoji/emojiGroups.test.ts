import { expect, test } from 'vitest';
import { keywordMatch, splitKeywords } from '../symbols';
import { emojiGroups } from './emojiGroups';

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
  expect(new Set(all.map(([emoji]) => emoji)).size).toBe(529);
  expect(all.filter(([emoji, words]) => emoji.length > 3 || !words.includes(' '))).toEqual([]);
});

test.each([
  ['fussball', '⚽'],
  ['futbol', '⚽'],
  ['rot herz', '❤️'],
  ['cafe', '☕'],
  ['rocket', '🚀'],
])('the search "%s" finds %s', (query, expected) => {
  const found = emojiGroups
    .flatMap(([, entries]) => entries)
    .filter(([, words]) => keywordMatch(query, splitKeywords(words)))
    .map(([emoji]) => emoji);
  expect(found).toContain(expected);
  expect(found.length).toBeLessThan(12);
});
