/*
 * Drives a running diagram page through a scripted hand and scripted keys, and checks in the
 * view's state or the stored data what came of it. The tests share one session, which `beforeAll`
 * opens and covers. `beforeEach` brings it to a known view and hands back an undo that runs after
 * the test. Small helpers send input into the page or wait until it rests. The `gestures` table
 * builds on them and becomes one test per entry. The tests below it look at the hand itself and at
 * the selectors scripts rely on.
 */
import { afterAll, beforeAll, beforeEach, expect, it } from 'vitest';
import {
  afterDrag,
  calm,
  idsOf,
  placeOf,
  relationPlace,
  selectItems,
  settled,
  stateOf,
  undoBackTo,
  undoSteps,
} from './diagramPlaces';
import { by, openPage, type Point, type Session } from './driver';
import { openExample } from './openExample';

declare global {
  interface Window {
    /**
     * Kept on the window because a press and its release are sent in separate `evaluate` calls,
     * which share no local variables. Both have to reach the same hand.
     */
    finger?: InstanceType<Window['scripts']['ScriptedHand']>;
  }
}

let session: Session;
/**
 * The number of undo steps once the setup is done. The cleanup undoes back to it, and a test can
 * count from it how many steps a gesture has added.
 */
let steps = 0;
beforeAll(async () => {
  session = await openExample();
  // Has to come before `steps` is read, so that undoing back to that number leaves this setting
  // alone.
  await session.page.evaluate(() =>
    window.app!.views.setDiagramProperties({ atran: 0 }, 'Without transitions'),
  );
  // As over a running screenplay: the user's mouse reaches nothing, and the script reaches through.
  await session.page.evaluate(() => {
    // It is added once and stays for the whole run. A test that reloaded this page would lose it
    // for the tests that follow.
    const cover = document.createElement('div');
    cover.className = 'tvl-screenplay-overlay';
    cover.style.cssText = 'position: fixed; inset: 0; z-index: 1000000';
    document.body.append(cover);
  });
  steps = await undoSteps(session.page);
});
afterAll(async () => {
  // The errors of the whole session are looked at once, here, so a failure can stem from any of
  // the tests that used it.
  expect(session.errors).toEqual([]);
  await session.close();
});
beforeEach(async () => {
  const { page } = session;
  // Sets what the tests expect to start from: no open whiteboard, nothing selected, edit mode on
  // and the diagram around item 1. The board comes first, since the whiteboard test ends with its
  // board still open.
  await page.evaluate(async () => {
    const { diagram, shell, views } = window.app!;
    if (views.whiteboards.open >= 0) await views.whiteboards.leave();
    diagram.selection.select(-1);
    await shell.switchEditMode(true);
    await diagram.load({ root: 1, scroll: true });
  });
  await calm(page);
  // Vitest runs a function returned from `beforeEach` as cleanup after the test, so what a gesture
  // changed is undone before the next one starts.
  return () => undoBackTo(page, steps);
});

/** Clicks on an element, which gets all that a hand would do to it. */
const click = async (selector: string, times: 1 | 2 = 1) => {
  // `querySelector` below would give null for an element that is not there yet, and the `!` checks
  // nothing at run time. Both calls take the first match in the document, so the element waited
  // for is the one clicked.
  await session.page.locator(selector).first().waitFor();
  await session.page.evaluate(
    ([selector, times]) => window.scripts.hand.click(document.querySelector(selector)!, { times }),
    [selector, times] as const,
  );
};
/**
 * No element is passed to the click, so it lands where the hand was just moved. `press` carries
 * what differs from a plain click, such as `{ times: 2 }` or `{ button: 2 }`.
 */
const clickAt = (at: Point, press: object = {}) =>
  session.page.evaluate(
    ([at, press]) => {
      window.scripts.hand.moveTo(at);
      window.scripts.hand.click(undefined, press);
    },
    [at, press] as const,
  );
const moveTo = (at: Point) => session.page.evaluate((at) => window.scripts.hand.moveTo(at), at);
/**
 * Moves in three parts rather than one jump: from x 100 to x 200 the hand passes 120 and 160
 * before it arrives. Each part is a call of its own, which gives the page time to handle it before
 * the next.
 */
