import type { Page } from 'playwright-core';
import { afterAll, beforeAll, expect, it } from 'vitest';
import type { CollabApi, CollabInterface } from '../src/agent/collaboration/collabInterface';
import { sendCommand } from './agentCommands';
import { idsOf, settled } from './diagramPlaces';
import type { Session } from './driver';
import { openExample } from './openExample';

declare global {
  interface Window {
    /** What the page gave a module for shared work. */
    shared: CollabInterface;
    clicked: unknown[];
  }
}

let session: Session;
let page: Page;
beforeAll(async () => {
  session = await openExample();
  page = session.page;
  await page.addInitScript(() => {
    window.__tvlCollabInit = (given) => {
      window.shared = given;
    };
  });
  expect(await sendCommand(page, 'tvl_get_comments')).toMatchObject({ error: { code: 'NOT_SUPPORTED' } });
  await page.reload();
  await settled(page);
  await page.waitForFunction(() => window.shared);
});
afterAll(() => session.close());

it('lets a module for shared work answer the agent', async () => {
  await page.evaluate(() => {
    window.shared.setAgentApi({
      getComments: ({ item }, answer) => answer({ about: item }),
      say: (_, answer) => answer(undefined, { code: 'STAGE_BUSY', message: 'Besetzt.' }),
    } as CollabApi);
  });
  expect(await sendCommand(page, 'tvl_get_comments', { item: 3 })).toMatchObject({ result: { about: 3 } });
  const error = { code: 'STAGE_BUSY', message: 'Besetzt.' };
  expect(await sendCommand(page, 'tvl_stage_say')).toMatchObject({ ok: false, error });
  expect(await sendCommand(page, 'tvl_stage')).toMatchObject({ error: { code: 'ACTION_FAILED' } });
});

it('shares what labels carry only while that is wanted', async () => {
  const stored = () => page.evaluate(() => window.app!.session.diagramProperties.lbl);
  const labels = () => page.evaluate(() => window.app!.diagram.view.labels);
  const setNotes = (on: boolean) =>
    page.evaluate((on) => window.app!.shell.setLabelSettings(on, ['noteTag']), on);
  await setNotes(true);
  expect(await stored()).toBeUndefined();
  await page.evaluate(() => window.shared.setShareLabels(true));
  const before = await labels();
  await setNotes(false);
  await expect.poll(stored).toMatchObject({ n: 0 });
  // Another one chooses categories, and says nothing of the others.
  await page.evaluate(async () => {
    await window.app!.knowledge.settings.set({ lbl: { c: 1 } }, 'Labels');
    await window.shared.reload(['lbl']);
  });
  expect(await labels()).toEqual({ ...before, noteTag: false, categories: true });
  await page.evaluate(() => window.shared.setShareLabels(false));
  await setNotes(true);
  expect(await stored()).toEqual({ c: 1 });
});

it('takes those settings over that others have changed', async () => {
  const change = (keys: string[]) =>
    page.evaluate(async (keys) => {
      const { diagram, knowledge } = window.app!;
      const { showDataFields } = diagram.view;
      await knowledge.settings.set({ dl: 4, wud: 1 - showDataFields }, 'Design');
      await window.shared.reload(keys);
      return [diagram.view.layout, diagram.view.showDataFields === showDataFields];
    }, keys);
  const { layout } = await page.evaluate(() => ({ layout: window.app!.diagram.view.layout }));
  expect(layout).not.toBe(4);
  expect(await change([])).toEqual([layout, true]);
  expect(await change(['dl'])).toEqual([4, true]);
});

it('measures what is seen, and shows an item', async () => {
  const [sun, planets] = await idsOf(page, 'The Sun', 'Rocky Planets');
  const seen = await page.evaluate(
    ([sun]) => {
      const { measure, measureItems, measureRelations } = window.shared;
      const { drawn } = window.app!.diagram.view;
      const relation = drawn!.relations.find(({ visibleAfter }) => visibleAfter)!.id;
      return {
        items: measure().length,
        sun: measureItems([sun!, 99999]),
        line: measureRelations([relation]),
      };
    },
    [sun],
  );
  expect(seen.items).toBeGreaterThan(10);
  expect(Object.keys(seen.sun)).toEqual([String(sun)]);
  expect(Object.values(seen.line)).toMatchObject([{ x: expect.any(Number), from: expect.any(Number) }]);
  await page.evaluate(([sun, planets]) => window.shared.focus(planets!, sun!), [sun, planets]);
  expect(await page.evaluate(() => window.shared.getState())).toMatchObject({
    root: planets,
    edit: -1,
    mode: 0,
  });
});

it('marks people and comments in space', async () => {
  expect(await page.evaluate(() => window.shared.markers3D([]))).toBe(false);
  await page.evaluate(() => window.shared.setDisplayMode(2));
  await page.waitForFunction(() => window.app!.views.scene?.scene?.group);
  const [root] = await page.evaluate(() => [window.app!.session.root]);
  const isShown = await page.evaluate((itemID) => {
    window.clicked = [];
    const people = ['Ada', 'Bo'].map((name, offset) => ({ itemID, name, color: '#c2410c', offset }));
    const comments = [{ item: itemID, rel: -1, open: 3 }];
    return [
      window.shared.markers3D(people),
      window.shared.badges3D(comments, (...place) => window.clicked.push(place)),
    ];
  }, root);
  expect(isShown).toEqual([true, true]);
  expect(await page.locator('.tvl-participant-tag').allTextContents()).toEqual(['Ada', 'Bo']);
  expect(await page.locator('.tvl-participant-ring').count()).toBe(1);
  if (process.env.SHOTS) await page.screenshot({ path: `${process.env.SHOTS}/marks.png` });
  await page.click('.tvl-comment-badge');
  expect(await page.evaluate(() => window.clicked)).toEqual([[root, -1]]);
  await page.evaluate(() => window.shared.setDisplayMode(0));
  await expect.poll(() => page.locator('.tvl-participant-tag').count()).toBe(0);
  expect(session.errors).toEqual([]);
});
