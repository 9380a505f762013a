import type { Page } from 'playwright-core';
import { afterAll, beforeAll, expect, it } from 'vitest';
import { openPage, type Session } from './driver';

let session: Session;
let page: Page;
beforeAll(async () => {
  session = await openPage('index.html', { locale: 'de' });
  ({ page } = session);
  await page.waitForSelector('.tvl_emptystate_container');
});
afterAll(async () => {
  expect(session.errors).toEqual([]);
  await session.close();
});

const dialog = '.tvl-help-dialog';
const frame = () => page.frameLocator(`${dialog} iframe`);
const row = (text: string) => frame().locator('tr', { has: page.locator(`th:text-is("${text}")`) });
const gone = () => expect.poll(() => page.locator('.ui-dialog').count()).toBe(0);

it('shows all keys by one key, but not where it is typed', async () => {
  await page.focus('.id-help');
  await page.keyboard.press('?');
  await page.waitForSelector(`${dialog} .tvl-loaded`);
  expect(await row('Rückgängig').innerText()).toMatch(/Strg \+ Z$/);
  expect(await row('Den Text einer Notiz verlassen').innerText()).toMatch(/Esc, Tab$/);
  // In a browser there is nothing to save.
  expect(await row('Wissensdatenbank speichern').isVisible()).toBe(false);

  await page.evaluate(() => window.showAboutDialog());
  expect(await page.locator('.ui-dialog').count()).toBe(1);
  // The page can be scrolled by keys, and left from within.
  await page.focus(`${dialog} iframe`);
  await page.keyboard.press('PageDown');
  await expect
    .poll(() =>
      frame()
        .locator('html')
        .evaluate((root) => root.scrollTop),
    )
    .toBeGreaterThan(50);
  await page.keyboard.press('Escape');
  await gone();
  expect(await page.evaluate(() => document.activeElement?.className)).toContain('id-help');

  await page.keyboard.press('Control+f');
  await page.keyboard.type('wo?');
  expect(await page.evaluate(() => (document.activeElement as HTMLInputElement).value)).toBe('wo?');
  await page.keyboard.press('Escape');
});

it('opens its pages from the panel, as dark as the application and as wide as the window', async () => {
  await page.setViewportSize({ width: 500, height: 700 });
  await page.evaluate(() => document.body.classList.add('tvl-ui-darkmode'));
  await page.click('.id-help');
  await page.click('.id-help-about');
  await page.waitForSelector(`${dialog} .tvl-loaded`);
  await expect.poll(async () => (await page.locator('.ui-dialog').boundingBox())!.width).toBe(480);
  expect(
    await frame()
      .locator('body')
      .evaluate((body) => getComputedStyle(body).backgroundColor),
  ).toBe('rgb(25, 32, 43)');
  await page.keyboard.press('Escape');
  await gone();
});

it('offers guided tours on the welcome card, in the help panel and on an empty whiteboard', async () => {
  const welcome = page.locator('.tvl_emptystate_container');
  const title = page.locator('.tvl-ha-card .tvl-callout-kicker');
  const play = async (entry: string, tour: string) => {
    await page.locator(entry).click();
    expect(await title.textContent()).toBe(tour);
    expect(await welcome.isVisible()).toBe(false);
    await page.keyboard.press('Escape');
    await title.waitFor({ state: 'detached' });
    await welcome.waitFor();
  };
  expect(await page.locator('.tvl_welcome_tour_card').count()).toBe(10);
  await play('[data-tour-id="timeline"]', 'Termine und Zeitleiste');
  await play('.tvl_startintrobtn', 'Einstieg');
  await page.locator('.id-help').click();
  await play('.id-help-notes', 'Notizen wie im Zettelkasten');
  await page.locator('.id-tools').click();
  await page.locator('.id-new-whiteboard').click();
  await page.locator('.tvl_whiteboardhint').waitFor();
  expect(await welcome.innerText()).toBe('Whiteboard-Tour: frei denken');
  await play('.tvl_startintrobtn', 'Freier Raum für Ideen: Whiteboards');
}, 90_000);
