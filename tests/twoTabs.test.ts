/*
 * Changes one knowledge base from two pages of the same browser context, here and there, and
 * checks that neither loses what the other has stored, be it settings, views, formats, tags,
 * columns or texts. The tests run in order on the items that beforeAll creates, and later ones
 * build on what earlier ones left. Usually one page is kept on an outdated state, by an open
 * dialog or by not loading again, while the other one writes. Where the moment matters, requests
 * to processaction are intercepted, so that the order is fixed and not left to chance.
 */
import type { Page, Route } from 'playwright-core';
import { afterAll, beforeAll, expect, it } from 'vitest';
import { calm } from './diagramPlaces';
import { openPage, type Session } from './driver';
import type {} from './pages/component';

let session: Session;
let here: Page;
let there: Page;

beforeAll(async () => {
  session = await openPage('tests/pages/component.html');
  here = session.page;
  // Nothing is added before the first diagram has been answered.
  await here.waitForFunction(() => window.app?.diagram.view.reply);
  await add(here, 'Garden', -1);
  // The parent is the id that "Garden" got as the first item.
  await add(here, 'Beds', 1);
  there = await here.context().newPage();
  await there.goto(here.url());
  // The second page is ready once it has drawn what the first one stored.
  await shown(there, 'Beds');
});
afterAll(async () => {
  expect(session.errors).toEqual([]);
  await session.close();
});

/**
 * Name and parent travel as one tuple, because evaluate hands over a single argument; "as const"
 * keeps the type of each.
 */
const add = (page: Page, name: string, parent: number) =>
  page.evaluate(([name, parent]) => window.app!.editing.creation.createItem({ name, parent }), [
    name,
    parent,
  ] as const);
const names = (page: Page) =>
  page.evaluate(() => {
    // Items on their way out are still among the drawn ones. Without the filter an undone item
    // would count until it has vanished. Before the first drawing the list is empty.
    const items = window.app!.diagram.view.drawn?.items.filter((item) => !item.disappearing) ?? [];
    // Sorted, so that comparisons don't depend on the order of drawing.
    return items.map(({ text }) => text).sort();
  });
const shown = (page: Page, name: string) => page.locator('.itemtext').filter({ hasText: name }).waitFor();

it('shows what another tab did and asks, before it is undone', async () => {
  await add(here, 'Compost', 2);
  await there.bringToFront();
  await add(there, 'Herbs', 1);
  await here.bringToFront();
  await calm(here);

  // Cancel must change nothing, neither the item nor the undo step, so the second round meets the
  // same question again. Only then does Undo remove "Herbs".
  for (const answer of ['Cancel', 'Undo']) {
    await here.keyboard.press('Control+z');
    const dialog = here.getByRole('dialog');
    expect(await dialog.textContent()).toContain('another tab');
    // The item of the other tab is already drawn while the question is open, so one can see what
    // would go.
    expect(await names(here)).toContain('Herbs');
    await dialog.getByRole('button', { name: answer }).click();
    await dialog.waitFor({ state: 'detached' });
    await expect.poll(async () => (await names(here)).includes('Herbs')).toBe(answer === 'Cancel');
    await calm(here);
  }
  // The next step is its own.
  await here.keyboard.press('Control+z');
  // This undo takes back "Compost", which was added here; "Herbs" went in the round before.
  await expect.poll(() => names(here)).toEqual(['Beds', 'Garden']);
  // Counted after the undo has shown its effect, when a question would have had to come already.
  expect(await here.getByRole('dialog').count()).toBe(0);
});

it('shows what another tab did once the dialog is closed that was open here', async () => {
  await here.bringToFront();
  // The result is dropped with void, so that evaluate doesn't wait for it and the test can go on
  // while the dialog is open.
  await here.evaluate(() => void window.app!.editing.items.editItem(2));
  const dialog = here.getByRole('dialog');
  await dialog.waitFor();
  await there.bringToFront();
  await add(there, 'Hedge', 1);
  await here.bringToFront();
  // Sent by hand, so that the test doesn't depend on whether the browser fires it for
  // bringToFront. It arrives while the dialog is still open, so the new item has to be shown after
  // Escape.
  await here.evaluate(() => void document.dispatchEvent(new Event('visibilitychange')));
  await here.keyboard.press('Escape');
  await dialog.waitFor({ state: 'detached' });
  await shown(here, 'Hedge');
});

