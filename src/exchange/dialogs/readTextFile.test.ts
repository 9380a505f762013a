import { expect, it } from 'vitest';
import { readTextFile } from './readTextFile';

const page = (charset: string, text: string): Buffer =>
  Buffer.from(
    `<html><head><meta http-equiv="Content-Type" content="text/html; charset=${charset}">${text}`,
    'latin1',
  );
const utf8 = Buffer.from('Grüße').toString('latin1');

it.each([
  ['a page in its own encoding', page('windows-1251', '\xcc\xe8\xf0'), 'Мир'],
  ['a page that was saved anew', page('windows-1251', utf8), 'Grüße'],
  ['a page that only claims to be UTF-8', page('utf-8', 'Gr\xfc\xdfe'), 'Grüße'],
  ['a page in an encoding that nobody knows', page('mine', 'Gr\xfc\xdfe'), 'Grüße'],
  [
    'XML in its own encoding',
    Buffer.from('<?xml version="1.0" encoding="koi8-r"?>\xed\xc9\xd2', 'latin1'),
    'Мир',
  ],
  ['a table of an older program', Buffer.from('Gr\xfc\xdfe;1', 'latin1'), 'Grüße;1'],
  ['text in two bytes', Buffer.from('Name;Grüße', 'utf16le'), 'Name;Grüße'],
])('reads %s', async (_, bytes, text) => {
  expect(await readTextFile(new Blob([new Uint8Array(bytes)]))).toMatch(new RegExp(`${text}$`));
});
