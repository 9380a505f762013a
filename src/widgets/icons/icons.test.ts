/*
 * Guards the index map and its drawings: each range has a drawing for its name, and indexes
 * outside the map look like index 18, the empty icon.
 */
import { expect, test } from 'vitest';
import { iconIndexMap, iconSvg, svgIcons } from '.';

const empty = iconSvg(18);

test('every index from 0 to 495 shows its drawing', () => {
  let next = 0;
  for (const [first, last, name] of iconIndexMap) {
    // After a range ending at 17, only 18 passes: neither gap nor overlap.
    expect(first).toBe(next);
    next = last + 1;
    expect(svgIcons, name).toHaveProperty(name);
    for (let index = first; index <= last; index++) {
      expect(iconSvg(index)).toContain(`>${svgIcons[name]}</svg>`);
      if (name !== 'empty') expect(iconSvg(index), name).not.toBe(empty);
    }
  }
  expect(next).toBe(496);
});

test.each([-1, 496, 1.5, Number.NaN])('the unknown index %s gives an empty icon', (index) => {
  expect(iconSvg(index)).toBe(empty);
  expect(empty).toMatch(/^<svg width="23" height="23" viewBox="0 0 24 24" [^>]*><\/svg>$/);
});
