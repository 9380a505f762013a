/*
 * Plays editing macros on the example and checks what they leave in the stored data, in the drawn
 * diagram and in the page. One session serves all tests: before each, the selection, the
 * remembered items and the diagram are reset, and after each the edits are undone back to the step
 * count taken at the start. The table of macros supplies most tests, with its keys as titles; two
 * more cover a dialog that comes late and an import that finds nothing. Macros run through a
 * common helper, except where one is expected to break.
 */
import { afterAll, beforeAll, beforeEach, expect, it } from 'vitest';
import { calm, idsOf, stateOf, undoBackTo, undoSteps } from './diagramPlaces';
import type { Session } from './driver';
import { hurry } from './hurry';
import { openExample } from './openExample';
import { type MacroCall, playMacros } from './playMacros';
import { answerRemote, makeWiki } from './remoteReplies';

let session: Session;
let steps = 0;
beforeAll(async () => {
  session = await openExample({ reducedMotion: 'reduce' });
  await hurry(session.page);
  // Taken once, before any macro has run: this is the mark to which every test is undone.
  steps = await undoSteps(session.page);
});
afterAll(async () => {
  // The errors gather over the whole session, so one from any test shows up here and not in the
  // test that caused it.
  expect(session.errors).toEqual([]);
  await session.close();
});
beforeEach(async () => {
  const { page } = session;
  await page.evaluate(async () => {
    const { diagram, presentation, shell } = window.app!;
    diagram.selection.select(-1);
    // Later checks take the last remembered item or relation, so nothing from an earlier test may
    // remain in these lists.
    presentation.run.startAfresh();
    await shell.switchEditMode(true);
    await diagram.load({ root: 1, scroll: true });
  });
  await calm(page);
  // Vitest calls a function returned from beforeEach after the test, also when that has failed, so
  // the next one doesn't build on its edits.
  return () => undoBackTo(page, steps);
});

async function play(...calls: MacroCall[]): Promise<void> {
  await playMacros(session, ...calls);
  expect(await session.page.evaluate(() => window.app!.session.presenting.ignoresPresets)).toBe(false);
}
const stored = async (name: string) => {
  const [id] = await idsOf(session.page, name);
  return session.page.evaluate((id) => window.requestAction({ action: 'getitem', id: id! }), id);
};
/** The relation that was remembered last, with the names of its ends. */
const lastRelation = () =>
  session.page.evaluate(async () => {
    // Relies on the newest relation being last in the list, so a macro must have made or
    // remembered one in this test before.
    const id = window.app!.presentation.run.relations.at(-1)!;
    const relation = await window.requestAction({ action: 'getrelation', id });
    const nameOf = async (id: number) => (await window.requestAction({ action: 'getitem', id })).n;
    return { ...relation, ends: [await nameOf(relation.fr), await nameOf(relation.to)] };
  });
/** Names of the items to which one leads. */
const childrenOf = (name: string) =>
  session.page.evaluate((name) => {
    // The ends of a drawn relation are positions in the array of drawn items, not ids. Names are
    // compared as drawn, so this sees only what the diagram currently shows.
    const { items, relations } = window.app!.diagram.view.drawn!;
    return relations
      .filter(({ fromItem }) => items[fromItem].text === name)
      .map(({ toItem }) => items[toItem].text);
  }, name);
const remembered = () =>
  session.page.evaluate(() => {
    const { diagram, presentation } = window.app!;
    // The run appends, so reversing puts the newest first. An id that isn't drawn gives undefined
    // but keeps its place.
    return presentation.run.items.map((id) => diagram.view.drawn!.getItem(id)?.text).reverse();
  });
const rowsOf = (html: string) =>
  session.page.evaluate(
    (html) =>
      [...new DOMParser().parseFromString(html, 'text/html').querySelectorAll('tr')].map((row) =>
        [...row.cells].map((cell) => cell.textContent.trim()),
      ),
    html,
  );

