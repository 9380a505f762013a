/*
 * Drives a real page through one browser session and checks that templates made from items and
 * relations can be saved, applied, renamed, updated, deleted and carried to another knowledge
 * base. The tests share the session, the garden built before them and the saved templates, so they
 * must run in order: the last one still applies the template saved in the first. Changes are made
 * through the interface or the page's own app object, and the results are mostly read back from
 * the host instead of from the drawing. Where a later test needs the garden as it was, the change
 * is undone first.
 */
import { afterAll, beforeAll, expect, it } from 'vitest';
import { idsOf, selectItems, settled, undoBackTo, undoSteps } from './diagramPlaces';
import { openPage, type Session } from './driver';
import type {} from './pages/component';

let session: Session;
beforeAll(async () => {
  session = await openPage('tests/pages/component.html');
  // The app object has to exist and hold its first reply before makeGarden can use it.
  await session.page.waitForFunction(() => window.app?.diagram.view.reply);
  await makeGarden();
});
afterAll(async () => {
  // Errors collected during the whole session fail the run here, even when each test passed.
  expect(session.errors).toEqual([]);
  await session.close();
});

const red = [200, 40, 40];
/**
 * The links matter in the last test, where another knowledge base must get the words without them.
 */
const note = '<p>Dig a <a href="itemid://1">hole</a>.</p>';
const description = '<html>Before it <a href="itemid://1">snows</a></html>';
const items = '.id-editmode-item-template';
const relations = '.id-editmode-relation-template';

/** A garden with a task in a red category, two trees and a relation that cannot be seen. */
async function makeGarden() {
  const texts = { description, note: { html: note, text: 'Dig a hole.', name: '', description: '' } };
  // The callback runs in the page and sees no constants of this module, so the texts go in as an
  // argument and the red is written out again.
  await session.page.evaluate(async (texts) => {
    const { creation, formats } = window.app!.editing;
    const garden = await creation.createItem({ name: 'Garden', parent: -1 });
    const parent = garden!.itemId;
    // The first test compares a filled item's own properties exactly, so sym and ud must be copied
    // from here while shift1 must not.
    const properties = JSON.stringify({ sym: [7], ud: { effort: 3 }, shift1: { '1': { x: 5, y: 5 } } });
    // Category and relation category are given by name with id -1. The back name 'T:for' is later
    // read back as b 'for' with bt 1, which makes it a table relation.
    const task = await creation.createItem({
      ...{ name: 'Plant', ...texts, parent, properties },
      category: { id: -1, name: 'Task' },
      relation: { name: 'needs', backName: 'T:for', category: { id: -1, name: 'Duty' } },
    });
    await formats.setItemFormat('ic', [200, 40, 40], 'x', [task!.itemId]);
    await formats.setRelationFormat('lw', 2, false, 'x', task!.relationId);
    await formats.applyRelationLineStyle('id-invisible-line', task!.relationId);
    // The trees have no category or note, and their own ud value shows later that applying a
    // template keeps what an item already had.
    for (const name of ['Apple', 'Pear'])
      await creation.createItem({ name, parent, properties: '{"ud":{"a":1}}' });
  }, texts);
  await settled(session.page);
}

/** An item as the host keeps it, with its note and the formats of its category. */
const stored = (id: number) =>
  session.page.evaluate(async (id) => {
    // An item without properties may give an empty o, which JSON.parse would reject, hence the
    // '{}'.
    const { n, t, ti, tn, o } = await window.requestAction({ action: 'getitem', id });
    const category = await window.requestAction({ action: 'getitemtemplate', id: ti });
    const note = await window.app!.notes.read(id);
    // The item's own properties are parsed, but the category's formats stay raw text, so tests
    // compare them with a JSON string.
    return { name: n, description: t, category: tn, own: JSON.parse(o || '{}'), formats: category.o, note };
  }, id);

/**
 * Needed again after each page load. The relation test opens nothing itself and relies on the
 * panel left open by the test before it.
 */
const openPanel = async () => {
  await session.page.evaluate(() => {
    window.app!.shell.galleries.open('id-editmode');
    window.app!.shell.galleries.showPinned('id-editmode', true);
  });
  for (const section of [items, relations])
    await session.page.click(`${section} .tvl-gallery-section-header`);
};
/**
 * Reads the list at once without waiting, so callers poll it. Only direct child spans count, which
 * leaves out the summary shown after a name.
 */
const names = (section: string) =>
  session.page.locator(`${section} .tvl-template-texts > span`).allTextContents();
/**
 * Serves both saving and renaming, since both use the same dialog. Waiting until it is gone keeps
 * the next click from landing while it is still open.
 */
const saveAs = async (name: string) => {
  await session.page.fill('.tvl-template-name', name);
  await session.page.keyboard.press('Enter');
  await session.page.locator('.id-new-template-dialog').waitFor({ state: 'detached' });
};

