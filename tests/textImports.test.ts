/*
 * Drives one browser page through the dialogs that import outlines, pseudocode and running text
 * and export a document, then checks what the host has stored. The tests share the page and its
 * knowledge base, so their order matters: the example campus of the first one is the root that a
 * later one exports. A typical path is to open a dialog with evaluate, fill it, press ok(), wait
 * for idle() and read the result with stored(). Where an import is meant to be refused,
 * complaint() waits for the message and cancel() closes the dialog, because the next test cannot
 * start while one is open.
 */
import { readFileSync, writeFileSync } from 'node:fs';
import { join } from 'node:path';
import { afterAll, beforeAll, beforeEach, expect, it } from 'vitest';
import { openPage, type Session } from './driver';
import type {} from './pages/component';
import { answerRemote, picture } from './remoteReplies';

let session: Session;
beforeAll(async () => {
  // The page being open is not enough. The tests call window.app straight away and need a diagram
  // that has already had its first reply.
  session = await openPage('tests/pages/component.html');
  await session.page.waitForFunction(() => window.app?.diagram.view.reply);
});
afterAll(async () => {
  // Note frames don't take over where this test page says its images are.
  expect(session.errors.filter((text) => !/ERR_FAILED|404/.test(text))).toEqual([]);
  await session.close();
});
/** Each test begins with what the one before it left, but its own steps can be undone. */
beforeEach(() => idle());

const ok = () => session.page.click('.ui-dialog .ui-button-primary');
const cancel = () => session.page.click('.ui-dialog-buttonpane .ui-button:last-child');
/**
 * Waits for dialogs to be gone as well as for the work to end. After ok() this also shows that the
 * import was accepted, since a refused one leaves its dialog open and the wait times out.
 */
const idle = () =>
  session.page.waitForFunction(() => !document.querySelector('.waitanim, .overlay, .ui-dialog'));
const undoSteps = () => session.page.evaluate(() => [...window.app!.session.undoLabels]);
/**
 * The waiting is the assertion: if no visible message contains the text, waitFor() times out and
 * the test fails.
 */
const complaint = (text: string) =>
  session.page.locator('.tvl-exchange-message', { hasText: text }).waitFor();

async function stored() {
  // Asks the host and not the diagram, so the result covers items that are not in sight and shows
  // what was really saved.
  return session.page.evaluate(async () => {
    const jsonfilter = JSON.stringify({ id: 1, in: 1, iu: 1, io: 1, rn: 1 });
    const { i, r, it, rt } = await window.requestAction({ action: 'getalldata', jsonfilter });
    // Names arrive as HTML. Parsing them decodes entities and drops tags, so "a &lt; b" is
    // compared as "a < b"; a missing name becomes an empty string.
    const plain = (html = '') => new DOMParser().parseFromString(html, 'text/html').body.textContent!.trim();
    const names = new Map(i.map((item) => [item.i, plain(item.n)]));
    // A relation without a name reads "A -> B", and one named Yes reads "A -Yes> B". The tests
    // below compare with exactly this form.
    const relations = r.map(({ f, t, n }) => `${names.get(f)} -${n}> ${names.get(t)}`);
    return { items: i, names: [...names.values()], relations, categories: [...it, ...rt] };
  });
}

it('makes a tree of an outline, and updates it when it comes again', async () => {
  const { page } = session;
  const open = () => page.evaluate(() => window.app!.exchange.showOutlinedTextDialog(true));
  await open();
  await page.click('.tvl-insert-example');
  await ok();
  await idle();
  const first = await stored();
  expect(first.names).toContain('🏢 Riverside Campus');
  expect(first.relations).toContain('🏗️ Construction -> 🧱 Foundation');
  await open();
  // Foundation is there from the example, so this line has to find it by its name. The words in
  // brackets become its description, and "Builders::" gives a category and no item.
  await page.fill('.tvl-text-input', 'Builders:: 🧱 Foundation (with a cellar)\n\tCellar');
  await ok();
  await idle();
  const second = await stored();
  // Cellar accounts for the one additional item. A second Foundation would make it two.
  expect(second.items).toHaveLength(first.items.length + 1);
  // The outline says nothing about progress, so what the example had set must survive the update.
  expect(second.items.find(({ d }) => d === 'with a cellar')!.o).toContain('inprogress');
  // Each import is a single undo step, however many items, categories and relations it writes.
  expect(await undoSteps()).toEqual(['Insert Outlined Text', 'Insert Outlined Text']);
});

