/*
 * Drives the 3D view of one shared page with mouse, keys, touch and wheel, and checks selection,
 * undo count and zoom. The scene is drawn on a canvas, so helpers get points to click from the
 * app's own places or from pixels, and wait for the scene to rest before places are read again.
 * The page lives for the whole run while the diagram is loaded anew before a test, so tests that
 * change data note the undo count first and go back to it.
 */
import { afterAll, beforeAll, beforeEach, expect, it } from 'vitest';
import { afterDrag, idsOf, settled, undoBackTo, undoSteps } from './diagramPlaces';
import { by, type Point, type Session, useFingers } from './driver';
import { openExample } from './openExample';

let session: Session;
beforeAll(async () => {
  // The size is fixed because tests use set points such as (150, 650) as empty ground; touch must
  // be on for the finger tests.
  session = await openExample({ hasTouch: true, viewport: { width: 1100, height: 700 } });
  await session.page.click('.id-show-3dview');
  await session.page.locator('.canvas6').waitFor();
  await settled(session.page);
});
afterAll(async () => {
  // Errors gather over the whole run, so a failure here may stem from an earlier test.
  expect(session.errors).toEqual([]);
  await session.close();
});

/** The scene is there, and nothing in it moves any more. */
const resting = () =>
  session.page.evaluate(async () => {
    const places = () => {
      const { diagram, views } = window.app!;
      // While an overlay or waiting animation is there, the list is empty and gives "[]", which
      // the loop below doesn't take for rest.
      const items = document.querySelector('.overlay, .waitanim') ? [] : (diagram.view.drawn?.items ?? []);
      return JSON.stringify(items.map(({ id }) => views.shown.placeOf(id)));
    };
    // Ten frames in a row must give the same text; one change after nine equal frames starts the
    // count at 0 again. A scene too small to give more than 100 characters would keep this waiting
    // until the test times out.
    for (let rests = 0, last = ''; rests < 10; ) {
      await new Promise(requestAnimationFrame);
      const now = places();
      rests = now.length > 100 && now === last ? rests + 1 : 0;
      last = now;
    }
  });

/** The lowest part of an item in the window, which is its body. */
const bodyOf = async (name: string): Promise<Point> => {
  const [id] = await idsOf(session.page, name);
  return session.page.evaluate((id) => {
    // Left 100, width 40 and bottom 300 give the point (120, 294).
    const { left, width, bottom } = window.app!.views.shown.placeOf(id)!;
    return { x: left + width / 2, y: bottom - 6 };
  }, id);
};

/** What is selected: names of items, or of those that a relation joins. */
const selected = () =>
  session.page.evaluate(() => {
    // A selected relation goes before selected items. Its ends are indexes into the drawn items
    // and come back in the order from, to, which the tests compare.
    const { selection, view } = window.app!.diagram;
    const { items, getItem } = view.drawn!;
    const relation = view.drawn!.getRelation(selection.relation);
    if (relation) return [relation.fromItem, relation.toItem].map((index) => items[index].text);
    return selection.items.map((id) => getItem.call(view.drawn, id)?.text);
  });

/** Middles of the two handles at the ends of the selected relation. */
const handles = () =>
  session.page.evaluate(() => {
    // The handles are found by their pixels. Adding pixel positions to the canvas's corner holds
    // as long as one canvas pixel is one CSS pixel.
    const canvas = document.querySelector<HTMLCanvasElement>('.tvl-3d-dragline')!;
    const { left, top } = canvas.getBoundingClientRect();
    const { data, width } = canvas.getContext('2d')!.getImageData(0, 0, canvas.width, canvas.height);
    const groups: { x: number; y: number; count: number }[] = [];
    // Pixels take four bytes with alpha last. With a width of 1100, index 4407 is pixel 1101, at x
    // 1 and y 1.
    for (let at = 3; at < data.length; at += 4) {
      if (data[at] < 250) continue;
      const [x, y] = [((at - 3) / 4) % width, Math.floor(at / 4 / width)];
      // Groups keep sums, so the middle is sum by count: pixels at x 10 and 12 give 22 / 2 = 11. A
      // pixel within 14 of a group's middle so far joins it, otherwise it begins a new group.
      const near = groups.find((one) => Math.hypot(one.x / one.count - x, one.y / one.count - y) < 14);
      if (near) Object.assign(near, { x: near.x + x, y: near.y + y, count: near.count + 1 });
      else groups.push({ x, y, count: 1 });
    }
    return groups.map(({ x, y, count }) => ({ x: left + x / count, y: top + y / count }));
  });

async function drag(from: Point, to: Point): Promise<void> {
  const { mouse } = session.page;
  await mouse.move(from.x, from.y);
  await mouse.down();
  // A short move and then four steps give the page several moves between press and release,
  // instead of one jump.
  await mouse.move(from.x + 9, from.y);
  await mouse.move(to.x, to.y, { steps: 4 });
  await mouse.up();
  await settled(session.page);
  await afterDrag(session.page);
  await resting();
}

