import type { CDPSession } from 'playwright-core';
import { afterAll, beforeAll, beforeEach, expect, it } from 'vitest';
import { placeOf, settled, stateOf } from './diagramPlaces';
import { openPage, type Session } from './driver';
import { exampleData } from './exampleData';

let session: Session;
let fingers: CDPSession;
beforeAll(async () => {
  session = await openPage('tests/pages/component.html', {
    data: await exampleData(),
    hasTouch: true,
    isMobile: true,
    viewport: { width: 414, height: 800 },
  });
  fingers = await session.page.context().newCDPSession(session.page);
  await settled(session.page);
});
afterAll(async () => {
  expect(session.errors).toEqual([]);
  await session.close();
});
beforeEach(async () => {
  await session.page.evaluate(async () => {
    const { diagram, shell } = window.app!;
    diagram.select(-1);
    await shell.switchEditMode(true);
    await diagram.load({ root: 1, scroll: true });
  });
  await settled(session.page);
});

type Point = [x: number, y: number];
const touch = (type: 'touchStart' | 'touchMove' | 'touchEnd', ...points: Point[]) =>
  fingers.send('Input.dispatchTouchEvent', { type, touchPoints: points.map(([x, y], id) => ({ x, y, id })) });
/** Fingers go down, move in steps and are lifted. */
async function gesture(from: Point[], to: Point[]) {
  await touch('touchStart', ...from);
  for (let step = 0; step <= 6; step++) {
    const between = from.map(
      ([x, y], i): Point => [x + ((to[i][0] - x) * step) / 6, y + ((to[i][1] - y) * step) / 6],
    );
    await touch('touchMove', ...between);
  }
  await touch('touchEnd');
}

it('selects an item with a tap and opens its dialog with two; the card leaves the item in sight', async () => {
  const { page } = session;
  const { card } = await placeOf(page, 'Spacecraft');
  await page.touchscreen.tap(card.x, card.y);
  await page.locator('.ttip').waitFor();
  expect((await stateOf(page)).selected).toEqual(['Spacecraft']);
  const covered = await page.evaluate(
    ({ x, y }) => !document.elementFromPoint(x, y)!.closest('.itemtext'),
    card,
  );
  expect(covered).toBe(false);

  const { card: other } = await placeOf(page, 'Rocky Planets');
  await page.touchscreen.tap(other.x, other.y);
  await page.waitForTimeout(100);
  await page.touchscreen.tap(other.x, other.y);
  await page.locator('.tvl-tabbed-dialog').waitFor();
  await page.locator('.tvl-tabbed-dialog .id-edit-cancel').tap();
  await page.locator('.tvl-tabbed-dialog').waitFor({ state: 'detached' });
});

it.each([
  ['nothing but its name', {}, false],
  ['a link', { u: 'https://example.org' }, true],
])('opens a card over the neighbours only when it tells something new: %s', async (_, more, opens) => {
  const { page } = session;
  const item = await page.evaluate(
    () => window.app!.diagram.view.reply!.i.find(({ n }) => n === 'Spacecraft')!.i,
  );
  await page.route('**/processaction.php', (route) => {
    if (!route.request().postData()?.includes('action=tooltip&')) return route.continue();
    return route.fulfill({ json: { r: 0, i: item, n: 'Spacecraft', t: '', a: [], u: '', ...more } });
  });
  const { card } = await placeOf(page, 'Spacecraft');
  const answered = page.waitForResponse((reply) => !!reply.request().postData()?.includes('action=tooltip&'));
  await page.touchscreen.tap(card.x, card.y);
  await answered;
  await page.waitForTimeout(300);
  expect(await page.locator('.ttip').isVisible()).toBe(opens);
  expect(await page.locator('.itemtoolbar').isVisible()).toBe(true);
  await page.unrouteAll();
});

it('moves the page with one finger, also from an item, and selects nothing by that', async () => {
  const { page } = session;
  const scrolled = () => page.evaluate(() => window.app!.diagram.page.scrollLeft);
  const before = await scrolled();
  const { card } = await placeOf(page, 'The Solar System');
  await gesture([[card.x, card.y]], [[card.x - 90, card.y]]);
  expect(await scrolled()).toBeGreaterThanOrEqual(before + 90);
  expect((await stateOf(page)).selected).toEqual([]);
});

it('changes the size with two fingers, within its limits', async () => {
  const { page } = session;
  const pinch = async (from: number, to: number) => {
    const pair = (reach: number): Point[] => [
      [207 - reach, 600],
      [207 + reach, 600],
    ];
    const before = await page.evaluate(() => window.app!.diagram.view.zoom);
    await gesture(pair(from), pair(to));
    await page.waitForFunction((before) => window.app!.diagram.view.zoom !== before, before);
    await settled(page);
    return page.evaluate(() => window.app!.diagram.view.zoom);
  };
  expect(await pinch(60, 90)).toBeCloseTo(1.5);
  expect(await pinch(20, 180)).toBe(3);
  expect(await pinch(180, 10)).toBeCloseTo(1 / 3);
});
