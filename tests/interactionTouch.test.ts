/*
 * Drives the diagram by touch in one phone-sized page that the tests of this suite share. The
 * setup before a test clears the selection, turns edit mode on and loads root 1 again, but items
 * and boards made earlier stay. Single taps go through the page's touchscreen, while drags and
 * pinches go through gesture, which sends raw touch events by way of touch. Tests usually ask
 * placeOf where an item is, act on that point, wait until the diagram has settled and then compare
 * selection, scroll position, zoom or the number of undo steps. Places must be asked for again
 * after scrolling or zooming.
 */
import { afterAll, beforeAll, beforeEach, expect, it } from 'vitest';
import { calm, placeOf, settled, stateOf, undoSteps } from './diagramPlaces';
import { type Point, type Session, useFingers } from './driver';
import { openExample } from './openExample';

let session: Session;
/**
 * Sends one raw touch event with the points of the fingers. It belongs to the page of the session,
 * so it can be made only after that is open.
 */
let touch: Awaited<ReturnType<typeof useFingers>>;
beforeAll(async () => {
  // Tapping through the touchscreen needs hasTouch. The width of 414 is what the number 207 in the
  // tests below relies on: it is the middle of the page.
  session = await openExample({
    hasTouch: true,
    isMobile: true,
    viewport: { width: 414, height: 800 },
  });
  touch = await useFingers(session.page);
});
afterAll(async () => {
  // Errors gather over the whole run, so a failure here can stem from any test above, not just the
  // last one.
  expect(session.errors).toEqual([]);
  await session.close();
});
beforeEach(async () => {
  await session.page.evaluate(async () => {
    const { diagram, shell } = window.app!;
    // The id -1 stands for no item, so a test can expect an empty selection at its start. The zoom
    // is not set back here; the later tests that need a scale of 1 set it themselves.
    diagram.selection.select(-1);
    await shell.switchEditMode(true);
    await diagram.load({ root: 1, scroll: true });
  });
  await settled(session.page);
});

/** Fingers go down, move in steps and are lifted. */
async function gesture(from: Point[], to: Point[], held = 0) {
  await touch('touchStart', ...from);
  // A finger that rests before it moves can mean something else than one that moves at once; the
  // whiteboard test passes 450 ms for that.
  await session.page.waitForTimeout(held);
  // Seven moves are sent. The first, with part 0, repeats the starting points, and the last, with
  // part 1, lands exactly on the targets.
  for (let step = 0; step <= 6; step++) {
    const part = step / 6;
    // Start and target are paired by index, so both lists need the same fingers in the same order.
    // A finger going from x 267 to 297 advances by 5 at each step.
    const between = from.map(({ x, y }, i) => ({ x: x + (to[i].x - x) * part, y: y + (to[i].y - y) * part }));
    await touch('touchMove', ...between);
  }
  await touch('touchEnd');
}

it('selects an item with a tap and opens its dialog with two; the card leaves the item in sight', async () => {
  const { page } = session;
  const { card } = await placeOf(page, 'Spacecraft');
  await page.touchscreen.tap(card.x, card.y);
  await page.locator('.ttip').waitFor();
  expect((await stateOf(page)).selected).toEqual(['Spacecraft']);
  // The topmost element at the tapped point must still belong to an item. If the card lay over it,
  // closest would find no item text and covered would be true.
  const covered = await page.evaluate(
    ({ x, y }) => !document.elementFromPoint(x, y)!.closest('.itemtext'),
    card,
  );
  expect(covered).toBe(false);

  const { card: other } = await placeOf(page, 'Rocky Planets');
  await page.touchscreen.tap(other.x, other.y);
  // The pause keeps the two taps apart but near enough in time to count as a pair.
  await page.waitForTimeout(100);
  await page.touchscreen.tap(other.x, other.y);
  await page.locator('.tvl-tabbed-dialog').waitFor();
  await page.locator('.tvl-tabbed-dialog .id-edit-cancel').tap();
  // The page is shared, so a dialog left open would catch the taps of later tests.
  await page.locator('.tvl-tabbed-dialog').waitFor({ state: 'detached' });
});