it('keeps the settings and views that another tab has stored since they were read', async () => {
  // Gives a pair, the settings and the names of the saved views in their stored order; without bm
  // there are no views.
  const stored = async () => {
    const { p, bm } = await here.evaluate(() => window.app!.knowledge.settings.read());
    const views: { n: string }[] = bm ? JSON.parse(bm).bookmarks : [];
    return [JSON.parse(p || '{}'), views.map(({ n }) => n)];
  };
  const change = (page: Page, settings: object, name: string) =>
    page.evaluate(
      async ([settings, name]) => {
        const { shell, views } = window.app!;
        shell.savedViews.capture(false, { name, saveRoot: false, initial: false });
        await views.setDiagramProperties(settings, 'Settings');
      },
      [settings, name] as const,
    );
  const [usual] = await stored();
  // Unless "col" is there at first, removing it below would prove nothing.
  expect(usual).toHaveProperty('col');
  const ofHere = { ...usual, bc: '#112233', ics: 'Blues' };
  // What both changes should add up to: the two values of here, "bp" from there, and no "col",
  // because there sets it to null.
  const { col: _, ...ofBoth } = { ...ofHere, bp: 'grid' };
  await change(here, { bc: '#112233', ics: 'Blues' }, 'Here');
  await change(there, { bp: 'grid', col: null }, 'There');
  // The view that was captured last stands first.
  expect(await stored()).toEqual([ofBoth, ['There', 'Here']]);

  // Each has its own steps.
  await there.evaluate(() => window.app!.editing.undo.undoRedo(true));
  // Capturing the view and changing the settings are two steps. The first undo brings "col" back
  // and drops "bp", but leaves the view "There" and the values set by here; the second one takes
  // the view.
  expect(await stored()).toEqual([ofHere, ['There', 'Here']]);
  await there.evaluate(() => window.app!.editing.undo.undoRedo(true));
  expect(await stored()).toEqual([ofHere, ['Here']]);
});

it('keeps a setting that is changed while another one is on its way', async () => {
  const stored = await here.evaluate(async () => {
    const { knowledge, session } = window.app!;
    session.diagramProperties.bc = '#aabbcc';
    const sent = knowledge.settings.set({}, 'First');
    // Changed before the first request is awaited, so its reply finds a newer value in the session
    // and must not overwrite it.
    session.diagramProperties.ics = 'Greens';
    await sent;
    // Names no setting itself, so "Greens" can only be stored if it is still in the session's
    // properties.
    await knowledge.settings.set({}, 'Second');
    const { bc, ics } = JSON.parse((await knowledge.settings.read()).p ?? '');
    return [bc, ics];
  });
  expect(stored).toEqual(['#aabbcc', 'Greens']);
});

it('keeps settings when a diagram arrives that was asked for before them', async () => {
  const set = (settings: object) =>
    here.evaluate((settings) => window.app!.knowledge.settings.set(settings, 'Setting'), settings);
  const known = () => here.evaluate(() => window.app!.session.diagramProperties);
  // These are the values that the late diagram will bring. Seeing "#000001" again afterwards would
  // mean that it had overwritten a newer setting.
  await set({ bc: '#000001', ics: 'Blues', bp: 'grid' });

  let deliver = () => {};
  // Two signals steer the held reply: isHeld tells that the server has answered, isDue lets the
  // page have the answer.
  const isDue = new Promise<void>((due) => (deliver = due));
  const isHeld = new Promise<void>((held) => {
    const hold = async (route: Route) => {
      // The server answers now, from the state before the new settings, but the page gets this
      // answer only once deliver is called.
      const response = await route.fetch();
      held();
      await isDue;
      await route.fulfill({ response });
    };
    // Limited to one request, so that it catches the load and none of those after it.
    void here.route(/processaction/, hold, { times: 1 });
  });
  const load = here.evaluate(() => window.app!.diagram.load());
  // Without this wait the change below could reach the server first, and the diagram would no
  // longer be outdated.
  await isHeld;
  let meanwhile: object = {};
  await here.route(/processaction/, async (route) => {
    // Tells a change from a mere reading request: it carries the text for its undo step.
    if (route.request().postData()?.includes('undotext=')) {
      // While the change is still held here, the old diagram arrives and is loaded to the end.
      // What the session knows at this moment is kept for the check below.
      deliver();
      await load;
      meanwhile = await known();
    }
    await route.continue();
  });
  await here.evaluate(async () => {
    const { knowledge, session } = window.app!;
    const sent = knowledge.settings.set({ bc: '#000002' }, 'First');
    session.diagramProperties.ics = 'Greens';
    await sent;
  });
  // Taken off before the next change, which would otherwise run the handler again and overwrite
  // meanwhile.
  await here.unrouteAll();
  await set({ bp: 'dots' });
  const { p } = await here.evaluate(() => window.app!.knowledge.settings.read());
  // Both new values have outlived the old diagram, and "bp" is still "grid", as "dots" was set
  // only later.
  expect(meanwhile).toMatchObject({ bc: '#000002', ics: 'Greens', bp: 'grid' });
  expect(JSON.parse(p!)).toMatchObject({ bc: '#000002', ics: 'Greens', bp: 'dots' });
});