it('shows those on the timeline of whom an outline says only the year', async () => {
  const { page } = session;
  const outline = `Ann {birth: 1881, death: 3.5.1944}
Livia {birth: -63, death: 14, start: 742, end: -58-01-30, due: 2026-02-02T12:30, estimate: 1500}`;
  await page.evaluate((text) => window.app!.exchange.showOutlinedTextDialog(true, text), outline);
  await ok();
  await idle();
  const { i } = await page.evaluate(() => window.requestAction({ action: 'queryitems', sort: 'birth' }));
  // Years are padded to four digits where they are negative or have three digits: -63 becomes
  // -0063 and 742 becomes 0742. The year 14 stays as written, and so do Ann's dates below.
  const livia = { birth: '-0063', death: '14', start: '0742', end: '-0058-01-30', due: '2026-02-02T12:30' };
  // Sorted by birth, Livia in -63 comes before Ann in 1881, although the outline names Ann first.
  // Matching an array also checks its length, so no other item may be in the answer.
  expect(i).toMatchObject([
    { n: 'Livia', o: { ...livia, estimate: 1500 } },
    { n: 'Ann', o: { birth: '1881', death: '3.5.1944' } },
  ]);
});

it('adds to the note of an item that is there already', async () => {
  const { page } = session;
  const note = { html: '<p>My <b>own</b> words</p>', text: '', name: '', description: '' };
  await page.evaluate(
    (note) => window.app!.editing.creation.createItem({ parent: 1, name: 'Trip', note }),
    note,
  );
  // Imports an outline and returns the notes of Trip and Camp, in this order. A place is undefined
  // when there is no such item or it has no note.
  const notesAfter = async (outline: string) => {
    await page.evaluate((text) => window.app!.exchange.showOutlinedTextDialog(true, text), outline);
    await ok();
    await idle();
    const { items } = await stored();
    return ['Trip', 'Camp'].map((name) => items.find(({ n }) => n === name)?.a);
  };
  // A copy of the text is for items that have no note.
  expect(await notesAfter('Trip\n Pack')).toEqual([note.html, undefined]);
  // Camp is new and gets the outline as its note, with the line break as <br> and the leading
  // space as &nbsp;. Trip has a note already and keeps it unchanged.
  expect(await notesAfter('Camp\n Trip')).toEqual([note.html, 'Camp<br>&nbsp;Trip']);
  const both = `${note.html}<div><br></div><div>Take a map</div>`;
  // The second round imports the same text again and must not append it twice. An indented line
  // below a bullet is a note and not an item of its own.
  for (const _ of [1, 2]) expect((await notesAfter('- Trip\n  Take a map'))[0]).toBe(both);
  // A part of a line is not what stands there.
  expect((await notesAfter('- Trip\n  Take'))[0]).toBe(`${both}<div><br></div><div>Take</div>`);
});

