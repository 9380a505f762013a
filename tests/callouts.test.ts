import { afterAll, beforeAll, beforeEach, expect, it } from 'vitest';
import type { CalloutOptions } from '../src/presentation/callouts/calloutOptions';
import { calm, idsOf } from './diagramPlaces';
import type { Session } from './driver';
import { openExample } from './openExample';

declare global {
  interface Window {
    gone: string[];
    ran?: number;
  }
}

let session: Session;
beforeAll(async () => {
  session = await openExample();
});
afterAll(async () => {
  expect(session.errors).toEqual([]);
  await session.close();
});
beforeEach(() =>
  session.page.evaluate(() => {
    window.app!.presentation.callouts.screenplayHideAllCallouts();
    window.gone = [];
  }),
);

/** Without what only the application itself can say. */
type Options = Omit<
  CalloutOptions,
  'kicker' | 'title' | 'text' | 'tag' | 'legendHeadline' | 'buttons' | 'onClose'
> &
  Record<string, unknown>;
const show = (...all: Options[]) =>
  session.page.evaluate(
    (all) =>
      all.map((options) =>
        window.app!.presentation.callouts.screenplayShowCallout({
          ...(options as CalloutOptions),
          onClose: ({ id }) => window.gone.push(id),
        }),
      ),
    all,
  );
const open = () =>
  session.page.evaluate(() =>
    window.app!.presentation.callouts.screenplayGetCallouts().map(({ id, number }) => `${id} ${number}`),
  );
const closed = () => session.page.evaluate(() => window.gone.splice(0).join(' '));
const count = (selector: string) => session.page.locator(selector).count();
const hide = (id: string) =>
  session.page.evaluate((id) => window.app!.presentation.callouts.screenplayHideCallout(id), id);

/** How far the end of the line is from the middle of an item's card, in the same moment. */
const missBy = (item: number) =>
  session.page.evaluate(async (item) => {
    await new Promise(requestAnimationFrame);
    const dot = document.querySelector('.tvl-callout-leaders circle')!.getBoundingClientRect();
    const card = window.app!.views.shown.look().item(item)!;
    const across = dot.x + dot.width / 2 - card.x - card.width / 2;
    return Math.hypot(across, dot.y + dot.height / 2 - card.y - card.height / 2);
  }, item);

it('counts its callouts, tells of each that goes, and leaves nothing on the page', async () => {
  const target = { itemName: 'solar' };
  expect(await show({ target }, { target, style: 'glass' })).toEqual(['callout1', 'callout2']);
  expect(await open()).toEqual(['callout1 1', 'callout2 2']);
  expect(await hide('callout1')).toBe(true);
  expect(await hide('callout1')).toBe(false);
  await show({ target, style: 'pins', title: 'Pin' });
  expect(await open()).toEqual(['callout2 2', 'callout3 3']);
  await show({ id: 'callout2', target });
  expect(await closed()).toBe('callout1 callout2');

  // The legend closes everything, the newest first.
  await session.page.click('.tvl-callout-hide-all');
  expect(await closed()).toBe('callout2 callout3');
  expect(await count('.tvl-callout-layer')).toBe(0);

  await show({ id: 'one', target });
  await show({
    id: 'one',
    target,
    anchor: false,
    buttons: [{ label: 'Stay', closes: false }, { label: 'Go' }],
  });
  expect(await open()).toEqual(['one 1']);
  expect(await closed()).toBe('one');
  await session.page.click('.tvl-callout-btns >> text=Stay');
  expect(await closed()).toBe('');
  await session.page.click('.tvl-callout-btns >> text=Go');
  expect(await closed()).toBe('one');
});

