/*
 * Checks which name, sentence and closing words are read from a selection, and how a note gets its
 * name. The helper turns two bars in a string into offsets, so each row of the table shows its
 * selection in place.
 */
import { expect, test } from 'vitest';
import { extractSelectionTexts, nameOfText } from './selectionTexts';

/** Texts for the part of a text that stands between two bars. */
function read(marked: string, required = true) {
  const [before = '', selected = '', rest = ''] = marked.split('|');
  const part = { sp: before.length, ep: before.length + selected.length, t: before + selected + rest };
  return extractSelectionTexts(part, required);
}

test.each([
  ['part of a word', 'One. The s|u|n shines. Two.', 'sun', 'The sun shines.', 'sun'],
  ['the end of a sentence', 'One. The sun |shin|es. Two.', 'shines', 'The sun shines.', 'shines.'],
  ['a blank behind the word', 'The |sun |shines', 'sun', 'The sun shines', 'sun'],
  ['several words in brackets', 'See (t|he su|n), please', 'the sun', 'See (the sun), please', '(the sun)'],
  ['lines', 'One\nThe |sun|\nTwo', 'sun', 'The sun', 'sun'],
  ['blanks of all kinds', 'A  |big  su|n', 'big sun', 'A big sun', 'big sun'],
  ['program text', 'int\t|sun|\t= 1;\nint', 'sun', 'int sun = 1;', 'sun'],
  ['ideographs', '我们|太阳|系', '太阳', '我们太阳系', '太阳'],
  ['nothing', 'The || sun', '', '', ''],
])('reads %s', (_, marked, n, d, s) => {
  expect(read(marked)).toEqual({ n, d, s });
});

test('takes the word at the caret when nothing needs to be selected', () => {
  // Both bars give offset 6, an empty selection, which yields empty texts when one is required.
  expect(read('The su||n shines', false).n).toBe('sun');
});

test('names a note by its beginning', () => {
  expect(nameOfText('Short one. And more.')).toEqual({ name: 'Short one', description: 'Short one.' });
  // The blank after 'lazy' has index 39, the last within the 40 characters, so the name ends
  // before it.
  const long = 'The quick brown fox jumps over the lazy dog and runs away.';
  expect(nameOfText(long)).toEqual({
    name: 'The quick brown fox jumps over the lazy',
    description: long,
  });
  expect(nameOfText('')).toEqual({ name: '', description: '' });
});