it('keeps what stands in each notation, and takes files by their names', async () => {
  const { page } = session;
  await page.evaluate(() => window.app!.exchange.showOutlinedTextDialog(true));
  expect(await page.getAttribute('.tvl-select-file', 'accept')).toContain('.txt,.md,');
  await page.fill('.tvl-text-input', 'Typed');
  await page.click('.tvl-text-mode');
  // The button goes round three notations: indented text, bullets and HTML. Two clicks lead from
  // the first to the last, and the one further down leads back to the first.
  await page.click('.tvl-text-mode');
  expect(await page.textContent('.tvl-text-mode')).toBe('HTML');
  const body = page.frameLocator('.tvl-html-editor').locator('body');
  // Who was writing goes on at once.
  await page.keyboard.type('Written');
  expect(await body.textContent()).toBe('Written');
  await page.click('.tvl-text-mode');
  // Each notation keeps its own content, so what was written in the HTML editor has not replaced
  // the typed text.
  expect(await page.inputValue('.tvl-text-input')).toBe('Typed');

  // The type is text/plain for every file, so only the name can tell the dialog which notation it
  // is getting.
  const file = (name: string, text: string) =>
    page.setInputFiles('.tvl-select-file', { name, mimeType: 'text/plain', buffer: Buffer.from(text) });
  await file(
    'list.html',
    '<ul><li>One<script>alert(1)</script><ul><li onclick="alert(1)">Two</li></ul></li></ul>',
  );
  // The dialog stood in text mode, so the file has also switched it to HTML. Script elements and
  // event attributes are gone, while the nested list is whole. Polling is needed because the file
  // is read asynchronously.
  await expect.poll(() => body.innerHTML()).toBe('<ul><li>One<ul><li>Two</li></ul></li></ul>');
  // A file that was corrected is chosen again.
  const path = join(session.data, 'list.txt');
  // Both rounds choose the same path. A file input that still held its earlier choice would report
  // no change the second time, and the new content would not be read.
  for (const text of ['Tent', 'Tent\nMap']) {
    writeFileSync(path, text);
    // The wait for the chooser has to begin before the click, or the event could pass unnoticed.
    const [chooser] = await Promise.all([page.waitForEvent('filechooser'), page.click('.tvl-select-file')]);
    await chooser.setFiles(path);
    await expect.poll(() => page.inputValue('.tvl-text-input')).toBe(text);
  }
  await file(
    'mind.opml',
    '<opml><body><outline text="Root"><outline text="- Leaf"/></outline></body></opml>',
  );
  // Nesting turns into tabs, and the bullet in front of Leaf is dropped because the depth already
  // comes from the outline elements.
  await expect.poll(() => page.inputValue('.tvl-text-input')).toBe('Root\n\tLeaf');
  expect(await page.textContent('.tvl-text-mode')).toBe('Text');
  // Thousands of lines come at once, and undo brings back what they replaced.
  const lines = ['<b> &amp;', ...Array(8000).keys()].join('\n\t');
  // There are 8001 lines. The first one holds a tag and an entity, which must arrive as the
  // characters they are and not be interpreted.
  await file('long.txt', lines);
  await expect.poll(() => page.inputValue('.tvl-text-input')).toBe(lines);
  // One key press has to take back the whole file at once, and it only works if the field has the
  // focus after loading.
  await page.keyboard.press('Control+z');
  expect(await page.inputValue('.tvl-text-input')).toBe('Root\n\tLeaf');
  await file('broken.opml', '<opml><body>');
  await complaint('No items were found');
  // The file is small, about 34,000 characters, but its 11,000 references to an entity of 1000
  // characters expand to 11 million. The limit therefore has to apply to the expanded text and not
  // to the file size.
  const repeated = `<!DOCTYPE opml [<!ENTITY e "${'x'.repeat(1000)}">]><opml><body>${'&e;'.repeat(11_000)}`;
  await file('endless.opml', `${repeated}</body></opml>`);
  await complaint('more than 10 MB');
  // A workbook, as someone takes it who has not saved it as CSV.
  await file('table.txt', `PK\u0003\u0004${'\0\u0006\u0001ab'.repeat(50)}`);
  await complaint('no plain text');
  await file('nothing.txt', '\r\n');
  await complaint('is empty');
  // Four files in a row were refused, and none of them may have touched what was in the field.
  expect(await page.inputValue('.tvl-text-input')).toBe('Root\n\tLeaf');
  // A category alone contains no item, so the import is refused on OK and the dialog stays open
  // until cancel().
  await page.fill('.tvl-text-input', 'Category::');
  await ok();
  await complaint('No items were found');
  await cancel();
});

