/*
 * Checks how labels travel between plain text, marked rich HTML and base64, and how names are
 * cleaned and compared. A label counts as HTML only if it starts with the marker, so many cases
 * come in pairs, one with markup that is converted and one that must come back untouched. Very
 * long inputs stand among them to catch patterns whose running time grows with the square of the
 * length.
 */
import { describe, expect, it } from 'vitest';
import * as text from './text';

describe('labels become plain text', () => {
  // Each row holds a label, its one-line form and its form with line breaks. A break tag and a
  // closing li become the separator while an opening li just vanishes, hence "threex". Entities
  // are decoded in a single pass, so "&amp;lt;" ends as "&lt;" and not as "<". In "1 < 2" a blank
  // follows the sign, so no tag starts there. The last row has no marker: its tags stay, and only
  // the line form drops the carriage return.
  it.each([
    ['<html>one<br/>two<BR >three<li>x</li>y</html>', 'one two threex y', 'one\ntwo\nthreex\ny'],
    ['<HTML>a &amp;lt; b&nbsp;&#39;c&#x27;</HTML>', "a &lt; b 'c'", "a &lt; b 'c'"],
    ['<html>1 < 2 <i title="a">three</i></html>', '1 < 2 three', '1 < 2 three'],
    ['plain <b>text</b>\r\nstays', 'plain <b>text</b>\r\nstays', 'plain <b>text</b>\nstays'],
  ])('%s', (label, line, lines) => {
    expect(text.htmlToText(label)).toBe(line);
    expect(text.htmlToTextLines(label)).toBe(lines);
  });

  // The marker counts only at the very start, and null tells a plain text from a rich label with
  // an empty body. In the list, the empty first item yields a blank line, which is skipped.
  it('finds the body and the first line of a rich label', () => {
    expect(text.stripHtmlMarker('<HTML><i>x</i></html>')).toBe('<i>x</i>');
    expect(text.stripHtmlMarker('x<html>')).toBeNull();
    expect(text.firstTextLine('<html><ul><li></li><li> First </li></ul></html>')).toBe('First');
  });

  // After trimming, the whole text must be an unbroken run of break tags to become empty; the
  // blank between the two tags in the second case is enough to keep it.
  it('sees when nothing is left but line breaks', () => {
    expect(text.trimEmptyHtml(' <br><br/> ')).toBe('');
    expect(text.trimEmptyHtml(' <br> <br> ')).toBe('<br> <br>');
  });
});

// About a million characters with many "<" and no ">" behind the marker. toPlain cuts at the last
// ">", here the marker's own, and passes the rest through; searching on from every "<" would
// exceed the ten seconds.
it('reads long labels without an end of a tag at once', () => {
  for (const part of ['<a', '<br ', '<!--', '<b title="']) {
    const label = `<html>${part.repeat(1_000_000 / part.length)}`;
    expect(text.htmlToText(label)).toBe(label.slice(6));
  }
}, 10_000);

// The second cell starts with a blank, so that the tags can be stripped later without joining the
// emoji to the text.
it('sets a leading emoji apart and escapes the rest', () => {
  const html = text.emojiLabelToHtml('🚀 Rock & roll');
  expect(html).toMatch(/^<html><span style="display:inline-table">.*>🚀<.*> Rock &amp; roll<.*<\/html>$/);
  // Curly quotes and dashes match the leading symbols too, but without a pictograph among them the
  // label stays plain.
  for (const label of ['To the moon 🚀', '“Faust”', '– 5 €'])
    expect(text.emojiLabelToHtml(label)).toBe(label);
  // The way back works by rebuilding the markup from the extracted text and comparing, so a lone
  // emoji must survive as well.
  for (const label of ['🚀 Rock & "roll"', '🚀']) {
    expect(text.emojiLabelToText(text.emojiLabelToHtml(label))).toBe(label);
  }
  // The text "🚀 Rock" would be rebuilt into different markup, so this label was written by hand
  // and is returned unchanged.
  const written = '<html><b>🚀</b> Rock</html>';
  expect(text.emojiLabelToText(written)).toBe(written);
});

// Symbols and blanks go from both ends, but inside only emoji do: the arrow in front disappears
// while "↔", "–" and "€" in the middle stay. In the long row the run of blanks is tried once, not
// from each blank.
it.each([
  ['🚀 Launch 1️⃣ ❤️', 'Launch 1'],
  ['„Faust“ 🇩🇪', 'Faust'],
  ['Hubble’s 👩‍🚀law', 'Hubble’s law'],
  ['→ 2010–2015 ↔ 5 € a day', '2010–2015 ↔ 5 € a day'],
  [`a${' '.repeat(100_000)}b`, `a${' '.repeat(100_000)}b`],
])('knows the name of "%.40s" in a text', (label, name) => {
  expect(text.bareName(label)).toBe(name);
});

it('keeps any text through base64', () => {
  expect(text.utf8ToBase64('abc')).toBe('YWJj');
  // 23 bytes times 5000 make 115,000, so encoding takes 15 slices of up to 8192 bytes. The cut at
  // byte 32,768 falls inside a rocket, which does no harm because the slices are joined before
  // btoa.
  const sample = 'Grüße 👩‍🚀 \u{feff}'.repeat(5000);
  expect(text.base64ToUtf8(text.utf8ToBase64(sample))).toBe(sample);
});

// "night" and "nacht" share only "ht" of four pairs each: 2 * 1 / (5 + 5 - 2) = 0.25. A pair is
// used up once matched, so "aaaa" and "aa" give 2 * 1 / 4 = 0.5.
it.each([
  ['Night', 'Nacht', 0.25],
  ['New_York', 'new york', 1],
  ['a', 'ab', 0],
  ['aaaa', 'aa', 0.5],
])('compares %s with %s', (a, b, similarity) => expect(text.nameSimilarity(a, b)).toBe(similarity));
