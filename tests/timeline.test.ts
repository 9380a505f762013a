/*
 * Operates the timeline panel below the diagram with real mouse, key and touch input and checks
 * the dates the host stores and the positions the panel reports. Most tests share one page with
 * the example loaded; beforeEach resets root, selection and visible range, and the function it
 * returns undoes what a test has changed. The panel is reached by named operations through call(),
 * and its drawing is asynchronous, so drawn() has to come between a change and a measurement.
 * Height, window size and the board are not reset there, so tests that change them put them back
 * themselves.
 */
import { afterAll, beforeAll, beforeEach, expect, it } from 'vitest';
import { calm, idsOf, placeOf, selectItems, settled, stateOf, undoBackTo, undoSteps } from './diagramPlaces';
import { type Point, type Session, useFingers } from './driver';
import { openExample } from './openExample';

let session: Session;
let newton = -1;
let steps = 0;

/** Calls an operation of the timeline by its name, as scripts do. */
const call = <T>(name: string, ...parameters: unknown[]) =>
  session.page.evaluate(
    ([name, parameters]) =>
      window.callControl(document.querySelector('.tvl-timeline'), name, ...parameters) as T,
    [name, parameters] as const,
  );
/**
 * Resolves once the panel has called back after drawing. Positions read earlier could still belong
 * to the previous range.
 */
const drawn = () =>
  session.page.evaluate(
    () =>
      new Promise<void>((done) => {
        window.callControl(document.querySelector('.tvl-timeline'), 'whendrawn', done);
      }),
  );
/**
 * The panel itself turns both texts into times, so they are read by its own rules. Promise.all
 * keeps the order, so the start stays first.
 */
const show = async (from: string, to: string) => {
  await call('setrange', ...(await Promise.all([from, to].map((date) => call('parsetime', date)))));
  await drawn();
};
interface EntryRect extends Point {
  left: number;
  right: number;
}
const entryOf = (item: number) => call<EntryRect>('getitemrect', item);

/** The data of an item as the host has it. */
const dataOf = (id: number): Promise<Record<string, string>> =>
  session.page.evaluate(async (id) => {
    const { database } = window.app!.session;
    const { o } = await window.requestAction({ action: 'getitem', id, database });
    // The dates are in the ud part of a JSON text. An item without such text yields undefined,
    // which the polling tests below simply try again.
    return JSON.parse(o || '{}').ud;
  }, id);

/**
 * Leaves the button pressed, so that a test can look at the state during the drag or press Escape.
 * The caller has to release it.
 */
const drag = async (from: Point, to: Point) => {
  await session.page.mouse.move(from.x, from.y);
  await session.page.mouse.down();
  await session.page.mouse.move(to.x, to.y, { steps: 4 });
};

beforeAll(async () => {
  session = await openExample();
  const { page } = session;
  // Without transitions a card is at its final place as soon as it is drawn, so measured positions
  // can be clicked.
  await page.evaluate(() => window.app!.views.setDiagramProperties({ atran: 0 }, 'Without transitions'));
  await page.click('.id-timeline');
  await page.waitForFunction(() => document.querySelector('.tvl-timeline-infotext')?.textContent);
  newton = await call<number>('finditembyname', 'Isaac Newton');
});
afterAll(async () => {
  expect(session.errors).toEqual([]);
  await session.close();
});
beforeEach(async () => {
  const { page } = session;
  await page.evaluate(() => window.app!.diagram.load({ root: 1, scroll: true }));
  await selectItems(page, []);
  await call('fitrange');
  await drawn();
  // Counted after the resets, so that undoing goes back to the state in which the test itself
  // begins.
  steps = await undoSteps(page);
  return () => undoBackTo(page, steps);
});

it('shares the height with the diagram, and leads from a date to its item', async () => {
  const { page } = session;
  const [diagram, panel] = await Promise.all(
    ['.diagramcontainer', '.tvl-timeline'].map((part) => page.locator(part).boundingBox()),
  );
  // The panel starts exactly where the diagram ends, with neither a gap nor an overlap.
  expect(diagram!.y + diagram!.height).toBeCloseTo(panel!.y);
  expect(panel!.y + panel!.height).toBeCloseTo(900);
  const { x, y } = await entryOf(await call('finditembyname', 'Galileo Galilei'));
  await page.mouse.click(x, y);
  await expect.poll(() => stateOf(page)).toMatchObject({ selected: ['Galileo Galilei'] });
});

