import { afterAll, beforeAll, expect, it } from 'vitest';
import { calm, idsOf, placeOf, settled } from './diagramPlaces';
import type { Session } from './driver';
import { openExample } from './openExample';

let session: Session;
beforeAll(async () => {
  session = await openExample({ viewport: { width: 900, height: 360 } });
  await session.page.evaluate(() =>
    window.app!.views.setDiagramProperties({ atran: 0 }, 'Without transitions'),
  );
});
afterAll(async () => {
  expect(session.errors).toEqual([]);
  await session.close();
});

const show = async (view: 'diagramview' | 'tableview' | '3dview') => {
  const { page } = session;
  await page.click(`.id-show-${view}`);
  await settled(page);
  await calm(page, view === 'tableview' ? '.tvl-tableviewcell' : '.itemtext');
};
const scrolled = (selector: string) =>
  session.page.locator(selector).evaluate(({ scrollLeft, scrollTop }) => [scrollLeft, scrollTop]);
const scroll = async (x: number, y: number, selector: string) => {
  const { page } = session;
  const before = await scrolled(selector);
  await page.mouse.move(300, 250);
  await page.mouse.wheel(x, y);
  await expect.poll(() => scrolled(selector)).not.toEqual(before);
  await calm(page, '.itemtext, .tvl-tableviewcell');
  return scrolled(selector);
};

it.each(['diagram', 'board'])('shows the same part of the %s after a look at the table', async (kind) => {
  const { page } = session;
  await page.evaluate((on) => window.app!.views.kanban!.showBoard(on), kind === 'board');
  await settled(page);
  await calm(page);
  const place = await scroll(60, 110, '.grixpage');
  await show('tableview');
  await show('diagramview');
  expect(await scrolled('.grixpage')).toEqual(place);
});

it('shows in the diagram what was selected in the table', async () => {
  const { page } = session;
  await page.evaluate(() => window.app!.views.kanban!.showBoard(false));
  await show('tableview');
  const [id] = await idsOf(page, 'Discoverers');
  await page.locator(`.tvl-tableviewbody [data-pid="${id}"]`).click();
  await show('diagramview');
  const fromMiddle = async (name: string) => {
    const { card } = await placeOf(page, name);
    return Math.hypot(card.x - 450, card.y - 180);
  };
  expect(await fromMiddle('Discoverers')).toBeLessThan(await fromMiddle('The Solar System'));
});

it('leaves a size that has just been changed with the view in which it was changed', async () => {
  const { page } = session;
  const zoomBy = (factor: number) =>
    page.evaluate((factor) => window.app!.editing.zoom.zoomBy(factor), factor);
  const zoom = () => page.evaluate(() => window.app!.diagram.view.zoom);
  await zoomBy(1.2);
  await show('tableview');
  await page.evaluate(() => window.app!.views.whenStill());
  expect(await zoom()).toBe(1);
  await show('diagramview');
  expect(await zoom()).toBe(1.2);
  await zoomBy(0);
  await expect.poll(zoom).toBe(1);
});

it('keeps the columns of the table scrolled as they were', async () => {
  await show('tableview');
  const place = await scroll(0, -60, '.tvl-tableviewbody');
  await show('diagramview');
  await show('tableview');
  expect(await scrolled('.tvl-tableviewbody')).toEqual(place);
});

it('stands in space where one stood, until the diagram is another one', async () => {
  const { page } = session;
  // Every pixel is drawn by the processor here.
  await page.setViewportSize({ width: 500, height: 300 });
  const standpoint = () =>
    page.evaluate(async () => {
      const { scene } = window.app!.views.scene!;
      await scene!.ready;
      for (const motion of scene!.motions) motion(Number.POSITIVE_INFINITY);
      scene!.controls.enableDamping = false;
      scene!.controls.update();
      return scene!.camera.position.toArray().map(Math.round);
    });
  const showScene = async () => {
    await show('3dview');
    await page.waitForFunction(() => window.app!.views.scene?.scene?.group);
    return standpoint();
  };
  const start = await showScene();
  await page.mouse.move(300, 200);
  await page.mouse.down();
  await page.mouse.move(400, 240, { steps: 3 });
  await page.mouse.up();
  const place = await standpoint();
  expect(place).not.toEqual(start);
  await show('diagramview');
  expect(await showScene()).toEqual(place);
  await show('diagramview');
  const [id] = await idsOf(page, 'Moons');
  await page.evaluate((root) => window.app!.diagram.load({ root }), id);
  expect(await showScene()).not.toEqual(place);
});

it('opens as a diagram what was left in space; only undoing the way out leads back there', async () => {
  const { page } = session;
  const mode = () => page.evaluate(() => window.app!.diagram.view.displayMode);
  const undo = async () => {
    await page.evaluate(() => window.app!.editing.undo.undoRedo(true, 1));
    await settled(page);
  };
  expect(await mode()).toBe(2);
  await page.reload();
  await settled(page);
  expect(await mode()).toBe(0);
  await page.evaluate(() => window.app!.views.setDiagramProperties({ lw: 2 }, 'Lines'));
  await undo();
  expect(await mode()).toBe(0);

  await show('3dview');
  await show('diagramview');
  await undo();
  expect(await mode()).toBe(2);
});