it('follows items through every view, and waits while they are out of sight', async () => {
  const { page } = session;
  const [moons] = await idsOf(page, 'Moons');
  await show(
    { target: { itemId: moons }, duration: 60_000 },
    { style: 'bubble', target: { itemName: 'moons' } },
  );
  const box = page.locator('.tvl-callout-card');
  expect(await missBy(moons!)).toBeLessThan(1);
  const misses = await page.evaluate(async (item) => {
    const { diagram, views } = window.app!;
    const misses: number[] = [];
    for (let step = 0; step < 20; step++) {
      diagram.page.scrollTop += 7;
      await new Promise(requestAnimationFrame);
      window.app!.presentation.callouts.layoutCallouts();
      const dot = document.querySelector('.tvl-callout-leaders circle')!.getBoundingClientRect();
      const card = views.shown.look().item(item)!;
      misses.push(Math.abs(dot.y + dot.height / 2 - card.y - card.height / 2));
    }
    return misses;
  }, moons!);
  expect(Math.max(...misses)).toBeLessThan(1);

  for (const mode of [2, 1, 0]) {
    await page.evaluate((mode) => window.app!.views.switching.setDisplayMode(mode, 'View'), mode);
    await page.evaluate(() => window.app!.views.whenStill());
    await calm(page, '.tvl-callout');
    await box.waitFor();
    expect(await missBy(moons!)).toBeLessThan(1.5);
  }

  const [core] = await idsOf(page, 'Core');
  await show({ id: 'core', target: { itemId: core } });
  expect(await box.count()).toBe(2);
  await page.evaluate(() => window.app!.views.changeSettings({ maxLevels: 1 }));
  await calm(page);
  await expect.poll(() => box.last().isVisible()).toBe(false);
  expect(await open()).toHaveLength(3);
  await page.evaluate(() => window.app!.views.changeSettings({ maxLevels: 3 }));
  await expect.poll(() => box.last().isVisible()).toBe(true);
});

it('closes after the time for which it was seen', async () => {
  const { page } = session;
  const pause = (on: boolean) =>
    page.evaluate((on) => {
      window.app!.presentation.run.isPaused = on;
    }, on);
  await show(
    { id: 'seen', target: { itemName: 'solar' }, duration: 200 },
    { id: 'hidden', target: { itemName: 'nothing has this name' }, duration: 200 },
  );
  await pause(true);
  await page.waitForTimeout(400);
  expect(await open()).toHaveLength(2);
  await pause(false);
  await page.locator('.tvl-callout:visible').waitFor({ state: 'detached' });
  expect(await open()).toEqual(['hidden 2']);
});

it('cuts a hole into the veil, and lifts it with the last spotlight that is seen', async () => {
  const { page } = session;
  const veil = '.tvl-callout-veiled';
  await show({ id: 'point', style: 'spotlight', target: { x: 500, y: 400 } }, { id: 'card', anchor: false });
  const hole = await page
    .locator('mask rect')
    .last()
    .evaluate((rect) => [...rect.attributes].map((a) => a.value));
  expect(hole).toEqual(expect.arrayContaining(['494', '394', '24']));
  expect(await count(veil)).toBe(1);
  await show({ id: 'point', style: 'spotlight', target: { x: 5000, y: 400 } });
  await expect.poll(() => count(veil)).toBe(0);
});

it('runs nothing that a script brings along, and lays out the others beside what it can not read', async () => {
  const { page } = session;
  const attack = '<img src=x onerror="window.ran=1"><b onclick="window.ran=1">Bold</b>';
  const target = { selector: attack };
  await show(
    { id: 'a', title: attack, text: attack, kicker: attack, target: { x: 300, y: 300 } },
    { id: 'b', style: 'bubble', icon: attack, target, avoid: attack, buttons: [{ label: attack }] },
    {
      id: 'c',
      style: 'nonsense' as never,
      color: '"><script>',
      target: { selector: '.quickaccesstoolbar:visible:first' },
    },
    { id: 'd', style: 'pins', anchor: false, title: attack, flip: attack },
    { id: 'e', style: 'pins', title: attack, legendHeadline: attack, target: { kanban: { col: attack } } },
    {
      id: 'f',
      title: '<a href="https://example.org/">Out</a><a href="javascript:window.ran=1">Bad</a>',
      anchor: false,
    },
  );
  await page.locator('.tvl-callout b').first().click();
  const popup = page.waitForEvent('popup');
  await page.click('.tvl-callout a');
  await (await popup).close();
  await page.evaluate(() => (document.querySelector('.tvl-callout a:last-child') as HTMLElement).click());
  expect(await page.evaluate(() => window.ran)).toBeUndefined();
  expect(await page.locator('.tvl-callout:visible').count()).toBe(4);
  expect(page.url()).toContain('component.html');
  // The pictures are not there, and the browser says so.
  session.errors.length = 0;
});