it('lets the next tap through the bar that has just come up over other items', async () => {
  const { page } = session;
  const { card } = await placeOf(page, 'Spacecraft');
  // A hit test passes over elements without pointer events, so this turns true only when the bar
  // itself takes touches at a point 20 pixels inside its corner.
  const isReached = () =>
    page.evaluate(() => {
      const bar = document.querySelector('.itemtoolbar')!;
      const { left, top } = bar.getBoundingClientRect();
      return bar.contains(document.elementFromPoint(left + 20, top + 20));
    });
  // Not awaited yet: the watch has to run in the page before the tap, or the first moment of the
  // bar could be missed.
  const atFirst = page.evaluate(async () => {
    const bar = document.querySelector('.itemtoolbar')!;
    while (!bar.checkVisibility()) await new Promise(requestAnimationFrame);
    // A slow phone draws it late.
    const shown = performance.now() + 500;
    // Blocks the page's thread for half a second, so that timers started when the bar appeared are
    // overdue.
    while (performance.now() < shown);
    // Lets such overdue timers run before the style is read. A delay counted merely from the
    // moment of showing would have ended by then, and the bar would already take the tap.
    await new Promise((resolve) => setTimeout(resolve, 10));
    return getComputedStyle(bar).pointerEvents;
  });
  await page.touchscreen.tap(card.x, card.y);
  expect(await atFirst).toBe('none');
  await expect.poll(isReached).toBe(true);
});

it.each([
  ['nothing but its name', {}, false],
  ['a link', { u: 'https://example.org' }, true],
])('opens a card over the neighbours only when it tells something new: %s', async (_, more, opens) => {
  const { page } = session;
  // The answer made up below has to carry the id that the item really has in this knowledge base.
  const item = await page.evaluate(
    () => window.app!.diagram.view.reply!.i.find(({ n }) => n === 'Spacecraft')!.i,
  );
  await page.route('**/processaction.php', (route) => {
    // The ampersand ends the name of the action, so other actions that merely begin alike go on to
    // the server.
    if (!route.request().postData()?.includes('action=tooltip&')) return route.continue();
    // The fields of the case come last and replace the empty ones: with a link, u is filled,
    // otherwise text, attachments and link all stay empty.
    return route.fulfill({ json: { r: 0, i: item, n: 'Spacecraft', t: '', a: [], u: '', ...more } });
  });
  const { card } = await placeOf(page, 'Spacecraft');
  // Waiting starts before the tap, since an answer that came in between would go unnoticed.
  const answered = page.waitForResponse((reply) => !!reply.request().postData()?.includes('action=tooltip&'));
  await page.touchscreen.tap(card.x, card.y);
  await answered;
  // That a card stays away cannot be waited for, so the check comes a fixed time after the answer.
  await page.waitForTimeout(300);
  expect(await page.locator('.ttip').isVisible()).toBe(opens);
  // The bar comes up in both cases, whether or not a card opens.
  await page.locator('.itemtoolbar').waitFor();
  // Without this the made-up answers would reach into the following tests.
  await page.unrouteAll();
});

it.each([
  ['item', 135],
  ['relation', 100],
])('opens the bar of the uppermost %s below the quick-access bar', async (kind, height) => {
  const { page } = session;
  // Only with something to tell a card opens.
  await page.route('**/processaction.php', async (route) => {
    if (!/action=(?:tooltip|reltip)&/.test(route.request().postData() ?? '')) return route.continue();
    // The real answer is fetched and just its text replaced, so the rest still fits the item or
    // relation that was tapped.
    const response = await route.fetch();
    return route.fulfill({ json: { ...(await response.json()), t: 'More about it' } });
  });
  // Above it there is room for its bar, but only over the other.
  const { x, y } = await page.evaluate(
    ([kind, height]) => {
      const { page, surface, drawing, view } = window.app!.diagram;
      const { items, relations } = view.drawn!;
      // Centres of item labels, or anchors of relation labels, in coordinates of the drawing.
      // Relations without an anchor drop out through the empty list.
      const places =
        kind === 'item'
          ? items.map(({ id }) => {
              const { left, top, width, height } = drawing.labels.get(id)!;
              return { x: left + width / 2, y: top + height / 2 };
            })
          : relations.flatMap((relation) => relation.getLabelAnchor() ?? []);
      const place = places.reduce((upper, other) => (other.y < upper.y ? other : upper));
      // Brings the place to the middle of the width and as far below the upper edge as the case
      // says, 135 or 100 pixels.
      page.scrollTo(place.x - 207, place.y - height);
      // Read after scrolling, because the surface moves with it; its corner turns the place into
      // coordinates of the window, which a tap needs.
      const { left, top } = surface.getBoundingClientRect();
      return { x: left + place.x, y: top + place.y };
    },
    [kind, height] as const,
  );
  // Scrolling stops at the edges of the page. This makes sure the place really got near the top,
  // below 155 for the item and below 120 for the relation, as otherwise the test would prove
  // nothing.
  expect(y).toBeLessThan(height + 20);
  await page.touchscreen.tap(x, y);
  const bar = page.locator(`.${kind}toolbar`);
  await bar.waitFor();
  const [box, other] = [await bar.boundingBox(), await page.locator('.quickaccesstoolbar').boundingBox()];
  expect(box!.y).toBeGreaterThanOrEqual(other!.y + other!.height);
  expect(box!.y).toBeGreaterThan(y);
  const card = page.locator('.ttip');
  // The card may come later than the bar. Until it has a box the value is undefined, which fails
  // the comparison and makes the poll try again.
  await expect
    .poll(async () => (await card.boundingBox())?.y, { timeout: 10_000 })
    .toBeGreaterThanOrEqual(box!.y + box!.height);
  await page.unrouteAll();
});

