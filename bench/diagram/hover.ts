/*
 * Draws a grid of items and times hit tests at 500 scattered points, all inside the browser. The
 * tab must already be on the drawing page.
 */
import type { Page } from 'playwright-core';
import type { DrawingPage } from '../../tests/pages/drawing';
import { grid } from './drawing';
import { print, spread } from './print';
import { size } from './size';

declare const window: { page: DrawingPage };

/** What a pointer that wanders over a large diagram costs. */
export async function benchHover(page: Page): Promise<void> {
  const times = await page.evaluate(
    async (scene) => {
      await window.page.draw(scene);
      const { diagram } = window.page.grix;
      // One call before the clock starts keeps any first-time work out of the results.
      diagram.hitTest(new MouseEvent('mousemove'));
      return Array.from({ length: 500 }, (_, step) => {
        const event = new MouseEvent('mousemove', {
          clientX: (step * 37) % 1400,
          clientY: (step * 61) % 900,
        });
        const started = performance.now();
        // A single call may be too short for the browser's clock, so each result is the mean of
        // ten calls, and the slowest printed is the slowest mean.
        for (let again = 0; again < 10; again++) diagram.hitTest(event);
        return (performance.now() - started) / 10;
      });
    },
    grid(size(1000, 20), 0),
  );
  print('hover test, 1,000 items', spread(times), 'under 1 ms');
}
