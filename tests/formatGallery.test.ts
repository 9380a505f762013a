/*
 * Drives the gallery for formats in a browser page and compares three things: what the gallery
 * shows, what the diagram holds, and which changes the page sends. One page serves all tests, so
 * they depend on the hooks: before each test the gallery is opened, the selection is emptied, the
 * diagram is loaded from its root and the number of undo steps is noted. After each test
 * everything beyond that number is undone. The listener for requests fills one shared list, which
 * is emptied last before a test begins.
 */
import { afterAll, afterEach, beforeAll, beforeEach, expect, it } from 'vitest';
import { calm, idsOf, relationPlace, selectItems, settled, undoBackTo, undoSteps } from './diagramPlaces';
import type { Session } from './driver';
import { openExample } from './openExample';

let session: Session;
/** Changes that were sent since the test began, by the names of their undo steps. */
const sent: string[] = [];
beforeAll(async () => {
  session = await openExample();
  const { page } = session;
  page.setDefaultTimeout(10_000);
  // The body is read as form fields. A request without a body gives null, which becomes an empty
  // text here, so it has no such field and isn't counted.
  page.on('request', (request) => {
    const text = new URLSearchParams(request.postData() ?? '').get('undotext');
    if (text) sent.push(text);
  });
  await page.click('.id-sidebar .id-format-diagram');
  await calm(page, '.tvl-sidegallery');
});
afterAll(async () => {
  // A test below aborts a request on purpose, and the browser reports that as ERR_FAILED. Any
  // other error fails the run.
  expect(session.errors.filter((text) => !text.includes('ERR_FAILED'))).toEqual([]);
  await session.close();
});

/** What a test changed is undone. */
let steps = 0;
// The order matters: the steps are counted once the page has settled, and the list is emptied
// after that, so nothing the preparation sends is taken for a change of the test.
beforeEach(async () => {
  const { page } = session;
  await page.mouse.move(700, 890);
  await selectItems(page, []);
  await page.evaluate(async () => {
    window.app!.shell.galleries.open('id-format-diagram');
    await window.app!.diagram.load({ root: 1, scroll: true });
  });
  await settled(page);
  await calm(page);
  steps = await undoSteps(page);
  sent.length = 0;
});
afterEach(() => undoBackTo(session.page, steps));

const panel = '.tvl-sidegallery.id-format-diagram-gallery';
/**
 * Keeps only what is visible, since Playwright refuses to click or read a locator that matches
 * several elements.
 */
const seen = (selector: string) => session.page.locator(`${panel} ${selector}`).locator('visible=true');
const shownTab = () => seen('.tvl-panel-tab.tvl-selected').textContent();
const openList = (id: string) => seen(`.${id} > .tvl-expandable-header`).click();
const choose = async (selector: string) => {
  await session.page.locator(`.tvl-popover ${selector}`).first().click();
  await settled(session.page);
};
/**
 * Reads what the page holds, independent of what the gallery shows. The tests expect a value that
 * is automatic to be missing here, not to be null.
 */
const properties = () => session.page.evaluate(() => ({ ...window.app!.session.diagramProperties }));
const undo = (count = 1) =>
  session.page.evaluate((count) => window.app!.editing.undo.undoRedo(true, count), count);
const chosenIn = (id: string) => seen(`.${id} .tvl-combobox-value`).textContent();

