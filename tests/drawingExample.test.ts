/*
 * Draws the example in a browser with one layout after another and checks by measurement where the
 * cards of its items end up. All tests share one session, so each sets the layout and waits for a
 * forced load before it measures. The measuring runs inside the page and hands back only counts,
 * which the tests then compare.
 */
import { afterAll, beforeAll, expect, it } from 'vitest';
import type { Session } from './driver';
import { openExample } from './openExample';

let session: Session;
beforeAll(async () => {
  session = await openExample();
});
afterAll(() => session.close());

it.each(Array.from({ length: 19 }, (_, layout) => layout))(
  'shows the example whole in layout %i',
  async (layout) => {
    const { items, outside, covered } = await session.page.evaluate(async (id) => {
      const { diagram } = window.app!;
      const { view, drawing, surface } = diagram;
      view.layout = id;
      await diagram.load({ scroll: true, force: true });
      // An item without a card adds nothing here, so the two counts differ and the test fails
      // instead of passing over it.
      const cards = view.drawn!.items.flatMap((item) => drawing.labels.get(item.id) ?? []);
      const [width, height] = [surface.offsetWidth, surface.offsetHeight];
      const isOutside = (card: (typeof cards)[number]) =>
        card.left < 0 || card.top < 0 || card.left + card.width > width || card.top + card.height > height;
      // A name that lies behind another card can't be read.
      const isCovered = (card: (typeof cards)[number]) =>
        cards.some((other) => {
          if (other === card) return false;
          const across =
            Math.min(card.left + card.width, other.left + other.width) - Math.max(card.left, other.left);
          const down =
            Math.min(card.top + card.height, other.top + other.height) - Math.max(card.top, other.top);
          // The overlap is measured against this card's own area, whichever lies on top. For a
          // card of 100 by 40 the limit is 1200: an overlap of 60 by 20 still passes, 61 by 20
          // doesn't.
          return across > 0 && down > 0 && across * down > 0.3 * card.width * card.height;
        });
      return {
        items: [view.drawn!.items.length, cards.length],
        outside: cards.filter(isOutside).length,
        covered: cards.filter(isCovered).length,
      };
    }, layout);
    expect(items[0]).toBeGreaterThan(20);
    expect(items[1]).toBe(items[0]);
    expect({ outside, covered }).toEqual({ outside: 0, covered: 0 });
  },
);

it('leaves no card behind in the window when its item goes out of sight', async () => {
  const { page } = session;
  await page.evaluate(async () => {
    const { diagram } = window.app!;
    for (const id of [0, 20]) {
      diagram.view.layout = id;
      await diagram.load({ scroll: true, force: true });
    }
  });
  const strays = () =>
    page.evaluate(() => {
      const { drawing, surface } = window.app!.diagram;
      const corner = surface.getBoundingClientRect();
      const isStray = (root: HTMLElement, left: number, top: number) => {
        const { x, y } = root.getBoundingClientRect();
        // A detached element measures as zero and would look misplaced, so it doesn't count.
        // Offsets of 3 and 4 make a distance of exactly 5, which is still tolerated.
        return root.isConnected && Math.hypot(x - corner.x - left, y - corner.y - top) > 5;
      };
      return [...drawing.labels.all()].filter(({ made, left, top }) => made && isStray(made.root, left, top))
        .length;
    });
  await expect.poll(strays).toBe(0);
});