const drag = async (from: Point, to: Point) => {
  const { page } = session;
  await moveTo(from);
  // What comes up under a mouse that rests takes its press.
  await page.waitForTimeout(60);
  await page.evaluate(() => window.scripts.hand.press());
  for (const part of [0.2, 0.6, 1]) {
    await moveTo({ x: from.x + (to.x - from.x) * part, y: from.y + (to.y - from.y) * part });
    // Meanwhile the real mouse wanders over the cover, to x 140, 420 and 700 at y 400. If the page
    // took notice of it, the drag would end up somewhere else.
    await page.mouse.move(700 * part, 400);
  }
  await page.evaluate(() => window.scripts.hand.release());
  // Both waits belong to the drag, so callers can read places right after it without waiting
  // themselves.
  await settled(session.page);
  await afterDrag(session.page);
};
/**
 * Sends one single event of the given type, where `click` does all that belongs to a click. It
 * does not wait for the element, so callers must know that it is there.
 */
const play = (type: string, selector: string) =>
  session.page.evaluate(
    ([type, selector]) => window.scripts.hand.play(type, document.querySelector(selector)!),
    [type, selector] as const,
  );
const press = (...keys: string[]) =>
  session.page.evaluate((keys) => keys.forEach((key) => void window.scripts.pressKey(key)), keys);
const write = (text: string, selector: string) =>
  session.page.evaluate(
    ([text, selector]) => {
      const element = document.querySelector<HTMLElement>(selector)!;
      // An editor in a frame has a document of its own, and its body is what takes the click and
      // the text. An ordinary input is used as it is.
      const field = element instanceof HTMLIFrameElement ? element.contentDocument!.body : element;
      window.scripts.hand.click(field);
      // As a person writes it: the first letter takes the place of what stood there.
      window.scripts.typeText(text.slice(0, 1), field);
      // For 'Idea', `typeText` gets 'I' and the keys 'd', 'e' and 'a' follow one by one. They name
      // no field, so the click and the first letter have to come before them.
      for (const letter of text.slice(1)) window.scripts.pressKey(letter);
    },
    [text, selector] as const,
  );
/** The scene is there, and nothing in it moves any more. */
const sceneRests = () =>
  session.page.evaluate(async () => {
    // Gives the places as one string, so that two frames can be compared by value. While an
    // overlay or a waiting sign is in the page the list is empty and the string is just '[]'.
    const places = () => {
      const { diagram, views } = window.app!;
      const items = document.querySelector('.overlay, .waitanim') ? [] : (diagram.view.drawn?.items ?? []);
      return JSON.stringify(items.map(({ id }) => views.shown.placeOf(id)));
    };
    // Asks for ten frames in a row without a change, and one change starts the count again. The
    // first frame has nothing to compare with, so this takes at least eleven. A string of 100
    // characters or less does not count, which keeps an empty '[]' from passing as a scene at
    // rest.
    for (let rests = 0, last = ''; rests < 10; ) {
      await new Promise(requestAnimationFrame);
      const now = places();
      rests = now.length > 100 && now === last ? rests + 1 : 0;
      last = now;
    }
  });
const dialog = '.tvl-tabbed-dialog';
/**
 * Filters for visible matches before taking the first, so a hidden element earlier in the document
 * does not hold up the wait. `click` differs here: it waits for the very first match.
 */
const isThere = (selector: string) =>
  session.page.locator(selector).locator('visible=true').first().waitFor();
const state = () => stateOf(session.page);
/**
 * Asks for the item anew on each call, so `expect.poll` can repeat it until a change has been
 * stored.
 */
const stored = (id: number) =>
  session.page.evaluate((id) => window.requestAction({ action: 'getitem', id }), id);