it('keeps the formats that another tab has given the same item, relation and category', async () => {
  // Reads the formats of item 1, relation 1 and category 1 from the store, not from what a page
  // remembers.
  const stored = () =>
    here.evaluate(async () => {
      const { database } = window.app!.session;
      const actions = ['getitem', 'getrelation', 'getitemtemplate'] as const;
      const replies = await Promise.all(
        actions.map((action) => window.requestAction({ action, id: 1, database })),
      );
      return replies.map(({ o }) => JSON.parse(o));
    });
  await here.evaluate(() => {
    const category = { itemtemplatename: 'Place' };
    return window.app!.editing.items.changeItem(2, () => category, 'Category');
  });
  // Loads the new category, so that the dialog opened next can show it.
  await there.evaluate(() => window.app!.diagram.load());
  // The dialogs are opened before any format is changed and saved after all of them, so what they
  // hold is outdated by then.
  await there.evaluate(() => void window.app!.editing.items.editItem(2));
  await there.click('.tvl-tabbed-dialog-tabs .id-edit-item-category');
  await there.click('.id-edit-category');

  const color = '#112233';
  // One call, two places: item 1 keeps the colour itself, while item 2 has a category, which takes
  // it instead. The expected values at the end show both.
  await here.evaluate(
    (color) => window.app!.editing.formats.setItemFormat('ic', color, 'Colour', [1, 2]),
    color,
  );
  // This page hasn't been told to load the colour; sending all formats it knows could remove it.
  await there.evaluate(() => window.app!.editing.formats.setItemFormat('iw', 2, 'Size', [1]));
  await here.evaluate(
    (color) => window.app!.editing.formats.setRelationFormat('rc', color, false, 'Colour', 1),
    color,
  );
  await there.evaluate(() => window.app!.editing.formats.setRelationFormat('lw', 2, false, 'Width', 1));
  // Only the type is changed in the dialog, so the colour that the category got meanwhile has to
  // stay.
  await there.fill('.id-edit-category-udtype input', 'Task');
  await there.locator('.ui-dialog-buttonset button').first().click();
  await there.locator('.tvl-category-name').waitFor({ state: 'detached' });
  await there.click('.tvl-tabbed-dialog .id-edit-cancel');
  // Each object holds one value from either page.
  expect(await stored()).toEqual([
    { ic: color, iw: 2 },
    { rc: color, lw: 2 },
    { ic: color, udtype: 'task' },
  ]);
});

it('hides an item that another tab has given a tag, and leaves it the tag', async () => {
  await here.evaluate(() =>
    window.app!.editing.items.changeItem(2, () => ({ itemtags: '["sunny"]' }), 'Tag'),
  );
  const tags = await there.evaluate(async () => {
    const { views, session } = window.app!;
    // Hiding adds a tag of its own. This page wasn't told to load "sunny", so that tag must not
    // get lost when the new one is stored.
    await views.hiding.toggle(2);
    const { database } = session;
    return (await window.requestAction({ action: 'getitem', id: 2, database })).tg.map(({ n }) => n);
  });
  expect(tags.sort()).toEqual(['#hidden', 'sunny']);
});

