/*
 * Checks the symbol groups, the word search, the stored list of recent choices, the path parser
 * and the HTML output through the folder's index. The storage test replaces a global, which the
 * hook below restores after each test. Several expectations are tied to the real symbol table,
 * such as its size of 75 or the light bulb at index 20, so adding or moving a symbol changes them.
 */
import { afterEach, expect, test, vi } from 'vitest';
import {
  findSymbols,
  getRecentSymbols,
  getSymbolGroups,
  isEmojiSymbol,
  itemSymbols,
  parseSvgPath,
  rememberSymbol,
  symbolHtml,
  symbolKeywords,
} from '.';

afterEach(() => vi.unstubAllGlobals());

// The emoji counts as two units, so 'e:😀' has length 4; 17 letters make 19, one above the limit of
// 18.
test.each([
  ['e:', false],
  ['e:😀', true],
  [`e:${'x'.repeat(16)}`, true],
  [`e:${'x'.repeat(17)}`, false],
  ['😀', false],
  [5, false],
])('%j as an emoji symbol: %s', (value, expected) => {
  expect(isEmojiSymbol(value)).toBe(expected);
});

test('every symbol stands in one group and has search words', () => {
  const shown = getSymbolGroups().flatMap(([, symbols]) => symbols);
  // Sorted by number, the indices must be 0, 1, 2 and so on: a symbol missing or in two groups
  // breaks the match.
  expect([...shown].sort((a, b) => a - b)).toEqual([...itemSymbols.keys()]);
  expect(symbolKeywords).toHaveLength(itemSymbols.length);
});

test('groups share no symbol, and what they leave out comes last', () => {
  // 99 lies outside the table and is dropped; 4 belongs to the first group that names it, which
  // leaves 'second' empty and removes it.
  const groups = getSymbolGroups([
    ['first', [3, 4, 99]],
    ['second', [4]],
    ['third', [4, 5]],
  ]);
  expect(groups.slice(0, 2)).toEqual([
    ['first', [3, 4]],
    ['third', [5]],
  ]);
  expect(groups[2]![0]).toBe('symbols_group_other');
  // 75 symbols less the 3, 4 and 5 shown above.
  expect(groups[2]![1]).toHaveLength(72);
});

// Case and umlaut make no difference, and each word of the query has to match.
test.each([
  ['glüh', true],
  ['GLUH', true],
  ['bulb idea', true],
  ['bulb x', false],
  ['birne', false],
])('the search "%s" finds the light bulb: %s', (query, expected) => {
  expect(findSymbols(query).has(20)).toBe(expected);
});

test('a word with a hyphen is found as it is written', () => {
  expect([...findSymbols('e-mail')]).toEqual([37]);
});

test('the symbols chosen last survive damage in the storage', () => {
  // The second 3, the index 80 beyond the table and the text 'x' must all be ignored.
  let stored = JSON.stringify([3, 3, 80, 'x', 7]);
  vi.stubGlobal('localStorage', {
    getItem: () => stored,
    setItem: (_key: string, text: string) => {
      stored = text;
    },
  });
  expect(getRecentSymbols()).toEqual([3, 7]);
  rememberSymbol(7);
  expect(stored).toBe('[7,3]');
  // Twenty choices overflow the list of twelve: 29 down to 18 stay.
  for (let index = 10; index < 30; index++) rememberSymbol(index);
  expect(getRecentSymbols()).toEqual([29, 28, 27, 26, 25, 24, 23, 22, 21, 20, 19, 18]);
  stored = '{"3"';
  expect(getRecentSymbols()).toEqual([]);
});

// Results are absolute, with H and V as L. S and T mirror the last control point: 3,4 about 5,5
// gives 7,6. After a line, S starts from the current point instead. An arc also carries its start
// point at the end. At the first error the reading stops and keeps what came before.
test.each([
  ['m2 3h4v-1z', [['M', 2, 3], ['L', 6, 3], ['L', 6, 2], ['Z']]],
  [
    'M1 1 2 2m1 1 1 0',
    [
      ['M', 1, 1],
      ['L', 2, 2],
      ['M', 3, 3],
      ['L', 4, 3],
    ],
  ],
  [
    'M0 0C1 2 3 4 5 5S8 8 9 9',
    [
      ['M', 0, 0],
      ['C', 1, 2, 3, 4, 5, 5],
      ['C', 7, 6, 8, 8, 9, 9],
    ],
  ],
  [
    'M0 0L2 2S3 3 4 4',
    [
      ['M', 0, 0],
      ['L', 2, 2],
      ['C', 2, 2, 3, 3, 4, 4],
    ],
  ],
  [
    'M0 0Q1 2 2 0T4 0',
    [
      ['M', 0, 0],
      ['Q', 1, 2, 2, 0],
      ['Q', 3, -2, 4, 0],
    ],
  ],
  [
    'M1 2a3 4 0 0 1-.5.5',
    [
      ['M', 1, 2],
      ['A', 3, 4, 0, 0, 1, 0.5, 2.5, 1, 2],
    ],
  ],
  ['M1 1zm1 1L3 3', [['M', 1, 1], ['Z'], ['M', 2, 2], ['L', 3, 3]]],
  ['M1 1Z5 5L3 3', [['M', 1, 1], ['Z']]],
  ['M1 1LL3 3', [['M', 1, 1]]],
  ['M1 1B3 3', [['M', 1, 1]]],
  ['5 5M1 1', []],
])('reads the path %s', (path, expected) => {
  expect(parseSvgPath(path)).toEqual(expected);
});

test('the glyphs use only paths that a canvas can trace to their end', () => {
  for (const { stroke, fill = '' } of itemSymbols) {
    // Each command letter yields at least one segment, and repeated arguments yield more, so a
    // smaller count means that the parser stopped early.
    const letters = (stroke + fill).replace(/[^a-z]/gi, '').length;
    expect(parseSvgPath(stroke + fill).length).toBeGreaterThanOrEqual(letters);
  }
});

test('symbols as HTML', () => {
  expect(symbolHtml(15, 20)).toMatch(/^<svg width="20" height="20".+#F08C00/);
  expect(symbolHtml(75, 20)).toBe('');
  expect(symbolHtml('e:<b>', 25)).toContain('font-size:18px');
  expect(symbolHtml('e:<b>', 25)).toContain('>&lt;b&gt;</span>');
});
