/*
 * Replaces the frame functions and document.hidden in one shared page, so that tests can switch it
 * behind other windows and back. putBehind carries the switch from the test into the page. Behind,
 * callbacks are kept in a map and none of them runs, so whatever waits for a frame would wait for
 * good; the tests ask for moves of a minute and expect their promises to settle all the same. They
 * run on the same session, and each one brings the page to the front before it ends.
 */
import type { Page } from 'playwright-core';
import { afterAll, beforeAll, expect, it } from 'vitest';
import { changedShare } from './comparePictures';
import { idsOf } from './diagramPlaces';
import type { Session } from './driver';
import { openExample } from './openExample';
import type {} from './pages/component';

let session: Session;
beforeAll(async () => {
  session = await openExample();
  await session.page.evaluate(() => {
    const [ask, cancel] = [requestAnimationFrame, cancelAnimationFrame];
    const waiting = new Map<number, FrameRequestCallback>();
    let asked = 0;
    /** Behind other windows frames are promised, and come once the page is in front again. */
    Object.assign(window, {
      putBehind(isBehind: boolean) {
        Object.defineProperty(document, 'hidden', { configurable: true, value: isBehind });
        // Frames promised behind get the ids -1, -2 and so on. The browser's own ids are positive,
        // so cancelAnimationFrame can tell by the sign which kind to cancel. Map.set returns the
        // map, which is truthy, so the arrow function gives the id.
        window.requestAnimationFrame = isBehind ? (run) => waiting.set(--asked, run) && asked : ask;
        window.cancelAnimationFrame = (id) => (id < 0 ? void waiting.delete(id) : cancel(id));
        if (!isBehind) for (const run of waiting.values()) ask(run);
        // Comes last, so listeners already find the new value of hidden and the matching frame
        // functions.
        document.dispatchEvent(new Event('visibilitychange'));
      },
    });
  });
});
afterAll(() => session.close());

const putBehind = (page: Page, isBehind: boolean) =>
  page.evaluate(
    (isBehind) => (window as unknown as { putBehind(on: boolean): void }).putBehind(isBehind),
    isBehind,
  );

it('ends every load and shows what came of it while nobody sees the page, and when it is in front again', async () => {
  const { page } = session;
  const [planets, sun] = await idsOf(page, 'Rocky Planets', 'The Sun');
  const load = (root: number, duration: number) =>
    page.evaluate(([root, duration]) => window.app!.diagram.load({ root, duration, scroll: true }), [
      root,
      duration,
    ] as const);
  await load(sun!, 0);
  const seen = await page.screenshot();
  // Leaves the sun, so that the next load has a way to go before it shows the first picture again.
  await load(planets!, 0);

  // One is on its way when the page is covered, the other one begins behind.
  const onItsWay = load(sun!, 60_000);
  await page.waitForFunction(() => document.documentElement.classList.contains('tvl-moving'));
  await putBehind(page, true);
  await onItsWay;
  expect(await changedShare(page, seen, await page.screenshot())).toBe(0);
  await load(planets!, 60_000);
  await load(sun!, 60_000);
  expect(await changedShare(page, seen, await page.screenshot())).toBe(0);
  await putBehind(page, false);
  // The kept callbacks run now; none may move the finished picture.
  await page.evaluate(() => window.app!.views.whenStill());
  expect(await changedShare(page, seen, await page.screenshot())).toBe(0);
});

it('plays a screenplay to its end behind other windows, where timers come late', async () => {
  const { page } = session;
  await page.evaluate(() => {
    const soon = window.setTimeout;
    // Browsers let them wait for up to a minute.
    const late = (run: () => void, time = 0) => soon(run, time + 15_000);
    Object.assign(window, {
      setTimeout: late,
      endLateness: () => Object.assign(window, { setTimeout: soon }),
    });
  });
  await putBehind(page, true);
  const outcome = await page.evaluate(() =>
    window.app!.presentation.player.startScreenplay([
      { a: 'si', ii: 1, wa: 200 },
      { a: 'si', ii: 0 },
      { a: 'stp', t: 'The end' },
      { a: 'htp' },
    ]),
  );
  expect(outcome).toMatchObject({ isComplete: true });
  // Gives places among the drawn items instead of ids. The last si step has ii 0, and the place
  // found is 0.
  const selected = await page.evaluate(() => {
    // The page is shared, so the browser's own timer goes back before the next test.
    (window as unknown as { endLateness(): void }).endLateness();
    const { diagram } = window.app!;
    return diagram.selection.items.map((id) => diagram.view.drawn!.items.findIndex((item) => item.id === id));
  });
  expect(selected).toEqual([0]);
  await putBehind(page, false);
});

it('comes to the end of zooming, of a table and of a flight through space behind other windows', async () => {
  const { page } = session;
  const [planets] = await idsOf(page, 'Rocky Planets');
  await putBehind(page, true);
  const [zoom, isShown] = await page.evaluate(async (planets) => {
    const { diagram, editing, views } = window.app!;
    editing.zoom.zoomBy(2);
    await views.whenStill();
    const isShown = await views.places.show({ item: planets }, { duration: 60_000, middle: true });
    return [diagram.view.zoom, isShown] as const;
  }, planets!);
  expect([zoom, isShown]).toEqual([2, true]);
  for (const mode of [1, 2]) {
    await page.evaluate(
      async ([mode, planets]) => {
        const { diagram, views } = window.app!;
        await views.switching.setDisplayMode(mode, 'View');
        await diagram.load({ root: planets, select: planets, duration: 60_000, scroll: true });
        await views.places.show({ item: planets }, { duration: 60_000, middle: true });
        await views.whenStill();
      },
      [mode, planets!] as const,
    );
  }
  const place = () =>
    page.evaluate((planets) => window.app!.views.shown.placeOf(planets)?.toJSON(), planets!);
  // Taken in mode 2, the last of the loop, while still behind: the move must have arrived by then,
  // not after the page returns.
  const behind = await place();
  await putBehind(page, false);
  await page.evaluate(() => window.app!.views.whenStill());
  expect(await place()).toEqual(behind);
  expect(session.errors).toEqual([]);
});
