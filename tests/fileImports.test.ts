/*
 * Drives the image import dialog in one browser page and compares what the repository holds
 * afterwards. A typical test opens the dialog, hands files to its input, waits until the previews
 * are read, presses the primary button and waits until the dialog is gone before it lists the
 * records. The tests share one session and its data, so their order counts: the first two undo
 * what they stored, which lets the test of refusals expect exactly its own five records, while
 * later ones look at the newest records or at single names.
 */
import { writeFileSync } from 'node:fs';
import { join } from 'node:path';
import type { Locator } from 'playwright-core';
import { afterAll, beforeAll, expect, it } from 'vitest';
import { undoBackTo, undoSteps } from './diagramPlaces';
import { dropFile, openPage, type Session } from './driver';
import type {} from './pages/component';

let session: Session;
beforeAll(async () => {
  session = await openPage('tests/pages/component.html');
  await session.page.waitForFunction(() => window.app?.diagram.view.reply);
  await session.page.evaluate(() =>
    window.app!.editing.creation.createItem({ parent: -1, name: 'Photos', atOnce: true }),
  );
});
// The test of refusals answers requests with 413 and 507 and aborts one, which the browser reports
// as errors. Texts with these marks are let through; any other one fails the run.
afterAll(async () => {
  // A refused request shows up there by itself.
  expect(session.errors.filter((text) => !/413|507|ERR_FAILED/.test(text))).toEqual([]);
  await session.close();
});

const open = () =>
  session.page.evaluate(() => window.app!.editing.showImportImagesDialog({ item: window.app!.session.root }));
const ok = () => session.page.click('.ui-dialog .ui-button-primary');
const read = () => session.page.waitForFunction(() => !document.querySelector('.tvl-preview-loading'));
/**
 * No dialog may be left either, so passing this also means that the import dialog has closed.
 * Records listed earlier could lack files that are still being sent.
 */
const idle = () =>
  session.page.waitForFunction(() => !document.querySelector('.waitanim, .overlay, .ui-dialog'));
const records = async () =>
  (await session.page.evaluate(() => window.requestAction({ action: 'listrepository' }))).e;
/**
 * Draws in the page, because the canvas there can encode PNG, JPEG and WebP, and carries the bytes
 * over as base64. The picture is white with a red quarter at the top left, 40 x 20 of 80 x 40, so
 * a turn or a mirroring shows by the corner in which the red ends up.
 */
const picture = async (name: string, mimeType = 'image/png', width = 80, height = 40) => {
  const data = await session.page.evaluate(
    ([mimeType, width, height]) => {
      const canvas = document.createElement('canvas');
      Object.assign(canvas, { width, height });
      const context = canvas.getContext('2d')!;
      context.fillStyle = 'white';
      context.fillRect(0, 0, width, height);
      context.fillStyle = 'red';
      context.fillRect(0, 0, width / 2, height / 2);
      return canvas.toDataURL(mimeType).replace(/^.*,/, '');
    },
    [mimeType, width, height] as const,
  );
  return { name, mimeType, buffer: Buffer.from(data, 'base64') };
};

/** A photo as a camera writes it that was held in one of eight ways. */
function turn(photo: Buffer, orientation: number): Buffer {
  // The number goes in as a single hex digit, so 1 to 8 keep the block at 36 bytes; two digits
  // would shift everything behind them.
  const entry = `0112000300000001000${orientation}0000`;
  const block = Buffer.from(`ffe10022457869660000${'4d4d002a00000008'}0001${entry}00000000`, 'hex');
  // The block has to stand right behind the two bytes with which a JPEG begins. The pixels stay as
  // they are, so the eight photos differ in this block alone.
  return Buffer.concat([photo.subarray(0, 2), block, photo.subarray(2)]);
}

