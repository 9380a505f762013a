import type { Browser } from 'playwright-core';
import type { Host } from '../../host/server';
import { Client } from '../../host/testing/client';
import type {} from '../../tests/pages/component';
import { print, spread } from './print';
import { scriptPerFrame } from './scriptPerFrame';
import { size } from './size';

const columns = size(30, 3);
const cells = size(200, 20);
const steps = size(60, 5);

/** A row of items, each with so many others hanging on it. The first of them leads on. */
async function makeRow(host: Host): Promise<number> {
  const first = await Client.connect(host.address);
  const { i: id } = await first.send('newdatabase', { databasename: 'Long columns' });
  const client = await Client.connect(host.address, id);
  const items = Array.from({ length: columns * cells + 1 }, (_, i) => ({
    i,
    n: `Item number ${i}`,
    t: 'What there is to say about it',
  }));
  // The items of a column follow one another: 1 to 200 hang on 0, 201 to 400 on 1.
  const parentOf = (i: number) => (i <= cells ? 0 : cells * (Math.ceil(i / cells) - 2) + 1);
  const relations = items.slice(1).map(({ i }, r) => ({ r, f: parentOf(i), t: i, n: '' }));
  await client.send('importdata', { jsondata: JSON.stringify({ i: items, r: relations }) });
  const value = JSON.stringify({ mi: 1000, c1: 1000, tv: 1, atran: 0 });
  const fields = { undotext: '', undoproperties: '', database: String(id) };
  await client.send('setdiagramproperty', { name: 'dp', value, ...fields });
  return id;
}

/** The table with many long columns: opening one more, scrolling, and dragging a cell. */
export async function benchTable(browser: Browser, host: Host): Promise<void> {
  const id = await makeRow(host);
  const page = await browser.newPage({ viewport: { width: 1400, height: 900 } });
  await page.goto(`${host.address}tests/pages/component.html?kb=${id}`);
  await page.waitForSelector('.tvl-tableviewcell');
  const times = await page.evaluate(async (columns) => {
    const { diagram } = window.app!;
    const times: number[] = [];
    while (document.querySelectorAll('.tvl-tableviewcolumn').length < columns) {
      const cell = [...document.querySelectorAll<HTMLElement>('.tvl-tableviewcolumn')]
        .at(-1)!
        .querySelector<HTMLElement>('.tvl-tableviewcell:not([data-sn="0"])')!;
      const started = performance.now();
      await diagram.load({ root: Number(cell.dataset.pid) });
      times.push(performance.now() - started);
    }
    return times;
  }, columns);
  print(`${columns} columns of ${cells}, one more`, spread(times));
  await page.waitForTimeout(500);
  await page.mouse.move(700, 450);
  const wheel = (x: number, y: number) => async () => {
    for (let index = 0; index < steps; index++) {
      await page.mouse.wheel(x, y);
      await page.waitForTimeout(10);
    }
  };
  const movements: [string, () => Promise<void>][] = [
    ['down a column', wheel(0, 60)],
    ['sideways', wheel(-120, 0)],
    [
      'with a cell',
      async () => {
        await page.mouse.move(300, 400);
        await page.mouse.down();
        await page.waitForSelector('.tvl-tableviewcell-drag');
        for (let index = 0; index < 1.5 * steps; index++) {
          await page.mouse.move(300 + 8 * index, 400 + 150 * Math.sin(index / 10));
          await page.waitForTimeout(10);
        }
        await page.keyboard.press('Escape');
        await page.mouse.up();
      },
    ],
  ];
  for (const [name, work] of movements) {
    const time = await scriptPerFrame(page, work);
    print(`  script a frame, ${name}`, `${time.toFixed(1)} ms`, 'under 16 ms');
  }
  await page.close();
}