/** Each does by script alone what the name says, and looks at what came of it. */
const gestures: Record<string, () => Promise<void>> = {
  async 'a click selects an item, with its bar and card'() {
    const { card } = await placeOf(session.page, 'Moons');
    await clickAt(card);
    await isThere('.itemtoolbar');
    await isThere('.ttip');
    expect((await state()).selected).toEqual(['Moons']);
  },
  async 'a double click opens the dialog of an item, where one writes and presses OK'() {
    const { id, card } = await placeOf(session.page, 'Moons');
    await clickAt(card, { times: 2 });
    await isThere(`${dialog} iframe`);
    await write('Satellites', `${dialog} iframe`);
    await click(`${dialog} .id-edit-ok`);
    // The click on OK comes back once the hand is done, which says nothing about the item being
    // stored by then. Hence the polling.
    await expect.poll(() => stored(id)).toMatchObject({ n: 'Satellites' });
  },
  async 'a right click selects, too'() {
    await clickAt((await placeOf(session.page, 'Comets')).card, { button: 2 });
    await isThere('.itemtoolbar');
    expect((await state()).selected).toEqual(['Comets']);
  },
  async 'an item is dragged elsewhere by its shape'() {
    const before = await placeOf(session.page, 'Moons');
    // Starts at the item's own point and not at its card. The next test drags from the card, and
    // there the same movement draws a relation.
    await drag(before, by(before, 60, -20));
    const root = await placeOf(session.page, 'The Solar System');
    // However many moves the drag consists of, it has to be a single step for the user to undo.
    expect(await undoSteps(session.page)).toBe(steps + 1);
    const after = await placeOf(session.page, 'Moons');
    expect([after.x - root.x, after.y - root.y]).not.toEqual([before.x - root.x, before.y - root.y]);
  },
  async 'a card dragged onto another one draws a relation'() {
    const [comets, moons] = [await placeOf(session.page, 'Comets'), await placeOf(session.page, 'Moons')];
    await drag(comets.card, moons.card);
    // The relation made by the drop is expected to be selected, and its id is read from the state.
    // Until then the value is below zero and could not be used for the request.
    await expect.poll(async () => (await state()).relation).toBeGreaterThanOrEqual(0);
    const { relation: id } = await state();
    const made = await session.page.evaluate((id) => window.requestAction({ action: 'getrelation', id }), id);
    // The direction counts: the dragged card belongs in `fr`, and the one it was dropped on in
    // `to`.
    expect(made).toMatchObject({ fr: comets.id, to: moons.id });
  },
  async 'a relation is clicked'() {
    const relation = await relationPlace(session.page, 'The Solar System', 'Small Worlds');
    await clickAt(relation);
    await isThere('.relationtoolbar');
    expect((await state()).relation).toBe(relation.id);
  },
  async 'in space items are clicked, joined, and the view is turned'() {
    const { page } = session;
    await click('.id-show-3dview');
    await page.evaluate(async () => {
      const { diagram } = window.app!;
      // Set straight on the view and not through the settings, which is why the end of this test
      // sets it back to 2 by hand.
      diagram.view.maxLevels = 1;
      await diagram.load({ search: 'Giant Planets' });
    });
    await sceneRests();
    // Finds a point on an item from its present place, in the middle of its width and 6 pixels
    // above its lower edge. A place with left 100, width 40 and bottom 300 gives x 120 and y 294.
    // Because the scene moves, the point is worked out again for each use.
    const bodyOf = async (name: string) => {
      const [id] = await idsOf(page, name);
      return page.evaluate((id) => {
        const { left, width, bottom } = window.app!.views.shown.placeOf(id!)!;
        return { x: left + width / 2, y: bottom - 6 };
      }, id);
    };
    await clickAt(await bodyOf('Saturn'));
    await isThere('.itemtoolbar');
    expect((await state()).selected).toEqual(['Saturn']);
    await drag(await bodyOf('Saturn'), await bodyOf('Uranus'));
    await expect.poll(async () => (await state()).relation).toBeGreaterThanOrEqual(0);
    // The new relation can set the scene in motion. If the place of Neptune were taken before it
    // rests, the comparison below could succeed without the view having been turned.
    await sceneRests();
    const before = await bodyOf('Neptune');
    await drag({ x: 150, y: 800 }, { x: 260, y: 780 });
    await expect.poll(() => bodyOf('Neptune')).not.toEqual(before);
    await page.evaluate(() => Object.assign(window.app!.diagram.view, { maxLevels: 2 }));
    await click('.id-show-diagramview');
    await settled(page);
  },
  async 'a card goes to another column of a kanban board'() {
    const { page } = session;
    await page.evaluate(async () => {
      await window.app!.diagram.load({ search: 'Giant Planets' });
      await window.app!.views.switching.setLayout(20);
    });
    await calm(page);
    const [{ id, card }, { card: other }] = [
      await placeOf(page, 'Saturn'),
      await placeOf(page, 'Bright Rings'),
    ];
    // The card keeps its own height and moves sideways only. Dragged from (300, 400) towards a
    // card at (700, 250), it is dropped at (700, 400).
    await drag(card, { x: other.x, y: card.y });
    await expect.poll(() => stored(id)).toMatchObject({ tn: 'Feature' });
    // `beforeEach` loads a diagram but sets no layout, so the board is left here.
    await page.evaluate(() => window.app!.views.switching.setLayout(0));
  },
  async 'a whiteboard gets a card with a double click, and a finger that rests moves it'() {
    const { page } = session;
    await page.evaluate(() => window.app!.views.whiteboards.create());
    await calm(page);
    await clickAt({ x: 500, y: 400 }, { times: 2 });
    await isThere(`${dialog} iframe`);
    await write('Idea', `${dialog} iframe`);
    await press('Tab');
    await click(`${dialog} .id-edit-ok`);
    await settled(page);
    await calm(page);
    // The card is split off so that its old place stays out of the value expected at the end,
    // which is the item's own place moved by (120, 60).
    const { card, ...before } = await placeOf(page, 'Idea');
    const finger = (step: 'moveTo' | 'press' | 'release', at?: Point) =>
      page.evaluate(
        ([step, at]) => {
          const { ScriptedHand } = window.scripts;
          window.finger ??= new ScriptedHand({ finger: true });
          // Moving comes before pressing or releasing, so a single call can carry the finger to
          // its goal and lift it there. With the step 'moveTo' nothing follows the move.
          if (at) window.finger.moveTo(at);
          if (step !== 'moveTo') window.finger[step]();
        },
        [step, at] as const,
      );
    await finger('press', card);
    // This is the rest that the test is about. The finger stays down on the card, and its move
    // comes only with the release.
    await page.waitForTimeout(450);
    await finger('release', by(card, 120, 60));
    await settled(page);
    await calm(page);
    expect(await placeOf(page, 'Idea')).toMatchObject(by(before, 120, 60));
  },
  async 'a bar of the timeline is dragged to later dates, and a button shows more of them'() {
    const { page } = session;
    await click('.id-timeline');
    // The info text is missing or empty at first, and both count as false here. Once it has
    // content, the control can be asked for items.
    await page.waitForFunction(() => document.querySelector('.tvl-timeline-infotext')?.textContent);
    // Calls a function of the timeline control by its name. `T` is merely claimed by the caller
    // and not checked, and parameters and result have to be plain data to get in and out of the
    // page.
    const call = <T>(name: string, ...parameters: unknown[]) =>
      page.evaluate(
        ([name, parameters]) =>
          window.callControl(document.querySelector('.tvl-timeline'), name, ...parameters) as T,
        [name, parameters] as const,
      );
    const newton = await call<number>('finditembyname', 'Isaac Newton');
    await page.evaluate((root) => window.app!.diagram.load({ root, selection: [root] }), newton);
    await settled(page);
    const before = await stored(newton);
    const { x, y } = await call<Point>('getitemrect', newton);
    await drag({ x, y }, { x: x + 80, y });
    await expect.poll(async () => (await stored(newton)).o).not.toBe(before.o);
    const range = () => call<{ from: number; to: number }>('getrange');
    const { from } = await range();
    // The button is tried with a lone mousedown, without the release and click that `click` would
    // add.
    await play('mousedown', '.tvl-timeline-zoombtn');
    await expect.poll(async () => (await range()).from).not.toBe(from);
    // The same button that opened the timeline puts it away again, since the tests that follow use
    // this page too.
    await click('.id-timeline');
  },
  async 'a slider is dragged, and its name sets it back'() {
    const { page } = session;
    const zoom = () => page.evaluate(() => window.app!.diagram.view.zoom);
    const handle = '.id-viewmode-gallery .id-viewmode-zoom .ui-slider-handle';
    await click('.id-viewmode');
    await isThere(handle);
    // The panel slides in.
    await calm(page, handle);
    const { x, y, width, height } = (await page.locator(handle).boundingBox())!;
    const middle = { x: x + width / 2, y: y + height / 2 };
    // Grabs the handle in its middle: at x 200 with a width of 16, the drag goes from 208 to 248.
    // The zoom this gives is left open, and it just has to be above 1.
    await drag(middle, by(middle, 40, 0));
    await expect.poll(zoom).toBeGreaterThan(1);
    await click('.id-viewmode-zoom .tvl-slider-gallery-item-reset-btn');
    await expect.poll(zoom).toBe(1);
    await click('.id-viewmode');
  },
  async 'a name is typed into the search field and chosen from its list'() {
    await write('Titan', 'input.search');
    // The letters arrive one at a time, so the list may still show what matched a shorter text
    // such as 'Tit'. Clicking before its first entry is exactly 'Titan' could choose another item.
    await session.page.waitForFunction(
      () => document.querySelector('.ui-menu .ui-menu-item-wrapper')?.textContent === 'Titan',
    );
    await click('.ui-menu .ui-menu-item-wrapper');
    await expect.poll(async () => (await state()).selected).toEqual(['Titan']);
  },
  async 'a note is written, and saved by its button'() {
    const { page } = session;
    const [comets] = await idsOf(page, 'Comets');
    await selectItems(page, [comets!]);
    await click('.id-textnote');
    await isThere('.id-textnote-gallery .textnote iframe');
    // The pane has to show the note of Comets before it is switched to editing, or the text could
    // go into the note of another item.
    await page.waitForFunction((id) => window.app!.notes.pane!.itemId === id, comets!);
    await page.evaluate(() => window.app!.notes.pane!.setMode('edit'));
    await write('Ice and dust', '.textnote iframe');
    await click('.id-textnote-gallery .id-edit');
    await click('.id-textnote-gallery .id-update-textnote');
    // Reads the note from the knowledge base and not from the pane, where the text would be found
    // even if it had not been saved.
    const note = () => page.evaluate((id) => window.app!.knowledge.notes.read(id!), comets);
    await expect.poll(async () => (await note()).html).toContain('Ice and dust');
    await click('.id-textnote');
  },
  async 'a day is picked in the calendar of a date'() {
    const { page } = session;
    const [id] = await idsOf(page, 'Uranus');
    await page.evaluate((id) => window.app!.editing.items.editItem(id!), id);
    await click('.tvl-tabbed-dialog-tabs .id-edit-item-dates');
    await click('[data-udkey="discovered"] .tvl-ud-date');
    await click('#ui-datepicker-div .ui-datepicker-next');
    // The date picker counts months from 0, so `data-month='3'` is April. The first matching cell
    // is the first of the month, hence the expected 1781-04-01.
    await click("#ui-datepicker-div td[data-handler='selectDay'][data-month='3'][data-year='1781'] a");
    await click('.id-edit-ok');
    await expect.poll(async () => (await stored(id!)).o).toContain('"discovered":"1781-04-01"');
  },
  async 'a file from elsewhere is dropped'() {
    const { page } = session;
    const { card } = await placeOf(page, 'Comets');
    await page.evaluate((at) => {
      // Built inside the page, because a `DataTransfer` with a file in it cannot be handed over
      // from the test process.
      const data = new DataTransfer();
      data.items.add(
        new File(['<svg xmlns="http://www.w3.org/2000/svg" width="9" height="9"/>'], 'comet.svg'),
      );
      window.scripts.hand.moveTo(at);
      window.scripts.hand.drop(undefined, data);
    }, card);
    await isThere('.tvl-import-image-dialog img');
    await press('Escape');
  },
};

