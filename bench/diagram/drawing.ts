/*
 * Builds a diagram by arithmetic and times how a page measures its labels and draws the frames of
 * a transition. The scenes are made in Node and handed to the browser, where the clocks run, and
 * only numbers come back to be printed. The tab must already show the drawing page, whose helpers
 * hang on window.page.
 */
import type { Page } from 'playwright-core';
import type { DrawingPage, Scene } from '../../tests/pages/drawing';
import { print, spread } from './print';
import { size } from './size';

declare const window: { page: DrawingPage };

/** A tree of items on a grid, most of it on the screen, with links across it. */
export function grid(count: number, shift: number): Scene {
  // Index 17 lands in column 1 of row 1, at 185 and 170 without a shift. The last of 250 items is
  // in row 15 at a height of 870, still inside a window of 900.
  const items = Array.from({ length: count }, (_, index) => ({
    n: `Item number ${index}`,
    x: 100 + shift + (index % 16) * 85,
    y: 120 + shift + Math.floor(index / 16) * 50,
  }));
  // Ends count from 1, and up to six items share a parent: index 6 links item 2 to item 8. Every
  // third link has a label.
  const tree = items
    .slice(1)
    .map((_, index) => ({ f: Math.floor(index / 6) + 1, t: index + 2, l: index % 3 ? '' : 'has' }));
  // The remainder keeps both ends between 1 and count: with 250 items, index 40 links 31 to 26.
  const across = Array.from({ length: count / 5 }, (_, index) => ({
    f: 1 + ((index * 7) % count),
    t: 1 + ((index * 13 + 5) % count),
  }));
  return { items, relations: [...tree, ...across] };
}

/** Frames of a transition, and the measuring of labels. */
export async function benchDrawing(page: Page): Promise<void> {
  // The two scenes differ only in place, so every item has 40 to go in both directions.
  const [before, after] = [0, 40].map((shift) => grid(size(250, 20), shift));
  const measured = await page.evaluate((scene) => {
    const reply = window.page.replyOf(scene);
    const started = performance.now();
    window.page.drawing.measureItemExtents(reply, 6);
    return performance.now() - started;
  }, before);
  print('measure 250 labels', `${measured.toFixed(0)} ms`, 'once');

  const times = await page.evaluate(
    async ([from, to, count]) => {
      const { draw, frameTimes, drawing } = window.page;
      await draw(from);
      await draw(to, {}, from, 1);
      const frames = await frameTimes(count);
      // As a measure of the machine: as many boxes, and elements moved, without any of the diagram.
      const context = drawing.elements.marks.getContext('2d')!;
      const boxes = [...document.querySelectorAll<HTMLElement>('.itemtext')];
      const baseline = await frameTimes(count, (progress) => {
        context.clearRect(0, 0, 1400, 900);
        for (const [index, box] of boxes.entries()) {
          context.fillRect((index % 16) * 85 + progress / 20, Math.floor(index / 16) * 50, 60, 20);
          box.style.translate = `${progress / 20}px 0`;
        }
      });
      return { frames, baseline };
    },
    [before, after, size(90, 3)] as const,
  );
  print('frame with 250 items', spread(times.frames), 'under 16 ms');
  print('bare boxes, for comparison', spread(times.baseline));
}