// A row has the name for the title, the change, a way to read the result, and what should be
// stored. The change runs in both pages, with own true in here and false in there. Both functions
// are sent to the browser as text, so they can use only window and their arguments, nothing from
// this module.
it.each<[string, (own: boolean) => unknown, () => Promise<unknown>, unknown]>([
  [
    'settings',
    (own) => window.app!.views.setDiagramProperties(own ? { bc: '#010101' } : { bp: 'dots' }, 'Settings'),
    async () => JSON.parse((await window.app!.knowledge.settings.read()).p!),
    { bc: '#010101', bp: 'dots' },
  ],
  [
    'saved views',
    (own) => {
      // "Yours" is stored first, since the other page is let in ahead, so "Mine" ends up before
      // it. Views left by earlier tests follow and are cut off when reading.
      const name = own ? 'Mine' : 'Yours';
      window.app!.shell.savedViews.capture(false, { name, saveRoot: false, initial: false });
      return window.app!.knowledge.settings.set({}, 'Settings');
    },
    async () => JSON.parse((await window.app!.knowledge.settings.read()).bm!).bookmarks.slice(0, 2),
    [{ n: 'Mine' }, { n: 'Yours' }],
  ],
  [
    'places of an item',
    (own) => {
      const { items } = window.app!.editing;
      const changes = new Map<number, string>();
      // Same item, two different properties: an update that wrote the whole set of one page would
      // drop the other's.
      items.queueItemProperty(changes, 1, own ? 'shift1' : 'shift2', 7);
      return items.updateItemsProperties(changes, -1, 'Places');
    },
    async () => JSON.parse((await window.requestAction({ action: 'getitem', id: 1 })).o),
    { shift1: 7, shift2: 7 },
  ],
  [
    'formats of a relation',
    (own) =>
      window.app!.editing.formats.setRelationFormat(own ? 'la' : 'lfs', own ? 2 : 3, false, 'Format', 1),
    async () => JSON.parse((await window.requestAction({ action: 'getrelation', id: 1 })).o),
    { la: 2, lfs: 3 },
  ],
  [
    'formats of a category',
    (own) => window.app!.editing.formats.setItemFormat(own ? 'iw' : 'is', own ? 2 : 3, 'Format', [2]),
    async () => JSON.parse((await window.requestAction({ action: 'getitemtemplate', id: 1 })).o),
    { iw: 2, is: 3 },
  ],
  [
    'tags of an item',
    (own) => {
      const { editing, views } = window.app!;
      if (own) return views.hiding.toggle(1);
      // The list says which tags the item shall have: present ones by id, the new one by name.
      const change = ({ tg }: { tg: { i: number }[] }) => ({
        itemtags: JSON.stringify([...tg.map(({ i }) => i), 'windy']),
      });
      return editing.items.changeItem(1, change, 'Tag');
    },
    async () => (await window.requestAction({ action: 'getitem', id: 1 })).tg,
    [{ n: 'windy' }, { n: '#hidden' }],
  ],
])('keeps both changes when two tabs change the %s at the same moment', async (_, change, read, both) => {
  // Just the first change is held up. Should this page send another one in answer to the conflict,
  // it has to get through.
  let isFirst = true;
  await here.route(/processaction/, async (route) => {
    const isChange = route.request().postData()?.includes('undotext=');
    if (isChange && isFirst) {
      isFirst = false;
      // The request from here is already made up, but the change of the other page is completed
      // before it goes on. So it reaches the server with an outdated idea of what is stored. The
      // route belongs to this page alone and doesn't catch the other's request.
      await there.evaluate(change, false);
    }
    await route.continue();
  });
  await here.evaluate(change, true);
  await here.unrouteAll();
  // Shows that the two changes really crossed; otherwise the result below would say nothing about
  // it.
  expect(isFirst).toBe(false);
  expect(await here.evaluate(read)).toMatchObject(both as object);
});

it('makes each change of the columns in those that another tab has stored', async () => {
  const columns = (page: Page) =>
    page.evaluate(() => window.app!.views.kanban!.axes.getBands(false).map(({ name }) => name));
  // The new list is made from the columns this page knows at the moment, which need not be those
  // that are stored.
  const change = async (page: Page, make: (names: string[]) => string[]) =>
    page.evaluate(
      (values) => window.app!.views.kanban!.axes.setAxisValues(false, values),
      make(await columns(page)),
    );
  await here.evaluate(() => window.app!.views.kanban!.showBoard(true));
  await change(here, () => ['To do', 'Doing', 'Done']);
  // Loads first, so that both pages begin with the same three columns.
  await there.evaluate(async () => {
    await window.app!.diagram.load();
    await window.app!.views.kanban!.showBoard(true);
  });
  expect(await columns(there)).toEqual(['To do', 'Doing', 'Done']);

  await change(here, (names) => ['Ideas', ...names]);
  // If this page still knows only "To do", "Doing" and "Done", it sends these with "Shipped". The
  // missing "Ideas" must not count as removed.
  await change(there, (names) => [...names, 'Shipped']);
  expect(await columns(there)).toEqual(['Ideas', 'To do', 'Doing', 'Done', 'Shipped']);
  // Here a column is really taken out: "Doing" goes, but "Shipped" from the other page stays.
  await change(here, (names) => names.filter((name) => name !== 'Doing'));
  expect(await columns(here)).toEqual(['Ideas', 'To do', 'Done', 'Shipped']);
  // Who only looks sees it, too.
  await there.evaluate(() => window.app!.diagram.load());
  expect(await columns(there)).toEqual(['Ideas', 'To do', 'Done', 'Shipped']);
  // The board is closed in both pages for the tests that follow.
  for (const page of [here, there]) await page.evaluate(() => window.app!.views.kanban!.showBoard(false));
});

