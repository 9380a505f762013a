/*
 * Checks which stretches of a text a NameIndex finds and which name it credits them to. Each case
 * builds a new index, rewrites the text with its hits in brackets and compares that with the
 * expected string, so wrong offsets, a wrong name and a missed or extra hit all show up the same
 * way. The table runs with common words and endings treated loosely, the last test with exact
 * texts.
 */
import { expect, test } from 'vitest';
import type { Rgb } from '../../core';
import { NameIndex } from './nameIndex';

const color: Rgb = [0, 0, 0];

/** The text with every name found in brackets, behind it the name that it stands for. */
function mark(names: string[], text: string, exact = false): string {
  // The index sorts names by length, so `i` carries the place in the given list: "solar system"
  // reports 1 although it is sorted first.
  const index = new NameIndex(
    names.map((t, i) => ({ t, c: color, i })),
    exact,
  );
  let marked = '';
  let done = 0;
  // Relies on hits that come from left to right without overlap; otherwise text would appear
  // twice.
  for (const { start, end, term } of index.find(text)) {
    marked += `${text.slice(done, start)}[${text.slice(start, end)}|${term.i}]`;
    done = end;
  }
  return marked + text.slice(done);
}

// In "Item 12 and item 13" the second "item" reports 1: the longer "item 12" is asked first, and
// its whole name was found only before that place.
test.each([
  [
    'words that go on',
    ['planet'],
    'Planets, planetary and exoplanets',
    '[Planets|0], [planetary|0] and exoplanets',
  ],
  ['only whole short words', ['ai'], 'AI in Aida and (ai)', '[AI|0] in Aida and ([ai|0])'],
  ['the longer of two names', ['solar', 'solar system', 'solar wind'], 'Solar System', '[Solar System|1]'],
  ['a name without its article', ['the sun'], 'Sun or the Sun', '[Sun|0] or the [Sun|0]'],
  [
    'common words inside a name',
    ['fire and ice'],
    'Fire and Ice, fire ice',
    '[Fire and Ice|0], [fire ice|0]',
  ],
  ['no name of common words', ['who', 'the'], 'Who is the first?', 'Who is the first?'],
  ['the beginning of a name', ['solar system'], 'A solar eclipse', 'A [solar|0] eclipse'],
  ['the end of a name', ['great red spot'], 'The red spot', 'The [red spot|0]'],
  [
    'no part where the whole name follows',
    ['solar system'],
    'The solar wind of the Solar System',
    'The solar wind of the [Solar System|0]',
  ],
  ['the first of equal names', ['mars', 'mars'], 'Mars', '[Mars|0]'],
  [
    'other names when a text has few of them',
    ['item 1', 'item 12', 'item 3'],
    'Item 12 and item 13',
    '[Item 12|1] and [item|1] 13',
  ],
  ['letters that change their length', ['moon'], 'İİİ Moon', 'İİİ [Moon|0]'],
  ['a capital with a dot', ['istanbul'], 'İstanbul', '[İstanbul|0]'],
  [
    'endings in other alphabets',
    ['планет', 'ήλιο', 'शनि'],
    'Планетами, ήλιος, शनिवार',
    '[Планетами|0], [ήλιος|1], [शनिवार|2]',
  ],
  ['both small sigmas', ['οδός'], 'ΟΔΌΣ', '[ΟΔΌΣ|0]'],
  ['no endings where no blanks are', ['太陽', 'ดวงจันทร์'], '太陽系 ดวงจันทร์โคจร', '[太陽|0]系 [ดวงจันทร์|1]โคจร'],
  ['no middles of words', ['陽'], '太陽と陽', '太陽と陽'],
  ['words behind punctuation', ['太陽'], '月、太陽', '月、[太陽|0]'],
  [
    'signs of books by those of keyboards, and the other way round',
    ['hubble’s law', 'michelson-morley', 'venus'],
    "Hubble's law, Michelson–Morley, Mars–Venus",
    "[Hubble's law|0], [Michelson–Morley|1], Mars–[Venus|2]",
  ],
  [
    'blanks of any kind',
    ['solar system'],
    'Solar\u00a0System, solar\nsystem',
    '[Solar\u00a0System|0], [solar\nsystem|0]',
  ],
])('finds %s', (_, names, text, marked) => {
  expect(mark(names, text)).toBe(marked);
});

test('takes exact texts as they are', () => {
  // The hit in "sunlight" ends after "sun", since exact hits aren't stretched to the end of the
  // word.
  expect(mark(['the sun'], 'The Sun, the sunlight, Sun', true)).toBe(
    '[The Sun|0], [the sun|0]light, [Sun|0]',
  );
});
