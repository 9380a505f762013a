import type { BrowserContextOptions, Page } from 'playwright-core';
import { afterEach, expect, it } from 'vitest';
import { calm, settled } from './diagramPlaces';
import { openPage, type Session } from './driver';
import { openExample } from './openExample';

let session: Session;
afterEach(() => session.close());

async function open(options?: BrowserContextOptions): Promise<Page> {
  session = await openExample(options);
  return session.page;
}

/** Values of the settings that were sent to be stored. */
function watchStored(): string[] {
  const stored: string[] = [];
  session.page.on('request', (request) => {
    const body = new URLSearchParams(request.postData() ?? '');
    if (body.get('action') === 'setdiagramproperty') stored.push(body.get('undotext') ?? '');
  });
  return stored;
}

const layout = () => session.page.evaluate(() => window.app!.diagram.view.layout);
const panel = (id: string) => session.page.locator(`.${id}-gallery`);
const openPanel = (id: string) => session.page.click(`.id-sidebar .${id}`);

async function chooseLayout(id: string): Promise<void> {
  await session.page.click('.id-diagram-layout .tvl-expandable-header');
  await session.page.click(`.tvl-popover .${id}`);
}

it('keeps the chosen layout, and takes several steps back at once', async () => {
  const page = await open();
  const before = await layout();
  await openPanel('id-viewmode');
  await chooseLayout('id-flowchart-leftright');
  await expect.poll(layout).toBe(3);
  await settled(page);
  await chooseLayout('id-flowchart-leftright');
  expect(await page.locator('.tvl-popover').count()).toBe(0);
  await page.click('.id-expand-items');
  await expect.poll(() => page.evaluate(() => window.app!.session.undoLabels[0])).toBe('Expand Items');

  await page.reload();
  await settled(page);
  expect(await layout()).toBe(3);
  await openPanel('id-editmode');
  await page.click('.id-editmode-undo .tvl-gallery-section-header');
  await page.click('.id-undo-item-1:has-text("Layout")');
  await expect.poll(layout).toBe(before);
  await settled(page);
  expect(await page.evaluate(() => window.app!.diagram.view.expandItems)).toBe(0);
  await page.click('.id-editmode-redo .tvl-gallery-section-header');
  expect(await page.locator('.id-editmode-redo .tvl-gallery-item').allTextContents()).toEqual([
    'Layout',
    'Expand Items',
  ]);
  expect(session.errors).toEqual([]);
});

it('lists hundreds of steps as far as one looks', async () => {
  const page = await open();
  await page.evaluate(async () => {
    const { diagram, session } = window.app!;
    const id = session.root;
    for (let step = 250; step > 0; step--) {
      const fields = { itemdescription: String(step), ...window.app!.knowledge.steps.fields(`Step ${step}`) };
      await window.requestAction({ action: 'updateitem', id, ...fields });
    }
    await diagram.load({ root: -1 });
  });
  await openPanel('id-editmode');
  const steps = page.locator('.id-editmode-undo .tvl-gallery-item');
  expect(await steps.count()).toBe(0);
  await page.click('.id-editmode-undo .tvl-gallery-section-header');
  const scrollOn = async () => {
    await steps.last().scrollIntoViewIfNeeded();
    return steps.count();
  };
  await expect.poll(scrollOn).toBe(250);
  await page.click('.id-undo-item-240');
  await expect.poll(() => page.evaluate(() => window.app!.session.undoLabels[0])).toBe('Step 242');
});

it('lists the visited items as plain text and goes back to them', async () => {
  const page = await open();
  const rootName = () => page.evaluate(() => window.app!.diagram.view.reply!.i[0]!.n);
  const visit = (name: string) =>
    page.evaluate(async (name) => {
      const { diagram, editing } = window.app!;
      const item = diagram.view.drawn!.items.find(({ text }) => text === name)!;
      await diagram.navigateToItem(item.id, true);
      await editing.items.changeItem(item.id, () => ({ itemname: `<b>${name}</b> & more` }), 'Rename');
    }, name);
  await visit('Moons');
  await visit('Titan');
  await settled(page);

  await openPanel('id-diagramnavigation');
  const visited = page.locator('.id-navigation-last-viewed .tvl-gallery-item-text');
  expect(await visited.allTextContents()).toEqual([
    '<b>Titan</b> & more',
    '<b>Moons</b> & more',
    'The Solar System',
  ]);
  await visited.nth(2).click();
  await expect.poll(rootName).toBe('The Solar System');
  await settled(page);
  expect(await visited.count()).toBe(1);
  await page.click('.id-browse-forward');
  await expect.poll(rootName).toBe('<b>Moons</b> & more');
  await panel('id-diagramnavigation').waitFor();
});

