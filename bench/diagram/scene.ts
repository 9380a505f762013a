/*
 * Opens databases in the 3D view and times three things in the page: loading until the labels are
 * ready, the script of a frame while the scene turns, and finding what lies under a point. They
 * share one scene, so the order matters: it exists only after the load, and the points are tried
 * on it where the turning has left it.
 */
import type { Browser } from 'playwright-core';
import type { Host } from '../../host/server';
import type {} from '../../tests/pages/component';
import { makeKnowledgeBase } from './knowledgeBase';
import { print, spread } from './print';
import { size } from './size';

const turns = size(60, 3);

/** The 3D view: until its labels are there, what a frame costs while it turns, and a look under the pointer. */
export async function benchScene(browser: Browser, host: Host): Promise<void> {
  for (const count of size([100, 250], [20])) {
    const id = await makeKnowledgeBase(host, count);
    const page = await browser.newPage({ viewport: { width: 1400, height: 900 } });
    await page.goto(`${host.address}tests/pages/component.html?kb=${id}`);
    await page.waitForFunction(() => window.app?.diagram.view.drawn?.revision);
    const { labelled, frames, picks } = await page.evaluate(async (turns) => {
      const { diagram, views } = window.app!;
      // The view is switched before the clock starts, so the result covers the load alone.
      await views.switching.setDisplayMode(2, '');
      const start = performance.now();
      await diagram.load({ force: true });
      const scene = views.scene!.scene!;
      // The load may end before the labels are done, so they are awaited separately.
      await scene.ready;
      const labelled = performance.now() - start;
      const frames: number[] = [];
      while (frames.length < turns) {
        scene.turnBy(0.02);
        const now = performance.now();
        // Drawn by a direct call, so the time is that of the script; the graphics processor may
        // still be at work when it returns.
        scene.renderFrame3D(now);
        frames.push(performance.now() - now);
        // Waiting for the browser's next frame keeps the drawings from piling up.
        await new Promise(requestAnimationFrame);
      }
      const { left, top, width, height } = scene.canvas.getBoundingClientRect();
      // A raster of 20 by 20 points over the canvas: index 45 is column 5 of row 2, a quarter
      // across and a tenth down.
      const picks = Array.from({ length: 400 }, (_, index) => {
        const at = { x: left + (width * (index % 20)) / 20, y: top + (height * Math.floor(index / 20)) / 20 };
        const now = performance.now();
        scene.input.picking.pick(at);
        return performance.now() - now;
      });
      return { labelled, frames, picks };
    }, turns);
    print(`3D view, ${count} items: load to the last label`, `${labelled.toFixed(0)} ms`, 'under 1 s');
    print('  script of a frame', spread(frames), count === 250 ? 'under 4 ms' : '');
    print('  what is under the pointer', spread(picks), 'under 1 ms');
    await page.close();
  }
}
