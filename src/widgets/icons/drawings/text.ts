/*
 * Supplies the SVG strings for writing, lists, alignment and tables, all built at load. Most are
 * fixed paths, but the letters that stand for font sizes are calculated by one function, so that
 * they keep the same proportions. Names for menus add the shared `menuMark` in the lower right
 * corner, and their own paths either leave room there or are shrunk first.
 */
import { box, disc, faint, line, ring, shrunk, solid } from '../strokes';
import { menuMark, page, pencil, table } from './parts';

/** A capital A whose height follows a font size. */
function sizedLetter(size: number): string {
  // Grows by 0.85 for each unit of size, on top of a fixed 5 that softens the contrast: size 7
  // gives 10.95 and size 16 gives 18.6, so the letter becomes 1.7 times as tall while the size
  // more than doubles.
  const height = 5 + 0.85 * size;
  // Distance from the middle to each foot, which makes the letter 0.8 times as wide as it is high.
  // At size 12 the height is 15.2 and this is 6.08, so the feet stand at x 5.92 and 18.08.
  const half = 0.4 * height;
  // y grows downwards, so this is the lower edge. The letter is centred on y 12 and grows up and
  // down alike instead of standing on a common baseline: size 12 reaches from 4.4 to 19.6.
  const base = 12 + height / 2;
  // Rounds away the long tails of floating point numbers; the plus turns the text back into a
  // number, so that 19.60 is written as 19.6.
  const at = (value: number) => +value.toFixed(2);
  // The second part is the crossbar. At 0.35 of the height the legs have closed in to 0.65 of
  // their distance at the feet, so a bar that starts there and is 1.3 times `half` long touches
  // both. The two factors must add up to 1, or the bar stops short or sticks out. Size 12 gives
  // `M5.92 19.6L12 4.4L18.08 19.6M8.05 14.28h7.9`.
  return line(
    `M${at(12 - half)} ${at(base)}L12 ${at(base - height)}L${at(12 + half)} ${at(base)}M${at(12 - 0.65 * half)} ${at(base - 0.35 * height)}h${at(1.3 * half)}`,
  );
}

