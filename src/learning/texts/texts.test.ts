import { describe, expect, it, test } from 'vitest';
import { answerMatches, isLongAnswer, isSentence, normalizeAnswerText, readingKey } from './answerTexts';
import { blankOutWords, blankWordsInHtml, collectNameVariants, saysEnough } from './blanks';
import { readLabel } from './markup';

const hide = (name: string, text: string) => blankOutWords(text, collectNameVariants(name));

describe('blanks', () => {
  test.each([
    // Whole words, with their endings.
    ['Jupiter', 'Jupiters Monde: JUPITER hat viele.', '[...] Monde: [...] hat viele.'],
    ['Jupiter', 'The Trojupiter is none.', 'The Trojupiter is none.'],
    ['Io', 'Io is no Ionian island.', '[...] is no Ionian island.'],
    ['The Sun', 'Our sun, the Sun.', 'Our [...], [...].'],
    ['Apollo 11', 'On Apollo missions 11 of 110 flew.', 'On [...] missions [...] of 110 flew.'],
    // Every script, and every sign.
    ['Österreich', 'Das österreichische Österreich.', 'Das [...] [...].'],
    ['Äpfel', 'Grüne Äpfel', 'Grüne [...]'],
    ['C++', 'C++ follows C, but C+ is a mark. (C++)', '[...] follows C, but C+ is a mark. ([...])'],
    ['.NET', 'Runs on .NET or Internet.', 'Runs on [...] or Internet.'],
    ['Москва', 'В Москве? Москва.', 'В Москве? [...].'],
    ['太陽', '太陽系の中心は太陽です。', '[...]系の中心は[...]です。'],
    ['지구', '지구는 둥글다', '[...] 둥글다'],
    // A long part of a compound, in any of its forms.
    [
      'Turingmaschine',
      'Mit Maschinen zeigte Turing, was Turin nie sah.',
      'Mit [...] zeigte [...], was [...] nie sah.',
    ],
    ['Sonnensystem', 'Acht Planeten und eine Sonne.', 'Acht Planeten und eine [...].'],
    ['Mother', 'One and the other.', 'One and the other.'],
    // Small words tell nothing, unless they are a name.
    ['War of the Worlds', 'The war of Mars and the worlds.', 'The [...] of Mars and the [...].'],
    ['IT', 'Ask IT whether it works.', 'Ask [...] whether it works.'],
    // One of several, and a name in front of a comma.
    ['Comets', 'A comet grows a cometary tail.', 'A [...] grows a cometary tail.'],
    ['Galaxies', 'Our galaxy is one.', 'Our [...] is one.'],
    ['Washington, D.C.', 'Washington lies on the Potomac.', '[...] lies on the Potomac.'],
    ['Pi', 'Pi is \\(\\pi\\).', '[...] is \\(\\pi\\).'],
    ['(a+b)*', 'Write (a+b)* here.', 'Write [...] here.'],
  ])('%s: %s', (name, text, shown) => expect(hide(name, text)).toBe(shown));

  const blank = '<span style="font-weight:normal;font-style:normal;text-decoration:none">[...]</span>';
  test.each([
    ['Io', '<p>Io</p><p>nian</p>', `<p>${blank}</p><p>nian</p>`],
    ['Jupiter', 'J<b>upi</b>ter &amp; Co', `${blank}<b></b> &amp; Co`],
    ['R&D', 'An <i>R&amp;D</i> team', `An <i>${blank}</i> team`],
    ['Mars', '<a href="https://x.org/Mars_(planet)" title="Mars">it</a>', '<a>it</a>'],
    ['Mars', '<img alt="red" src="mars.png"> a > b', '<img alt="red" src="mars.png"> a > b'],
  ])('%s in %s', (name, html, shown) => expect(blankWordsInHtml(html, [name])).toBe(shown));

  it('knows when nothing is left to recognise something by', () => {
    const says = (text: string) => saysEnough({ text });
    expect(['to be', 'the big [...]', '[...] orbits Mars'].map(says)).toEqual([true, true, true]);
    expect(['', 'the [...]', '[...] indicator [...]'].map(says)).toEqual([false, false, false]);
  });
});

it('compares answers as people mean them', () => {
  const same = (one: string, other: string) => normalizeAnswerText(one) === normalizeAnswerText(other);
  expect(same('  Große Straße!', 'grosse strasse')).toBe(true);
  expect(same('Île-de-France', 'ile de france')).toBe(true);
  expect(same('🌍 Earth', 'Earth')).toBe(true);
  expect(same('Mars', 'Marx')).toBe(false);
  expect(readingKey('C++') === readingKey('C')).toBe(false);
  expect(readingKey('año') === readingKey('ano')).toBe(false);
  expect(readingKey(' “Mars”. ')).toBe(readingKey('mars'));
  expect(answerMatches('Act only…', 'Act only according to that maxim')).toBe(true);
  expect(answerMatches('Act only', 'Act only according to that maxim')).toBe(false);
  expect(answerMatches('Hotel', 'hotel.')).toBe(true);
  expect(answerMatches('???', '!!!')).toBe(false);
  expect(['Why?', 'one two three four five six', 'one two'].map(isSentence)).toEqual([true, true, false]);
  expect(['\\(x\\)', 'a b c d', '1 … 2', 'three short words'].map(isLongAnswer)).toEqual([
    true,
    true,
    true,
    false,
  ]);
});

it('reads labels without facts that were imported', () => {
  const facts = '<div data-tvl-facts="1">Mass: 7<br></div>';
  expect(readLabel(` <html><p>Red</p><p>planet</p>${facts}</html>`)).toEqual({
    text: 'Red planet',
    html: '<p>Red</p><p>planet</p>',
  });
  expect(readLabel(`<html>${facts}</html>`).text).toBe('');
  expect(readLabel(' a <b>\n c')).toEqual({ text: 'a <b> c' });
});