const click = async (name: string) => {
  // The place is asked for at the time of the click, because turning the view or loading shifts
  // it.
  const { x, y } = await bodyOf(name);
  await session.page.mouse.click(x, y);
};
/**
 * An empty card doesn't match, so a count of 0 means that no card with text is there.
 */
const card = () => session.page.locator('.ttip', { hasText: /./ });
const bar = (name: 'item' | 'relation') => session.page.locator(`.${name}toolbar`);

/** Every test begins with few items, none of which stands before another. */
beforeEach(async () => {
  await session.page.evaluate(async () => {
    const { diagram } = window.app!;
    diagram.selection.select(-1);
    // Must be set before the load, which draws the items with it.
    diagram.view.maxLevels = 1;
    await diagram.load({ search: 'Giant Planets' });
  });
  await resting();
});

it('selects what is clicked, with its bar and card, and goes to it with the next click', async () => {
  const { page } = session;
  await click('Saturn');
  expect(await selected()).toEqual(['Saturn']);
  await card().waitFor();
  const before = (await bar('item').boundingBox())!;
  // The bar goes along with a view that is turned, and the end of that is no click.
  await page.mouse.move(200, 650);
  // Dragging empty ground turns the view. Were its release taken for a click, Saturn would lose
  // its selection, as it does with the click on empty ground at the end.
  await page.mouse.down();
  await page.mouse.move(160, 650, { steps: 3 });
  await page.mouse.up();
  await resting();
  expect(await selected()).toEqual(['Saturn']);
  expect((await bar('item').boundingBox())!.y).not.toBe(before.y);

  await click('Saturn');
  await card().waitFor();
  await click('Saturn');
  const [saturn] = await idsOf(page, 'Saturn');
  await expect.poll(() => page.evaluate(() => window.app!.session.root)).toBe(saturn);
  await resting();
  await page.mouse.click(150, 650);
  expect(await selected()).toEqual([]);
  expect([await bar('item').isVisible(), await card().count()]).toEqual([false, 0]);
});

it('keeps the bar of an item that is clicked just after the pointer has left another one', async () => {
  const { page } = session;
  await click('Saturn');
  // Takes the pointer off Saturn and onto its bar, so that the leaving comes just before the next
  // click.
  await bar('item').hover();
  let next = { name: '', x: 0, y: 0 };
  for (const name of ['Neptune', 'Uranus', 'Jupiter']) {
    const place = await bodyOf(name);
    // The point must hit the canvas itself, not a bar or card above it. Without a break, the last
    // free item of the list is taken.
    const isFree = ({ x, y }: Point) => document.elementFromPoint(x, y)?.matches('.canvas6');
    if (await page.evaluate(isFree, place)) next = { name, ...place };
  }
  // Listens before the click comes.
  const seen = await page.evaluateHandle(() => {
    const clicked = new Promise((resolve) =>
      window.addEventListener('click', resolve, { once: true, capture: true }),
    );
    // Timers end in their order, however busy the machine is.
    const later = clicked.then(() => new Promise((resolve) => setTimeout(resolve, 400)));
    // The promise is wrapped in an object because evaluateHandle would await a bare one, and the
    // click it waits for comes only afterwards.
    return { isOpen: later.then(() => window.app!.shell.besides.itemBar.isOpen) };
  });
  await page.mouse.click(next.x, next.y);
  expect(await seen.evaluate(({ isOpen }) => isOpen)).toBe(true);
  expect(await selected()).toEqual([next.name]);
});

it('connects items by dragging, and leads the end of a relation elsewhere', async () => {
  const { page } = session;
  const steps = await undoSteps(page);
  await click('Saturn');
  await drag(await bodyOf('Saturn'), await bodyOf('Uranus'));
  expect(await selected()).toEqual(['Saturn', 'Uranus']);
  const ends = await handles();
  expect(ends).toHaveLength(2);
  const uranus = await bodyOf('Uranus');
  // Handles come in the order of their pixels, which doesn't tell the ends apart; the one nearer
  // to Uranus is the end to lead away.
  const [end] = ends.sort((a, b) => distance(a, uranus) - distance(b, uranus));
  await drag(end, await bodyOf('Neptune'));
  expect(await selected()).toEqual(['Saturn', 'Neptune']);

  // Read before the click on empty ground takes the selection away. The middle between both
  // handles then serves as a point on the line.
  const [first, last] = await handles();
  await page.mouse.click(150, 650);
  await page.mouse.click((first.x + last.x) / 2, (first.y + last.y) / 2);
  expect(await selected()).toEqual(['Saturn', 'Neptune']);
  await bar('relation').waitFor();
  await page.keyboard.press('Delete');
  await expect.poll(selected).toEqual([]);
  // Takes back the drawing, the leading elsewhere and the deletion.
  await undoBackTo(page, steps);
});

/**
 * Being a const, this is set once the module has run through, which is before the tests that use
 * it begin.
 */
