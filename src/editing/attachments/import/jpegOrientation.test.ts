/*
 * Checks the orientation read from hand-built bytes, whole and damaged, and that file addresses
 * keep names apart.
 */
import { expect, it } from 'vitest';
import { makeFileAddress } from './fileAddress';
import { getJpegOrientation } from './jpegOrientation';

/**
 * The lengths 16 and 34 count their own two bytes, so a changed row needs a new length.
 */
const exif = (orientation: number) =>
  [
    [0xff, 0xd8, 0xff, 0xe0, 0, 16, ...Array<number>(14).fill(0)],
    [0xff, 0xe1, 0, 34, 0x45, 0x78, 0x69, 0x66, 0, 0],
    [0x49, 0x49, 42, 0, 8, 0, 0, 0, 1, 0],
    [0x12, 0x01, 3, 0, 1, 0, 0, 0, orientation, 0, 0, 0, 0, 0, 0, 0],
  ].flat();

it.each([
  ['a turned photo', exif(3), 3],
  ['one cut off in the middle', exif(3).slice(0, 40), -1],
  ['a JPEG without a block', [0xff, 0xd8, 0xff, 0xdb, 0, 4, 0, 0], -1],
  ['a PNG', [0x89, 0x50, 0x4e, 0x47], -2],
  ['nothing', [], -1],
])('reads how %s was held', (_, bytes, orientation) => {
  expect(getJpegOrientation(Uint8Array.from(bytes))).toBe(orientation);
});

it('gives different names different addresses', () => {
  expect(makeFileAddress('Alpha', 'PNG')).toBe('file-alpha-png');
  // The second name's address contains the third name; they differ only because "~" is escaped
  // too, giving "a~7e~2d~7e~b".
  const names = ['a b', 'a-b', 'a~2d~b', 'ab', 'Bär', 'Baer', '東京', '大阪', '!', '?', ''];
  expect(new Set(names.map((name) => makeFileAddress(name, 'png'))).size).toBe(names.length);
});
