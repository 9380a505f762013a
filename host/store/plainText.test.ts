import { expect, test } from 'vitest';
import { growth } from '../testing/growth';
import { fileTypeOf } from './fileTypes';
import { htmlToText } from './plainText';

test.each([
  ['<p title="a > b">x</p>y', 'x\ny'],
  [`<a title='1" > 2'>x</a>`, 'x'],
  ['<td width=5">x</td> said "y"', 'x said "y"'],
  ['5 < 6 <b', '5 < 6'],
  ['a<script>"<b>"</script>b<!-- > -->c', 'abc'],
  ['<b class="x>one</b>two', 'onetwo'],
  ['&auml;&eacute;&valueOf;&avalueOf;', 'äé&valueOf;&avalueOf;'],
])('%s reads %j', (html, text) => {
  expect(htmlToText(html)).toBe(text);
});

test.each([
  '<b>x</b>',
  '<a',
  '<a title=">',
  `<a title='>">`,
  '<!--',
  '<script>',
  '&#1',
  ' \n',
  '""',
  `="'`,
  '= ',
])('takes time in line with the length of a text full of %s', async (part) => {
  for (const [start, end] of [
    ['', ''],
    ['<a ', '>x'],
  ]) {
    expect(await growth(htmlToText, (times) => start + part.repeat(times) + end)).toBeLessThan(2.5);
  }
});

test('knows a drawing behind comments', () => {
  expect(fileTypeOf('', '', Buffer.from('<!---->'.repeat(100))).isPicture).toBe(false);
  expect(fileTypeOf('', '', Buffer.from('<!-- a --> <!-- b --><svg/>')).extension).toBe('svg');
});