// The last value of each row is the number of clicks on the mode button that lead to the notation,
// counted from the one with which the dialog opens.
it.each([
  ['indented text', 'Outlined', 0],
  ['bullets', 'Outlined', 1],
  ['a page', 'Outlined', 2],
  ['pseudocode', 'Pseudocode', 0],
] as const)('loses nothing that is written as %s', async (_, kind, clicks) => {
  const { page } = session;
  const { keyboard } = page;
  const open = () =>
    page.evaluate((kind) => {
      const { exchange } = window.app!;
      return kind === 'Outlined'
        ? exchange.showOutlinedTextDialog(true)
        : exchange.showPseudocodeDialog(true);
    }, kind);
  // dispatchEvent() returns false when a listener has called preventDefault(), which is how a page
  // asks before it is left. The event must be cancelable, or that call would have no effect and
  // the answer would always be no.
  const asksBeforeLeaving = () =>
    page.evaluate(() => !dispatchEvent(new Event('beforeunload', { cancelable: true })));
  await open();
  for (let i = 0; i < clicks; i++) await page.click('.tvl-text-mode');
  const field = page.locator('.tvl-text-input:visible, .tvl-html-editor:visible');
  // A text area has a value. The HTML editor has none, so the top-level nodes of its body are
  // taken as the lines.
  const text = () =>
    field.evaluate((field: HTMLTextAreaElement | HTMLIFrameElement) =>
      'value' in field
        ? field.value
        : Array.from(field.contentDocument!.body.childNodes, (line) => line.textContent).join('\n'),
    );
  await field.click();
  await keyboard.type('My own\nwords');
  await page.click('.tvl-insert-example');
  expect((await text())!.length).toBeGreaterThan(50);
  // The example can be inserted again at any time, so it alone is no reason to hold somebody back.
  // Once undo has restored the typed words, the page asks again.
  expect(await asksBeforeLeaving()).toBe(false);
  await keyboard.press('Control+z');
  expect(await text()).toBe('My own\nwords');
  expect(await asksBeforeLeaving()).toBe(true);

  await keyboard.press('End');
  // Neither a click beside the dialog nor one on its title may take the writing position away: "
  // go" and " on" are typed without returning to the field.
  await page.mouse.click(20, 20);
  await keyboard.type(' go');
  await page.click('.ui-dialog-title');
  await keyboard.type(' on');
  await cancel();
  // Who misses them may look for them where they were written.
  await open();
  await page.getByText('Continue editing').click();
  // The exclamation mark has to land at the very end, so continuing restores the caret behind the
  // last word along with the text.
  await keyboard.type('!');
  expect(await text()).toBe('My own\nwords go on!');
  await cancel();
  await idle();
  // After cancelling, the words are kept for the next opening, and the page can be left without a
  // question.
  expect(await asksBeforeLeaving()).toBe(false);
});

it('draws pseudocode as a flowchart, and one undo brings everything back', async () => {
  const { page } = session;
  // The view with which the knowledge base opens is another one.
  await page.evaluate(async () => {
    window.app!.shell.savedViews.capture(false, { name: 'First', saveRoot: false, initial: true });
    await window.app!.knowledge.settings.set({}, 'First');
  });
  const before = await stored();
  const settings = () => page.evaluate(() => ({ ...window.app!.session.diagramProperties }));
  const settingsBefore = await settings();
  await page.evaluate(() => window.app!.exchange.showPseudocodeDialog(false));
  await page.fill('.tvl-text-input', 'if (a < b) {\n  go; // quickly\n}\nstop');
  // Fails just the request that stores diagram settings and lets all others through, so the import
  // is interrupted partway.
  await page.route('**/processaction.php', (route) =>
    route.request().postData()?.includes('action=setdiagramproperty') ? route.abort() : route.continue(),
  );
  await ok();
  await complaint('Press OK to go on');
  await page.unrouteAll();
  expect(await settings()).toEqual(settingsBefore);
  // The second OK carries on from there. The comparison below allows exactly three new relations,
  // so nothing may be created twice.
  await ok();
  await idle();
  const after = await stored();
  // The condition leads to go with Yes and past it to stop with No, and go runs on to stop. The
  // comment behind go is left out. Slicing relies on new relations standing at the end of the
  // list.
  expect(after.relations.slice(before.relations.length)).toEqual([
    '❓ Ifa < b -Yes ✅> go',
    '❓ Ifa < b -No ❌> stop',
    'go -> stop',
  ]);
  const formats = Object.fromEntries(after.categories.map(({ tn, o }) => [tn, o]));
  expect(formats).toMatchObject({ if: '{"is":"rhomb"}', yes: '{"rc":[23,230,23]}' });
  expect(await settings()).toMatchObject({ dl: 3, col: 3 });
  expect(await page.evaluate(() => window.app!.diagram.view.layout)).toBe(3);
  // A single call has to take back both the new items and the changed settings, which is why both
  // are compared with their state before.
  await page.evaluate(() => window.app!.editing.undo.undoRedo(true));
  expect((await stored()).names).toEqual(before.names);
  expect(await settings()).toEqual(settingsBefore);
});

/**
 * Terms must recur to be found: beekeeper occurs four times, hive and bank of England three times
 * each. The latter also shows that a term may contain a small word such as "of".
 */