const macros: Record<string, () => Promise<void>> = {
  async 'new items: many from one dialog, and one below the first of them'() {
    // Each entry holds name, text, link and category in this order; the shorter ones stop after
    // the name.
    const entries = [['Charon', 'A large moon', 'https://example.org/charon', 'Moon'], ['Nix'], ['Hydra']];
    await play(['newSimpleItems', true, 1, -1, entries]);
    expect(await stored('Charon')).toMatchObject({
      t: expect.stringContaining('A large moon'),
      u: 'https://example.org/charon',
      tn: 'Moon',
    });
    expect((await remembered()).slice(0, 3)).toEqual(['Hydra', 'Nix', 'Charon']);
    // Ridge is made between Hydra and Cliff, so Hydra is then the second newest item, the one that
    // -1, 1 is expected to reach.
    await play(['newItemNameByParentName', false, 'Charon', 'Ridge'], ['newItemName', false, -1, 1, 'Cliff']);
    expect(await childrenOf('Charon')).toEqual(['Ridge']);
    expect(await childrenOf('Hydra')).toEqual(['Cliff']);
  },
  async 'new items: with tables, link and category'() {
    // Fills up to ten texts because the macro takes its arguments by position. Four given cells
    // get six empty ones, three get seven; with fewer, all that follows would slide forward.
    const cells = (...texts: string[]) => [...texts, ...new Array(10 - texts.length).fill('')];
    await play([
      'newItem',
      ...[false, 2, -1],
      ...['Orbits', 2, 2, ...cells('Io', '42 h', 'Europa', '85 h')],
      ...['Around Jupiter', 1, 3, ...cells('a', 'b', 'c')],
      ...['https://example.org/orbits', 'Moon'],
    ]);
    // The name of this item is itself markup with a table, so its id comes from the run instead of
    // a search by name.
    const id = (await session.page.evaluate(() => window.app!.presentation.run.items.at(-1)))!;
    const item = await session.page.evaluate((id) => window.requestAction({ action: 'getitem', id }), id);
    expect(item).toMatchObject({ u: 'https://example.org/orbits', tn: 'Moon' });
    expect(await rowsOf(item.n)).toEqual([
      ['Io', '42 h'],
      ['Europa', '85 h'],
    ]);
    expect(await rowsOf(item.t)).toEqual([['a', 'b', 'c']]);
  },
  async 'new items: step by step, and not'() {
    // Both items go through the dialog, but the second round ends with a cancel, so Styx has to
    // arrive and Kerberos must not.
    await play(
      ['openNewItemDialogByItemName', false, 'Moons'],
      ['createNewItemAndContinue', 'Styx'],
      ['openNewItemDialogByItemName', true, 'Moons'],
      ['createNewSimpleItem', 'Kerberos'],
      ['newItemDialogCancel'],
    );
    expect(await childrenOf('Moons')).toContain('Styx');
    expect(await childrenOf('Moons')).not.toContain('Kerberos');
  },

  async 'relations: between items by name or place, with all that its dialog holds'() {
    await play(
      ['newRelationByItemNames', false, 'Comets', 'Moons'],
      ['editRelation', -1, -1, 0, 'hit', false, 'are hit by', '', 'Now and then', 'visited'],
    );
    const relation = { ends: ['Comets', 'Moons'], n: 'hit', nt: 1, b: 'are hit by', bt: 0, tn: 'visited' };
    expect(await lastRelation()).toMatchObject(relation);
    // This edit is about the backward direction only. Spreading the earlier expectation demands
    // that name, ends and category survive it.
    await play(['editRelationByItemNames', 'Comets', 'Moons', '', '', 'bear scars of', true]);
    expect(await lastRelation()).toMatchObject({ ...relation, b: 'bear scars of', bt: 1 });
    await play(
      ['newRelation', false, 2, -1, 3, -1],
      ['clickRelationToolbar', -1, -1, 0, '.id-edit-relation'],
    );
    // Goes on in the dialog that the toolbar click of the previous call has left open, so these
    // two calls belong together in this order.
    await play(['editRelationDialogContent', 'near']);
    expect(await lastRelation()).toMatchObject({ n: 'near', nt: 0 });
  },
  async 'relations: leads their ends elsewhere'() {
    await play(
      ['newRelationByItemNames', false, 'Comets', 'Moons'],
      ['editRelationEndPointByItemName', 'Comets', 'Moons', '', 'The Sun'],
    );
    expect((await lastRelation()).ends).toEqual(['Comets', 'The Sun']);
    // Only the first end is given a new item, the one at place 0, which is The Solar System. The
    // other end has to stay at The Sun, where the step before has led it.
    await play(['editRelationEndPoint', -1, -1, 0, 0, -1, -1, -1]);
    expect((await lastRelation()).ends).toEqual(['The Solar System', 'The Sun']);
  },
  async 'relations: to and from the items of a category'() {
    // Part of a name is enough to find an item of the category: Galileo stands for Galileo
    // Galilei, and Kepler below for Johannes Kepler.
    await play(['newRelationFromCategoryItemToDiagram', false, 'Astronomer', 'Galileo', 0, -1]);
    expect((await lastRelation()).ends).toEqual(['Galileo Galilei', 'The Solar System']);
    await play(['newRelationFromDiagramItemToCategory', false, 'Astronomer', 1, -1, 'Kepler']);
    expect((await lastRelation()).ends).toEqual(['The Sun', 'Johannes Kepler']);
  },
  async 'relations: to and from cells of the table'() {
    await session.page.evaluate(() => window.app!.views.switching.setDisplayMode(1, 'Table'));
    await play(['clickItemToolbarByItemName', 'Moons', '.id-edit-item'], ['newItemDialogCancel']);
    expect(await stateOf(session.page)).toMatchObject({ selected: ['Moons'] });
    await play(['newRelationFromCategoryItemToTableView', false, 'Astronomer', 'Galileo', 0, 0]);
    expect(await childrenOf('The Solar System')).toContain('Galileo Galilei');
    // He was dropped below the Sun, into row 1.
    await play(['newRelationFromTableViewItemToCategory', false, 'Astronomer', 0, 1, 'Kepler']);
    expect(await childrenOf('Galileo Galilei')).toContain('Johannes Kepler');
    // The reset before each test doesn't touch the display mode, so without this line the
    // following ones would start in the table.
    await session.page.evaluate(() => window.app!.views.switching.setDisplayMode(0, 'Diagram'));
  },

  async formats() {
    await play(
      ['setItemColor', -1, -1, 'Moons', 3, true],
      ['setItemFontSize', 0, -1, '', '.id-ultra-large-font-size', false],
      ['newRelationByItemNames', false, 'Comets', 'Moons'],
      ['setRelationColor', -1, -1, 0, 5, true],
      ['setRelationLineStyle', -1, -1, 0, '.id-dotted-line', true],
      ['setRelationVisibleUpToLevel', -1, -1, 0, '.id-level-2'],
    );
    const [moons, root, relation] = await Promise.all([
      stored('Moons'),
      stored('The Solar System'),
      lastRelation(),
    ]);
    // The formats are stored as JSON text in one field, so they are parsed first. The macros pass
    // a place in the palette, the item keeps the colour itself: 3 becomes 72, 72, 72 here, and 5
    // becomes 145, 145, 145 for the relation.
    expect(JSON.parse(moons.o)).toMatchObject({ ic: [72, 72, 72] });
    expect(JSON.parse(root.o)).toMatchObject({ iw: 2.4 });
    expect(JSON.parse(relation.o)).toMatchObject({ rc: [145, 145, 145], ls: 1 });
    const level = await session.page.evaluate(() => {
      const { diagram, presentation } = window.app!;
      return diagram.view.drawn!.getRelation(presentation.run.relations.at(-1)!)!.visibleUpToLevel;
    });
    expect(level).toBe(2);
  },
  async 'a note with a table'() {
    // After the text come two rows and two columns, then the cells row by row. The third is empty
    // and must keep its place, so that "long" stays in the second column.
    await play(['setTextNote', -1, -1, 'Comets', 'Ice and dust', 2, 2, 'Halley', '76 years', '', 'long']);
    const [id] = await idsOf(session.page, 'Comets');
    const { html } = await session.page.evaluate((id) => window.app!.knowledge.notes.read(id!), id);
    expect(html).toContain('Ice and dust');
    expect(await rowsOf(html)).toEqual([
      ['Halley', '76 years'],
      ['', 'long'],
    ]);
    expect(await session.page.locator('.id-textnote-gallery').isVisible()).toBe(false);
  },
};

