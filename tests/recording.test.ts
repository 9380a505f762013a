import { readFile } from 'node:fs/promises';
import { ALL_FORMATS, BufferSource, EncodedPacketSink, Input } from 'mediabunny';
import type { Download } from 'playwright-core';
import { afterAll, afterEach, beforeAll, expect, it } from 'vitest';
import { GifFrames } from '../src/views/recording/gifFrames';
import { idsOf } from './diagramPlaces';
import type { Session } from './driver';
import { openExample } from './openExample';

let session: Session;
beforeAll(async () => {
  // Every pixel is drawn by the processor here.
  session = await openExample({ viewport: { width: 600, height: 450 } });
  const [root] = await idsOf(session.page, 'Rocky Planets');
  await session.page.evaluate((root) => window.app!.diagram.load({ root, scroll: true }), root);
});
afterEach(async () => {
  expect(session.errors).toEqual([]);
  await session.page.locator('.id-stop-2D:visible, .id-stop:visible').click();
});
afterAll(() => session.close());

interface Wish {
  width?: string;
  height?: string;
  speed?: string;
  webm?: boolean;
}

/** Lets the diagram or the 3D view turn and confirms the dialog for a video of it. */
async function startRecording({ width = '160', height = '120', speed = '1000', webm = false }: Wish) {
  const { page } = session;
  await page.click('.id-rotate-2D:visible, .id-rotate:visible');
  await page.dblclick('.id-record-2D:visible, .id-record:visible');
  await page.fill('.tvl-video-width', width);
  await page.fill('.tvl-video-height', height);
  await page.fill('.tvl-video-rotation-speed', speed);
  await page.setChecked('.tvl-video-webm-format', webm);
  await page.press('.tvl-video-width', 'Enter');
}

async function record(wish: Wish): Promise<Download> {
  const download = session.page.waitForEvent('download');
  await startRecording(wish);
  return download;
}

/** Size, times and some colours of an animated GIF, as the browser reads it. */
const decodeGif = (bytes: Buffer) =>
  session.page.evaluate(async (source) => {
    const data = Uint8Array.from(atob(source), (character) => character.charCodeAt(0));
    const decoder = new ImageDecoder({ data, type: 'image/gif' });
    await Promise.all([decoder.completed, decoder.tracks.ready]);
    const { frameCount, repetitionCount } = decoder.tracks.selectedTrack!;
    const frames = [];
    for (let frameIndex = 0; frameIndex < frameCount; frameIndex++) {
      const { image } = await decoder.decode({ frameIndex });
      const { displayWidth: width, displayHeight: height, duration } = image;
      const context = new OffscreenCanvas(width, height).getContext('2d')!;
      context.drawImage(image, 0, 0);
      image.close();
      const pixels = context.getImageData(0, 0, width, height).data;
      // Of its outermost lines, where nothing may be but the background, the darkest colour.
      let edge = 255;
      for (let at = 0; at < pixels.length; at++) {
        const [x, y] = [(at >> 2) % width, Math.floor((at >> 2) / width)];
        if (x === 0 || y === 0 || x === width - 1 || y === height - 1) edge = Math.min(edge, pixels[at]);
      }
      frames.push({ width, height, duration, edge, content: pixels.join() });
    }
    return { frames, forEver: repetitionCount === Number.POSITIVE_INFINITY };
  }, bytes.toString('base64'));

it('records one turn as an animated GIF, and turns on', async () => {
  const { page } = session;
  const download = await record({});
  expect(download.suggestedFilename()).toBe('AnimatedGif.gif');
  const { frames, forEver } = await decodeGif(await readFile(await download.path()));
  expect(frames).toHaveLength(18);
  expect(forEver).toBe(true);
  expect(new Set(frames.map(({ content }) => content)).size).toBe(18);
  for (const frame of frames) expect(frame).toMatchObject({ width: 160, height: 120, duration: 40_000 });
  expect(Math.min(...frames.map(({ edge }) => edge))).toBeGreaterThan(220);
  await page.waitForSelector('.id-stop-2D:visible');
  expect(await page.locator('.id-recording-2D').isVisible()).toBe(false);
});

it('leaves no trace of what has moved on in an animated GIF', async () => {
  const size = 96;
  /** A ground of more colours than there may be, with something dark that covers some of its columns. */
  const draw = (from: number, to: number) =>
    Uint8ClampedArray.from({ length: 4 * size * size }, (_, at) => {
      const [part, column, row] = [at % 4, (at >> 2) % size, Math.floor((at >> 2) / size)];
      if (part === 3) return 255;
      return column >= from && column < to ? 20 : 250 - [column, row, (column + row) / 2][part]!;
    }).buffer;
  const frames = new GifFrames({ width: size, height: size, delay: 40, colors: draw(0, 0) });
  const steps = [draw(0, 0), draw(20, 50), draw(35, 65), draw(0, 0)];
  const { frames: seen } = await decodeGif(
    Buffer.concat([...steps.map((step) => frames.add(step)), frames.finish()]),
  );
  expect(seen[3]!.content === seen[0]!.content).toBe(true);
  expect(seen[1]!.content === seen[0]!.content).toBe(false);
  // Every test leaves a diagram that turns.
  await session.page.click('.id-rotate-2D:visible');
});

