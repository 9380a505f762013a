import { afterAll, beforeAll, expect, it } from 'vitest';
import { openPage, type Session } from './driver';
import type {} from './pages/component';

let session: Session;
beforeAll(async () => {
  session = await openPage('tests/pages/component.html');
  await session.page.locator('.tvl_newfirstitembtn').waitFor();
});
afterAll(() => session.close());

const text = () => session.page.frameLocator('.tvl-tabbed-dialog iframe').first();

/** Waits until the formulas are typeset: now the text is put together anew. */
const typeset = (formulas: number) =>
  expect.poll(() => text().locator('fmath .katex').count(), { timeout: 10_000 }).toBe(formulas);

it('goes on writing where one was while formulas are typeset', async () => {
  const { keyboard } = session.page;
  await keyboard.press('Enter');
  await keyboard.type('The area \\(x^2\\) grows');
  await typeset(1);
  await keyboard.type(' fast, \\(a\\)');
  await typeset(2);
  await keyboard.type(' too');
  await keyboard.press('Enter');
  await keyboard.type('\\(b\\)');
  await keyboard.press('Enter');
  await typeset(3);
  // Every one still has what holds its signs in place.
  expect(await text().locator('fmath:not(:has([class*="strut"]))').count()).toBe(0);
  await keyboard.type('End');
  // Behind a formula it is the source that one deletes.
  await keyboard.press('ArrowUp');
  await keyboard.press('End');
  for (let i = 0; i < 3; i++) await keyboard.press('Backspace');
  await typeset(2);
  await keyboard.type('c\\)');
  await typeset(3);
  await keyboard.press('Control+Enter');
  const stored = () => session.page.evaluate(() => window.app!.diagram.view.drawn?.items[0]?.text);
  await expect
    .poll(stored, { timeout: 10_000 })
    .toBe(String.raw`The area \(x^2\) grows fast, \(a\) too \(c\) End`);
  expect(session.errors).toEqual([]);
});
