import { afterAll, beforeAll, beforeEach, expect, it } from 'vitest';
import { calm, idsOf, relationPlace, settled } from './diagramPlaces';
import type { Session } from './driver';
import { openExample } from './openExample';

let session: Session;
beforeAll(async () => {
  session = await openExample();
  await session.page.evaluate(() =>
    window.app!.views.setDiagramProperties({ atran: 0 }, 'Without transitions'),
  );
});
afterAll(async () => {
  expect(session.errors).toEqual([]);
  await session.close();
});
beforeEach(async () => {
  await session.page.evaluate(() => window.app!.diagram.load({ root: 1, scroll: true }));
  await calm(session.page);
});

const find = (place: object) =>
  session.page.evaluate((place) => window.app!.views.places.find(place as never)?.toJSON(), place);
const show = (place: object, options = {}) =>
  session.page.evaluate(([place, options]) => window.app!.views.places.show(place as never, options), [
    place,
    options,
  ] as const);
const free = () => session.page.evaluate(() => window.app!.views.places.getFreeViewportRect());
const isIn = (place: DOMRect, area: Pick<DOMRect, 'left' | 'top' | 'right' | 'bottom'>) =>
  place.left >= area.left &&
  place.right <= area.right &&
  place.top >= area.top &&
  place.bottom <= area.bottom;

it('finds and shows what is out of sight in the diagram, where no panel covers it', async () => {
  const { page } = session;
  const [titan, core] = await idsOf(page, 'Titan', 'Core');
  const box = await page.locator(`.itemtext[data-pid="${titan}"]`).boundingBox();
  const { x, y, width, height } = await find({ item: titan });
  expect([x, y, width, height].map(Math.round)).toEqual([box!.x, box!.y, box!.width, box!.height]);
  const relation = await relationPlace(page, 'The Solar System', 'Moons');
  expect(await find({ relation: relation.id })).toMatchObject({ x: relation.x, y: relation.y });

  const zooms = await page.evaluate(async () => {
    const { core, diagram, editing } = window.app!;
    const zooms: number[] = [];
    const stop = core.changes.outlook.listen(() => zooms.push(diagram.view.zoom));
    await editing.zoom.setZoom(3);
    stop();
    return zooms;
  });
  expect(zooms).toEqual([3]);
  expect(isIn(await find({ item: titan }), await free())).toBe(false);
  expect(await show({ item: titan })).toBe(true);
  expect(isIn(await find({ item: titan }), await free())).toBe(true);
  // A panel that opens takes its part of the page.
  await page.click('.id-viewmode');
  await calm(page, '.id-viewmode-gallery');
  const panel = (await page.locator('.id-viewmode-gallery').boundingBox())!;
  expect((await free()).left).toBe(Math.round(panel.x + panel.width));
  await show({ item: core }, { duration: 0 });
  expect(isIn(await find({ item: core }), await free())).toBe(true);
  await page.click('.id-viewmode');
  await page.locator('.id-viewmode-gallery').waitFor({ state: 'hidden' });
  expect([await show({ item: 9999 }), await show({ relation: 9999 })]).toEqual([false, false]);
  await page.evaluate(() => window.app!.editing.zoom.setZoom(1));
});

it('leaves a card in the corner aside where more of what is to be seen has room', async () => {
  const { page } = session;
  const [tall, wide, card] = await page.evaluate(() => {
    const { presentation, views } = window.app!;
    const { callouts } = presentation;
    const id = callouts.screenplayShowCallout({
      anchor: false,
      dock: 'bottom-right',
      title: 'A',
      width: 300,
    });
    const room = (right: number, bottom: number) =>
      views.places.getFreeViewportRect({ left: 0, top: 0, right, bottom });
    const card = document.querySelector('.tvl-callout-card')!.getBoundingClientRect();
    const rooms = [room(300, 2000), room(3000, 200), { right: card.left, bottom: card.top }] as const;
    callouts.screenplayHideCallout(id);
    return rooms;
  });
  expect(tall.right).toBe(Math.round(card.right));
  expect(tall.bottom).toBeGreaterThan(card.bottom);
  expect(wide.bottom).toBe(Math.round(card.bottom));
  expect(wide.right).toBeGreaterThan(card.right);
});