it.each(Object.keys(macros))('%s', async (name) => {
  await macros[name]!();
});

it('goes on in a dialog when that is there, however late', async () => {
  const { page } = session;
  await page.route('**/processaction.php', async (route) => {
    const isLate = route.request().postData()?.includes('getitem');
    // Holds back only the requests that mention getitem, so that the dialog comes late and the
    // cancel step has to wait for it.
    if (isLate) await new Promise((resolve) => setTimeout(resolve, 1500));
    await route.continue();
  });
  await play(['clickItemToolbarByItemName', 'Moons', '.id-edit-item'], ['newItemDialogCancel']);
  // Waits for handlers that are still holding a request, so that none reaches into the next test.
  // It removes the routes of the page; the one that openPage set on the context stays.
  await page.unrouteAll({ behavior: 'wait' });
});

it('leaves no dialog behind when an import finds nothing', async () => {
  const { page } = session;
  await answerRemote(page, makeWiki([]));
  // Started directly instead of through the helper, because the outcome with its broken macro is
  // what this test looks at.
  const outcome = await page.evaluate(() =>
    window.app!.presentation.player.startScreenplay([
      { a: 'fast' },
      { a: 'si', in: 'Moons' },
      { a: 'uis' },
      { m: 'importWikipediaArticle', p: [0] },
    ]),
  );
  // Steps count from zero, so the import, fourth in the list, is step 3. The screenplay still
  // counts as complete although that macro ran into its timeout.
  expect(outcome).toMatchObject({ isComplete: true, brokenMacros: [{ reason: 'timeout', step: 3 }] });
  expect(await page.locator('.ui-dialog').count()).toBe(0);
});
