import { expect, it } from 'vitest';
import { exampleNames } from '../scripts/makeExample';
import { settled } from './diagramPlaces';
import { openPage } from './driver';
import { exampleData } from './exampleData';
import type {} from './pages/component';

const viewport = { width: 1280, height: 720 };
const kanban = 20;

it.each(exampleNames)('shows each view of %s whole, in letters that can be read', async (name) => {
  const data = await exampleData(name);
  const session = await openPage('tests/pages/component.html', {
    data,
    viewport,
    reducedMotion: 'reduce',
  });
  const { page } = session;
  await settled(page);
  const views = await page.evaluate(() =>
    window.app!.shell.savedViews.list.map(({ n, tv, dl }) => ({ n, tv, dl })),
  );
  expect(views.length).toBeGreaterThanOrEqual(5);
  for (const [index, { n, tv, dl }] of views.entries()) {
    // What is scrolled or flown through need not be seen at once.
    if (tv || dl === kanban) continue;
    await page.evaluate((index) => window.app!.shell.savedViews.choose(index), index);
    await settled(page);
    const flaws = await page.evaluate(async () => {
      const { diagram, views } = window.app!;
      await diagram.whenDrawn();
      const items = diagram.view.drawn!.items.filter((item) => item.after.radius > 0);
      return items.flatMap(({ id, text }) => {
        const place = views.shown.look().item(id)!;
        const free = views.places.getFreeViewportRect(place);
        const isCut =
          place.left < free.left ||
          place.top < free.top ||
          place.right > free.right ||
          place.bottom > free.bottom;
        const letters = (diagram.drawing.labels.get(id)!.wish.textSize * diagram.view.zoom) / 10;
        return isCut || letters < 11 ? [`${text}: ${isCut ? 'cut off' : `${letters} px`}`] : [];
      });
    });
    expect(flaws, n).toEqual([]);
  }
  await session.close();
});