it('cuts no title in a longer language, and lists visited items only when there are some', async () => {
  session = await openPage('index.html', { locale: 'de-DE' });
  await openPanel('id-diagramnavigation');
  const title = panel('id-diagramnavigation').locator('.tvl-sidegalleryheader-title');
  await title.waitFor();
  expect(await title.evaluate((text) => text.scrollWidth - text.clientWidth)).toBe(0);
  expect(await session.page.locator('.id-navigation-last-viewed').isVisible()).toBe(false);
});

it('lists whiteboards only where there are some', async () => {
  const page = await open();
  await openPanel('id-tools');
  await expect.poll(() => page.evaluate(() => window.app!.views.whiteboards.listed)).toBe(true);
  expect(await page.locator('.id-tools-whiteboards').isVisible()).toBe(false);
  await page.click('.id-new-whiteboard');
  await expect.poll(() => page.evaluate(() => window.app!.views.whiteboards.open)).toBeGreaterThan(0);
  await settled(page);
  await openPanel('id-tools');
  await page.locator('.id-tools-whiteboards .tvl-gallery-item').waitFor();
  await page.evaluate(() => window.app!.editing.undo.undoRedo(true));
  await page.locator('.id-tools-whiteboards').waitFor({ state: 'hidden' });
});

it('lists whiteboards as they are called now, and goes to none that is gone', async () => {
  const page = await open();
  const ids = await page.evaluate(async () => {
    const { whiteboards } = window.app!.views;
    const ids = [];
    for (const name of ['Plans', 'Ideas', 'Trips', 'Books']) ids.push(await whiteboards.create({ name }));
    await whiteboards.leave(true);
    return ids;
  });
  const entries = page.locator('.id-tools-whiteboards .tvl-gallery-item');
  const listed = () => entries.allInnerTexts();
  await openPanel('id-tools');
  await expect.poll(listed).toEqual(['Plans', 'Ideas', 'Trips', 'Books']);
  const remove = (id: number) => window.app!.editing.items.deleteItems([id], 'Delete item');
  await page.evaluate(remove, ids[0]!);
  await expect.poll(listed).toEqual(['Ideas', 'Trips', 'Books']);

  const shown = () => page.evaluate(() => [window.app!.session.root, window.app!.session.undoLabels.length]);
  await settled(page);
  const before = await shown();
  await page.evaluate(
    (id) => window.requestAction({ action: 'deleteitem', id, undotext: 'Elsewhere' }),
    ids[1]!,
  );
  await entries.first().click();
  await page.getByText('This item is no longer there.').waitFor();
  await expect.poll(listed).toEqual(['Trips', 'Books']);
  expect(await shown()).toEqual(before);

  await page.click('.id-tools-gallery .tvl-sidegalleryheader-close');
  await page.evaluate(
    (id) => window.app!.editing.items.changeItem(id, () => ({ itemname: 'Journeys' }), 'Edit item'),
    ids[2]!,
  );
  await page.evaluate(remove, ids[3]!);
  await openPanel('id-tools');
  await expect.poll(listed).toEqual(['Journeys']);
  expect(session.errors).toEqual([]);
});