/** Letters, paragraphs and tables: what a writer works with. */
export const text = {
  bold: line('M7 4.5h5.8a3.7 3.7 0 0 1 0 7.4H7zM7 11.9h6.8a3.8 3.8 0 0 1 0 7.6H7z', 2.6),
  italic: line('M10.5 4.5h7M6.5 19.5h7M14.3 4.5l-4.6 15'),
  underline: line('M7 3.5V11a5 5 0 0 0 10 0V3.5M5.5 20.5h13'),
  strike: line(
    'M16.7 7.7C16.2 5.7 14.5 4.5 12 4.5c-2.7 0-4.6 1.4-4.6 3.6 0 1.7 1.1 2.8 3.1 3.9M3.5 12h17M15.8 14.2c.6.6.9 1.2.9 2 0 2-1.9 3.3-4.7 3.3-2.7 0-4.5-1.2-5-3.3',
  ),
  subscript: line('M4 5l8.5 11.5M12.5 5L4 16.5M16.2 16.4a2 2 0 1 1 3.6 1.2L16 21.7h4.5'),
  superscript: line('M4 7.5L12.5 19M12.5 7.5L4 19M16.2 4.7a2 2 0 1 1 3.6 1.2L16 10h4.5'),
  clearformat: line('M4 7.5V5h13v2.5M10.5 5v14M8 19h5M16.3 14l5 5M21.3 14l-5 5'),
  font: line('M5 7.5V5h14v2.5M12 5v14M9 19h6'),
  fontsmaller: line('M3 19L9 5l6 14M5.1 14h7.8M17 8h5'),
  fontbigger: line('M3 19L9 5l6 14M5.1 14h7.8M19 5v6M16 8h6'),
  heading1: line('M3.5 5.5v13M12 5.5v13M3.5 12H12M16.5 11l3-2v9.5'),
  heading2: line('M3.5 5.5v13M12 5.5v13M3.5 12H12M15.8 11.7a2.2 2.2 0 1 1 4 1.3l-4.2 5.5h4.8'),
  text2d: line('M3.5 9.3a2.9 2.9 0 1 1 5.2 1.8L3.5 17.6h6M13.5 6.4h2a5.6 5.6 0 0 1 0 11.2h-2z'),
  text3d: line('M3.5 6.4h6l-3.6 4.2a3.5 3.5 0 1 1-2.7 5.2M13.5 6.4h2a5.6 5.6 0 0 1 0 11.2h-2z'),
  abc:
    line('M7 11.2v4.6M10 6.8v9M20.8 11.9a2.3 2.3 0 1 0 0 3.2', 1.6) +
    `<g stroke-width="1.6">${ring(4.7, 13.5, 2.3)}${ring(12.3, 13.5, 2.3)}</g>`,
  quote:
    disc(7, 14.5, 2.9) +
    disc(16.5, 14.5, 2.9) +
    line('M5 14.5C5 10.5 6.3 8 9.2 7M14.5 14.5c0-4 1.3-6.5 4.2-7.5'),
  code: line('M7.5 7l-5 5 5 5M16.5 7l5 5-5 5M13.7 5l-3.4 14'),
  codeblock: box(3, 4, 18, 16) + line('M9.7 9l-3 3 3 3M14.3 9l3 3-3 3'),
  script: box(3, 4, 18, 16) + line('M7 8.5l3.2 3L7 14.5M12.5 15.5H17'),
  formula: line('M17.5 7.5V5h-11l6.2 7-6.2 7h11v-2.5'),
  spellcheck: line('M3 14L7.5 3.5 12 14M4.5 10.5h6M10.5 17.5l3.5 3.5L21 13'),
  highlight:
    faint(
      solid(
        'M4.5 4h15A1.5 1.5 0 0 1 21 5.5v13a1.5 1.5 0 0 1-1.5 1.5h-15A1.5 1.5 0 0 1 3 18.5v-13A1.5 1.5 0 0 1 4.5 4z',
      ),
      0.3,
    ) + line('M7.5 17L12 7l4.5 10M9 13.7h6'),
  findreplace: line(
    'M4 9.5a6.8 6.8 0 0 1 12.3-2.7M16.8 3.5v3.7h-3.7M17 11.5A6.8 6.8 0 0 1 4.7 14.2M4.2 17.5v-3.7h3.7M15.5 15.5l5 5',
  ),
  analyze:
    line('M19 9V8l-5-5H7a2 2 0 0 0-2 2v14a2 2 0 0 0 2 2h3M14 3v5h5M8.5 8.5h2M8.5 12.5h1') +
    ring(15.2, 15.2, 3.7) +
    line('M18 18l3.5 3.5'),
  labeltext: box(4.5, 7.5, 15, 9, 3) + line('M1.5 12h3M19.5 12h3M8.5 12h7'),
  textdoc: page + line('M8.5 12.5h7M8.5 16.5h5'),
  numlist:
    line('M10.5 6h10M10.5 12h10M10.5 18h10') +
    line('M3.7 4.7l2-1.2v5M3.6 16.6a1.5 1.5 0 1 1 2.7.9l-2.8 3.3h3.3', 1.5),
  bulletlist:
    disc(4.8, 6, 1.6) + disc(4.8, 12, 1.6) + disc(4.8, 18, 1.6) + line('M10 6h10.5M10 12h10.5M10 18h10.5'),
  checklist: line('M3 7l2.2 2.2L9 4.8M3 17l2.2 2.2L9 14.8M13 7h8M13 17h8'),
  outlinetext:
    disc(4.3, 5.5, 1.5) +
    disc(8.3, 12, 1.5) +
    disc(12.3, 18.5, 1.5) +
    line('M8.5 5.5h12M12.5 12h8M16.5 18.5h4'),
  indent: line('M4 4.5h16M12 9.5h8M12 14.5h8M4 19.5h16M4 9l3.2 3L4 15'),
  outdent: line('M4 4.5h16M12 9.5h8M12 14.5h8M4 19.5h16M7.2 9L4 12l3.2 3'),
  alignleft: line('M4 4.5h16M4 9.5h10M4 14.5h16M4 19.5h10'),
  aligncenter: line('M4 4.5h16M7 9.5h10M4 14.5h16M7 19.5h10'),
  alignright: line('M4 4.5h16M10 9.5h10M4 14.5h16M10 19.5h10'),
  alignjustify: line('M4 4.5h16M4 9.5h16M4 14.5h16M4 19.5h16'),
  sortaz: line('M3.5 10l3-6.5 3 6.5M4.5 8h4M4 14h5l-5 6.5h5M17 4v16M13.5 16.5L17 20l3.5-3.5'),
  sortza: line('M4 3.5h5L4 10h5M3.5 20.5l3-6.5 3 6.5M4.5 18.5h4M17 4v16M13.5 16.5L17 20l3.5-3.5'),
  editmenu: pencil + menuMark,
  fontmenu: line('M2.5 17.5L8 4l5.5 13.5M4.5 12.7h7') + menuMark,
  paragraphmenu: line('M4 4.5h16M4 9.5h16M4 14.5h9M4 19.5h9') + menuMark,
  tablemenu: shrunk(table) + menuMark,
  aa7: sizedLetter(7),
  aa8: sizedLetter(8),
  aa9: sizedLetter(9),
  aa10: sizedLetter(10.5),
  aa12: sizedLetter(12),
  aa14: sizedLetter(14),
  aa16: sizedLetter(16),
};