const text = `The bank of England keeps bees, and its beekeeper says that they like the roof of the bank of England.
A beekeeper catches every swarm in May, and he gives the swarm an empty hive with combs and wax.
In summer the beekeeper takes honey from the hive, but he leaves enough for the winter to come.
The bank of England sells the honey of its hive to visitors who ask the beekeeper politely for it.`;

it('makes a diagram of the key terms of a text, without the stop words of the user', async () => {
  const { page } = session;
  await page.evaluate(() =>
    window.app!.editing.creation.createItem({ parent: -1, name: 'Honey', category: { id: -1, name: '#' } }),
  );
  await page.evaluate(async () => {
    const note = { html: '<p>One.</p><p>Two &amp; three.</p>', text: '', name: '', description: '' };
    await window.app!.editing.creation.createItem({ parent: 1, name: 'Beekeeper', note });
    await window.app!.diagram.load({ root: 1 });
    window.app!.exchange.showAnalyzeTextDialog(true);
  });
  await page.click('.tvl-insert-notes');
  // Paragraphs of a note become lines and entities become characters. The notes are then replaced
  // by the text above, so they are not analysed themselves.
  await expect.poll(() => page.inputValue('.tvl-text-input')).toContain('One.\nTwo & three.\n');
  await page.fill('.tvl-text-input', text);
  // The word comes from the Honey item that was created under the category # at the start.
  await expect.poll(() => page.inputValue('.tvl-additional-stopwords')).toBe('Honey');
  await ok();
  await idle();
  const { names, items } = await stored();
  // Who has an item with this name keeps it as it is written.
  expect(names).toEqual(expect.arrayContaining(['Beekeeper', 'bank of England']));
  // The old note stays in front and the passages found are added behind it with the term in bold.
  // The s flag lets the pattern run across line breaks.
  expect(items.find(({ n }) => n === 'Beekeeper')!.a).toMatch(/Two &amp; three.*<b>beekeeper<\/b>/s);

  // Once more: what somebody has described in the meantime stays, and gaps are filled.
  const descriptions = () =>
    page.evaluate(async () => {
      const { i, r } = await window.app!.knowledge.readAll({ id: 1, rd: 1 });
      // Which of the two comes first makes no difference: the first is given a description of its
      // own below and the second is emptied.
      const [item, other] = i.filter(({ n }) => /^(?:Beekeeper|bank of England)$/.test(n));
      return {
        i: item!.i,
        d: item!.d,
        other: other!.i,
        otherText: other!.d,
        r: r.at(-1)!.r,
        relation: r.at(-1)!.d,
      };
    });
  const before = await descriptions();
  expect(before.relation).toContain('<li>');
  await page.evaluate(
    ({ i, other, r }) =>
      window.app!.exchange.importRecords(
        {
          i: [
            { i, d: 'Mine' },
            { i: other, d: '' },
          ],
          r: [{ r, d: 'Ours' }],
          uei: 1,
          uer: 1,
        },
        'Describe',
      ),
    before,
  );
  await page.evaluate((text) => window.app!.exchange.showAnalyzeTextDialog(false, text), text);
  await ok();
  await idle();
  // Only the emptied description is written again, with the same text as before. The last relation
  // still has its old id, so the second analysis has not appended another one.
  expect(await descriptions()).toEqual({ ...before, d: 'Mine', relation: 'Ours' });

  await page.evaluate(() => window.app!.exchange.showAnalyzeTextDialog(false, 'Too short.'));
  await ok();
  await complaint('No terms that belong together');
  // The French word list is requested once that language is needed, so blocking it here makes this
  // OK fail in another way than the one before.
  await page.route('**/wordlists/wf_fr.js', (route) => route.abort());
  await page.selectOption('.tvl-select-text-language', 'fr');
  await ok();
  await complaint('could not be loaded');
  await cancel();
});

const saveDocument = async (): Promise<string> => {
  // Pressing OK starts the download, so the wait for it has to be set up together with the click.
  const [download] = await Promise.all([session.page.waitForEvent('download'), ok()]);
  expect(download.suggestedFilename()).toBe('knowledgebase.html');
  return readFileSync(await download.path(), 'utf8');
};

