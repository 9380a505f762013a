import { expect, test } from 'vitest';
import { shownPage } from './shownPage';
import { growth } from './testing/growth';

const shown = (text: string | Buffer, isXml = false, fromWeb = false) =>
  shownPage(Buffer.from(text), { isXml, fromWeb }).toString();

test.each([
  ['a<iframe src="x"><!-- </iframe>c', 'a<noembed src="x"><!-- </noembed>c'],
  ['<IFRAME\nsrc=x></IFrame >', '<noembed\nsrc=x></noembed >'],
  ['<frameset><frame src=x></frameset>', '<frameset><basefont src=x></frameset>'],
  [
    '<link/rel=preconnect href=x><link rel="pre&#99;onnect">',
    '<basefont/rel=preconnect href=x><basefont rel="pre&#99;onnect">',
  ],
  ['<link title="<>" rel=preconnect rel=stylesheet>', '<basefont title="<>" rel=preconnect rel=stylesheet>'],
  ['<iframe rel=stylesheet src=x>', '<noembed rel=stylesheet src=x>'],
  ['<link rel=stylesheet rel=preconnect href=x>', '<basefont rel=stylesheet rel=preconnect href=x>'],
  ['<link rel="stylesheet"REL\n="preconnect">', '<basefont rel="stylesheet"REL\n="preconnect">'],
  [
    '<link href="data:text/css,a{}/*rel*/" REL=StyleSheet>',
    '<link href="data:text/css,a{}/*rel*/" REL=StyleSheet>',
  ],
  // Without scripts this is no text.
  ['<noscript><iframe src=x></iframe></noscript>', '<noscript><noembed src=x></noembed></noscript>'],
  // Texts and values stay the same to the reader.
  ['<textarea><iframe></iframe></textarea>', '<textarea>&lt;iframe>&lt;/iframe></textarea>'],
  ['<input value="<link >"><p>', '<input value="&lt;link >"><p>'],
  ['<svg><title/></svg><iframe>', '<svg><title/></svg><noembed>'],
  ['<iframes> &lt;iframe src> &#60;', '<iframes> &lt;iframe src> &#60;'],
])('shows nothing that connects to other machines in %s', (page, expected) => {
  expect(shown(page)).toBe(expected);
  expect(shown(page, false, true)).toBe(page);
});

test.each([
  ['<a><h:link rel="preconnect"></h:link></a>', '<a><h:basefont rel="preconnect"></h:basefont></a>'],
  [
    '<link rel="stylesheet"/><link rel="stylesheet"></link>',
    '<link rel="stylesheet"/><basefont rel="stylesheet"></basefont>',
  ],
  ['<link REL="stylesheet" rel="preconnect"/>', '<basefont REL="stylesheet" rel="preconnect"/>'],
  [
    '<!DOCTYPE a [<!ATTLIST link rel CDATA "preconnect">]><link REL="stylesheet"/>',
    '<!DOCTYPE a [<!ATTLIST link rel CDATA "preconnect">]><basefont REL="stylesheet"/>',
  ],
  [
    '<!-- <link > --><a><![CDATA[<link >]]></a>',
    '<!-- &lt;link > --><a><![CDATA[]]>&lt;<![CDATA[link >]]></a>',
  ],
  [
    `<?xml-stylesheet href="#s"?><!DOCTYPE a [<!ENTITY e "&#x3C;h:iframe src='x'/>&#38;#60;">]><h:iframe/>`,
    `<?left-out href="#s"?><!DOCTYPE a [<!ENTITY e "&lt;h:iframe src='x'/>&amp;#60;">]><h:noembed/>`,
  ],
])('nor in the XML %s', (page, expected) => {
  expect(shown(page, true)).toBe(expected);
});

test.each([
  ['its bytes', Buffer.from('Grüße')],
  ['its mark', Buffer.from('\ufeffGrüße', 'utf16le')],
  ['what it says', Buffer.from('<meta charset="windows-1251">\xc3\xf0', 'latin1'), 'Гр'],
  ['nothing', Buffer.from('Gr\xfc\xdfe', 'latin1')],
  ['something unknown', Buffer.from('<?xml encoding="x-none"?>Gr\xfc\xdfe', 'latin1')],
])('reads a page by %s', (_, bytes, text = 'Grüße') => {
  expect(shown(bytes)).toContain(text);
});

test.each([
  '<',
  '<a:',
  '<link ',
  '<link preconnect',
  '<link a="',
  '<textarea><link ',
  '<![CDATA[<link ',
  '&#0',
])('takes time in line with the length of a page full of %s', async (part) => {
  for (const isXml of [false, true])
    expect(
      await growth(
        (page: string) => shown(page, isXml),
        (times) => part.repeat(times),
      ),
    ).toBeLessThan(2.5);
});

test('reads a tag in line with the number of its attributes', async () => {
  const tag = (times: number) =>
    `<link ${Array.from({ length: times }, (_, index) => `a${index}`).join(' ')}`;
  expect(await growth(shown, tag)).toBeLessThan(2.5);
});
