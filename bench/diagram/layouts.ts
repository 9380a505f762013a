/*
 * Runs 19 layouts over trees of several sizes in the page's worker, and reports their times and
 * how many overlaps they leave. A fixed piece of arithmetic is timed next to them, so that results
 * of different machines can be compared. The tab must already show the page that provides
 * window.layouts.
 */
import type { Page } from 'playwright-core';
import type {} from '../../tests/pages/layouts';
import { print, spread } from './print';
import { size } from './size';

const counts = size([100, 250, 600], [100]);

/** All layouts as the application has them computed, in the worker. */
export async function benchLayouts(page: Page): Promise<void> {
  for (const count of counts) {
    const times = await page.evaluate(async (count) => {
      const { makeReply, makeTree, layOut, countOverlaps } = window.layouts;
      const taken: number[] = [];
      let overlaps = 0;
      for (let layout = 0; layout < 19; layout++) {
        // Each layout gets a fresh reply, because the layout leaves its result in it, where the
        // overlaps are then counted.
        const reply = makeReply(makeTree(count));
        // The first run loads the libraries.
        if (count === 100) await layOut(makeReply(makeTree(20)), { layout }, { worker: true });
        // The clock covers the whole wait for the worker, with the messages there and back.
        const started = performance.now();
        await layOut(reply, { layout }, { worker: true });
        taken.push(performance.now() - started);
        overlaps += countOverlaps(reply);
      }
      // As a measure of the machine: thirty times the distances between all pairs.
      const points = Float64Array.from({ length: 2 * count }, (_, index) => (index * 7919) % 1000);
      const started = performance.now();
      let sum = 0;
      for (let round = 0; round < 30; round++) {
        for (let a = 0; a < points.length; a += 2) {
          // Starting after a takes each pair once: 100 points make 4,950 pairs, and thirty rounds
          // 148,500 distances.
          for (let b = a + 2; b < points.length; b += 2) {
            sum += Math.hypot(points[a] - points[b], points[a + 1] - points[b + 1]);
          }
        }
      }
      // The sum goes back too, so that its loop has a result in use and can't be optimised away.
      return { taken, overlaps, baseline: performance.now() - started, sum };
    }, count);
    print(`19 layouts of ${count} items`, spread(times.taken), `${times.overlaps} overlaps`);
    print('distances, for comparison', `${times.baseline.toFixed(1)} ms`);
  }
}