it('keeps the tags that an item and a relation got while their dialog was open', async () => {
  const tagsOf = (action: 'getitem' | 'getrelation') =>
    here.evaluate(
      async (action) => (await window.requestAction({ action, id: 1 })).tg.map(({ n }) => n),
      action,
    );
  // Replaces the whole list of tags, so whatever earlier tests left on item 1 is gone.
  const give = (page: Page, kind: 'item' | 'relation', ...tags: string[]) =>
    page.evaluate(
      ([kind, tags]) => {
        const { items, relations } = window.app!.editing;
        if (kind === 'item') return items.changeItem(1, () => ({ itemtags: tags }), 'Tags');
        return relations.updateRelation(1, { relationtags: tags }, 'Tags');
      },
      [kind, JSON.stringify(tags)] as const,
    );
  for (const kind of ['item', 'relation'] as const) {
    // Done by the page that opens the dialog, so that it starts out from "old" and "older".
    await give(there, kind, 'old', 'older');
    await there.evaluate((kind) => {
      const { items, relations } = window.app!.editing;
      void (kind === 'item' ? items.editItem(1) : relations.showRelationDialog(1));
    }, kind);
    await there.click(`.tvl-tabbed-dialog-tabs .id-edit-${kind}-category`);
    await there.locator('.tvl-tagchip', { hasText: 'older' }).locator('button').click();
    await there.fill('.tvl-tagcombo input', 'new');
    // Stored while the dialog is open with its changes unsaved; the dialog can't have started out
    // from this tag.
    await give(here, kind, 'old', 'older', 'meanwhile');
    await there.click('.tvl-tabbed-dialog .id-edit-ok');
    await there.locator('.tvl-tabbed-dialog').waitFor({ state: 'detached' });
    // What the user did is applied to the stored list, not the dialog's list written over it. From
    // "old, older" the dialog made "old, new", while "old, older, meanwhile" was stored: "older"
    // goes, "new" comes, "meanwhile" stays.
    expect(await tagsOf(`get${kind}`)).toEqual(['old', 'new', 'meanwhile']);
  }
});

it('asks before a text takes the place of one that another tab has written meanwhile', async () => {
  const description = (itemdescription: string) =>
    here.evaluate(
      (text) => window.app!.editing.items.changeItem(1, () => ({ itemdescription: text }), 'Text'),
      itemdescription,
    );
  const stored = async () =>
    (await here.evaluate(() => window.requestAction({ action: 'getitem', id: 1 }))).t;
  // Locators look anew each time they are used, so both can be set up before there is a dialog.
  const button = (name: string) => there.locator('.ui-dialog').getByRole('button', { name });
  const ok = there.locator('.tvl-tabbed-dialog .id-edit-ok');
  await description('First');
  await there.evaluate(() => void window.app!.editing.items.editItem(1));
  await there.click('.tvl-tabbed-dialog-tabs .id-edit-item-description');
  const text = there.frameLocator('.tvl-tabbed-dialog .id-edit-item-description iframe').locator('body');
  await text.fill('Mine');
  // Written after the dialog was opened with "First", so saving would replace a text that its user
  // has never seen.
  await description('Theirs');
  await ok.click();
  expect(await there.locator('.ui-dialog').textContent()).toContain('“Theirs”');
  // The application waits, not the person.
  expect(await there.locator('.waitanim:visible').count()).toBe(0);
  // Escape counts as going on with editing: the question closes, nothing is stored, and the own
  // text stays in the editor.
  await there.keyboard.press('Escape');
  await button('Continue editing').waitFor({ state: 'detached' });
  expect(await stored()).toBe('Theirs');
  expect(await text.textContent()).toBe('Mine');
  // It is known now, but not what comes after it.
  await description('Theirs again');
  await ok.click();
  // The question must come a second time, as the answer to the first held only for "Theirs".
  await button('Replace').waitFor();
  await there.keyboard.press('Enter');
  await there.locator('.tvl-tabbed-dialog').waitFor({ state: 'detached' });
  // Enter has chosen to replace. Only part of the text is compared, so markup that the editor may
  // put around it doesn't matter.
  expect(await stored()).toContain('Mine');
});