it('keeps an item as a template, which fills new items and is applied to several in one step', async () => {
  const { page } = session;
  await openPanel();
  await selectItems(page, await idsOf(page, 'Plant'));
  await page.click(`${items} .id-new-template`);
  expect(await page.inputValue('.tvl-template-name')).toBe('Plant');
  // The name contains markup on purpose: were it parsed as HTML, the list would read 'To do'
  // without the tag.
  await saveAs('<i>To do');
  await expect.poll(() => names(items)).toEqual(['<i>To do']);

  // A script that plays with the interface has its own texts.
  await page.evaluate(() => {
    const { editing, session } = window.app!;
    session.presenting.ignoresPresets = true;
    // The promise is not awaited, so the flag is true only while createItem runs up to its first
    // await. The editor must then be empty although a template is selected.
    void editing.creation.createItem({ parent: session.root });
    session.presenting.ignoresPresets = false;
  });
  expect(await page.frameLocator('.tvl-tabbed-dialog iframe').first().locator('body').innerText()).toBe('');
  await page.keyboard.press('Escape');

  await selectItems(page, await idsOf(page, 'Garden'));
  // The template just saved is already selected, so the new item is filled without another click
  // on it.
  await page.keyboard.press('Tab');
  // Typed at once, it takes the place of the template's name.
  await page.keyboard.type('Water');
  await page.keyboard.press('Control+Enter');
  await page.waitForFunction(() =>
    window.app!.diagram.view.drawn!.items.some(({ text }) => text === 'Water'),
  );
  const [water] = await idsOf(page, 'Water');
  const filled = { description, category: 'Task', note };
  expect(await stored(water!)).toMatchObject({ name: 'Water', ...filled });
  // An exact comparison: anything else taken over from Plant, such as shift1, would fail here.
  expect((await stored(water!)).own).toEqual({ ic: red, sym: [7], ud: { effort: 3 } });

  const steps = await undoSteps(page);
  const trees = await idsOf(page, 'Apple', 'Pear');
  await selectItems(page, trees);
  await page.click(`${items} .id-apply-template`);
  // The click returns before the change is made, and a longer undo list shows that it has arrived.
  await page.waitForFunction((steps) => window.app!.session.undoLabels.length > steps, steps);
  for (const id of trees) {
    // The name is replaced as well, while ud a: 1 from the tree itself stays.
    expect(await stored(id)).toMatchObject({ name: 'Plant', ...filled, own: { sym: [7], ud: { a: 1 } } });
  }
  await undoBackTo(page, steps);
  expect(await undoSteps(page)).toBe(steps);
  expect(await stored(trees[1]!)).toMatchObject({ name: 'Pear', category: '', note: '' });
});

it('renames, updates and deletes the selected template, which stays selected when the page is loaded again', async () => {
  const { page } = session;
  const pears = await idsOf(page, 'Pear');
  // Gives Pear a colour but no category, note or symbols, so that its template lacks these when it
  // is applied to Plant below.
  await page.evaluate((ids) => window.app!.editing.formats.setItemFormat('ic', [1, 2, 3], 'x', ids), pears);
  await selectItems(page, pears);
  await page.click(`${items} .id-new-template`);
  await saveAs('Älter');
  await page.click(`${items} .id-new-template`);
  await saveAs('zuletzt');
  // Renaming acts on the selected template, which is the one saved last, 'zuletzt'.
  await page.click(`${items} .id-rename-template`);
  await saveAs('Baum');
  // Älter must come before Baum. Ordering by character code would put Ä (196) after B (66).
  await expect.poll(() => names(items)).toEqual(['<i>To do', 'Älter', 'Baum']);

  await page.reload();
  await settled(page);
  await openPanel();
  const selected = page.locator(`${items} .tvl-gallery-item-selected`);
  await expect.poll(() => selected.textContent()).toMatch(/^Baum/);
  await selectItems(page, await idsOf(page, 'Plant'));
  await page.click(`${items} .id-update-template`);
  // An update takes its content from the selected item but keeps the template's name. Name and
  // summary have no space between them because textContent joins the elements directly.
  await expect.poll(() => selected.textContent()).toMatch(/^BaumPlant · Task/);

  await page.click(`${items} .id-delete-template`);
  await expect.poll(() => names(items)).toEqual(['<i>To do', 'Älter']);
  expect(await selected.count()).toBe(0);
  // The notice's first button brings the deleted template back, selected as before.
  await page.locator('.tvl-notice button').first().click();
  await expect.poll(() => selected.textContent()).toMatch(/^BaumPlant · Task/);

  // What a template lacks stays: here a category, a note and symbols.
  await page.locator(`${items} .tvl-template`).filter({ hasText: 'Älter' }).click();
  await expect.poll(() => selected.textContent()).toMatch(/^Älter/);
  const steps = await undoSteps(page);
  const [plant] = await idsOf(page, 'Plant');
  await page.click(`${items} .id-apply-template`);
  await page.waitForFunction((steps) => window.app!.session.undoLabels.length > steps, steps);
  const own = { ic: [1, 2, 3], sym: [7] };
  expect(await stored(plant!)).toMatchObject({ name: 'Pear', category: 'Task', note, own });
  // Gives Plant its name back, which the following tests use to find it.
  await undoBackTo(page, steps);
  // Clicking a selected template clears the selection, so the relation test starts with no item
  // template selected.
  await selected.click();
  await expect.poll(() => selected.count()).toBe(0);
});

