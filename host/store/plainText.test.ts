import { expect, test } from 'vitest';
import { fileTypeOf } from './fileTypes';
import { htmlToText } from './plainText';

test.each([
  ['<p title="a > b">x</p>y', 'x\ny'],
  [`<a title='1" > 2'>x</a>`, 'x'],
  ['5 < 6 <b', '5 < 6'],
  ['a<script>"<b>"</script>b<!-- > -->c', 'abc'],
  ['<b class="x>one</b>two', 'onetwo'],
])('%s reads %j', (html, text) => {
  expect(htmlToText(html)).toBe(text);
});

const long = (part: string) => part.repeat(2_000_000 / part.length);

test('long texts take no longer than their length', () => {
  for (const part of ['<b>x</b>', '<a', '<a title=">', '<!--', '<script>', '&#1', ' \n'])
    htmlToText(long(part));
  expect(fileTypeOf('', '', Buffer.from('<!---->'.repeat(100))).isPicture).toBe(false);
  expect(fileTypeOf('', '', Buffer.from('<!-- a --> <!-- b --><svg/>')).extension).toBe('svg');
}, 20_000);