it('shows one panel over the diagram, and pinned ones beside it', async () => {
  const page = await open();
  const left = async () => Math.round((await page.locator('.diagramcontainer').boundingBox())!.x);
  const marked = () => page.locator('.id-sidebar .tvl-selected').count();
  expect(await left()).toBe(100);
  await openPanel('id-knowledgebase');
  await openPanel('id-viewmode');
  await expect.poll(() => panel('id-knowledgebase').isVisible()).toBe(false);
  expect([await left(), await marked()]).toEqual([100, 1]);

  // The panel is already on its way out.
  await page.evaluate(() => {
    for (const part of ['.id-sidebar .id-viewmode', '.id-viewmode-gallery .tvl-sidegalleryheader-pin'])
      document.querySelector<HTMLElement>(part)!.click();
  });
  await expect.poll(left).toBe(388);
  expect(await marked()).toBe(1);
  await openPanel('id-editmode');
  await panel('id-viewmode').waitFor();
  await page.keyboard.press('Escape');
  await panel('id-viewmode').locator('.tvl-sidegalleryheader-close').click();
  await expect.poll(left).toBe(100);
  await expect.poll(marked).toBe(0);
});

it('keeps the selected item in sight beside the notes', async () => {
  const page = await open({ viewport: { width: 1000, height: 760 } });
  const id = await page.evaluate(() => {
    const { diagram } = window.app!;
    const items = diagram.view.drawn!.items.toSorted((one, other) => other.after.x - one.after.x);
    diagram.selection.select(items[0].id);
    return items[0].id;
  });
  await openPanel('id-textnote');
  await expect.poll(async () => (await page.locator('.grixpage').boundingBox())!.width).toBeLessThan(700);
  await calm(page);
  const item = (await page.locator(`.itemtext[data-pid="${id}"]`).boundingBox())!;
  expect(item.x + item.width).toBeLessThan(1000);

  // For what is in sight anyway nothing moves.
  const openAnew = async () => {
    await page.evaluate(() => window.app!.shell.galleries.putAway()());
    await calm(page);
    return page.evaluate(() => window.app!.diagram.page.scrollLeft);
  };
  await page.evaluate(() => window.app!.diagram.selection.select(-1));
  const place = await openAnew();
  await page.evaluate(() => {
    const { diagram, views } = window.app!;
    const end = diagram.page.getBoundingClientRect().right - 10;
    const rightOf = ({ id }: { id: number }) => views.shown.placeOf(id)!.right;
    const seen = diagram.view.drawn!.items.filter((item) => rightOf(item) < end);
    diagram.selection.select(seen.toSorted((one, other) => rightOf(other) - rightOf(one))[0].id);
  });
  expect(await openAnew()).toBe(place);
});

it('has the menu button beside the title of the first panel, however fast the others close', async () => {
  const page = await open();
  await openPanel('id-viewmode');
  await panel('id-viewmode').locator('.tvl-sidegalleryheader-pin').click();
  await openPanel('id-editmode');
  await expect.poll(() => panel('id-editmode').isVisible()).toBe(true);
  await page.evaluate(() => {
    window.onbackbtnpressed(false);
    document.querySelector<HTMLElement>('.id-sidebar .tvl-sidegalleryheader-close')!.click();
  });
  const diagram = page.locator('.diagramcontainer');
  await expect.poll(async () => (await diagram.boundingBox())!.x).toBe(288);
  await expect.poll(() => panel('id-editmode').isVisible()).toBe(false);
  const button = (await page.locator('.id-show-sidebar >> visible=true').boundingBox())!;
  const title = panel('id-viewmode').locator('.tvl-sidegalleryheader-title');
  expect((await title.boundingBox())!.x).toBeGreaterThanOrEqual(button.x + button.width);
});

it('keeps the toolbar clear of the panel that floats over the diagram, where there is room', async () => {
  const page = await open({ viewport: { width: 1100, height: 700 } });
  const clear = async () => {
    const [bar, edge] = await Promise.all(
      ['.quickaccesstoolbar', '.id-viewmode-gallery'].map((part) => page.locator(part).boundingBox()),
    );
    return bar!.x >= edge!.x + edge!.width && bar!.x + bar!.width <= page.viewportSize()!.width;
  };
  const left = async () => (await page.locator('.quickaccesstoolbar').boundingBox())!.x;
  const before = await left();
  await openPanel('id-viewmode');
  await expect.poll(clear).toBe(true);
  await page.setViewportSize({ width: 760, height: 700 });
  await expect.poll(clear).toBe(true);
  await page.setViewportSize({ width: 1100, height: 700 });
  // A click on the magnifier is a wish to search, which puts the panel away.
  await page.click('.searchbtn');
  expect(await page.evaluate(() => document.activeElement?.className)).toContain('search');
  await expect.poll(left).toBe(before);
});