it('keeps a relation as a template, which fills new relations and is applied to others', async () => {
  const { page } = session;
  const relationTo = (name: string) =>
    page.evaluate((name) => {
      const { items, relations } = window.app!.diagram.view.drawn!;
      // toItem is an index into the drawn items, not an item id, so only relations to drawn items
      // can be found.
      return relations.find(({ toItem }) => items[toItem]!.text === name)!.id;
    }, name);
  const relation = (id: number) =>
    page.evaluate(async (id) => {
      const { n, b, bt, tn, ti, o } = await window.requestAction({ action: 'getrelation', id });
      const category = await window.requestAction({ action: 'getrelationtemplate', id: ti });
      return { n, b, bt, tn, own: JSON.parse(o || '{}'), formats: JSON.parse(category.o || '{}') };
    }, id);
  const select = (id: number) => page.evaluate((id) => window.app!.diagram.selection.select(-1, id), id);
  await select(await relationTo('Plant'));
  await page.click(`${relations} .id-new-template`);
  await saveAs('Need');
  await expect.poll(() => names(relations)).toEqual(['Need']);

  // As a table relation it takes its item out of the diagram.
  const [from, to] = await idsOf(page, 'Apple', 'Pear');
  // The id is kept because Pear is no longer drawn once the template is applied, and relationTo
  // could not find it again.
  const pear = await relationTo('Pear');
  await select(pear);
  await page.click(`${relations} .id-apply-template`);
  // The line width is found both on the relation and in its category, but ls, from the invisible
  // line style, only on the relation.
  const need = { n: 'needs', b: 'for', bt: 1, tn: 'Duty', own: { lw: 2, ls: 2 }, formats: { lw: 2 } };
  await expect.poll(() => relation(pear)).toEqual(need);

  // Nothing is applied here: the template is still selected and must fill the new relation by
  // itself. The new relation is then read through the selection.
  await page.evaluate(
    ([from, to]) => window.app!.diagram.newRelations.create({ from: from!, to }),
    [from, to],
  );
  expect(await relation(await page.evaluate(() => window.app!.diagram.selection.relation))).toEqual(need);
});

it('finds or makes its category in another knowledge base, and knows it at home when it was renamed', async () => {
  const { page, host } = session;
  const apply = async (template: string, name: string) => {
    const entry = page.locator(`${items} .tvl-gallery-item`).filter({ hasText: template });
    // A click on an already selected template would deselect it, so it is clicked only when
    // needed.
    if (!(await entry.evaluate((e) => e.classList.contains('tvl-gallery-item-selected'))))
      await entry.click();
    const ids = await idsOf(page, name);
    await selectItems(page, ids);
    const steps = await undoSteps(page);
    await page.click(`${items} .id-apply-template`);
    await page.waitForFunction((steps) => window.app!.session.undoLabels.length > steps, steps);
    return stored(ids[0]!);
  };
  const task = await page.evaluate(async () => {
    const { drawn } = window.app!.diagram.view;
    const id = drawn!.items.find(({ text }) => text === 'Plant')!.category;
    // Renamed directly at the host, so the saved template still dates from when the category was
    // called Task. Apple must get the same category under its new name.
    await window.requestAction({ action: 'updateitemtemplate', id, itemtemplatename: 'Chore' });
    return id;
  });
  expect(await apply('To do', 'Apple')).toMatchObject({ category: 'Chore' });
  await page.evaluate(
    (id) => window.requestAction({ action: 'updateitemtemplate', id, itemtemplatename: 'Task' }),
    task,
  );

  const { i } = await page.evaluate(() =>
    window.requestAction({ action: 'newdatabase', databasename: 'Other' }),
  );
  await page.goto(`${host.address}tests/pages/component.html?kb=${i}`);
  await page.waitForFunction(() => window.app?.diagram.view.reply);
  await page.evaluate(async () => {
    const { creation } = window.app!.editing;
    // This base has a category Other but none called Task, so the first use of the template has to
    // make one, with the red from the template.
    const first = await creation.createItem({
      name: 'First',
      parent: -1,
      category: { id: -1, name: 'Other' },
    });
    await creation.createItem({ name: 'Second', parent: first!.itemId });
  });
  await openPanel();
  const made = await apply('To do', 'Second');
  expect(made).toMatchObject({ category: 'Task', formats: JSON.stringify({ ic: red }) });
  // Links to items would lead to strangers here.
  const plain = { description: '<html>Before it snows</html>', note: '<p>Dig a hole.</p>' };
  expect(made).toMatchObject(plain);

  // The last drawn item is Second, whose category is the Task just made.
  const id = await page.evaluate(() => window.app!.diagram.view.drawn!.items.at(-1)!.category);
  const properties = '{"ic":"#00ff00"}';
  await page.evaluate(
    ([id, properties]) => window.requestAction({ action: 'updateitemtemplate', id, properties }),
    [id, properties] as const,
  );
  // Now Task exists, so it must be found by name and keep the green set here; the template's red
  // must not overwrite it.
  expect(await apply('To do', 'First')).toMatchObject({ category: 'Task', formats: properties });
});
