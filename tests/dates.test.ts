/*
 * Tries the date fields and their calendar with keys, clicks and taps, in German on a desktop and
 * in Spanish on a small touch screen. Each test opens a page of its own through `open`, which also
 * notes the session in a list, so that `afterAll` can close them together, even after a test has
 * failed.
 */
import { afterAll, expect, it } from 'vitest';
import { openPage, type Session } from './driver';
import type {} from './pages/dates';

const sessions: Session[] = [];
afterAll(() => Promise.all(sessions.map((session) => session.close())));
/**
 * The words go into the hash of the address, where the page can read them; the options are those
 * of `openPage`.
 */
async function open(words: string, options: Parameters<typeof openPage>[1] = {}) {
  const session = await openPage(`tests/pages/dates.html#${words}`, options);
  sessions.push(session);
  return session.page;
}

it('takes dates typed, picked, and both in turn', async () => {
  const page = await open('de', { locale: 'de-DE' });
  const { keyboard } = page;
  const field = page.locator('#from');
  // Cells of the calendar are known by their label, the fields by their id, since they have no
  // `ariaLabel`.
  const focused = () => page.evaluate(() => document.activeElement?.ariaLabel ?? document.activeElement?.id);
  await field.click();
  // The calendar follows what is typed, and the arrow keys go on from there.
  await keyboard.type('14.3.1750');
  expect(await page.getByRole('gridcell', { selected: true }).ariaSnapshot()).toContain(
    'Samstag, 14. März 1750',
  );
  // This first arrow just leads into the calendar, to the 14th. From there: 15 March, 22 March, 22
  // April 1750, and with Shift+PageUp a year back to 22 April 1749.
  await keyboard.press('ArrowDown');
  for (const key of ['ArrowRight', 'ArrowDown', 'PageDown', 'Shift+PageUp']) await keyboard.press(key);
  expect(await focused()).toBe('Dienstag, 22. April 1749');
  await keyboard.press('Enter');
  expect([await field.inputValue(), await focused()]).toEqual(['22.04.1749', 'from']);

  // Characters go to the field from anywhere in the calendar.
  await keyboard.press('ArrowDown');
  await keyboard.type('0050');
  expect([await field.inputValue(), await focused()]).toEqual(['0050', 'from']);
  await page.getByRole('gridcell', { name: 'Mai' }).click();
  await page.getByRole('button', { name: 'Nur Mai 0050' }).click();
  expect(await field.inputValue()).toBe('05.0050');

  // The later field knows the earlier one.
  await page.locator('#to').click();
  await keyboard.type('5.50');
  // A text like 5.50 is no date for the field, so `getdate` gives null.
  expect(await page.evaluate(() => window.dates.to.getdate())).toBeNull();
  await page.locator('#to').fill('1.5.0050');
  await page.getByRole('button', { name: 'Früher' }).click();
  // The earlier field holds May 0050, so a day in April cannot be chosen here. `force` makes
  // Playwright click without first waiting for the cell to be enabled, and the field must keep its
  // value.
  await page.getByRole('gridcell', { name: '29. April' }).click({ force: true });
  expect(await page.locator('#to').inputValue()).toBe('1.5.0050');
  await keyboard.press('Escape');
  expect(await page.locator('.tvl-calendar').count()).toBe(0);
});

it('fits a phone, and leads from today to antiquity in a few taps', async () => {
  const size = { width: 320, height: 568 };
  const page = await open('es', { locale: 'es-ES', hasTouch: true, isMobile: true, viewport: size });
  await page.locator('.tvl-datefield-button').first().tap();
  const { x, y, width, height } = (await page.locator('.tvl-calendar').boundingBox())!;
  // The four checks are left, top, right and bottom, so a failure shows which edge sticks out.
  expect([x >= 0, y >= 0, x + width <= size.width, y + height <= size.height]).not.toContain(false);
  const title = page.locator('.tvl-calendar-title').last();
  await title.tap();
  await title.tap();
  await page.getByRole('button', { name: 'Antes' }).tap();
  // `exact` is needed because a text is otherwise found as a part of a longer one, such as -100 in
  // -1000.
  await page.getByRole('gridcell').getByText('-100', { exact: true }).tap();
  for (let i = 0; i < 2; i++) await page.getByRole('button', { name: 'Después' }).tap();
  await page.getByRole('gridcell').getByText('-43', { exact: true }).tap();
  await page.getByRole('gridcell', { name: 'marzo' }).tap();
  await page.getByRole('gridcell', { name: '15 de marzo' }).tap();
  const field = page.locator('#from');
  expect(await field.inputValue()).toBe('15/03/-43');
  // The on-screen keyboard comes when one wants to type.
  expect(await field.evaluate((input: HTMLInputElement) => input.inputMode)).toBe('none');
  // The tap on the button left `inputMode` at `none`, which keeps the on-screen keyboard away; a
  // tap on the field itself takes that back.
  await field.tap();
  expect(await field.evaluate((input: HTMLInputElement) => input.inputMode)).toBe('');
});