it('stores each look of the diagram in one step, and shows what holds after it is undone', async () => {
  const { page } = session;
  await openList('id-background-pattern');
  await choose('.id-honeycomb');
  await openList('id-background-color');
  await choose('[aria-label="#242424" i]');
  await seen('.id-shadow-mode .id-shadow-none').click();
  // This click doesn't go through the helper that waits, so the value itself is awaited before the
  // page is left to settle.
  await expect.poll(async () => (await properties()).swm).toBe(0);
  await settled(page);
  // The swatch #242424 is stored as three numbers: hexadecimal 24 is 2 × 16 + 4 = 36.
  expect(await properties()).toMatchObject({ bp: 'honeycomb', bc: [36, 36, 36], swm: 0 });
  expect(sent).toEqual(['Background Image', 'Background Color', 'Shadows']);

  await openList('id-background-color');
  await choose('.id-automatic-background-color');
  expect(await properties()).not.toHaveProperty('bc');
  // Four steps were made: pattern, colour, shadow and the return to the automatic colour. With all
  // of them undone the gallery has to show the values of the example again.
  await undo(4);
  await settled(page);
  expect(await chosenIn('id-background-pattern')).toBe('Perspective');
  expect(await seen('.id-shadow-mode .tvl-selected').getAttribute('title')).toBe('Soft');
});

it('shows a value while its slider moves, and takes it back when it cannot be stored', async () => {
  const { page } = session;
  const opacity = () =>
    page.evaluate(() => Number(window.app!.diagram.drawing.elements.background.style.opacity));
  // Drags from the right end of the slider to its middle, so from 1 to about 0.5. The check runs
  // while the button is still down, when the drawing has to follow but nothing may be sent yet.
  const slide = async (check?: () => Promise<void>) => {
    const { x, y, width } = (await seen('.id-background-alpha .ui-slider').boundingBox())!;
    await page.mouse.move(x + width, y + 3);
    await page.mouse.down();
    await page.mouse.move(x + width / 2, y + 3, { steps: 6 });
    await check?.();
    await page.mouse.up();
    await settled(page);
  };
  await slide(async () => {
    // With one digit of precision a difference below 0.05 is accepted, so the exact pixel where
    // the handle stops doesn't matter.
    expect(await opacity()).toBeCloseTo(0.5, 1);
    expect(sent).toEqual([]);
  });
  expect(sent).toEqual(['Background Opacity']);
  expect((await properties()).ba).toBeCloseTo(0.5, 1);
  await undo();
  await expect.poll(opacity).toBe(1);

  // Only the request that stores the property is aborted; the others go on as usual. The route is
  // removed right after the slide, since undoing and the next tests need these requests.
  await page.route(/processaction/, (route, request) =>
    request.postData()?.includes('setdiagramproperty') ? route.abort() : route.fallback(),
  );
  await slide();
  await page.unroute(/processaction/);
  await expect.poll(opacity).toBe(1);
  expect(await seen('.id-background-alpha .tvl-slider-value').textContent()).toBe('100 %');
  expect(await properties()).not.toHaveProperty('ba');
});

it('shows what selected items have in common, and gives all of them the value of one', async () => {
  const { page } = session;
  const names = ['Comets', 'Oort Cloud'];
  const ids = await idsOf(page, ...names);
  // Read from the drawn items, in the order of the names, while the next helper reads which
  // buttons the gallery marks.
  const sizes = () =>
    page.evaluate((ids) => ids.map((id) => window.app!.diagram.view.drawn!.getItem(id)!.getFontScale()), ids);
  const size = () =>
    seen('.id-item-font-size .tvl-selected').evaluateAll((all) => all.map(({ ariaLabel }) => ariaLabel));
  await selectItems(page, [ids[1]!]);
  expect([await shownTab(), await size()]).toEqual(['Item', ['Medium']]);
  await seen('.id-item-font-size .id-large-font-size').click();
  // Only the second item was selected, so the first one keeps 1.
  await expect.poll(sizes).toEqual([1, 1.2]);
  await settled(page);

  await selectItems(page, ids);
  // The sizes are now 1 and 1.2. Without a common value no button may be marked.
  expect(await size()).toEqual([]);
  await seen('.id-item-font-size .id-large-font-size').click();
  await expect.poll(sizes).toEqual([1.2, 1.2]);
  await settled(page);
  expect([await size(), sent]).toEqual([['Large'], ['Font Size', 'Font Size']]);
});

