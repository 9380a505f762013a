/*
 * Pins down the number, order and values of the colour fields and their tab stops by calling plain
 * functions, with no page needed.
 */
import { expect, test } from 'vitest';
import { colorFieldsHtml, paletteFieldColors, rgbFieldColors } from './colorFields';

test('the hue tab has greys and two rows of shades for each hue', () => {
  const fields = rgbFieldColors().map((color) => color.join(' '));
  const row = (number: number) => fields.slice(number * 8, number * 8 + 8);
  // 8 greys and 12 hues of 16 shades each make 200.
  expect(fields).toHaveLength(200);
  expect(row(0)).toEqual(
    '0 0 0,36 36 36,72 72 72,109 109 109,145 145 145,182 182 182,218 218 218,255 255 255'.split(','),
  );
  expect(row(1)).toEqual(
    '64 38 38,128 25 25,191 67 67,204 102 102,217 152 152,230 184 184,242 218 218,255 242 242'.split(','),
  );
  // Hues are 30 degrees apart and take two rows each after the greys, so row 16 is the second row
  // of hue 210.
  expect(row(16)).toEqual(
    '0 70 140,23 126 230,38 147 255,64 159 255,89 172 255,128 191 255,166 210 255,191 223 255'.split(','),
  );
  expect(row(24)).toEqual(
    '140 0 70,230 23 126,255 38 147,255 64 159,255 89 172,255 128 191,255 166 210,255 191 223'.split(','),
  );
});

test('the palette tab has a row for each colour scheme, greys first and from dark to light', () => {
  const fields = paletteFieldColors();
  expect(fields).toHaveLength(280);
  const sums = fields.slice(0, 8).map(([r, g, b]) => r + g + b);
  // Sorting a copy matters: `sort` works in place, and the array would otherwise be compared with
  // itself.
  expect(sums).toEqual([...sums].sort((a, b) => a - b));
});

test('the tab key stops at the selected colour only', () => {
  const html = colorFieldsHtml(
    [
      [0, 0, 0],
      [1, 2, 3],
      [4, 5, 6],
    ],
    [1, 2, 3],
    false,
  );
  expect(html.match(/tabindex="-?\d"/g)).toEqual(['tabindex="-1"', 'tabindex="0"', 'tabindex="-1"']);
});