it('stores photos upright, however the camera was held, in their order and as one step', async () => {
  const { page } = session;
  const { buffer, ...photo } = await picture('photo.jpg', 'image/jpeg');
  const held = [1, 2, 3, 4, 5, 6, 7, 8];
  await open();
  await page.setInputFiles(
    '.tvl-select-file',
    held.map((way) => ({ ...photo, name: `held ${way}.jpg`, buffer: turn(buffer, way) })),
  );
  await read();
  await ok();
  await idle();
  const stored = await records();
  expect(stored.map(({ n }) => n)).toEqual(held.map((way) => `held ${way}`));
  const seen = await page.evaluate(
    async (ids) => {
      const { baseurl } = window.app!.options;
      const corners: string[] = [];
      for (const id of ids) {
        const reply = await fetch(`${baseurl}processaction.php?action=repository&id=${id}&preview=0`);
        const file = await reply.blob();
        // This bitmap follows an orientation tag, if there is one, and gives the upright sides,
        // while the next one ignores it. The two agree for all eight photos only if the import has
        // turned the pixels themselves.
        const { width, height } = await createImageBitmap(file);
        // Also a program that knows nothing of cameras shows it upright.
        const plain = await createImageBitmap(file, { imageOrientation: 'none' as 'from-image' });
        const context = new OffscreenCanvas(width, height).getContext('2d')!;
        context.drawImage(plain, 0, 0);
        // In the green channel white has 255 and red has 0; a limit in the middle leaves room for
        // what JPEG compression changes.
        const isRed = (x: number, y: number) => context.getImageData(x, y, 1, 1).data[1]! < 128;
        const places = { 'top left': [5, 5], 'top right': [width - 5, 5] } as const;
        const lower = { 'bottom left': [5, height - 5], 'bottom right': [width - 5, height - 5] } as const;
        const corner = Object.entries({ ...places, ...lower }).find(([, [x, y]]) => isRed(x, y))?.[0];
        corners.push(`${width} x ${height} ${corner}`);
      }
      return corners;
    },
    stored.map(({ id }) => id),
  );
  // Ways 5 to 8 lie on their side, so 80 x 40 becomes 40 x 80. Way 3 is a half turn and brings the
  // red from the top left to the bottom right; way 6 is a quarter turn clockwise and brings it to
  // the top right.
  expect(seen).toEqual([
    '80 x 40 top left',
    '80 x 40 top right',
    '80 x 40 bottom right',
    '80 x 40 bottom left',
    '40 x 80 top left',
    '40 x 80 top right',
    '40 x 80 bottom right',
    '40 x 80 bottom left',
  ]);
  expect(await page.evaluate(() => window.app!.session.undoLabels[0])).toBe('Insert Images');
  // A single undo has to remove all eight records; with one step for each file, seven would
  // remain.
  await page.evaluate(() => window.app!.editing.undo.undoRedo(true));
  expect(await records()).toEqual([]);
});

const dropOn = async (target: Locator, file: string) => {
  const { x, y, width, height } = (await target.boundingBox())!;
  await dropFile(session.page, file, { x: x + width / 2, y: y + height / 2 });
};

it('gives a file to the item on which it is dropped, also in a table, and stores it with Enter', async () => {
  const { page, data } = session;
  const file = join(data, 'Ticket.txt');
  writeFileSync(file, 'Berlin');
  // Counted before the two items are made, so that going back at the end removes them together
  // with the stored file.
  const steps = await undoSteps(page);
  await page.evaluate(async () => {
    const { editing, session } = window.app!;
    for (const name of ['Trip', 'Home']) await editing.creation.createItem({ parent: session.root, name });
  });
  await page.click('.id-show-tableview');
  await dropOn(page.locator('.tvl-tableviewcell', { hasText: 'Trip' }), file);
  await page.locator('.tvl-import-image-dialog').waitFor();
  await read();
  await page.keyboard.press('Enter');
  await idle();
  expect((await records()).map(({ n, a }) => [n, a.map((link) => link.n)])).toEqual([['Ticket', ['Trip']]]);
  await page.click('.id-show-diagramview');
  await idle();
  await undoBackTo(page, steps);
});