it('keeps the toolbar clear of the menu button when a phone is turned', async () => {
  const phone = { viewport: { width: 390, height: 844 }, screen: { width: 390, height: 844 } };
  const page = await open({ ...phone, hasTouch: true, isMobile: true });
  await page.setViewportSize({ width: 844, height: 390 });
  const gap = async () => {
    const [button, bar] = await Promise.all(
      ['.id-sidebar-closed-vertical', '.quickaccesstoolbar'].map((part) => page.locator(part).boundingBox()),
    );
    return bar!.x - button!.x - button!.width;
  };
  await page.locator('.quickaccesstoolbar .search >> visible=true').waitFor();
  await expect.poll(gap, { timeout: 10_000 }).toBeGreaterThanOrEqual(0);
});

it('leaves the menu button free of the bar of an item, on a phone held sideways', async () => {
  const phone = { viewport: { width: 667, height: 375 }, screen: { width: 667, height: 375 } };
  const page = await open({ ...phone, hasTouch: true, isMobile: true });
  const card = page.locator('.itemtext', { hasText: /^The Solar System/ });
  await card.evaluate((card) => {
    const { left, top } = card.getBoundingClientRect();
    window.app!.diagram.page.scrollBy(left - 40, top - 200);
  });
  await card.tap();
  await page.locator('.itemtoolbar').waitFor();
  const [button, bar] = await Promise.all(
    ['.id-sidebar-closed-vertical', '.itemtoolbar'].map((part) => page.locator(part).boundingBox()),
  );
  // It stands above the item, in the row of the button.
  expect(bar!.y).toBeLessThan(button!.y + button!.height);
  expect(bar!.x).toBeGreaterThanOrEqual(button!.x + button!.width);
});

it.each([
  { how: 'upright', width: 390, height: 780 },
  { how: 'sideways', width: 780, height: 390 },
])('has its panels behind a menu button on a phone that was held $how first', async ({ width, height }) => {
  const phone = { viewport: { width, height }, screen: { width, height } };
  const page = await open({ ...phone, hasTouch: true, isMobile: true });
  expect(await page.locator('.id-sidebar').isVisible()).toBe(false);
  await page.tap('.id-show-sidebar >> visible=true');
  // Pinned, it would leave no room once the phone is turned.
  expect(await page.locator('.id-sidebar .tvl-sidegalleryheader-pin').isVisible()).toBe(false);
  await page.setViewportSize({ width: 390, height: 780 });
  await page.tap('.id-sidebar .id-viewmode');
  await expect.poll(() => page.locator('.id-sidebar').isVisible()).toBe(false);
  await page.tap('.id-userinterface-scheme .d');
  expect(await page.evaluate(() => document.body.matches('.tvl-ui-darkmode'))).toBe(true);
  const box = await panel('id-viewmode').boundingBox();
  expect(box!.x + box!.width).toBeLessThanOrEqual(390);
  expect(await page.locator('.id-show-sidebar >> visible=true').count()).toBe(1);
});

it('shows in high contrast what is on, what has the focus, and colours to choose from', async () => {
  const page = await open({ forcedColors: 'active', colorScheme: 'dark' });
  await openPanel('id-viewmode');
  const slid = () => panel('id-viewmode').evaluate((panel) => panel.getBoundingClientRect().left);
  await expect.poll(slid).toBe(100);
  const picture = async (selector: string) => {
    const { x, y, width, height } = (await page.locator(selector).boundingBox())!;
    const clip = { x: x - 4, y: y - 4, width: width + 8, height: height + 8 };
    return (await page.screenshot({ clip, animations: 'disabled' })).toString('base64');
  };
  for (const [seen, change] of [
    ['.id-mark-root-item .tvl-gallery-item-switch', '.id-mark-root-item .tvl-gallery-item-text'],
    ['.quickaccesstoolbar .id-edit-mode', '.quickaccesstoolbar .id-browse-mode'],
  ] as const) {
    const before = await picture(seen);
    await page.click(change);
    await expect.poll(() => picture(seen)).not.toBe(before);
  }
  await openPanel('id-format-diagram');
  await page.click('.id-format-diagram-gallery .tvl-colorpicker-modern >> visible=true');
  await page.locator('.tvl-colorpicker-color-field').first().waitFor();
  const colors = await page
    .locator('.tvl-colorpicker-color-field')
    .evaluateAll((fields) => fields.map((field) => getComputedStyle(field).backgroundColor));
  expect(new Set(colors).size).toBeGreaterThan(100);
  await page.keyboard.press('Escape');
  await openPanel('id-knowledgebase');
  await page.click('.id-database-properties');
  const button = page.locator('.ui-dialog-buttonset button');
  await button.focus();
  const focused = await picture('.ui-dialog-buttonset button');
  await page.keyboard.press('Tab');
  await expect.poll(() => picture('.ui-dialog-buttonset button')).not.toBe(focused);
});

