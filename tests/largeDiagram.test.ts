import { expect, it } from 'vitest';
import { makeKnowledgeBase } from '../bench/diagram/knowledgeBase';
import { calm, settled } from './diagramPlaces';
import { openPage } from './driver';
import { openExample } from './openExample';

it('goes from the scaled picture of a large diagram straight to the new one, which follows the hand', async () => {
  const { page, host, errors, close } = await openPage('tests/pages/component.html');
  const id = await makeKnowledgeBase(host, 700);
  await page.goto(`${host.address}tests/pages/component.html?kb=${id}`);
  await settled(page);
  await calm(page);
  const { before, sizes, drags, zoomedOn } = await page.evaluate(async () => {
    const { diagram, editing } = window.app!;
    const { drawing, page, view } = diagram;
    const { diagram: moving } = drawing.elements;
    const { rootId } = view.drawn!;
    const label = () => drawing.labels.get(rootId)!;
    const size = () => (moving.hidden ? label().made!.root.getBoundingClientRect().width : label().width);
    const before = size();
    editing.zoom.preview(2);
    const sizes: number[] = [];
    let drags = 0;
    let zoomedOn = 0;
    let isDone = false;
    void editing.zoom.setZoom(2).then(() => {
      isDone = true;
    });
    while (!isDone) {
      await new Promise(requestAnimationFrame);
      sizes.push(size());
      if (moving.hidden) continue;
      editing.zoom.preview(2.2);
      zoomedOn ||= moving.getBoundingClientRect().width / moving.offsetWidth;
      editing.zoom.preview(2);
      // Someone drags the page before the diagram has come to rest.
      page.scrollBy(300, 0);
      drags++;
    }
    return { before, sizes, drags, zoomedOn };
  });
  for (const size of sizes) expect(size / before).toBeCloseTo(2, 1);
  expect(drags).toBeGreaterThan(0);
  expect(zoomedOn).toBeCloseTo(1.1, 2);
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

it('is drawn at once also with an item far away, and with thousands of relations between two items', async () => {
  const { page, errors, close } = await openExample();
  const times = await page.evaluate(async () => {
    const { diagram, knowledge, session } = window.app!;
    const { drawing, view } = diagram;
    const draw = async () => {
      await diagram.load({ force: true, duration: 0 });
      const times = [1, 2].map(() => {
        const start = performance.now();
        drawing.drawFrame(1000);
        return performance.now() - start;
      });
      return Math.min(...times);
    };
    const usual = await draw();
    const { root } = session;
    const [id, other] = view.drawn!.items.flatMap((item) => (item.layoutParentId === root ? item.id : []));
    const far = { [view.shiftKey]: { [root]: { x: 1e7, y: 0 } } };
    await knowledge.items.updateProperties(new Map([[id, JSON.stringify(far)]]), 'Far');
    const withFar = await draw();
    const isFar = view.drawn!.getItem(id)!.after.x > 9e6;
    const r = Array.from({ length: 2000 }, (_, index) => ({
      r: -2 - index,
      f: root,
      t: other,
      n: `${index}`,
    }));
    await knowledge.import({ r }, 'Many');
    return { isFar, far: withFar / usual, many: (await draw()) / usual };
  });
  expect(times.isFar).toBe(true);
  expect(times.far).toBeLessThan(10);
  expect(times.many).toBeLessThan(100);
  expect(errors).toEqual([]);
  await close();
});

it('shows no lines between the pictures of a diagram that is scaled', async () => {
  const { page, errors, close } = await openExample({ deviceScaleFactor: 1.1 });
  await page.evaluate(() => {
    const { layers, elements } = window.app!.diagram.drawing;
    const blue = 'rgb(32, 64, 160)';
    for (const { style } of [elements.textLayer, elements.background]) style.visibility = 'hidden';
    const steps = layers.prepare((context, { left, top, right, bottom }) => {
      context.fillStyle = blue;
      context.fillRect(left, top, right - left, bottom - top);
      return () => false;
    });
    while (!steps.next().done);
  });
  const clip = { x: 400, y: 300, width: 600, height: 400 };
  for (const factor of [0.61, 0.9, 1.37]) {
    await page.evaluate(async (factor) => {
      window.app!.diagram.drawing.scaling.show(factor);
      await new Promise(requestAnimationFrame);
    }, factor);
    const picture = (await page.screenshot({ clip })).toString('base64');
    const colors = await page.evaluate(async (picture) => {
      const image = new Image();
      image.src = `data:image/png;base64,${picture}`;
      await image.decode();
      const context = new OffscreenCanvas(image.width, image.height).getContext('2d')!;
      context.drawImage(image, 0, 0);
      const { data } = context.getImageData(0, 0, image.width, image.height);
      return [...new Set(new Uint32Array(data.buffer))].map((color) => color.toString(16));
    }, picture);
    expect(colors, `scaled to ${factor}`).toEqual(['ffa04020']);
  }
  expect(errors).toEqual([]);
  await close();
});