const distance = (a: Point, b: Point) => Math.hypot(a.x - b.x, a.y - b.y);

it('follows the tree by key, and lets nothing be clicked under a dialog', async () => {
  const { page } = session;
  await page.mouse.click(150, 650);
  for (const key of ['Home', 'ArrowDown', 'ArrowRight']) await page.keyboard.press(key);
  expect(await selected()).toEqual(['Jupiter']);
  await page.keyboard.press('F2');
  // Without this wait the click could reach the scene before the dialog covers it.
  await page.locator('.tvl-tabbed-dialog').waitFor();
  await click('Neptune');
  expect(await selected()).toEqual(['Jupiter']);
  await page.keyboard.press('Escape');
});

it('turns the view with two fingers also when the first is on a selected item', async () => {
  const { page } = session;
  const touch = await useFingers(page);
  const { x, y } = await bodyOf('Saturn');
  await page.touchscreen.tap(x, y);
  expect(await selected()).toEqual(['Saturn']);
  // Dragging from a selected item can draw a relation, which would add an undo step; an equal
  // count later shows that the first finger drew none.
  const steps = await undoSteps(page);
  const other = { x: 200, y: 250 };
  const before = await bodyOf('Uranus');
  await touch('touchStart', { x, y });
  // The first finger is named again because it stays down while the second comes. They then move
  // in opposite directions, the second from 200 to 140.
  await touch('touchStart', { x, y }, other);
  for (const way of [20, 40, 60])
    await touch('touchMove', { x: x + way, y }, { x: other.x - way, y: other.y });
  await touch('touchEnd');
  await resting();
  expect(await bodyOf('Uranus')).not.toEqual(before);
  expect(await undoSteps(page)).toBe(steps);
  expect(await selected()).toEqual(['Saturn']);
});

it('brings the viewer nearer when two fingers spread on a touchpad, and enlarges the diagram by Control and the wheel', async () => {
  const { page } = session;
  const look = () =>
    page.evaluate(() => {
      const { diagram, views } = window.app!;
      // The width of the first item tells how near the viewer is, and zoom is the diagram's own
      // setting, so the two gestures can be told apart.
      return { zoom: diagram.view.zoom, width: views.shown.placeOf(diagram.view.drawn!.items[0].id)!.width };
    });
  const before = await look();
  await page.mouse.move(550, 400);
  const input = await page.context().newCDPSession(page);
  // Modifier 2 is Control. Browsers report a touchpad pinch as a wheel event with Control set but
  // no key pressed, unlike the real key press further down.
  const spread = { type: 'mouseWheel', x: 550, y: 400, deltaX: 0, deltaY: -6, modifiers: 2 } as const;
  for (let step = 0; step < 10; step++) await input.send('Input.dispatchMouseEvent', spread);
  await resting();
  const near = await look();
  expect(near.width).toBeGreaterThan(1.15 * before.width);

  await page.keyboard.down('Control');
  await page.mouse.wheel(0, -100);
  await page.keyboard.up('Control');
  await expect.poll(async () => (await look()).zoom).toBeCloseTo(1.025 * before.zoom);
  expect(near.zoom).toBe(before.zoom);
});

// The last run leaves the page in the diagram view, which a test added below would start from.
it.each(['.id-show-3dview', '.id-show-diagramview'])(
  'scrolls the items of a category with a finger, which draws relations out of the list only sideways: %s',
  async (view) => {
    const { page } = session;
    const touch = await useFingers(page);
    await page.click(view);
    await settled(page);
    const list = page.locator('.tvl-items-in-category');
    if (!(await list.isVisible())) await page.click('.id-sidebar .id-items-in-category');
    // Waits for the twenty-first entry, so that the list has enough in it to scroll.
    await list.locator('[data-itemid]').nth(20).waitFor();
    await resting();
    // The panel may still be on its way.
    await list.click({ trial: true });
    const { x, y, width, height } = (await list.boundingBox())!;
    const from = { x: x + 60, y: y + height - 20 };
    const saturn = await bodyOf('Saturn');
    const steps = await undoSteps(page);
    // Both gestures end over Saturn, so only their first direction decides whether a relation is
    // drawn.
    const drop = async () => {
      await touch('touchMove', saturn);
      await touch('touchEnd');
      await afterDrag(page);
    };
    await touch('touchStart', from);
    for (const way of [50, 100, 150]) await touch('touchMove', by(from, 0, -way));
    await expect.poll(() => list.evaluate(({ scrollTop }) => scrollTop)).toBeGreaterThan(0);
    await drop();
    expect(await undoSteps(page)).toBe(steps);
    await touch('touchStart', from);
    // The start is 60 pixels inside the left edge, so moving by the full width ends 60 pixels
    // beyond the right one.
    for (const way of [50, width]) await touch('touchMove', by(from, way, 0));
    await drop();
    await expect.poll(() => undoSteps(page)).toBe(steps + 1);
    await undoBackTo(page, steps);
  },
);
