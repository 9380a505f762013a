import { afterAll, beforeAll, describe, expect, it } from 'vitest';
import { askAgent, sendCommand } from './agentCommands';
import { idsOf } from './diagramPlaces';
import { openQuestion, type Session } from './driver';
import { openExample } from './openExample';

declare global {
  interface Window {
    /** Events that were sent to the agent. */
    told: unknown[];
  }
}

let session: Session;
beforeAll(async () => {
  session = await openExample();
});
afterAll(() => session.close());

it('tells what is selected and what can be undone, also what was stored just now', async () => {
  const { page } = session;
  const [sun, planets] = await idsOf(page, 'The Sun', 'Rocky Planets');
  await page.evaluate((id) => window.app!.diagram.selection.select(id), planets!);
  expect(await askAgent(page, 'tvl_get_selected')).toMatchObject({
    selectedItemIds: [planets],
    displayMode: 0,
  });
  await page.evaluate(async (id) => {
    const { core, knowledge } = window.app!;
    for (const name of ['Sol', 'The Sun'])
      await knowledge.items.update(id, { itemname: name }, `Call it ${name}`);
    core.changes.stored.announce();
  }, sun!);
  expect(await askAgent(page, 'tvl_get_undo_history', { limit: 1 })).toMatchObject({
    undo: [{ index: 0, label: 'Call it The Sun', steps: 1 }],
    undoCount: 2,
    redo: [],
  });
  await page.evaluate(() => {
    Object.assign(window, { told: [] });
    window.app!.agent.setEventSink((...event) => window.told.push(event));
  });
  const place = await page.evaluate((id) => window.app!.views.places.find({ item: id })!.toJSON(), sun!);
  await page.mouse.click(place.x + place.width / 2, place.y + place.height / 2);
  await expect.poll(() => page.evaluate(() => window.told)).toEqual([['node_selected', { itemId: sun }]]);
  expect(await sendCommand(page, 'tvl_focus_node', { itemId: 'x' })).toMatchObject({
    error: { code: 'INVALID_ARGS', message: 'itemId fehlt oder ist ungültig.' },
  });
});

it('describes relations, categories and saved views', async () => {
  const { page } = session;
  const { categories, relation } = await page.evaluate(() => {
    const { drawn, reply } = window.app!.diagram.view;
    return { relation: drawn!.relations[0]!.id, categories: reply!.it.length };
  });
  const found = await askAgent(page, 'tvl_get_relation', { relationId: String(relation) });
  expect(found).toMatchObject({ relationId: relation, asTable: false, tags: [] });
  const { itemCategories } = await askAgent<{ itemCategories: object[] }>(page, 'tvl_get_categories');
  expect(itemCategories.length).toBeGreaterThanOrEqual(categories);
  expect(await sendCommand(page, 'tvl_get_relation', { relationId: 99999 })).toMatchObject({
    error: { code: 'ITEM_NOT_FOUND' },
  });

  const preview = await askAgent(page, 'tvl_save_bookmark', { name: 'Near' }, { dryRun: true });
  expect(preview).toEqual({ wouldSaveBookmark: 'Near', dryRun: true });
  const { bookmarks: before } = await askAgent<{ bookmarks: object[] }>(page, 'tvl_list_bookmarks');
  const saved = await askAgent(page, 'tvl_save_bookmark', { name: 'Near', setAsInitial: true });
  expect(saved).toEqual({ bookmarkSaved: 'Near', index: 0, count: before.length + 1 });
  expect(await askAgent(page, 'tvl_list_bookmarks')).toMatchObject({
    bookmarks: [{ name: 'Near', isInitialView: true }, ...before.map(() => ({ isInitialView: false }))],
  });
});

it('answers behind other windows, too, with what was stored there', async () => {
  const { page } = session;
  await page.evaluate(() => {
    const { requestAnimationFrame } = window;
    Object.defineProperty(document, 'hidden', { configurable: true, value: true });
    window.requestAnimationFrame = () => 0;
    document.dispatchEvent(new Event('visibilitychange'));
    Object.assign(window, {
      comeBack() {
        Reflect.deleteProperty(document, 'hidden');
        window.requestAnimationFrame = requestAnimationFrame;
        document.dispatchEvent(new Event('visibilitychange'));
      },
    });
  });
  await page.evaluate(async () => {
    const { core, knowledge, session } = window.app!;
    await knowledge.items.create({ parent: session.root, name: 'Vulcan' }, 'Believe in Vulcan');
    core.changes.stored.announce();
  });
  const history = await askAgent(page, 'tvl_get_undo_history', { limit: 1 });
  expect(history).toMatchObject({ undo: [{ label: 'Believe in Vulcan' }] });
  expect(await page.evaluate(() => window.app!.diagram.view.drawn!.items.map(({ text }) => text))).toContain(
    'Vulcan',
  );
  await page.evaluate(() => (window as unknown as { comeBack(): void }).comeBack());
});

describe('another knowledge base', () => {
  const makeOther = async (name: string) => {
    const make = (databasename: string) => window.requestAction({ action: 'newdatabase', databasename });
    return (await session.page.evaluate(make, name)).i;
  };
  const textsOf = () =>
    session.page.evaluate(() => window.app!.diagram.view.drawn?.items.map(({ text }) => text) ?? []);

  it('is opened for the agent, which is told before its answer, but not under an open dialog', async () => {
    const { page } = session;
    const first = await askAgent<{ currentDatabaseId: number }>(page, 'tvl_list_databases');
    const id = await makeOther('Garden');
    await page.evaluate(() => {
      Object.assign(window, { told: [] });
      window.app!.agent.setEventSink((...event) => window.told.push(event));
    });
    await openQuestion(page);
    const open = { name: 'Garden' };
    expect(await sendCommand(page, 'tvl_open_database', open)).toMatchObject({ error: { code: 'BUSY' } });
    await page.keyboard.press('Escape');
    const opened = { databaseId: id, name: 'Garden', opened: true };
    expect(await askAgent(page, 'tvl_open_database', open)).toEqual(opened);
    expect(await askAgent(page, 'tvl_open_database', open)).toEqual({ ...opened, alreadyOpen: true });
    const told = ['database_changed', { dbId: String(id), userDatabaseId: id }];
    expect(await page.evaluate(() => window.told)).toEqual([told]);
    expect(await textsOf()).toEqual([]);
    const stale = await sendCommand(page, 'tvl_get_stats', {}, { dbId: first.currentDatabaseId });
    expect(stale).toMatchObject({ error: { code: 'DB_CHANGED' } });
    await askAgent(page, 'tvl_open_database', { databaseId: first.currentDatabaseId });
    expect(await textsOf()).toContain('The Sun');
  });

  it('gets nothing of what was meant for the one that the user is leaving', async () => {
    const { page } = session;
    const id = await makeOther('Attic');
    const outcome = await page.evaluate(async (id) => {
      const { core, knowledge } = window.app!;
      const opening = core.files!.open(id, 'Attic');
      // The host turns to the other one before the page hears of it.
      await new Promise((resolve) => setTimeout(resolve));
      const made = knowledge.items.create({ name: 'Meant for the old one' }, 'New').catch(({ kind }) => kind);
      return [await opening, await made];
    }, id);
    expect(outcome).toEqual([true, 'left']);
    expect(await askAgent(page, 'tvl_get_stats')).toMatchObject({ ic: 0 });
  });
});
