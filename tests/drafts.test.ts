/*
 * Checks that unsaved notes survive reloads, crashes and changes of the knowledge base, and that a
 * draft goes to one page alone. The tests run in order on one item, Sun, and build on each other:
 * the text stored by the first is what the third finds in the note. Typing goes through the real
 * editor, kept reads what has reached IndexedDB, and store changes the note behind the editor's
 * back. The last test works with the Drafts class directly in three tabs.
 */
import type { Page } from 'playwright-core';
import { afterAll, beforeAll, expect, it } from 'vitest';
import { openPage, type Session } from './driver';
import type {} from './pages/component';
import type {} from './pages/core';

let session: Session;
/**
 * Replaced by a new tab in the crash test. The helpers that use it read it at each call and so
 * follow to the new tab.
 */
let page: Page;

beforeAll(async () => {
  session = await openPage('tests/pages/component.html');
  ({ page } = session);
  await opened(page);
  await page.evaluate(() => window.app!.editing.creation.createItem({ name: 'Sun', parent: -1 }));
  await openNote(page);
  await store('<p>Hot.</p>');
  await showAgain(page);
});
afterAll(async () => {
  expect(session.errors).toEqual([]);
  await session.close();
});

/**
 * Defined below beforeAll but ready in time, as the hooks run after the whole module has been
 * evaluated.
 */
const opened = (tab: Page) => tab.waitForFunction(() => window.app?.diagram.view.reply);
const body = (tab: Page) => tab.frameLocator('.textnote iframe').locator('body');
const stored = () => page.evaluate(async () => (await window.app!.knowledge.notes.read(1)).html);
/**
 * Sends the change past the note pane, like a change made elsewhere, so what the editor holds is
 * not touched.
 */
const store = (textnotehtml: string) =>
  page.evaluate((textnotehtml) => {
    const fields = { itemtemplateid: -1, textnotehtml, textnoterecordid: -2 };
    const undo = window.app!.knowledge.steps.fields('test');
    return window.requestAction({ action: 'updateitem', id: 1, ...fields, ...undo });
  }, textnotehtml);

const save = (tab: Page) => tab.evaluate(() => window.app!.notes.pane!.save());

async function openTab(): Promise<Page> {
  const tab = await session.page.context().newPage();
  await tab.goto(session.page.url());
  return tab;
}
async function openNote(tab: Page): Promise<void> {
  await opened(tab);
  await tab.click('.id-sidebar .id-textnote');
  await tab.locator('.id-textnote-gallery .tvl-sidegalleryheader-title', { hasText: 'Sun' }).waitFor();
}
const showAgain = (tab: Page) =>
  tab.evaluate(async () => {
    const { knowledge, notes } = window.app!;
    notes.pane!.show(await knowledge.notes.read(1));
  });

/** The texts that the browser keeps, with its pictures as their lengths. */
const kept = (tab: Page) =>
  tab.evaluate(async () => {
    const open = indexedDB.open('Drafts');
    await new Promise((resolve) => {
      open.onsuccess = resolve;
    });
    const request = open.result.transaction('Drafts').objectStore('Drafts').getAll();
    await new Promise((resolve) => {
      request.onsuccess = resolve;
    });
    open.result.close();
    const texts = request.result.map(({ content }) => content.html as string);
    // Replaces the source of a picture by its length, so src="abcd" becomes 4. This spares the
    // test from carrying millions of characters out of the page at each poll.
    return texts.join().replace(/src="(.*?)"/g, (_, { length }) => String(length));
  });

async function write(tab: Page, text: string): Promise<void> {
  await tab.bringToFront();
  await tab.evaluate(() => window.app!.notes.pane!.setMode('edit'));
  await body(tab).click();
  // The caret goes to the start, so the text lands in front of what is there: Mine and Hot. become
  // MineHot.
  await tab.keyboard.press('Control+Home');
  await tab.keyboard.type(text);
  // Returns once the draft is in the database. Callers may then reload or crash the tab without
  // losing this text.
  await expect.poll(() => kept(tab)).toContain(text);
}

async function crash(tab: Page): Promise<void> {
  // Listening starts before the tab is sent to crash, or the event could be missed. The navigation
  // itself fails, which is expected and ignored.
  const gone = tab.waitForEvent('crash');
  await tab.goto('chrome://crash').catch(() => {});
  await gone;
  await tab.close();
}

