/*
 * Opens databases of growing size and times the way from a reply to the first frame, the frames of
 * a transition and the blocks of the page. The smallest size also gives the time from the address
 * to a diagram and the weight of the scripts and styles fetched by then. To see the frames, the
 * page's own drawFrame is wrapped while the diagram loads twice, first by force and then with
 * another layout.
 */
import { readFileSync } from 'node:fs';
import { join } from 'node:path';
import { gzipSync } from 'node:zlib';
import type { Browser, Page } from 'playwright-core';
import type { Host } from '../../host/server';
import type {} from '../../tests/pages/component';
import { makeKnowledgeBase } from './knowledgeBase';
import { print, spread } from './print';
import { size } from './size';

/**
 * Checks in every animation frame, so that the end of the wait lies close to the drawing.
 */
const whenDrawn = (page: Page) =>
  page.waitForFunction(() => window.app?.diagram.view.drawn?.revision, undefined, { polling: 'raf' });

/** By the number of items. */
const goals: Record<number, string | undefined> = { 100: 'under 300 ms', 10000: 'under 5 s' };

/** From the address to the first diagram, and how long loads and transitions hold up the page. */
export async function benchLoading(browser: Browser, host: Host, folder: string): Promise<void> {
  for (const count of size([100, 250, 1000, 3000, 10_000], [100])) {
    const id = await makeKnowledgeBase(host, count);
    const page = await browser.newPage({ viewport: { width: 1400, height: 900 } });
    await page.goto(`${host.address}tests/pages/component.html?kb=${id}`);
    await whenDrawn(page);
    if (count === 100) {
      // The reload starts the page's clock again, after a first visit has already warmed up host
      // and browser.
      await page.reload();
      await whenDrawn(page);
      // The clock of a page starts with its navigation, so its reading is the time since the
      // address was opened.
      const started = await page.evaluate(() => performance.now());
      print('address to first diagram', `${started.toFixed(0)} ms`, 'about 1 s');
      const size = await startBundle(page, folder, started);
      print('scripts and styles until then', `${size.toFixed(0)} kB compressed`, 'under 400 kB');
    }
    const { toFrame, frames, blocked, baseline } = await page.evaluate(async () => {
      const { diagram } = window.app!;
      // The zero gives Math.max a value when no long task is reported.
      const blocked: number[] = [0];
      const observer = new PerformanceObserver((list) => {
        for (const { duration } of list.getEntries()) blocked.push(duration);
      });
      observer.observe({ type: 'longtask' });
      const frames: { start: number; end: number }[] = [];
      const { drawing } = diagram;
      const drawFrame = drawing.drawFrame.bind(drawing);
      // The original still draws; the wrapper only notes when it began and ended. It stays in
      // place, as the page is closed afterwards.
      drawing.drawFrame = (...parameters) => {
        const start = performance.now();
        drawFrame(...parameters);
        frames.push({ start, end: performance.now() });
      };
      // Old entries must go first, so that the last one left belongs to the load that follows.
      performance.clearResourceTimings();
      await diagram.load({ force: true, scroll: true });
      const replies = performance.getEntriesByType('resource') as PerformanceResourceTiming[];
      // From the end of the last reply to the end of the first frame: a reply at 1,200 ms and a
      // frame done at 1,450 ms give 250 ms.
      const toFrame = frames[0]!.end - replies.at(-1)!.responseEnd;
      // Emptied only after the first frame was read, so that the list then holds the transition
      // alone.
      frames.length = 0;
      diagram.view.layout = 4;
      await diagram.load({ duration: 666, scroll: true });
      // Leaves time for late frames and for the observer, which reports after the task is over.
      await new Promise((resolve) => setTimeout(resolve, 200));
      // As a measure of the machine: the same work each time, without any of the diagram.
      const start = performance.now();
      let sum = 0;
      for (let i = 0; i < 2e7; i++) sum += Math.sqrt(i);
      // Adding zero times the sum keeps the loop in use without changing the time.
      const baseline = performance.now() - start + 0 * sum;
      return { toFrame, frames: frames.map(({ start, end }) => end - start), blocked, baseline };
    });
    print(`map to first frame, ${count} items`, `${toFrame.toFixed(0)} ms`, goals[count]);
    print('  frames of a transition', spread(frames), count === 250 ? 'under 16 ms' : '');
    print('  page blocked at most', `${Math.max(...blocked).toFixed(0)} ms`, 'under 100 ms');
    print('  20 million roots, for comparison', `${baseline.toFixed(0)} ms`);
    await page.close();
  }
}

/** Scripts and styles that the browser fetched until a moment, as small as a web host would send them. */
async function startBundle(page: Page, folder: string, until: number): Promise<number> {
  const names = await page.evaluate((until) => {
    const files = performance.getEntriesByType('resource').filter(({ startTime }) => startTime < until);
    return files.map(({ name }) => new URL(name).pathname);
  }, until);
  const files = names.filter((name) => /\.(js|css)$/.test(name));
  // Each file is compressed by itself, as it would travel, and a kB is 1,000 bytes. The path
  // starts with a slash, but join still keeps it inside the folder.
  return files.reduce((sum, name) => sum + gzipSync(readFileSync(join(folder, name))).length, 0) / 1000;
}