it('stays at the item when a change is undone from its bar, far from the root', async () => {
  const { page } = session;
  await page.evaluate(async () => {
    const { diagram, knowledge } = window.app!;
    // Begins with -1, the parent of an item without one. Each new item then hangs below the one
    // made before it, which gives six levels.
    const chain = [-1];
    for (const name of ['Link 0', 'Link 1', 'Link 2', 'Link 3', 'Link 4', 'Link 5']) {
      const made = await knowledge.items.create({ name, parent: chain.at(-1) }, 'New item');
      chain.push(made.itemId);
    }
    diagram.view.maxLevels = 12;
    // chain[1] is the first item made, so the last one lies five levels away from the root.
    await diagram.load({ root: chain[1], scroll: true });
    await window.app!.views.shown.scrollTo(chain.at(-1)!, 60, 0);
  });
  await calm(page);
  const { card } = await placeOf(page, 'Link 5');
  await page.touchscreen.tap(card.x, card.y);
  // Counted before the change, so that one step more shows it was recorded and the same number
  // again shows it was undone.
  const steps = await undoSteps(page);
  await page.locator('.itemtoolbar .id-format-item-font-larger').tap();
  await expect.poll(() => undoSteps(page)).toBe(steps + 1);
  await calm(page);
  await page.locator('.itemtoolbar .id-undo').tap();
  await expect.poll(() => undoSteps(page)).toBe(steps);
  await calm(page);
  const { card: now } = await placeOf(page, 'Link 5');
  // Undoing draws the diagram anew. The item may shift a little, but a jump back to the root would
  // take it much further than 60 pixels.
  expect(Math.hypot(now.x - card.x, now.y - card.y)).toBeLessThan(60);
  const bar = (await page.locator('.itemtoolbar').boundingBox())!;
  // The bar may stand above or below the item, so the nearer one of its two edges counts.
  expect(Math.min(Math.abs(bar.y - now.y), Math.abs(bar.y + bar.height - now.y))).toBeLessThan(120);

  // Where the item is out of sight, its bar is, too.
  await page.evaluate(() => window.app!.diagram.load({ root: 1, scroll: true }));
  expect(await page.locator('.itemtoolbar').isVisible()).toBe(false);
});

it('has the link of an item within reach of a finger that lands beside its small button', async () => {
  const found = await session.page.evaluate(() => {
    const { page } = window.app!.diagram;
    const before = [page.scrollLeft, page.scrollTop] as const;
    const found = [...document.querySelectorAll('.itemtext > .tvl-iconbtn')].flatMap((button) => {
      // Without animation, so that the box read next is already the final one.
      button.scrollIntoView({ block: 'center', inline: 'center', behavior: 'instant' });
      const { left, right, top, bottom } = button.getBoundingClientRect();
      const at = (x: number) => document.elementFromPoint(x, (top + bottom) / 2);
      // A button whose own middle cannot be hit says nothing and is left out. For the others, a
      // point 12 pixels left of the visible box has to reach the button too.
      return button.contains(at((left + right) / 2)) ? [at(left - 12) === button] : [];
    });
    page.scrollTo(...before);
    return found;
  });
  expect(found).toContain(true);
});