it('leads from a date to its item also when that is clicked while the diagram loads', async () => {
  const { page } = session;
  const { x, y } = await entryOf(await call('finditembyname', 'Galileo Galilei'));
  let answer = () => {};
  // Holds back every answer of the host until answer() is called, which keeps the diagram loading
  // for as long as the test needs.
  const answered = new Promise<void>((resolve) => {
    answer = resolve;
  });
  await page.route('**/processaction.php', async (route) => {
    await answered;
    await route.continue();
  });
  // The void keeps evaluate() from waiting for the load, which cannot finish before answer() is
  // called further down.
  await page.evaluate(() => void window.app!.diagram.load());
  await page.locator('.overlay').waitFor({ state: 'attached' });
  await page.mouse.click(x, y);
  answer();
  await expect.poll(() => stateOf(page)).toMatchObject({ selected: ['Galileo Galilei'] });
  // Lets the handlers that were held back finish before the route goes, so none of them reaches
  // into the next test.
  await page.unrouteAll({ behavior: 'wait' });
});

it('shows the whole name of every date, also when the window becomes narrower', async () => {
  const { page } = session;
  const size = page.viewportSize()!;
  for (const width of [size.width, 900]) {
    await page.setViewportSize({ ...size, width });
    await calm(page);
    await drawn();
    const ends = await page.evaluate(() => {
      const line = document.querySelector('.tvl-timeline');
      const rightOf = (item: number) =>
        (window.callControl(line, 'getitemrect', item) as { labelRight: number } | undefined)?.labelRight;
      // Tries the ids 0 to 199. Those without an entry on the timeline count as 0 and do not
      // affect the maximum.
      return Array.from({ length: 200 }, (_, item) => rightOf(item) ?? 0);
    });
    // Without this, a timeline that shows nothing at all would pass the check of the right edge.
    expect(ends.filter(Boolean).length).toBeGreaterThan(5);
    expect(Math.max(...ends)).toBeLessThanOrEqual(width);
  }
  await page.setViewportSize(size);
  await calm(page);
});

it('makes room for what has none in sight, leaves some to the diagram, and says no longer that it has none', async () => {
  const { page } = session;
  const height = await call<number>('getheight');
  const tip = page.locator('.tvl-timeline-tooltip');
  // Clicks the counter of entries that have no room and returns the height the panel has
  // afterwards. The mouse stays where it is, so the tooltip has to vanish by itself.
  const openCounter = async () => {
    await drawn();
    const counter = await call<Point>('getoverflowrect');
    await page.mouse.move(counter.x, counter.y, { steps: 2 });
    expect(await tip.textContent()).toContain('Not enough room');
    await page.mouse.down();
    await page.mouse.up();
    await drawn();
    expect(await tip.isVisible()).toBe(false);
    return call<number>('getheight');
  };
  await call('setrange', Date.UTC(1000, 0), Date.UTC(3000, 0));
  // Over two thousand years the dates crowd together, and the panel grows to its limit of 70
  // percent: 0.7 * 900 = 630, with less than 5 pixels of tolerance.
  expect(await openCounter()).toBeCloseTo(0.7 * 900, -1);
  // Back to the initial height, so that the second measurement does not start from the enlarged
  // panel.
  await call('changeheight', height);
  await call('setrange', Date.UTC(1600, 0), Date.UTC(1700, 0));
  expect(await openCounter()).toBeLessThan(400);
  // When everything has room, the counter is either missing or placed to the left of the panel.
  // The -1 makes both cases pass the same comparison.
  const { x } = (await call<Point | undefined>('getoverflowrect')) ?? { x: -1 };
  expect(x).toBeLessThan((await page.locator('.tvl-timeline').boundingBox())!.x);
  await call('changeheight', height);
  await drawn();
});

