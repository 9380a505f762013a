import { afterAll, beforeAll, expect, test } from 'vitest';
import { openPage, type Session } from './driver';

let session: Session;
beforeAll(async () => {
  session = await openPage('tests/pages/icons.html');
  await session.page.waitForSelector('figure');
});
afterAll(() => session.close());

test('every drawing can be read and stays inside its box', async () => {
  const outside = await session.page.$$eval('#light figure', (figures) =>
    figures.flatMap((figure) => {
      const drawing = figure.querySelector('svg')!;
      const { x, y, width, height } = drawing.getBBox();
      const rim = 0.9;
      const fits = Math.min(x, y) >= rim && Math.max(x + width, y + height) <= 24 - rim;
      return fits || drawing.childElementCount === 0
        ? []
        : [`${figure.textContent} ${x} ${y} ${width} ${height}`];
    }),
  );
  expect(outside).toEqual([]);
  // The browser reports path data that it cannot read.
  expect(session.errors).toEqual([]);
});
