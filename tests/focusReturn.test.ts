/*
 * Drives one example session by keyboard and checks which element holds the focus after search,
 * panels, dialogs, a new relation, a presentation and a quiz. The session is opened once and
 * shared, so each test starts from the state the one before it left, and their order matters.
 * Focus is compared by the first class of the active element, either polled until it arrives or
 * read once where it must already be right.
 */
import { afterAll, beforeAll, expect, it } from 'vitest';
import { calm } from './diagramPlaces';
import type { Session } from './driver';
import { openExample } from './openExample';
import type {} from './pages/component';

let session: Session;
beforeAll(async () => {
  session = await openExample();
});
afterAll(async () => {
  // Errors collected during the tests surface here, not in the test that caused them.
  expect(session.errors).toEqual([]);
  await session.close();
});

/** First class of the element that has the focus. */
const focused = () => session.page.evaluate(() => document.activeElement?.classList[0]);
/**
 * Retries for up to ten seconds. The matcher on the result has to be awaited, or the test goes on
 * before the focus has moved.
 */
const eventually = <T>(get: () => T) => expect.poll(get, { timeout: 10_000 });
const diagram = 'grixpage';

it('gives the focus back to where it came from, and to the diagram after a search', async () => {
  const { page } = session;
  const { keyboard } = page;
  await keyboard.press('Control+f');
  // Typed without focusing a field first, so the search finds something only if the shortcut moved
  // the focus.
  await keyboard.type('Earth');
  await page.locator('.tvl-search-results').waitFor();
  expect(await page.getByRole('listbox').ariaSnapshot()).toContain('- option "Earth" [selected]');
  await keyboard.press('ArrowDown');
  await keyboard.press('ArrowDown');
  // The focus stays in the search field while the arrows move; the field names the current option
  // by its id, and that same option must be marked as selected.
  const active = page.locator(`#${await page.locator('.search').getAttribute('aria-activedescendant')}`);
  expect(await active.getAttribute('aria-selected')).toBe('true');
  await keyboard.press('Enter');
  await eventually(focused).toBe(diagram);

  // A panel, a list in it and a dialog, each opened by key.
  await page.locator('.id-viewmode').focus();
  await keyboard.press('Enter');
  await eventually(focused).toBe('id-add-bookmark');
  await calm(page, '.id-diagram-layout');
  await page.locator('.id-diagram-layout .tvl-pressable').first().focus();
  await keyboard.press('Enter');
  await page.locator('.tvl-popover').waitFor();
  // At most one element of the document matches :focus, so a count of 1 means that the focus is
  // inside the popover.
  await eventually(() => page.locator('.tvl-popover :focus').count()).toBe(1);
  await keyboard.press('Escape');
  expect(await page.locator('.id-diagram-layout :focus').count()).toBe(1);
  // The first one takes back the selection.
  await keyboard.press('Escape');
  await keyboard.press('Escape');
  await eventually(focused).toBe('id-viewmode');

  await page.locator('.search').focus();
  // Leaving the search without a choice returns to the button that had the focus before, unlike
  // the Enter above, which leads to the diagram.
  await keyboard.press('Escape');
  expect(await focused()).toBe('id-viewmode');
  // Who goes on with the mouse has left the button.
  await page.locator('.id-center-diagram').click();
  expect(await focused()).toBe(diagram);
  await keyboard.press('Home');
  await keyboard.press('F2');
  await page.locator('.tvl-tabbed-dialog').waitFor();
  await keyboard.press('Escape');
  await eventually(focused).toBe(diagram);
});

it('leads by key through a sidebar that was closed into the panel that it opens', async () => {
  const { page } = session;
  const { keyboard } = page;
  await page.locator('.id-sidebar .tvl-sidegalleryheader-close').click();
  // A locator must match a single element to be focused, hence the restriction to the visible
  // button.
  await page.locator('.id-show-sidebar:visible').focus();
  await keyboard.press('Enter');
  await eventually(() => page.locator('.id-sidebar :focus').count()).toBe(1);
  await page.locator('.id-viewmode').focus();
  await keyboard.press('Enter');
  await eventually(focused).toBe('id-add-bookmark');
});

it('leaves the keys to the diagram after a new relation, a presentation and a quiz', async () => {
  const { page } = session;
  const { keyboard } = page;
  const press = async (selector: string) => {
    await page.locator(selector).focus();
    await keyboard.press('Enter');
  };
  const startRelation = async () => {
    await page.evaluate(() => window.app!.diagram.newRelations.showBar(window.app!.session.root, -1));
    await eventually(focused).toBe('selectrelateditem');
  };
  await startRelation();
  // Without this wait the first Escape could arrive before the menu is open, and two would not be
  // the right number.
  await page.locator('.ui-menu').waitFor();
  await keyboard.press('Escape');
  await keyboard.press('Escape');
  await eventually(focused).toBe(diagram);
  await startRelation();
  await keyboard.type('Brand new');
  await keyboard.press('Enter');
  await page.locator('.itemtext', { hasText: 'Brand new' }).waitFor();
  await calm(page);
  expect(await focused()).toBe(diagram);

  await page.evaluate(() => window.app!.presentation.slides.startPresentation());
  await press('.id-end-presentation');
  await eventually(focused).toBe(diagram);

  // evaluate waits for a promise that its function returns; void drops it, so the test can go on
  // to press the start button.
  await page.evaluate(() => void window.app!.learning.startLearning());
  // A disabled button cannot take the focus, and the Enter would then go elsewhere.
  await page.locator('.tvl-learn-start:enabled').waitFor();
  await press('.tvl-learn-start');
  await page.locator('.tvl-learn-frame .tvl-question').waitFor();
  await keyboard.press('Escape');
  await eventually(focused).toBe(diagram);
});

it('leads from a panel to what was chosen there: a saved view, or a new knowledge base', async () => {
  const { page } = session;
  const { keyboard } = page;
  // Presses Enter on the button of the panel and then on each entry in turn, as an entry may
  // appear only after the one before it was opened.
  const choose = async (panel: string, ...entries: string[]) => {
    for (const entry of [`.id-sidebar .${panel}`, ...entries]) {
      await calm(page, '.tvl-sidegallery');
      await page.locator(entry).focus();
      await keyboard.press('Enter');
    }
  };
  const panels = page.locator('.tvl-sidegallery-modern:visible');
  await page.evaluate(() =>
    window.app!.shell.savedViews.capture(false, { name: 'Now', saveRoot: false, initial: false }),
  );
  const list = '.id-viewmode-bookmarks > .tvl-gallery-section-header';
  await choose('id-viewmode', list, '.id-bookmark-0');
  await eventually(() => panels.count()).toBe(0);
  await calm(page);
  expect(await focused()).toBe(diagram);

  await choose('id-knowledgebase', '.id-file-new');
  // The typed name goes to whatever has the focus, so the input must have it first.
  await page.locator('.ui-dialog input:focus').waitFor();
  await keyboard.type('By key');
  await keyboard.press('Enter');
  await page.locator('.tvl_emptystate_container').waitFor();
  await eventually(() => panels.count()).toBe(0);
  await eventually(focused).toBe(diagram);
  // Shows that the diagram really receives keys, beyond having the focus.
  await keyboard.press('Enter');
  await page.locator('.tvl-tabbed-dialog').waitFor();
});
