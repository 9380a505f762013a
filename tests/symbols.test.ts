/*
 * Checks the emoji panel and the tracing of SVG paths onto a canvas, on one page that the tests
 * share. The first test uses the panel by mouse and keyboard, the others call functions that the
 * page offers on `window`, typed here as `Kit`. Local storage outlives a single test, so the
 * second one writes the recent emoji itself before it loads the panel.
 */
import { afterAll, beforeAll, expect, test } from 'vitest';
import type { loadEmojiPanel, traceSvgPath } from '../src/widgets';
import { openPage, type Session } from './driver';

type Kit = { loadEmojiPanel: typeof loadEmojiPanel; traceSvgPath: typeof traceSvgPath };

let session: Session;
beforeAll(async () => {
  session = await openPage('tests/pages/symbols.html');
});
afterAll(() => session.close());

const shown = '.tvl-emoji-panel .tvl-emoji-btn:visible';

test('emoji are searched, chosen one after the other and remembered', async () => {
  const { page } = session;
  const open = () => page.click('#emoji');
  await open();
  await expect.poll(() => page.locator('.tvl-emoji-groupbar-btn').count()).toBe(8);
  // Nothing is clicked before typing, so the search field must have taken the focus when the panel
  // opened.
  await page.keyboard.type('herz rot');
  await expect.poll(() => page.locator(shown).allTextContents()).toContain('❤️');
  expect(await page.locator('.tvl-emoji-groupbar').isVisible()).toBe(false);
  // Enter takes the first match, which is why the heart stands first in the output below.
  await page.keyboard.press('Enter');
  await page.locator('.tvl-iconpicker-search input').fill('xyz');
  expect(await page.locator(shown).count()).toBe(0);
  await page.locator('.tvl-iconpicker-no-match').waitFor();
  await page.locator('.tvl-iconpicker-search input').fill('');
  await page.locator(shown, { hasText: '😂' }).click();
  expect(await page.locator('output').textContent()).toBe('❤️😂');
  await page.keyboard.press('Escape');
  expect(await page.locator('.tvl-emoji-popover').count()).toBe(0);

  await open();
  // Now that something was chosen, a group for recent emoji leads the bar. It lists the latest
  // first: the heart was chosen before the laughing face, so the order is the reverse of the
  // output.
  expect(await page.locator('.tvl-emoji-groupbar-btn').first().textContent()).toBe('🕒');
  expect(await page.locator('.tvl-emoji-grid').first().textContent()).toBe('😂❤️');
  await page.locator('.tvl-emoji-groupbar-btn').last().click();
  await expect.poll(() => page.locator('.tvl-emoji-btn', { hasText: '✅' }).isVisible()).toBe(true);
  await page.keyboard.press('Escape');
});

test('a panel with a selection marks every button of a chosen emoji and takes it out again', async () => {
  const marks = await session.page.evaluate(async () => {
    localStorage.setItem('tvlRecentEmojis', '["😀"]');
    const chosen = new Set(['😀']);
    const { createEmojiPanel } = await (window as unknown as Kit).loadEmojiPanel();
    const panel = createEmojiPanel({
      isselected: (emoji) => chosen.has(emoji),
      onselect: (emoji, selected) => (selected ? chosen.add(emoji) : chosen.delete(emoji)),
    });
    const count = () => panel.body.querySelectorAll('.tvl-emoji-btn-selected').length;
    const before = count();
    panel.body.querySelector<HTMLElement>('.tvl-emoji-btn')!.click();
    return [before, count(), localStorage.getItem('tvlRecentEmojis')];
  });
  // The emoji has two buttons, one among the recent ones and one in its own group, hence 2. A
  // click on the first takes the mark from both, and taking out leaves the stored list as it was.
  expect(marks).toEqual([2, 0, '["😀"]']);
});

test('arcs are traced as the drawings mean them', async () => {
  const hits = await session.page.evaluate(() => {
    const context = document.createElement('canvas').getContext('2d')!;
    // `isPointInStroke` tests the current path with a line width of 1, so a hit means that the arc
    // runs within about half a pixel of the point.
    const passes = (path: string, x: number, y: number) => {
      (window as unknown as Kit).traceSvgPath(context, path);
      return context.isPointInStroke(x, y);
    };
    // A radius of 0 gives a straight line. In `grown` the ends are 80 apart, so radii of 1 and 2
    // grow to 40 and 80 and the top lies at 100 - 80 = 20, the mirrored one at 180. `small` and
    // `large` are two parts of the circle around 50,50, and 78.3,21.7 is its point at 45 degrees.
    // In `turned` the axes are exchanged, so the short radius leads from 50 to 70.
    return {
      straight: passes('M10 50A0 5 0 0 1 90 50', 50, 50),
      // Radii too small for the ends grow to half an ellipse.
      grown: passes('M10 100A1 2 0 0 1 90 100', 50, 20),
      below: passes('M10 100A1 2 0 0 0 90 100', 50, 180),
      small: passes('M50 10A40 40 0 0 1 90 50', 78.3, 21.7),
      large: passes('M50 10A40 40 0 1 0 90 50', 10, 50),
      turned: passes('M50 10A40 20 90 0 1 50 90', 70, 50),
    };
  });
  expect(hits).toEqual({ straight: true, grown: true, below: true, small: true, large: true, turned: true });
});