it('takes the colour of a category back for all that belong to it', async () => {
  const { page } = session;
  const ids = await idsOf(page, 'Titan', 'The Moon');
  // The second entry of the result tells whether the colour is automatic. Only the first item is
  // selected below, yet both have to change because they share a category.
  const automatic = () =>
    page.evaluate(
      (ids) => ids.map((id) => window.app!.diagram.view.drawn!.getItem(id)!.computeItemColor('ici')[1]),
      ids,
    );
  await selectItems(page, [ids[0]!]);
  await openList('id-item-color');
  await choose('[aria-label="#242424" i]');
  expect(await automatic()).toEqual([false, false]);
  await openList('id-item-color');
  await choose('.id-automatic-item-color');
  expect(await automatic()).toEqual([true, true]);
  await openList('id-item-color');
  const button = page.locator('.tvl-popover .id-automatic-item-color');
  // The two classes may stand in either order.
  expect(await button.getAttribute('class')).toMatch(/selected.*notclickable|notclickable.*selected/);
  await page.keyboard.press('Escape');
});

it('follows the selection, but keeps the tab that was chosen for it', async () => {
  const { page } = session;
  const [titan, comets] = await idsOf(page, 'Titan', 'Comets');
  await selectItems(page, [titan!]);
  await seen('.id-format-diagram-tab').click();
  // Loading again with the same selection must not switch the tab; only another selection does.
  await page.evaluate(() => window.app!.diagram.load());
  expect(await shownTab()).toBe('Diagram');
  await selectItems(page, [comets!]);
  expect(await shownTab()).toBe('Item');
  await selectItems(page, []);
  expect(await shownTab()).toBe('Diagram');
  // The event is dispatched directly because a normal click would first wait until the tab can be
  // clicked. With nothing selected it must have no effect.
  await seen('.id-format-diagram-item-tab').dispatchEvent('click');
  expect(await shownTab()).toBe('Diagram');
});

it('opens for a relation from its bar, and says how far it is shown', async () => {
  const { page } = session;
  // The gallery is closed first, so that it is the button in the bar that opens it.
  await page.click(`${panel} .tvl-sidegalleryheader-close`);
  await calm(page, '.tvl-sidegallery');
  const { id, x, y } = await relationPlace(page, 'The Solar System', 'Moons');
  // The pointer comes from beside the line in several moves, as the selector appears only on
  // hovering.
  await page.mouse.move(x - 30, y - 30);
  await page.mouse.move(x, y, { steps: 4 });
  await page.locator('.relationselector').waitFor();
  await page.mouse.click(x, y);
  await page.click('.id-format-relation-more');
  await calm(page, '.tvl-sidegallery');
  expect(await shownTab()).toBe('Relation');
  expect(await page.locator('.id-sidebar .id-format-diagram.tvl-selected').count()).toBe(1);
  const level = () =>
    page.evaluate((id) => window.app!.diagram.view.drawn!.getRelation(id)!.visibleUpToLevel, id);
  for (const [choice, stored] of [
    ['id-level-1', 1],
    ['id-level-all', 999_999_999],
  ] as const) {
    await seen(`.id-relation-visible-up-to-level .${choice}`).click();
    await expect.poll(level).toBe(stored);
    await settled(page);
  }
});

it('can be used with the keyboard alone', async () => {
  const { page } = session;
  await seen('.id-format-diagram-tab').focus();
  await page.keyboard.press('ArrowDown');
  await page.keyboard.press('ArrowDown');
  await page.keyboard.press('Enter');
  await page.locator('.tvl-popover .id-perspective').waitFor();
  // The list opens at the current pattern, so one step down and Enter choose the one after it.
  await page.keyboard.press('ArrowDown');
  await page.keyboard.press('Enter');
  await expect.poll(async () => (await properties()).bp).toBe('checkered-paper');
  await settled(page);
  // After the choice the focus has to be back in the control, or one would lose one's place
  // without a mouse.
  const focused = await page.evaluate(
    () => document.activeElement!.closest('.id-background-pattern') !== null,
  );
  expect(focused).toBe(true);
});