it('moves the dates of the selected item by whole steps, as one undo step, and Escape puts them back', async () => {
  const { page } = session;
  const before = await dataOf(newton);
  await page.evaluate((root) => window.app!.diagram.load({ root, selection: [root] }), newton);
  await drawn();
  const { x, y } = await entryOf(newton);
  await drag({ x, y }, { x: x + 60, y });
  // Escape comes while the button is still down. Releasing it afterwards must not store anything,
  // which the count of undo steps after the second drag confirms.
  await page.keyboard.press('Escape');
  await page.mouse.up();
  await drawn();
  expect((await entryOf(newton)).x).toBeCloseTo(x);
  await drag({ x, y }, { x: x + 60, y });
  await page.mouse.up();
  await expect.poll(() => undoSteps(page)).toBe(steps + 1);
  await settled(page);
  const after = await dataOf(newton);
  // The shift depends on the scale, so it is taken from the birth and then expected of the death
  // too. With a shift of 12, for example, 1700-05-01 would become 1712-05-01: month and day stay,
  // and so does all other data.
  const years = Number(after.birth!.slice(0, 4)) - Number(before.birth!.slice(0, 4));
  expect(years).toBeGreaterThan(5);
  expect(after).toEqual({
    ...before,
    birth: before.birth!.replace(/^\d+/, (year) => String(Number(year) + years)),
    death: before.death!.replace(/^\d+/, (year) => String(Number(year) + years)),
  });
});

it('tells that a change was refused, and shows the entry where it was', async () => {
  const { page, errors } = session;
  await page.evaluate((root) => window.app!.diagram.load({ root, selection: [root] }), newton);
  await drawn();
  const { x, y, right } = await entryOf(newton);
  const isUpdate = (body: string | null) => body?.includes('action=updateitem') === true;
  // Refuses only updates of items. Other requests fall through, so the diagram can still load the
  // old state again.
  await page.route('**/*', (route) =>
    isUpdate(route.request().postData()) ? route.fulfill({ status: 423 }) : route.fallback(),
  );
  // Two pixels inside the right edge the pointer takes hold of the end and not of the whole entry.
  // The edge follows while the button is down, before the host has refused anything.
  await drag({ x: right - 2, y }, { x: right + 40, y });
  expect((await entryOf(newton)).right).toBeGreaterThan(right + 30);
  await page.mouse.up();
  await page.locator('.tvl-notice').waitFor();
  await drawn();
  const back = await entryOf(newton);
  expect([back.x, back.right].map(Math.round)).toEqual([x, right].map(Math.round));
  await page.unroute('**/*');
  // Takes the expected error out of the list, because afterAll accepts none.
  expect(errors.splice(0).join()).toContain('423');
});

it('gives an item from the diagram the date on which it is dropped, and stays there', async () => {
  const { page } = session;
  await selectItems(page, await idsOf(page, 'Neptune'));
  const [planets] = await idsOf(page, 'Rocky Planets');
  await show('2024-03-01', '2024-03-31');
  await calm(page);
  const { card } = await placeOf(page, 'Rocky Planets');
  await page.mouse.move(card.x, card.y, { steps: 3 });
  await page.locator('.itemselector').first().waitFor();
  const canvas = (await page.locator('.tvl-timeline-canvas').boundingBox())!;
  // From 1 to 31 March there are 30 days, and the 10th lies between 9/30 and 10/30 of the width.
  // 9.5/30 is its middle, so the drop is clearly within that day.
  const tenth = { x: canvas.x + (canvas.width * 9.5) / 30, y: canvas.y + 50 };
  await drag(card, tenth);
  await page.mouse.up();
  await expect.poll(() => dataOf(planets!)).toEqual({ start: '2024-03-10' });
  await expect.poll(() => call('containsitem', planets)).toBe(true);
  await settled(page);
  // The entry begins with the day and not at the pointer, hence 9/30 here. The tolerance is just
  // under 5 pixels.
  expect((await entryOf(planets!)).x).toBeCloseTo(canvas.x + (canvas.width * 9) / 30, -1);
});