// The names are the keys of the table and run in the order written there. A new entry in
// `gestures` is a new test without further ado.
it.each(Object.keys(gestures))('%s', async (name) => {
  await gestures[name]!();
});

/** By these names typed scripts find what they work with; they are looked up where the comment says. */
const names = [
  // Always there.
  ...['.id-sidebar', '.id-show-sidebar', '.quickaccesstoolbar .searchbar input.search', '.igrix .canvas9'],
  ...[
    '.quickaccesstoolbar .id-center-diagram',
    '.quickaccesstoolbar .id-rotate',
    '.quickaccesstoolbar .searchbtn',
  ],
  // In the panels, whose headers have a pin and a button that closes them.
  ...[
    'viewmode',
    'editmode',
    'format-diagram',
    'items-in-category',
    'diagramnavigation',
    'tools',
    'knowledgebase',
  ].map((panel) => `.id-${panel}-gallery .tvl-sidegalleryheader td:nth-child(2) + td:last-child`),
  ...[
    'viewmode-diagram',
    'diagram-layout',
    'viewmode-labels',
    'viewmode-bookmarks',
    'editmode-item',
    'insert',
  ].flatMap((section) => [`.id-${section}>a`, `.id-${section}>div`]),
  ...['.id-mindmap-circular-straight', '.id-with-cross-links', '.id-show-categories', '.id-add-bookmark'],
  ...['zoom', 'stretch', 'rotate', 'perspective'].map((id) => `.id-viewmode-${id} .ui-slider-handle`),
  ...['.id-outlinedtext', '.id-pseudocode', '.id-editmode-multiselect', '.id-import-csv-data'],
  ...['.id-textnote-gallery .id-edit', '.id-textnote-gallery .id-table', '.id-text-note-edit-mode'],
  // While an item is selected and its formats are shown.
  ...['.id-format-diagram-item>a', '.id-item-color>a', '.id-item-color .tvl-colorpicker-color-field'],
  ...['.id-item-font-size .id-large-font-size', '.itemtoolbar .id-new-item', '.itemtoolbar .id-edit-item'],
  ...['.itemtoolbar .id-import-wikipedia-article', '.id-item-selector', '.itemselector'],
  // In its dialog.
  ...['name', 'description'].map((page) => `.tvl-tabbed-dialog-pages .id-edit-item-${page} iframe`),
  '.tvl-tabbed-dialog-pages .id-edit-item-hyperlink .id-edit-item-hyperlink input',
  ...['category', 'tags'].map(
    (kind) => `.id-edit-item-select-${kind} .tvl-selectcategory + .tvl-selectcategorybtn`,
  ),
  ...['.tvl-tabbed-dialog-tabs .id-edit-item-dates', '.tvl-tabbed-dialog-toolbar .id-table', '.id-edit-ok'],
];