it('writes a document of what the diagram shows, and nothing without the host', async () => {
  const { page } = session;
  await page.evaluate(async () => {
    const { n: _, ...request } = { n: 0, jsonfilter: JSON.stringify({}) };
    const { i } = await window.requestAction({ action: 'getalldata', ...request });
    // The export covers what the diagram shows, so the campus has to be loaded as root first. It
    // becomes the title of the document.
    await window.app!.diagram.load({ root: i.find(({ n }) => n.includes('Riverside Campus'))!.i });
    window.app!.exchange.showExportDialog('document', false);
  });
  await page.check('.tvl-create-table-of-contents');
  const html = await saveDocument();
  expect(html).toMatch(
    /^<!DOCTYPE html>\r\n<html>\r\n<head>\r\n<meta charset="utf-8">\r\n<title>🏢 Riverside Campus<\/title>/,
  );
  // The root has no number, and its children begin at 1. Cellar is 2.1.1 because it lies below
  // Construction (2) and Foundation (2.1), and three numbers make a heading of level 3.
  expect(html).toContain('<div class="toc_level_1"><a href="#1">1: ⚖️ Paperwork</a></div>');
  expect(html).toMatch(/<div class="title_level_3" id="\d+">2\.1\.1: Cellar<\/div>/);

  await page.evaluate(() => window.app!.exchange.showExportDialog('document', false));
  // Blocked after the dialog has opened, so that it is the reading of the data on OK that fails.
  await page.route('**/processaction.php', (route) => route.abort());
  let saved = false;
  page.once('download', () => {
    saved = true;
  });
  await ok();
  await page.locator('.tvl-notice').waitFor();
  await page.unroute('**/processaction.php');
  // The notice marks the end of the attempt. By then no download may have begun, not even one of
  // an incomplete document.
  expect(saved).toBe(false);
  await cancel();
});

it('writes foreign notes into a document so that they keep to their place and ask nothing of other machines', async () => {
  const { page } = session;
  const site = 'https://never.invalid';
  await answerRemote(page, () => picture('red'));
  await page.evaluate(async (site) => {
    const { diagram, editing, exchange, session } = window.app!;
    const html = `<p>Harmless</p><form action="${site}/form" style="position:fixed;inset:0;background:url(${site}/b.png)">
      Your password: <input name="p"><button>Send</button></form><dialog open>Over it</dialog>
      <img src="${site}/a.png" alt="A picture"><iframe src="${site}/frame"></iframe><video src="${site}/film"></video>`;
    const note = { html, text: 'x', name: 'x', description: 'x' };
    await editing.creation.createItem({ parent: session.root, name: 'Foreign', note });
    // Loads the diagram again so that the new item is in it and thus in the export.
    await diagram.load();
    exchange.showExportDialog('document', false);
  }, site);
  const openDocument = async () => {
    await page.check('.tvl-export-item-note');
    const reader = await page.context().newPage();
    const asked: string[] = [];
    // Listening starts before the content is set, because requests made while the document is
    // being parsed would otherwise be missed.
    reader.on('request', (request) => asked.push(request.url()));
    await reader.setContent(await saveDocument());
    const result = await reader.evaluate(() => ({
      links: [...document.querySelectorAll('a')].map((link) => `${link.textContent}: ${link.href}`),
      pictures: document.querySelectorAll('img[src^="data:"]').length,
      others: document.querySelectorAll('form, input, iframe, video, [src^=http], [style*=http]').length,
      outOfPlace: [...document.querySelectorAll('*')].filter((element) =>
        /absolute|fixed/.test(getComputedStyle(element).position),
      ).length,
    }));
    // The form is gone, but the words inside it remain readable.
    expect(await reader.getByText('Your password').count()).toBe(1);
    expect(asked.filter((address) => address.startsWith('http'))).toEqual([]);
    await reader.close();
    return result;
  };
  // Frames and videos become links with their address as text, whether or not web content is
  // allowed. A picture is a link named by its alt text until it is allowed.
  const links = [`${site}/frame: ${site}/frame`, `${site}/film: ${site}/film`];
  const nothing = { others: 0, outOfPlace: 0 };
  expect(await openDocument()).toEqual({
    ...nothing,
    links: [`A picture: ${site}/a.png`, ...links],
    pictures: 0,
  });
  await page.evaluate(() => {
    // With web content allowed, the picture is embedded as data when the document is written. Its
    // link disappears, and opening the document still asks no other machine.
    window.allowWebContent(true);
    window.app!.exchange.showExportDialog('document', false);
  });
  expect(await openDocument()).toEqual({ ...nothing, links, pictures: 1 });
});