it('takes files that are dropped beside the place for them, and never leaves the application for one', async () => {
  const { page, data } = session;
  const file = join(data, 'people.csv');
  writeFileSync(file, 'Name\nAnn');
  const drop = (selector: string) => dropOn(page.locator(selector), file);
  // By default a browser opens a file dropped where the page does not handle it. Nothing visible
  // has to come of this drop; that the application is still there shows in the steps below and in
  // the list of open pages.
  await drop('.id-sidebar');
  await page.evaluate(() => window.app!.exchange.showImportDialog('csv', true));
  await drop('.ui-dialog textarea');
  await expect.poll(() => page.inputValue('.ui-dialog textarea')).toBe('Name\nAnn');
  expect(page.context().pages()).toEqual([page]);
  await page.keyboard.press('Escape');
  await idle();
});

it('brings files back that were not taken, each with its reason, and stores none twice', async () => {
  const { page } = session;
  // Each entry refuses its file once: the handler removes it on use, so the second attempt goes
  // through.
  const refusals = new Map([
    ['second', 413],
    ['scan', 507],
  ]);
  let isLost = true;
  await page.route('**/processaction*', async (route) => {
    const body = decodeURIComponent(route.request().postData() ?? '');
    const [, name = ''] = /jsonimagedata=.*"n":"(\w+)"/.exec(body) ?? [];
    const status = refusals.get(name);
    refusals.delete(name);
    if (status) return route.fulfill({ status });
    if (name !== 'late' || !isLost) return route.fallback();
    // The server receives the request and stores the file, but its answer is thrown away, which
    // looks like a lost connection to the application. A plain repeat would store this file twice.
    await route.fetch();
    return route.abort();
  });
  const items = () => page.evaluate(() => window.app!.diagram.view.reply!.i.length);
  const before = await items();
  await page.evaluate(() =>
    window.app!.editing.showImportImagesDialog({
      item: window.app!.session.root,
      newItem: { name: 'Trip', isWanted: true },
    }),
  );
  await page.setInputFiles('.tvl-select-file', [
    await picture('first.png', 'image/png', 1500, 300),
    await picture('second.webp', 'image/webp'),
    { name: 'scan.tif', mimeType: 'image/tiff', buffer: Buffer.from('II*') },
    { name: 'late.txt', mimeType: 'text/plain', buffer: Buffer.from('late') },
    { name: 'next.txt', mimeType: 'text/plain', buffer: Buffer.from('next') },
  ]);
  await read();
  await ok();
  await page.waitForFunction(() => document.querySelector('.tvl-import-message')?.textContent);
  const [size, full, unanswered] = (await page.textContent('.tvl-import-message'))!.split('\n');
  expect(size).toContain('imported: second.');
  expect(full).toContain('scan: The storage is full');
  expect(unanswered).toContain('late, next: Your knowledge base did not answer');
  // What was stored has left the list, so first is missing. The picture chosen as second.webp is
  // already named .png here, the type in which it is stored later.
  expect(await page.locator('.tvl-preview-item').allInnerTexts()).toEqual(
    ['second.png', 'scan.tif', 'late.txt', 'next.txt'].map((name) => expect.stringContaining(name)),
  );
  // Trip was created in the first attempt. It is not offered again, and the count of items below
  // confirms that both attempts together added one.
  expect(await page.locator('.tvl-create-new-item').count()).toBe(0);
  isLost = false;
  await ok();
  await idle();
  expect(await items()).toBe(before + 1);
  const stored = await records();
  // The order tells what happened when: late stands before second, so it was stored in the first
  // attempt and recognised in the second. The file next comes last, because it was not stored
  // after the answer for late failed to come.
  expect(stored.map(({ n, t, f, a }) => [n, t, f, a.map((link) => link.n)])).toEqual([
    ['first', 'png', 'f', ['Trip']],
    ['late', 'txt', 'd', ['Trip']],
    ['second', 'png', 'f', ['Trip']],
    ['scan', 'tif', 'd', ['Trip']],
    ['next', 'txt', 'd', ['Trip']],
  ]);
  // The longer side is brought down to 1024, and 300 * 1024 / 1500 = 204.8 is rounded to 205.
  expect(stored[0]!.d).toMatch(/^1024 x 205 px/);
  await page.unrouteAll();
});

