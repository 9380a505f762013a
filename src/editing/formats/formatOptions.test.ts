/*
 * Checks the way from a stored value to its option and back, including the nearest number, ties
 * and values without an option.
 */
import { expect, it } from 'vitest';
import { translateOrNull } from '../../core';
import { type FormatKind, findFormatOptionIndex, getFormatOptionID, getFormatOptions } from './formatOptions';

// 1.5 lies 0.3 from 1.2 but 0.1 from 1.6, so the very large size wins; 5 is beyond the largest and
// still gets it.
it.each<[FormatKind, number | string, string]>([
  ['fontsize', 1.05, 'id-medium-font-size'],
  ['fontsize', 1.5, 'id-very-large-font-size'],
  ['fontsize', 5, 'id-ultra-large-font-size'],
  // Between two equally near ones the first is taken.
  ['linewidth', 1.5, 'id-medium-line'],
  ['shape', 'hexagon', 'id-shape-hexagon'],
  ['shape', 'star', 'missing'],
  ['shape', 3, 'missing'],
])('shows %s %s as %s', (kind, value, id) => {
  expect(getFormatOptionID(kind, value, 'missing')).toBe(id);
});

// Two rows of one kind with the same value would fail here, as the search returns the first.
it('finds every option by the value that it stores, and has a name for it', () => {
  for (const kind of ['fontsize', 'shape', 'linestyle', 'linewidth', 'arrows'] as const) {
    for (const [index, { value, label }] of getFormatOptions(kind).entries()) {
      expect(findFormatOptionIndex(kind, value)).toBe(index);
      expect(translateOrNull(label), label).not.toBeNull();
    }
  }
});