it('moves the page with one finger, also from an item, and selects nothing by that', async () => {
  const { page } = session;
  const scrolled = () => page.evaluate(() => window.app!.diagram.page.scrollLeft);
  const before = await scrolled();
  const { card } = await placeOf(page, 'The Solar System');
  await gesture([card], [{ x: card.x - 90, y: card.y }]);
  // The finger goes 90 pixels to the left, so the page has to scroll at least that far to the
  // right.
  expect(await scrolled()).toBeGreaterThanOrEqual(before + 90);
  expect((await stateOf(page)).selected).toEqual([]);
});

it('changes the size with two fingers, within its limits', async () => {
  const { page } = session;
  const pinch = async (from: number, to: number) => {
    // Both fingers keep the same distance from the middle of the page, so their centre stays put
    // while they spread or close.
    const pair = (reach: number): Point[] => [
      { x: 207 - reach, y: 600 },
      { x: 207 + reach, y: 600 },
    ];
    const before = await page.evaluate(() => window.app!.diagram.view.zoom);
    await gesture(pair(from), pair(to));
    // Waits for a change of the zoom, so a pinch that leaves it as it was would run into the
    // timeout.
    await page.waitForFunction((before) => window.app!.diagram.view.zoom !== before, before);
    await settled(page);
    return page.evaluate(() => window.app!.diagram.view.zoom);
  };
  // The three pinches build on each other. The first gives 90 / 60 = 1.5. The second would give
  // 1.5 * 9 = 13.5 and stops at 3. The third would give 3 / 18, about 0.17, and stops at a third.
  expect(await pinch(60, 90)).toBeCloseTo(1.5);
  expect(await pinch(20, 180)).toBe(3);
  expect(await pinch(180, 10)).toBeCloseTo(1 / 3);
});

it.each([
  ['first', [0, 1]],
  ['second', [1, 0]],
])('moves no item when the %s of two fingers is on its shape', async (_, order) => {
  const { page } = session;
  const steps = await undoSteps(page);
  const { id } = await placeOf(page, 'The Sun');
  await page.evaluate(async (id) => {
    const { diagram, editing } = window.app!;
    await editing.zoom.setZoom(1);
    diagram.selection.select(id);
    const { x, y } = diagram.view.drawn!.getItem(id)!.after;
    // Puts the item in the middle of the width and 400 pixels down, which leaves room for the
    // second finger 200 pixels below it.
    diagram.page.scrollTo(x - 207, y - 400);
  }, id);
  const { x, y } = await placeOf(page, 'The Sun');
  const down = [y, y + 200].map((y) => ({ x, y }));
  // The distance grows from 200 to 300, a factor of 1.5, well above the 1.2 waited for below.
  const apart = [y - 50, y + 250].map((y) => ({ x, y }));
  // One finger goes down alone first, the one on the item or the one beside it. This is the moment
  // in which a drag of the item could begin.
  await touch('touchStart', down[order[0]]);
  // Start and target are reordered alike, so each finger keeps its own way in gesture.
  const inOrder = (fingers: Point[]) => order.map((index) => fingers[index]);
  await gesture(inOrder(down), inOrder(apart));
  await page.waitForFunction(() => window.app!.diagram.view.zoom > 1.2);
  await settled(page);
  // Moving the item would have added an undo step.
  expect(await undoSteps(page)).toBe(steps);
});