it('stores only what was changed, and nothing where nothing may be edited', async () => {
  const page = await open();
  const stored = watchStored();
  const limits = () =>
    page.evaluate(() => [window.app!.diagram.view.maxItems, window.app!.diagram.view.maxLevels]);
  await openPanel('id-viewmode');
  await page.click('.id-viewmode-visible-diagram-section .tvl-gallery-section-header');
  const fields = page.locator('.id-visible-diagram-section input');
  const [, levels] = await limits();
  await fields.nth(0).fill('500');
  await fields.nth(1).focus();
  await expect.poll(limits).toEqual([500, levels]);
  await settled(page);
  expect(stored).toEqual([]);
  await fields.nth(1).fill('3');
  await fields.nth(1).press('Enter');
  await expect.poll(() => stored).toEqual(['Max. Number of visible Levels']);
  await settled(page);

  await page.evaluate(() => {
    window.app!.options.editmode = false;
  });
  await chooseLayout('id-hierarchical');
  await expect.poll(layout).toBe(4);
  await settled(page);
  expect(stored).toHaveLength(1);
});

it('shows no setting that could not be stored, and does not store it with the next one', async () => {
  const page = await open();
  const before = await layout();
  await openPanel('id-viewmode');
  await page.route('**/processaction.php', (route) => {
    const storing = route.request().postData()?.includes('action=setdiagramproperty');
    return storing ? route.fulfill({ status: 500, body: '' }) : route.continue();
  });
  const chosen = page.locator('.id-diagram-layout .tvl-combobox-value');
  const name = await chosen.textContent();
  await chooseLayout('id-hierarchical');
  await page.waitForSelector('.tvl-notice');
  await expect.poll(layout).toBe(before);
  expect(await chosen.textContent()).toBe(name);
  await page.unrouteAll();
  await page.click('.id-expand-items');
  await expect.poll(() => page.evaluate(() => window.app!.session.undoLabels[0])).toBe('Expand Items');
  await settled(page);
  expect(await layout()).toBe(before);
});

it('zooms about the middle, and back by a click on the name', async () => {
  const page = await open();
  const zoom = () => page.evaluate(() => window.app!.diagram.view.zoom);
  await openPanel('id-viewmode');
  await page.locator('.id-viewmode-zoom [role=slider]').focus();
  for (let step = 0; step < 10; step++) await page.keyboard.press('ArrowRight');
  await expect.poll(zoom).toBe(2);
  await settled(page);
  await page.click('.id-viewmode-zoom .tvl-slider-label');
  await expect.poll(zoom).toBe(1);
  await settled(page);
  const root = page.locator('.textlayer .itemtext', { hasText: 'The Solar System' });
  const before = (await root.boundingBox())!;
  await page.locator('.id-viewmode-stretch [role=slider]').focus();
  for (let step = 0; step < 10; step++) await page.keyboard.press('ArrowRight');
  await expect.poll(() => page.evaluate(() => window.app!.diagram.view.stretch)).toBe(2);
  await settled(page);
  const after = (await root.boundingBox())!;
  expect(Math.hypot(after.x - before.x, after.y - before.y)).toBeLessThan(150);
  await page.mouse.move(900, 400);
  await page.keyboard.down('Control');
  await page.mouse.wheel(0, -400);
  await page.keyboard.up('Control');
  await expect.poll(zoom).toBeCloseTo(1.025 ** 4, 5);
});
