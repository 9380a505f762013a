import type { Page } from 'playwright-core';
import { afterEach, beforeEach, expect, it } from 'vitest';
import { calm, settled, undoSteps } from './diagramPlaces';
import type { Session } from './driver';
import { openExample } from './openExample';
import type {} from './pages/component';

let session: Session;
beforeEach(async () => {
  session = await openExample();
});
afterEach(async () => {
  expect(session.errors).toEqual([]);
  await session.close();
});

const openViewPanel = (page: Page) => page.click('.id-viewmode.tvl-toolbarbtn');
const openSection = (page: Page, id: string) => page.click(`.${id} > .tvl-gallery-section-header`);
const look = (page: Page) =>
  page.evaluate(() => {
    const { core, diagram } = window.app!;
    const { view } = diagram;
    const { layout, zoom, maxItems, editMode } = view;
    return {
      root: core.session.root,
      layout,
      zoom,
      maxItems,
      editMode,
      hidden: core.filter.excludeitemtemplates.size,
    };
  });

it('keeps a view under a name, comes back to it, and opens with it', async () => {
  const { page } = session;
  const usual = await look(page);
  await page.evaluate(async () => {
    const { diagram, views, editing } = window.app!;
    diagram.view.maxItems = 12;
    await views.setLayout(3);
    await editing.zoom.setZoom(1.5);
  });
  await openViewPanel(page);
  await page.click('.id-add-bookmark');
  await page.fill('.tvl-bookmark-name', 'From left <to> right');
  await page.check('.tvl-bookmark-save-root-item');
  await page.check('.tvl-bookmark-set-as-initial-view');
  await page.keyboard.press('Enter');
  await page.waitForSelector('.id-add-bookmark-dialog', { state: 'detached' });
  const kept = await look(page);
  expect(kept).toMatchObject({ layout: 3, zoom: 1.5, maxItems: 12 });

  await page.evaluate(async (root) => {
    const { diagram, views, editing } = window.app!;
    diagram.view.maxItems = 100;
    const other = diagram.view.reply!.i.find(({ i }) => i !== root)!.i;
    await views.setLayout(0);
    await editing.zoom.setZoom(1);
    await diagram.load({ root: other });
  }, usual.root);
  await openViewPanel(page);
  await openSection(page, 'id-viewmode-bookmarks');
  const steps = await undoSteps(page);
  await page.click('.id-bookmark-0');
  await expect.poll(() => look(page)).toEqual(kept);
  await settled(page);
  expect((await undoSteps(page)) - steps).toBe(1);

  await page.evaluate(() => window.app!.views.setLayout(0));
  await page.reload();
  await settled(page);
  expect(await look(page)).toMatchObject({ layout: 3, zoom: 1.5, root: kept.root });
});

it('keeps the dialog with the name when the host is away', async () => {
  const { page } = session;
  await openViewPanel(page);
  await page.click('.id-add-bookmark');
  await page.fill('.tvl-bookmark-name', 'My view');
  await page.route(/processaction/, (route) => route.abort());
  const ok = page.locator('.ui-dialog').getByRole('button', { name: 'OK' });
  await ok.click();
  await page.locator('.tvl-notice', { hasText: 'probably not saved' }).waitFor();
  await page.unrouteAll();
  expect(await page.inputValue('.tvl-bookmark-name')).toBe('My view');
  expect(await page.evaluate(() => window.app!.shell.savedViews.list.length)).toBe(0);
  await ok.click();
  await ok.waitFor({ state: 'detached' });
  expect(await page.evaluate(() => window.app!.shell.savedViews.list.map(({ n }) => n))).toEqual(['My view']);
  session.errors.length = 0;
});

it('shows and hides categories, each, all, and those alone', async () => {
  const { page } = session;
  const shown = () => page.evaluate(() => window.app!.diagram.view.reply!.i.length);
  const all = await shown();
  await openViewPanel(page);
  await openSection(page, 'id-viewmode-itemcategoryfilter');
  const name = await page.evaluate(() => {
    const { drawn } = window.app!.diagram.view;
    const item = drawn!.items.find(({ category, id }) => category >= 0 && id !== drawn!.rootId)!;
    return drawn!.itemCategories.get(item.category)!.name;
  });
  const first = page.locator('[class*="id-item-category-"]').getByText(name, { exact: true });
  const entry = page.locator('[class*="id-item-category-"]', { has: page.getByText(name, { exact: true }) });
  await first.waitFor();
  await calm(page, '[class*="id-item-category-"]');
  await first.click();
  await expect.poll(shown).toBeLessThan(all);
  const others = await shown();
  await page.click('.id-item-filter-mode');
  await expect.poll(shown).not.toBe(others);
  await page.click('.id-item-filter-mode');
  await expect.poll(shown).toBe(others);
  await page.click('.id-show-all-items');
  await expect.poll(shown).toBe(all);
  expect(await entry.getAttribute('aria-pressed')).toBe('true');
  await page.click('.id-show-all-items');
  await expect.poll(async () => (await look(page)).hidden).toBeGreaterThan(1);
});