it('keeps a note over a reload, and asks before it takes the place of what was stored meanwhile', async () => {
  await write(page, 'Mine');
  // The last keys, too.
  await page.keyboard.type(' is');
  // Reloads without waiting for the last keys to be kept, so the page has to save them while it
  // goes away.
  await page.reload();
  await opened(page);
  // Stored after the reload but before the note is opened, so the draft meets a text it was not
  // based on.
  await store('<p>Other.</p>');
  await openNote(page);
  await expect.poll(() => body(page).textContent()).toBe('Mine isHot.');
  expect(await page.locator('.tvl-notice').textContent()).toContain('“Sun”');
  // Not awaited yet, because saving ends only after the dialog has been answered.
  const saving = save(page);
  await page.locator('.ui-dialog').getByRole('button', { name: 'The other one' }).click();
  expect(await saving).toBe(true);
  expect(await stored()).toBe('<p>Other.</p>');
  await expect.poll(() => kept(page)).toBe('');
});

it('forgets a note that was undone, or is not to be saved', async () => {
  await write(page, 'Any');
  // Undo brings back the stored text, and the draft has to vanish with the difference.
  await page.evaluate(() => window.app!.notes.pane!.editor.undo());
  await expect.poll(() => kept(page)).toBe('');
  await write(page, 'No');
  const left = page.evaluate(() => window.app!.notes.unsaved.confirmSave());
  await page.locator('.ui-dialog').getByRole('button', { name: 'No', exact: true }).click();
  expect(await left).toBe(true);
  await expect.poll(() => kept(page)).toBe('');
});

it('brings a note back whose tab has crashed while it was written, pictures included', async () => {
  const picture = `<img src="data:image/png;base64,${'A'.repeat(2_000_000)}">`;
  await page.evaluate((html) => window.app!.notes.pane!.editor.insertHtml(html), picture);
  await write(page, 'Very');
  // The second tab belongs to the same browser context and so shares the database with the first.
  const second = await openTab();
  await openNote(second);
  // As long as its tab is open no other one is offered it.
  expect(await body(second).textContent()).toBe('Other.');
  await crash(page);
  page = second;
  await showAgain(page);
  await expect.poll(() => body(page).textContent()).toMatch(/^Very/);
  // Undo leads back to what is stored.
  await page.evaluate(() => window.app!.notes.pane!.editor.undo());
  expect(await body(page).textContent()).toBe('Other.');
  await page.evaluate(() => window.app!.notes.pane!.editor.redo());
  expect(await save(page)).toBe(true);
  expect((await stored()).includes(picture)).toBe(true);
});

it('keeps the last keys, too, when a host opens another knowledge base', async () => {
  await write(page, 'Also ');
  // Both calls run in one turn of the page, which leaves no time for a delayed save between them.
  await page.evaluate(() => {
    window.app!.notes.pane!.editor.insertText('this');
    window.app!.hostEntries.setDatabaseID('other', 1);
  });
  await expect.poll(() => kept(page)).toContain('Also this');
});

it('hands over what pages that are gone have left, and to one page only', async () => {
  const tabs = await Promise.all([1, 2, 3].map(() => page.context().newPage()));
  const drafts = async (tab: Page) => {
    await tab.goto(`${session.host.address}tests/pages/core.html`);
    // The object has to stay in its page. The test holds a handle and calls its methods through
    // it.
    return tab.evaluateHandle(() => {
      const open = { loadedDatabase: 'content', database: '1' } as ConstructorParameters<
        typeof window.core.Drafts
      >[0];
      return new window.core.Drafts<string>(open, 'answers');
    });
  };
  const [one, two, three] = await Promise.all(tabs.map(drafts));
  await one.evaluate((own) => own.keep('monday', 'first'));
  await one.evaluate((own) => own.keep('monday', 'good'));
  await one.evaluate((own) => own.keep(7, 'again'));
  await one.evaluate((own) => own.drop(7));
  await one.evaluate(async (own) => {
    await own.keep('friday', 'old');
    // Once released, the text is free for another page. What the first page keeps afterwards under
    // the same key is a draft of its own, so two gets old and one still gets new.
    await own.release('friday');
    await own.keep('friday', 'new');
  });
  expect(await two.evaluate((own) => own.takeOver('friday'))).toBe('old');
  expect(await one.evaluate((own) => own.takeOver('friday'))).toBe('new');
  await one.evaluate((own) => own.drop('friday'));
  await two.evaluate((own) => own.drop('friday'));
  const left = (own: typeof one) => own.evaluate((own) => own.findLeft());
  const take = (own: typeof one) => own.evaluate((own) => own.takeOver('monday'));
  expect([await left(one), await left(two), await take(two)]).toEqual([['monday'], [], undefined]);
  await tabs[0]!.close();
  await expect.poll(() => left(two)).toEqual(['monday']);
  // Two pages ask at the same time and one may win. Sorting puts undefined last, so it does not
  // matter which.
  expect((await Promise.all([take(two), take(three)])).sort()).toEqual(['good', undefined]);
});
