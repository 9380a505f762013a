import type { Page } from 'playwright-core';
import { afterAll, beforeAll, expect, it } from 'vitest';
import { calm } from './diagramPlaces';
import { openPage, type Session } from './driver';

let session: Session;
let page: Page;
beforeAll(async () => {
  session = await openPage('index.html', { reducedMotion: 'reduce' });
  ({ page } = session);
});
afterAll(async () => {
  expect(session.errors).toEqual([]);
  await session.close();
});

const press = (keys: string) => page.keyboard.press(keys);
const eventually = <T>(get: () => T) => expect.poll(get, { timeout: 10_000 });
const card = (name: string) => page.locator('.itemtext').filter({ hasText: name });

/** What one sees of the diagram: names, colours and the way to move on. */
async function picture() {
  await calm(page);
  return page.evaluate(() =>
    [...document.querySelectorAll<HTMLElement>('.itemtext')]
      .map((text) => {
        const header = text.querySelector<HTMLElement>('.itemheader');
        return `${text.textContent.trim()} ${header?.style.backgroundColor}`;
      })
      .sort(),
  );
}
const names = async () => (await page.locator('.itemtext').allInnerTexts()).map((text) => text.trim()).sort();

/** Types the name of the item whose dialog has just opened, and stores it. */
async function name(text: string): Promise<void> {
  await page.waitForFunction(() => document.activeElement instanceof HTMLIFrameElement);
  await page.keyboard.type(text);
  await press('Control+Enter');
  await page.locator('.tvl-tabbed-dialog').waitFor({ state: 'detached' });
  await card(text).waitFor();
  await calm(page);
}

/** Number of relations in the knowledge base, as its properties tell. */
async function relations(): Promise<number> {
  await page.click('.id-knowledgebase');
  await page.click('.id-database-properties');
  const dialog = page.locator('.ui-dialog');
  const text = await dialog.innerText();
  await press('Escape');
  await dialog.waitFor({ state: 'detached' });
  await page.click('.id-knowledgebase');
  return Number(/Relations\D*(\d+)/.exec(text)?.[1]);
}

const branches = ['Übersicht', 'Kräuter', 'Beds <3 m', 'Compost', 'Water 💧'];
const leaves = ['Basil', 'Thyme', 'Mint', 'Sage', 'Dill'];

it('lets a person build a knowledge base, find the way around, and take everything back', async () => {
  await page.locator('.tvl_newfirstitembtn').click();
  await name('My garden 🌱');
  await press('Home');
  for (const branch of branches) {
    await press(branch === branches[0] ? 'Tab' : 'Shift+Enter');
    await name(branch);
  }
  for (const leaf of leaves) {
    await press(leaf === leaves[0] ? 'Tab' : 'Shift+Enter');
    await name(leaf);
  }
  const all = ['My garden 🌱', ...branches, ...leaves].sort();
  await eventually(names).toEqual(all);
  expect(await relations()).toBe(10);

  await card('Basil').hover();
  await page.locator('.itemselector').waitFor();
  await page.mouse.down();
  const target = (await card('Sage').boundingBox())!;
  await page.mouse.move(target.x + target.width / 2, target.y + target.height / 2, { steps: 12 });
  await page.mouse.up();
  await calm(page);
  expect(await relations()).toBe(11);

  await card('Compost').click();
  await page.click('.itemtoolbar .id-format-item-color');
  await page.click('.tvl-ctx-swatch[data-rgb="0,0,0"]');
  await eventually(picture).toContain('Compost rgb(0, 0, 0)');

  await page.click('.id-viewmode');
  await page.click('.tvl-expandable-header:has-text("Layout")');
  await page.click('.id-hierarchical');
  await calm(page);
  const whole = await picture();

  await page.fill('input.search', 'kräu');
  await page.locator('.ui-menu-item', { hasText: 'Kräuter' }).waitFor();
  await press('Enter');
  await page.locator('.id-browse-back-quick[aria-disabled="false"]').click();
  await page.locator('.id-browse-forward-quick[aria-disabled="false"]').waitFor();
  expect(await picture()).toEqual(whole);

  const first = page.locator('.tvl_newfirstitembtn');
  while (!(await first.isVisible())) {
    await press('Control+z');
    await calm(page);
  }
  expect(await names()).toEqual([]);
  const more = page.locator('.id-editmode-redo.tvl-gallery-section-enabled');
  while (await more.count()) {
    await press('Control+y');
    await calm(page);
  }
  expect(await picture()).toEqual(whole);
  await page.reload();
  await eventually(picture).toEqual(whole);
  expect(await relations()).toBe(11);
  await page.click('.id-viewmode');
  expect(await page.locator('.id-diagram-layout').first().innerText()).toContain('Hierarchical');
}, 120_000);