it('goes on where a frame was taken away from under it', async () => {
  const place = await session.page.evaluate(() => {
    const frame = document.createElement('iframe');
    frame.style.cssText = 'position: fixed; inset: 0; width: 100%; height: 100%; z-index: 30000';
    document.body.append(frame);
    const inner = frame.contentDocument!.body;
    // The hand now refers to a document that vanishes on the next line. The move after that names
    // no element and has to count in the page again, which the place read at the end shows.
    window.scripts.hand.moveTo({ x: 40, y: 40 }, inner);
    frame.remove();
    window.scripts.hand.moveTo({ x: 60, y: 60 });
    return window.scripts.hand.place;
  });
  expect(place).toEqual({ x: 60, y: 60 });
});

it('has the names by which scripts find things', async () => {
  const { page } = session;
  const { id, card } = await placeOf(page, 'Uranus');
  await clickAt(card);
  await isThere('.itemtoolbar');
  await click('.id-format-diagram');
  await isThere('.id-item-color');
  // The dialog is opened while the item is still selected and its formats are shown. The names are
  // looked up all at once, so the three states have to be there together.
  await page.evaluate((id) => window.app!.editing.items.editItem(id), id);
  await isThere(`${dialog} iframe`);
  // The list is passed in, as code in the page cannot see variables of the test. What comes back
  // are the names not found, so a failure tells which ones they are.
  const missing = await page.evaluate(
    (names) => names.filter((name) => !document.querySelector(name)),
    names,
  );
  expect(missing).toEqual([]);
  await click('.id-edit-cancel');
  await click('.id-format-diagram');
});

it('makes the first item with a press on its button', async () => {
  // Needs a page of its own, since the shared one already has items. `afterAll` knows nothing of
  // it, so the test closes it itself.
  const empty = await openPage('tests/pages/component.html');
  await empty.page.locator('.tvl_newfirstitembtn').waitFor();
  await empty.page.evaluate(() =>
    window.scripts.hand.play('mousedown', document.querySelector('.tvl_newfirstitembtn')!),
  );
  await empty.page.locator('.id-edit-item-dialog').waitFor();
  await empty.close();
});
