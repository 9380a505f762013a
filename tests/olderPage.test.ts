/*
 * Checks what the user is told when the page can't get something it needs: files that are gone
 * after an update, or a host that doesn't answer. Each test opens its own session in a shared
 * variable, which the helpers use and which is closed after the test. The first two tests answer
 * requests for assets with 404; the third stops the host and starts it again.
 */
import { afterEach, expect, inject, it } from 'vitest';
import { startHost } from '../host/server';
import { idsOf, settled } from './diagramPlaces';
import type { Session } from './driver';
import { openExample } from './openExample';
import type {} from './pages/component';

let session: Session;
afterEach(() => session.close());

const notice = () => session.page.locator('.tvl-notice');
/**
 * Clicking by script also reaches buttons that are hidden in a closed menu, where a click of the
 * mouse would wait for them to show.
 */
const click = (id: string) =>
  session.page.evaluate((id) => document.querySelector<HTMLElement>(`.${id}`)!.click(), id);
/**
 * After a failure no dialog, cover or waiting sign may be left to block the page.
 */
const isFree = () =>
  session.page.waitForFunction(() => !document.querySelector('.overlay, .waitanim, .ui-dialog'));

/** As after an update: what the page hasn't loaded yet is no longer there. Gives the names of what it asks for. */
async function update(): Promise<string[]> {
  session = await openExample();
  const { page } = session;
  // Assets are blocked only once the player is there, so that what the page starts with can still
  // load.
  await page.waitForFunction(() => window.app!.presentation.player);
  const asked: string[] = [];
  await page.route(/\/assets\//, (route) => {
    asked.push(route.request().url());
    return route.fulfill({ status: 404 });
  });
  return asked;
}

it('says that a part of the page is missing, whatever it is wanted for', async () => {
  const asked = await update();
  const { page } = session;
  for (const id of [
    'export-csv-data',
    'import-json-data',
    'record-2D',
    'flowchart-topbottom',
    'show-3dview',
  ]) {
    await click(`id-${id}`);
    await notice().getByText('part of the page').waitFor();
    await isFree();
    await notice().getByText('Close').click();
  }
  await settled(page);
  // The failed change to the 3D view must leave the display mode as it was.
  expect(await page.evaluate(() => window.app!.diagram.view.displayMode)).toBe(0);
  // One layout is missing; the others can still be made.
  expect(asked.filter((address) => address.includes('layoutWorker'))).toEqual([]);
});

it('loads the page again with the note that was being written', async () => {
  await update();
  const { page } = session;
  const [sun] = await idsOf(page, 'The Sun');
  await page.evaluate((id) => window.app!.diagram.selection.select(id), sun!);
  await click('id-textnote');
  await page.waitForFunction((id) => window.app!.notes.pane!.itemId === id, sun);
  await page.evaluate(() => window.app!.notes.pane!.editor.insertHtml('<p>Half a thought</p>'));
  await click('id-export-csv-data');
  const again = notice().getByText('Load page again');
  await again.waitFor();
  // The block has to go first, or the page loaded anew would miss its assets too.
  await page.unroute(/\/assets\//);
  // Waiting begins before the click, so that a quick load isn't missed.
  await Promise.all([page.waitForEvent('load'), again.click()]);
  await settled(page);
  expect(await page.evaluate((id) => window.app!.notes.read(id), sun!)).toContain('Half a thought');
});

it('says that the host is away, and does what was wanted once it is back', async () => {
  session = await openExample();
  const { page, host, data } = session;
  await page.waitForFunction(() => window.app!.presentation.player);
  await host.close();
  for (const id of ['id-download-knowledgebase', 'id-import-json-data']) {
    await click(id);
    await notice().getByText('not answering').waitFor();
    await isFree();
    await notice().getByText('Close').click();
  }
  // With the same data and port, the open page finds the new host at its old address.
  session.host = await startHost({ data, page: inject('page'), port: host.port });
  await click('id-import-json-data');
  await page.locator('.ui-dialog').waitFor();
});
