import { expect, it } from 'vitest';
import { makeKnowledgeBase } from '../bench/diagram/knowledgeBase';
import { calm, settled } from './diagramPlaces';
import { openPage } from './driver';

it('goes from the scaled picture of a large diagram straight to the new one, which follows the hand', async () => {
  const { page, host, errors, close } = await openPage('tests/pages/component.html');
  const id = await makeKnowledgeBase(host, 700);
  await page.goto(`${host.address}tests/pages/component.html?kb=${id}`);
  await settled(page);
  await calm(page);
  const { before, sizes, drags } = await page.evaluate(async () => {
    const { diagram, editing, shell } = window.app!;
    const { drawing, page, view } = diagram;
    const { diagram: moving } = drawing.elements;
    const { rootId } = view.drawn!;
    const label = () => drawing.labels.get(rootId)!;
    const size = () => (moving.hidden ? label().made!.root.getBoundingClientRect().width : label().width);
    const before = size();
    shell.previewZoom(2);
    const sizes: number[] = [];
    let drags = 0;
    let isDone = false;
    void editing.zoom.setZoom(2).then(() => {
      isDone = true;
    });
    while (!isDone) {
      await new Promise(requestAnimationFrame);
      sizes.push(size());
      if (moving.hidden) continue;
      // Someone drags the page before the diagram has come to rest.
      page.scrollBy(300, 0);
      drags++;
    }
    return { before, sizes, drags };
  });
  for (const size of sizes) expect(size / before).toBeCloseTo(2, 1);
  expect(drags).toBeGreaterThan(0);
  const bare = await page.evaluate(() => {
    const tiles = [...document.querySelectorAll('.tvl-tiles > canvas')].filter((tile) =>
      tile.checkVisibility({ visibilityProperty: true }),
    );
    const { left, top, right, bottom } = window.app!.diagram.page.getBoundingClientRect();
    const corners = [left + 1, right - 20].flatMap((x) => [top + 1, bottom - 20].map((y) => ({ x, y })));
    return corners.filter(({ x, y }) =>
      tiles.every((tile) => {
        const box = tile.getBoundingClientRect();
        return x < box.left || x > box.right || y < box.top || y > box.bottom;
      }),
    );
  });
  expect(bare).toEqual([]);
  expect(errors).toEqual([]);
  await close();
});