it('takes a picture from the web as the host delivers it, and stops behind the next file on Escape', async () => {
  const { page } = session;
  const { buffer } = await picture('red.png');
  await open();
  await page.evaluate(
    (data) => {
      const { loadimagecallback: deliver } = window as unknown as {
        loadimagecallback(
          name: string,
          chunk: string,
          source: string,
          isFirst: boolean,
          isLast: boolean,
        ): void;
      };
      const source = 'https://example.org/red';
      // The cut after 50 characters falls into the base64 text, so the two pieces have to be
      // joined before the picture can be read.
      deliver('red.png', data.slice(0, 50), source, true, false);
      deliver('red.png', data.slice(50), source, false, true);
    },
    `data:image/png;base64,${buffer.toString('base64')}`,
  );
  await page.waitForSelector('.tvl-preview-item');
  const names = ['a.txt', 'b.txt', 'c.txt', 'd.txt'];
  const texts = names.map((name) => ({ name, mimeType: 'text/plain', buffer: Buffer.from(name) }));
  await page.setInputFiles('.tvl-select-file', texts);
  await read();
  const sent: { n: string; dt: string; ip: string; l: number }[] = [];
  await page.route('**/processaction*', async (route) => {
    const file = new URLSearchParams(route.request().postData() ?? '').get('jsonimagedata');
    // The new length that push returns is 2 for the file a, so Escape arrives while that request
    // is held here. The import still sends b, with l = 1, and leaves out c and d.
    if (file && sent.push(JSON.parse(file)) === 2) await page.keyboard.press('Escape');
    return route.fallback();
  });
  await ok();
  await idle();
  await page.unrouteAll({ behavior: 'wait' });
  expect(sent.map(({ n, dt, l }) => [n, dt, l])).toEqual([
    ['red', '', 0],
    ['a', 'txt', 0],
    ['b', 'txt', 1],
  ]);
  expect(JSON.parse(sent[0]!.ip)).toMatchObject({ url: 'https://example.org/red' });
  // The records of the test before are still stored, so only the last three are compared.
  expect((await records()).slice(-3).map(({ n, t, f }) => [n, t, f])).toEqual([
    ['red', 'png', 'f'],
    ['a', 'txt', 'd'],
    ['b', 'txt', 'd'],
  ]);
});

/** A picture of which nothing is compressed. */
function bitmap(side: number): Buffer {
  const head = Buffer.alloc(54);
  head.write('BM');
  for (const [place, number] of Object.entries({ 10: 54, 14: 40, 18: side, 22: side })) {
    head.writeUInt32LE(number, Number(place));
  }
  head.writeUInt32LE(1 + (24 << 16), 26);
  // Three bytes for each pixel. BMP pads its rows to a multiple of four bytes, so this length is
  // right when the side is divisible by four, as 1200 is.
  return Buffer.concat([head, Buffer.alloc(3 * side * side)]);
}