it('stays at the dates in sight while a card with other dates is dragged to them', async () => {
  const { page } = session;
  const [group] = await idsOf(page, 'A New Sky');
  await page.evaluate(async (root) => {
    const { diagram, views } = window.app!;
    await diagram.load({ root, scroll: true });
    await views.kanban!.showBoard(true);
  }, group);
  await show('2024-03-01', '2024-03-31');
  await calm(page);
  const before = await call('getrange');
  const { card } = await placeOf(page, 'Isaac Newton');
  const canvas = (await page.locator('.tvl-timeline-canvas').boundingBox())!;
  // The button stays down at first. Dragging selects Newton, whose dates are far from 2024, and
  // this selection must not pull the timeline away from the place where the card is to be dropped.
  await drag(card, { x: canvas.x + canvas.width / 2, y: canvas.y + 50 });
  expect(await stateOf(page)).toMatchObject({ selected: ['Isaac Newton'] });
  expect(await call('getrange')).toEqual(before);
  await page.mouse.up();
  await expect.poll(() => dataOf(newton)).toMatchObject({ birth: expect.stringMatching(/^2024-03/) });
  await settled(page);
  expect(await call('getrange')).toEqual(before);
  // The board is not closed by the reset before each test and would change what the next ones see.
  await page.evaluate(() => window.app!.views.kanban!.showBoard(false));
});

it('moves and zooms with wheel, keys and fingers', async () => {
  const { page } = session;
  const range = () => call<{ from: number; to: number }>('getrange');
  const span = async () => {
    const { from, to } = await range();
    return to - from;
  };
  const canvas = page.locator('.tvl-timeline-canvas');
  const { x, y, width } = (await canvas.boundingBox())!;
  const middle = { x: x + width / 2, y: y + 60 };
  const all = await span();
  await page.mouse.move(middle.x, middle.y);
  await page.mouse.wheel(0, -100);
  // One notch of the wheel makes the visible span smaller by the factor 1.2. Dividing by the full
  // span makes the check independent of the dates in the example.
  await expect.poll(async () => (await span()) / all).toBeCloseTo(1 / 1.2);
  await canvas.focus();
  await page.keyboard.press('Home');
  await expect.poll(async () => (await span()) / all).toBeCloseTo(1);
  const { from } = await range();
  await page.keyboard.press('ArrowRight');
  // An arrow key moves the range by 15 percent of its span, without changing the span.
  await expect.poll(async () => ((await range()).from - from) / all).toBeCloseTo(0.15);

  const touch = await useFingers(page);
  const finger = (dx: number) => ({ x: middle.x + dx, y: middle.y });
  await touch('touchStart', finger(-50), finger(50));
  // The zoom counts from this first movement. The fingers are then 120 pixels apart and end at
  // 200, so 120 / 200 = 0.6 of the span remains. Counted from the touch at 100 pixels it would be
  // 0.5.
  await touch('touchMove', finger(-60), finger(60));
  await touch('touchMove', finger(-100), finger(100));
  await touch('touchEnd');
  await drawn();
  expect((await span()) / all).toBeCloseTo(0.6, 1);
});

it('comes back with a saved view, also when the page is opened again', async () => {
  const { page } = session;
  await page.evaluate(() => {
    const { savedViews } = window.app!.shell;
    savedViews.capture(false, { name: 'With dates', saveRoot: false, initial: false });
  });
  // Closed after the view was captured, so the panel can come back only through the view.
  await page.click('.tvl-timeline-close');
  const panel = page.locator('.tvl-timeline');
  await panel.waitFor({ state: 'hidden' });
  await page.evaluate(() => window.app!.shell.savedViews.choose(0));
  await panel.waitFor();
  await settled(page);
  // This time no view is chosen: the page has to reopen the panel from what it has kept.
  await page.reload();
  await settled(page);
  await calm(page);
  await panel.waitFor();
});

it('leaves the diagram room below the toolbar on a phone held sideways', async () => {
  const size = { width: 740, height: 360 };
  const phone = await openExample({ viewport: size, screen: size, hasTouch: true, isMobile: true });
  const { page } = phone;
  await page.tap('.id-timeline >> visible=true');
  await page.locator('.tvl-timeline').waitFor();
  // 300 of the 360 pixels would leave 60 for toolbar and diagram together. The panel has to take
  // less than it is asked to, so that more than 100 remain below the toolbar.
  await page.evaluate(() => window.callControl(document.querySelector('.tvl-timeline'), 'changeheight', 300));
  const [bar, panel] = await Promise.all(
    ['.quickaccesstoolbar', '.tvl-timeline'].map((part) => page.locator(part).boundingBox()),
  );
  expect(panel!.y - bar!.y - bar!.height).toBeGreaterThan(100);
  await phone.close();
});
