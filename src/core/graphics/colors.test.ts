import { expect, it } from 'vitest';
import * as colors from './colors';

it.each([
  [
    [0, 100, 100],
    [255, 0, 0],
  ],
  [
    [360, 100, 100],
    [255, 0, 0],
  ],
  [
    [120, 100, 50],
    [0, 128, 0],
  ],
  [
    [200, 0, 40],
    [102, 102, 102],
  ],
  [
    [-20, 150, 100],
    [255, 0, 0],
  ],
] as const)('makes %j to %j', ([h, s, v], rgb) => expect(colors.hsvToRgb(h, s, v)).toEqual(rgb));

it('finds the way back from RGB to HSV', () => {
  for (const color of [
    [12, 200, 99],
    [250, 3, 130],
    [90, 90, 90],
    [40, 80, 255],
  ] as colors.Rgb[]) {
    expect(colors.hsvToRgb(...colors.rgbToHsv(...color))).toEqual(color);
  }
});

it.each([
  ['#fff', 'rgb(255,255,255)'],
  ['[10, 20, 30]', 'rgb(10,20,30)'],
  [[10, 20, 30], 'rgb(10,20,30)'],
  ['[10, 20', 'rgb(0,0,0)'],
  ['#12345', 'rgb(0,0,0)'],
  ['[1,2,"3);background:url(x"]', 'rgb(0,0,0)'],
  [null, 'rgb(0,0,0)'],
])('writes the stored colour %j', (stored, css) => expect(colors.toCssRgb(stored)).toBe(css));

it.each([
  ['RGB( 1 , 2 , 3 )', [1, 2, 3]],
  ['rgba(1,2,3,0.5)', undefined],
  [255 * 65536 + 0.7, [255, 0, 0]],
  [-1, undefined],
  [16777216, undefined],
])('reads the reported colour %j', (reported, rgb) => expect(colors.parseRgbColor(reported)).toEqual(rgb));

it('mixes, contrasts and abbreviates', () => {
  expect(colors.mixColor('#ffffff', [0, 0, 0], 0.3)).toBe('rgb(179,179,179)');
  expect(colors.mixColor('nonsense', [255, 255, 255], 0)).toBe('rgb(100,116,139)');
  expect(colors.contrastVariant([191, 191, 191], 'on dark', 'on light')).toBe('on dark');
  expect(colors.contrastVariant([192, 192, 192], 'on dark', 'on light')).toBe('on light');
  expect(colors.initials('  ada   lovelace king ')).toBe('AL');
  expect(colors.initials('')).toBe('');
});