it('imports a picture for the background as it is, and chooses it', async () => {
  const { page } = session;
  // The promise is kept and awaited after the click, because evaluate ends only when the promise
  // that its function returns has ended.
  const shown = page.evaluate(() => window.app!.editing.showBackgroundImageDialog(false));
  await page.click('.ui-dialog-buttonset button:last-child');
  await shown;
  // Whoever presses there wants to paste.
  await page.click('.tvl-paste-image');
  await page.locator('.tvl-paste-image :focus').waitFor();
  await page.setInputFiles('.tvl-select-file', {
    name: 'sea.bmp',
    mimeType: 'image/bmp',
    buffer: bitmap(1200),
  });
  await read();
  // It will fill the page.
  expect(Number(await page.inputValue('.tvl-max-image-size'))).toBeGreaterThan(3000);
  await ok();
  await page.waitForSelector('.tvl-background-image-selected[data-recordname="sea"]');
  expect(await page.locator('.tvl-background-image').count()).toBe(4);
  await ok();
  await idle();
  const properties = await page.evaluate(() => window.app!.session.diagramProperties);
  expect(properties).toMatchObject({ bp: 'image-from-repository', bpin: 'sea' });
  expect((await records()).find(({ n }) => n === 'sea')?.t).toBe('bmp');
});

/** Each of its pictures covers no more than a corner. */
function gif(pictures: number, side: number): Buffer {
  // With latin1 each character becomes one byte; in UTF-8 those above 7f would take two and shift
  // the rest.
  const head = Buffer.from('GIF89a\0\0\0\0\x80\0\0\0\0\0\xff\0\0', 'latin1');
  head.writeUInt16LE(side, 6);
  head.writeUInt16LE(side, 8);
  const picture = Buffer.from('21f90404050000002c0000000001000100000202440100', 'hex');
  return Buffer.concat([head, ...Array<Buffer>(pictures).fill(picture), Buffer.from(';')]);
}

it('keeps all files of one name when it updates others, and GIFs moving that are made no smaller', async () => {
  const { page } = session;
  // Within this test, read and open hide the helpers of the same names above. This one lists what
  // is stored under a name by rising id, so the wait for the previews is written out in
  // importFiles.
  const read = async (name: string) =>
    page.evaluate(async (name) => {
      const { e } = await window.requestAction({ action: 'listrepository' });
      const found = e.filter(({ n }) => n === name).sort((one, other) => one.id - other.id);
      return found.map(({ id, d, t }) => [id, `${d}`.replace(/,.*/, ''), t] as const);
    }, name);
  const open = () => page.evaluate(() => window.app!.editing.showImportImagesDialog({ item: -1 }));
  const importFiles = async (...files: { name: string; mimeType: string; buffer: Buffer }[]) => {
    await open();
    await page.check('.tvl-update-repository-items');
    await page.fill('.tvl-max-image-size', '150');
    // From several folders.
    for (const file of files) await page.setInputFiles('.tvl-select-file', file);
    await page.waitForFunction(() => !document.querySelector('.tvl-preview-loading'));
    await ok();
    await idle();
  };
  const text = (buffer: string) => ({
    name: 'readme.txt',
    mimeType: 'text/plain',
    buffer: Buffer.from(buffer),
  });
  await importFiles(text('1'), await picture('logo.png'));
  const [before] = await read('readme');
  await importFiles(text('2'), text('3'), await picture('logo.png', 'image/png', 60, 60));
  // Two files named readme come in at once, so neither replaces the stored one: it keeps its id,
  // and both are added. There is one logo, which takes the place of the old record, so a single
  // entry with the new size remains.
  expect((await read('readme')).map(([id]) => id === before![0])).toEqual([true, false, false]);
  expect((await read('logo')).map(([, size]) => size)).toEqual(['60 x 60 px']);

  const moving = gif(2, 200);
  const file = { mimeType: 'image/gif' };
  await importFiles(
    { ...file, name: 'moves.gif', buffer: moving },
    { ...file, name: 'still.gif', buffer: gif(1, 200) },
  );
  // Both are larger than the limit of 150. The GIF with two pictures is kept as it is, and the one
  // with a single picture becomes a smaller PNG.
  expect([...(await read('moves')), ...(await read('still'))].map(([, ...what]) => what)).toEqual([
    ['200 x 200 px', 'gif'],
    ['150 x 150 px', 'png'],
  ]);
});
