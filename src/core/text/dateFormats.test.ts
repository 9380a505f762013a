/*
 * Checks that `readDateFormats` refines the page language's formats by the device's region, and
 * that unreadable locales yield null.
 */
import { afterEach, expect, it } from 'vitest';
import { detectLocaleDateOrder, readDateFormats } from './dateFormats';
import { setLanguage } from './translate';

afterEach(() => setLanguage('en'));

const english = ['mm/dd/yy', 'M d', 'M yy', '0', '12'];
// "419" is not two characters long, so es-419 leaves the English formats unrefined.
it.each([
  ['en', 'en-US', english],
  ['en', 'en-GB', ['dd/mm/yy', 'd M', 'M yy', '1', '24']],
  ['en', 'es-419', english],
  ['de', 'de', ['dd.mm.yy', 'd. M', 'M yy', '1', '24']],
  ['de', 'de-CH', ['dd.mm.yy', 'd. M', 'M yy', '1', '24']],
])('a page in %s on a device set to %s', (language, device, formats) => {
  setLanguage(language);
  expect(Object.values(readDateFormats(device))).toEqual(formats);
});

it('gives up on locales it cannot read', () => {
  expect(detectLocaleDateOrder('no locale')).toBeNull();
  // This locale writes Arabic-Indic digits, which `\d` doesn't match, so no order is found.
  expect(detectLocaleDateOrder('ar-EG')).toBeNull();
});