it.each([
  ['', true],
  [' also where the browser keeps its encoder from the page', false],
])('records a WebM video%s', async (_, hasEncoder) => {
  const { page } = session;
  if (!hasEncoder) await page.evaluate(() => Reflect.deleteProperty(window, 'VideoEncoder'));
  const download = await record({ webm: true, width: '161', speed: '500' });
  expect(download.suggestedFilename()).toBe('Video.webm');
  const source = new BufferSource(await readFile(await download.path()));
  const video = (await new Input({ formats: ALL_FORMATS, source }).getPrimaryVideoTrack())!;
  const times: number[] = [];
  for await (const { timestamp } of new EncodedPacketSink(video).packets()) times.push(timestamp);
  expect(times).toEqual(Array.from({ length: 36 }, (_, frame) => frame / 25));
  const played = await page.evaluate(
    async (source) => {
      const player = document.createElement('video');
      player.src = `data:video/webm;base64,${source}`;
      player.currentTime = 1;
      await new Promise((resolve, reject) => Object.assign(player, { onseeked: resolve, onerror: reject }));
      const context = new OffscreenCanvas(1, 1).getContext('2d')!;
      let corner: number[];
      // A player tells that it has arrived before there is a picture.
      do {
        await new Promise(requestAnimationFrame);
        context.drawImage(player, 0, 0, 1, 1, 0, 0, 1, 1);
        corner = [...context.getImageData(0, 0, 1, 1).data];
      } while (!corner[3]);
      return { size: [player.videoWidth, player.videoHeight], corner };
    },
    (await readFile(await download.path())).toString('base64'),
  );
  expect(played.size).toEqual([161, 120]);
  // The page's light colour.
  for (const [index, value] of [245, 247, 251, 255].entries())
    expect(Math.abs(played.corner[index] - value)).toBeLessThan(8);
});

it('leaves no file after Escape or a failure, and gives the video to a host that keeps it', async () => {
  const { page, errors } = session;
  let downloads = 0;
  page.on('download', () => downloads++);
  await startRecording({ speed: '10' });
  await page.waitForFunction(() =>
    /running: [1-9]/.test(document.querySelector('.waittext')?.textContent ?? ''),
  );
  await page.locator('.id-recording-2D').waitFor();
  await page.keyboard.press('Escape');
  await page.waitForSelector('.waitanim', { state: 'detached' });

  // The diagram turns on, until the next one.
  await page.waitForSelector('.id-stop-2D:visible');
  await page.keyboard.press('Escape');
  await page.waitForSelector('.id-rotate-2D:visible');
  await page.context().route('**/gifWorker*', (route) => route.abort());
  await startRecording({});
  await page.waitForSelector('.tvl-notice:has-text("part of the page")');
  expect(await page.locator('.waitanim').count()).toBe(0);
  await page.context().unroute('**/gifWorker*');

  await page.click('.id-stop-2D');
  const kept = page.evaluate(
    () =>
      new Promise((resolve) => {
        window.savevideo = ({ type, size }, isWebm) => resolve({ type, hasContent: size > 1000, isWebm });
      }),
  );
  await startRecording({ height: '' });
  expect(await kept).toEqual({ type: 'image/gif', hasContent: true, isWebm: false });
  expect(downloads).toBe(0);
  // An empty field counts as the smallest size.
  expect(await page.evaluate(() => localStorage.getItem('recordvideoheight'))).toBe('5');
  await page.evaluate(() => Reflect.deleteProperty(window, 'savevideo'));
  // The browser tells of the file that it was kept from.
  errors.length = 0;
});

it('records a turn of the 3D view, which then rests', async () => {
  const { page } = session;
  await page.click('.id-show-3dview');
  await page.waitForFunction(() => window.app!.views.scene?.scene?.group);
  const seen = () =>
    page.evaluate(() => {
      const { canvas, rotates } = window.app!.views.scene!.scene!;
      return { size: [canvas.width, canvas.height], rotates };
    });
  await page.click('.id-rotate');
  await page.click('.id-record');
  const { size, rotates } = await seen();
  expect(rotates).toBe(false);
  await page.click('.ui-dialog .ui-button:not(.ui-button-primary)');
  expect(await seen()).toEqual({ size, rotates: true });
  await page.keyboard.press('Escape');
  expect(await seen()).toEqual({ size, rotates: false });

  const { frames } = await decodeGif(
    await readFile(await (await record({ width: '64', height: '48' })).path()),
  );
  expect(frames).toHaveLength(58);
  expect(frames[0]).toMatchObject({ width: 64, height: 48, duration: 40_000 });
  expect(new Set(frames.map(({ content }) => content)).size).toBe(58);
  await page.waitForSelector('.id-rotate:visible');
  expect(await seen()).toEqual({ size, rotates: false });
  await page.click('.id-rotate');
});
