/*
 * Checks lookup, placeholders and number formats against the one language and the one map of texts
 * that the module keeps for all callers.
 */
import { afterEach, expect, it } from 'vitest';
import {
  addStrings,
  formatNumber,
  formatPercent,
  setLanguage,
  translate,
  translateOrNull,
} from './translate';

// The language is module state and would otherwise leak into the next test.
afterEach(() => setLanguage('en'));

it('speaks the language that was last supported', () => {
  setLanguage('de');
  setLanguage('fr');
  expect(translate('wait')).toBe('Bitte warten');
});

// Values are not scanned again, so "{{b}}" given for a stays as it is, "$&" has no special
// meaning, and a slot without a value remains visible.
it('fills every placeholder once, whatever the values hold', () => {
  addStrings({ sample: { en: '{{a}} of {{b}}, {{a}}, {{c}}', de: '', es: '' } });
  expect(translate('sample', { a: '{{b}}', b: '$&' })).toBe('{{b}} of $&, {{b}}, {{c}}');
  // The Spanish text is empty, so the English one is used.
  setLanguage('es');
  expect(translate('sample', { a: 3, b: 10, c: 0 })).toBe('3 of 10, 3, 0');
});

it('gives the key back when there is no text', () => {
  expect([translate('option_x'), translateOrNull('option_x')]).toEqual(['option_x', null]);
});

it('writes numbers as the language does', () => {
  expect([formatNumber(0.5361, 2), formatNumber(12345)]).toEqual(['0.54', '12,345']);
  setLanguage('de');
  expect([formatNumber(0.5361, 2), formatNumber(12345)]).toEqual(['0,54', '12.345']);
  // German puts a no-break space before the percent sign.
  expect(formatPercent(0.45)).toBe('45\u00a0%');
});