it('finds the columns of a board, and points on which nothing lies', async () => {
  const { page } = session;
  await page.evaluate(async () => {
    await window.app!.diagram.load({ search: 'Giant Planets' });
    await window.app!.views.switching.setLayout(20);
  });
  await calm(page);
  const [saturn] = await idsOf(page, 'Saturn');
  const [column, card] = [await find({ column: 'giant PLANET' }), await find({ item: saturn })];
  expect(isIn(card, column)).toBe(true);
  expect(await find({ column: 'Giant' })).toBeUndefined();
  const point = await page.evaluate(
    ([within, card]) => {
      const near = { x: card.x + card.width / 2, y: card.y + card.height / 2 };
      return window.app!.views.places.findFreePoint({ near, within });
    },
    [column, card] as const,
  );
  // A click there picks the column.
  await page.mouse.click(point!.x, point!.y);
  await page.locator('.tvl-kanban-axisbar').waitFor();
  expect(await page.evaluate(() => window.app!.diagram.selection.items)).toEqual([]);
  await page.evaluate(() => window.app!.views.switching.setLayout(0));
});

it('measures the table, and selects an item in the column of another one', async () => {
  const { page } = session;
  await page.click('.id-show-tableview');
  await settled(page);
  const [moons] = await idsOf(page, 'Moons');
  await page.evaluate((root) => window.app!.diagram.load({ root }), moons);
  const seen = await page.evaluate((moons) => {
    const { diagram, views } = window.app!;
    const { places } = views;
    const [cell] = places.measureTableCells([moons!]).values();
    const focus = (item: number, root?: number) => {
      const isFound = places.focusTableCell(item, root);
      const selected = document.querySelector<HTMLElement>('.tvl-tableviewcell-selected');
      const column = selected?.closest<HTMLElement>('.tvl-tableviewcolumn');
      return [isFound, diagram.selection.items, Number(column?.dataset.pid)];
    };
    const report = places.measureView('visible');
    return { cell, all: report.drawn, first: focus(moons!), none: focus(9999)[0] };
  }, moons);
  const entry = page.locator(`.tvl-tableviewcolumn[data-pid="1"] .tvl-tableviewcell[data-pid="${moons}"]`);
  const { x, y } = (await entry.boundingBox())!;
  expect(seen.cell).toMatchObject({ id: moons, name: 'Moons', x, y });
  expect(seen.first).toEqual([true, [moons], 1]);
  expect([seen.none, seen.all > 10]).toEqual([false, true]);
  await page.click('.id-show-diagramview');
  await page.evaluate(() => window.app!.views.whenStill());
});

it('frames a scene in space while everything still moves, and keeps it so', async () => {
  const { page } = session;
  await page.evaluate(() => window.app!.views.setDiagramProperties({ atran: 1 }, 'With transitions'));
  await page.setViewportSize({ width: 800, height: 600 });
  await page.click('.id-show-3dview');
  await page.waitForFunction(() => window.app!.views.scene?.scene);
  await page.evaluate(() => window.app!.views.whenStill());
  const framed = () =>
    page.evaluate(() => {
      const { places } = window.app!.views;
      const { items = [] } = places.measureView('all');
      const { left, top, right, bottom } = places.getFreeViewportRect();
      const room = items.map(({ x, y, w, h }) => Math.min(x - left, y - top, right - x - w, bottom - y - h));
      return { count: items.length, room: Math.min(...room) };
    });
  const ended = await page.evaluate(async () => {
    const { diagram, views } = window.app!;
    const { places } = views;
    await diagram.load({ search: 'Giant Planets' });
    const isMoving = views.scene!.scene!.timeToArrive > 0;
    // A second flight takes over from the first, which ends.
    const first = places.animateCamera3D(places.fitCamera3D(40, 3)!, 60_000);
    await Promise.all([first, places.animateCamera3D(places.fitCamera3D(40)!, 100)]);
    await views.whenStill();
    return isMoving;
  });
  expect(ended).toBe(true);
  const first = await framed();
  expect(first.count).toBeGreaterThan(10);
  expect(Math.abs(first.room - 40)).toBeLessThan(3);

  await page.evaluate(async () => {
    const { diagram, views } = window.app!;
    views.places.cameraFollow3D = { margin: 60 };
    await diagram.load({ search: 'Moons' });
  });
  await expect.poll(async () => Math.abs((await framed()).room - 60)).toBeLessThan(3);
  const [titan] = await idsOf(page, 'Titan');
  await page.evaluate(() => {
    window.app!.views.places.cameraFollow3D = undefined;
  });
  expect(await show({ item: titan }, { middle: true })).toBe(true);
  const [sign, canvas] = [await find({ item: titan }), (await page.locator('.canvas6').boundingBox())!];
  expect(Math.abs(sign.x + sign.width / 2 - canvas.x - canvas.width / 2)).toBeLessThan(30);
});
