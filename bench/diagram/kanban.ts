/*
 * Fills a new database with a board of cards, opens it in a page, and measures the script of each
 * frame while the mouse drags one card and then the page itself. The board is made through the
 * host's own commands, so the page loads it like any other database. Both drags share one path of
 * the mouse and differ only in where they start.
 */
import type { Browser } from 'playwright-core';
import type { Host } from '../../host/server';
import { Client } from '../../host/testing/client';
import type {} from '../../tests/pages/component';
import { print } from './print';
import { scriptPerFrame } from './scriptPerFrame';
import { size } from './size';

const cards = size(500, 20);
const steps = size(100, 5);

/**
 * The first connection only creates the database; its id is needed to open the second one, which
 * fills it.
 */
async function makeBoard(host: Host): Promise<number> {
  const first = await Client.connect(host.address);
  const { i: id } = await first.send('newdatabase', { databasename: 'Large board' });
  const client = await Client.connect(host.address, id);
  const it = ['To do', 'Doing', 'Done'].map((tn, index) => ({ ti: index, tn }));
  // Cards count from 1 because 0 is the board itself, and they take the three columns in turn:
  // card 10 gets 9 % 3 = 0, "To do".
  const items = Array.from({ length: cards }, (_, i) => ({
    i: i + 1,
    n: `Card number ${i}`,
    ti: i % it.length,
  }));
  const relations = items.map(({ i }) => ({ r: i, f: 0, t: i, n: '' }));
  const data = { it, i: [{ i: 0, n: 'Board' }, ...items], r: relations };
  await client.send('importdata', { jsondata: JSON.stringify(data) });
  const fields = { undotext: '', undoproperties: '', database: String(id) };
  await client.send('setdiagramproperty', { name: 'dp', value: JSON.stringify({ dl: 20 }), ...fields });
  return id;
}

/** A board with many cards: dragging one of them, and the page. */
export async function benchKanban(browser: Browser, host: Host): Promise<void> {
  const id = await makeBoard(host);
  const page = await browser.newPage({ viewport: { width: 1400, height: 900 } });
  await page.goto(`${host.address}tests/pages/component.html?kb=${id}`);
  // The text also fits "Card number 90" and its like, so the first match is taken.
  const card = page.locator('.itemtext', { hasText: 'Card number 9' }).first();
  const { x, y } = (await card.boundingBox())!;
  // Returns the work without starting it, so that the measuring can begin before the mouse moves.
  const drag = (startX: number, startY: number) => async () => {
    await page.mouse.move(startX, startY);
    await page.mouse.down();
    for (let index = 0; index < steps; index++) {
      // Each step goes 5 to the right and swings up to 100 up or down: step 16 is 80 right and
      // almost 100 down.
      await page.mouse.move(startX + 5 * index, startY + 100 * Math.sin(index / 10));
      await page.waitForTimeout(10);
    }
    // Escape comes while the button is still held, so the release follows the key and not the last
    // move.
    await page.keyboard.press('Escape');
    await page.mouse.up();
  };
  for (const [name, work] of [
    ['one', drag(x + 40, y + 10)],
    ['the page', drag(140, 700)],
  ] as const) {
    // Right after a drag the page does not take the next one.
    await page.waitForTimeout(500);
    const time = await scriptPerFrame(page, work);
    print(`${cards} cards, moving ${name}`, `${time.toFixed(1)} ms`, 'script a frame, under 16 ms');
  }
  await page.close();
}