it('leaves a page that was enlarged as a whole to the browser, and takes taps there', async () => {
  const { page } = session;
  const [steps, { id }] = [await undoSteps(page), await placeOf(page, 'The Sun')];
  await page.evaluate(async (id) => {
    const { diagram, editing } = window.app!;
    await editing.zoom.setZoom(1);
    const { x, y } = diagram.view.drawn!.getItem(id)!.after;
    // At twice the scale just 207 by 400 pixels of the page are in sight, so the item is put near
    // the upper left corner.
    diagram.page.scrollTo(x - 100, y - 150);
  }, id);
  // The scale of the whole page, unlike the zoom of the diagram, is set through the browser's own
  // protocol.
  const browser = await page.context().newCDPSession(page);
  await browser.send('Emulation.setPageScaleFactor', { pageScaleFactor: 2 });
  const scale = () => page.evaluate(() => visualViewport!.scale);
  await expect.poll(scale).toBe(2);
  const { x, y } = await placeOf(page, 'The Sun');
  await page.touchscreen.tap(x, y);
  await expect.poll(() => stateOf(page)).toMatchObject({ selected: ['The Sun'] });

  await touch('touchStart', { x, y });
  // The fingers close from 200 to 40 pixels apart, a fifth, which would take the scale from 2 to
  // below 1; the browser stops at 1.
  await gesture(
    [
      { x, y },
      { x, y: y + 200 },
    ],
    [
      { x, y: y + 80 },
      { x, y: y + 120 },
    ],
  );
  await expect.poll(scale).toBe(1);
  await settled(page);
  // The same pinch must not reach the diagram as well, so its own zoom is still what was set
  // above.
  expect(await page.evaluate(() => window.app!.diagram.view.zoom)).toBe(1);
  expect(await undoSteps(page)).toBe(steps);
});

it('moves a card of a whiteboard with a finger that rests on it first, and the board at its edge', async () => {
  const { page } = session;
  await page.evaluate(async () => {
    const { diagram, editing, views } = window.app!;
    await editing.zoom.setZoom(1);
    await views.whiteboards.create();
    for (const [name, y] of [
      ['One', 400],
      ['Two', 600],
    ] as const) {
      // The places are meant in the window; adding the scroll position turns them into places on
      // the board. Both cards get the same x.
      const at = { x: diagram.page.scrollLeft + 200, y: diagram.page.scrollTop + y };
      await editing.creation.createItem({ name, parent: views.whiteboards.open, atOnce: true, ...at });
    }
  });
  await settled(page);
  const scrolled = () => page.evaluate(() => window.app!.diagram.page.scrollLeft);
  // The card is the point to touch in the window, while x and y left in two are the place on the
  // board.
  const [{ card, ...two }, start, steps] = [
    await placeOf(page, 'Two'),
    await scrolled(),
    await undoSteps(page),
  ];
  await gesture([card], [{ x: card.x, y: card.y - 100 }], 450);
  await expect.poll(() => undoSteps(page)).toBe(steps + 1);
  await settled(page);
  // At a zoom of 1 a way of 100 pixels on the screen is 100 on the board as well.
  expect(await placeOf(page, 'Two')).toMatchObject({ x: two.x, y: two.y - 100 });

  await touch('touchStart', { x: card.x, y: card.y - 100 });
  await page.waitForTimeout(450);
  // Nine pixels from the right edge. The finger then stays there, and the board has to go on
  // scrolling without further moves.
  await touch('touchMove', { x: 405, y: card.y });
  await expect.poll(scrolled).toBeGreaterThan(start + 60);
  await touch('touchEnd');
  await expect.poll(() => undoSteps(page)).toBe(steps + 2);
  await settled(page);
  // Measured against the other card, which was not touched and had the same x at first.
  const way = (await placeOf(page, 'Two')).x - (await placeOf(page, 'One')).x;
  // The card has gone the way of the finger and, on top of it, at least the 60 pixels that the
  // board scrolled under it.
  expect(way).toBeGreaterThan(405 - card.x + 60);
});

it('opens a card of a whiteboard with a double tap on its shape, and stays on the board', async () => {
  const { page } = session;
  await page.evaluate(async () => {
    const { diagram, editing, views } = window.app!;
    await views.whiteboards.create();
    const at = { x: diagram.page.scrollLeft + 200, y: diagram.page.scrollTop + 400 };
    await editing.creation.createItem({ name: 'Three', parent: views.whiteboards.open, atOnce: true, ...at });
    diagram.selection.select(-1);
  });
  await settled(page);
  await calm(page);
  // Read once the board is open, so it is the root of the board that must stay.
  const before = (await stateOf(page)).root;
  const { x, y } = await placeOf(page, 'Three');
  // A pause of 100 ms follows the first tap, none the second, so the two make a double tap.
  for (const time of [100, 0]) {
    await page.touchscreen.tap(x, y);
    await page.waitForTimeout(time);
  }
  await page.locator('.tvl-tabbed-dialog .id-edit-cancel').tap();
  await page.locator('.tvl-tabbed-dialog').waitFor({ state: 'detached' });
  expect((await stateOf(page)).root).toBe(before);
});
