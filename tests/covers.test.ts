/*
 * Drives one browser session, shared by the tests here, through everything that can lie over or
 * beside the diagram: covers, galleries, documents, the timeline and dialogs. Callbacks that run
 * in the page write to an array on `window`, which `heard` reads and empties, so an expectation
 * sees just what came since the last look. As the page is not opened anew, a test starts with what
 * the one before it left open, and the order of the tests matters.
 */
import { afterAll, beforeAll, expect, it } from 'vitest';
import { openQuestion, type Session } from './driver';
import { openExample } from './openExample';
import type {} from './pages/component';

let session: Session;
beforeAll(async () => {
  session = await openExample({ reducedMotion: 'reduce' });
});
afterAll(() => session.close());

/** Who got the keys and was closed, in that order. */
const heard = () =>
  session.page.evaluate(() => (window as unknown as { heard: string[] }).heard.splice(0).join(' '));

it('gives keys and Escape to what lies on top, also from a text that is written', async () => {
  const { page } = session;
  await page.evaluate(() => {
    // The array lives in the page, because functions given to `evaluate` run there and cannot
    // reach variables of the test.
    const heard: string[] = [];
    Object.assign(window, { heard });
    const { covers, galleries } = window.app!.shell;
    // Opens a cover that takes a single key and writes down who got it, and whether someone was
    // typing.
    const open = (name: string, takes: string, aboveDialogs = false) => {
      const cover = covers.open({
        name,
        aboveDialogs,
        hides: ['quickAccess'],
        onKey: ({ key }, isTyping) => {
          // False hands the key on to what lies beneath: ArrowRight is refused by the tour on top
          // and so reaches the slides.
          if (key !== takes) return false;
          heard.push(`${name}:${key}${isTyping ? ':typing' : ''}`);
          return true;
        },
        // A cover that is told to close has to remove itself. `cover` is already set here, since
        // this runs long after `open` has returned.
        close: () => {
          heard.push(`${name}:closed`);
          cover.remove();
        },
      });
    };
    open('slides', 'ArrowRight');
    open('tour', 'F8', true);
    // The text note brings the iframe that is clicked below, so that the second key comes from a
    // text.
    galleries.open('id-textnote');
  });
  const bar = page.locator('.quickaccesstoolbar');
  expect(await bar.isVisible()).toBe(false);
  await page.keyboard.press('ArrowRight');
  await page.frameLocator('.textnote iframe').locator('body').click();
  await page.keyboard.press('F8');
  // In Safari this is how the key comes that ends a composition.
  await page.evaluate(() =>
    document.body.dispatchEvent(new KeyboardEvent('keydown', { key: 'F8', keyCode: 229, bubbles: true })),
  );
  // F8 stands here once although it was sent twice: the event with keyCode 229 belongs to a
  // composition and must reach no cover. The arrow lacks `:typing` because it was pressed before
  // the click into the text.
  expect(await heard()).toBe('slides:ArrowRight tour:F8:typing');

  // A dialog keeps its keys from what lies beneath, not from who has opened it.
  await openQuestion(page);
  // Three keys with the dialog open: the slides lie beneath it and do not hear the arrow, while
  // the tour, opened with `aboveDialogs`, still gets F8 and is closed by Escape before the dialog
  // is.
  await page.keyboard.press('ArrowRight');
  await page.keyboard.press('F8');
  await page.keyboard.press('Escape');
  expect(await heard()).toBe('tour:F8 tour:closed');
  await page.keyboard.press('Escape');
  expect(await page.locator('.ui-dialog').count()).toBe(0);
  // The tour is gone, but the slides hide the bar as well, so it has to stay away until they are
  // closed too.
  expect(await bar.isVisible()).toBe(false);
  await page.evaluate(() => window.app!.diagram.focus());
  await page.keyboard.press('Escape');
  expect(await heard()).toBe('slides:closed');
  await bar.waitFor();
});

it('shows a document beside the diagram, and gives the diagram its room back', async () => {
  const { page } = session;
  const look = () =>
    page.evaluate(() => {
      const { diagram, editing } = window.app!;
      const { right } = diagram.page.getBoundingClientRect();
      // Without `visibilityProperty` an element with `visibility: hidden` would count as seen.
      const isSeen = diagram.surface.checkVisibility({ visibilityProperty: true });
      return { right, isSeen, isOpen: editing.documents.view.isOpen };
    });
  // The note is still open from the test before and has to go before the places are measured.
  await page.evaluate(() => window.app!.shell.galleries.putAway(['id-textnote']));
  const before = await look();
  await page.evaluate(() => {
    const { view } = window.app!.editing.documents;
    view.replace(document.createElement('div'), 'Quiz').textContent = 'What is this?';
    const { heard } = window as unknown as { heard: string[] };
    view.slideIn({ besideDiagram: () => innerWidth / 2, onclose: () => heard.push('closed') });
  });
  // 700 is `innerWidth / 2` in a window 1400 pixels wide; another window size needs another number
  // here.
  expect(await look()).toEqual({ right: 700, isSeen: true, isOpen: true });
  await page.keyboard.press('Escape');
  expect(await heard()).toBe('closed');
  // Polled, because the diagram may get its room back a little after `onclose` has been called.
  await expect.poll(look).toEqual(before);
});

it('leads the Tab key to nothing that lies beneath, and back to it afterwards', async () => {
  const { page } = session;
  await page.evaluate(() => window.app!.views.timeline.showTimeline(true));
  await page.locator('.tvl-timeline canvas').first().waitFor();
  /** The class of whatever the key reaches, each once. */
  const reached = async () => {
    const stops = new Set<string>();
    for (let count = 0; count < 6; count++) {
      await page.keyboard.press('Tab');
      // Something without a class, such as the body, gives an empty string, which the filter below
      // lets through and so reports.
      stops.add(await page.evaluate(() => document.activeElement!.className.split(' ')[0]!));
    }
    return [...stops];
  };
  // With 0 and with 700 as the result of `besideDiagram` the Tab key must stay within the
  // document.
  for (const width of [0, 700]) {
    await page.evaluate((width) => {
      const { view } = window.app!.editing.documents;
      const content = view.replace(document.createElement('div'), 'Quiz');
      content.innerHTML = '<button class="only">Answer</button>';
      view.slideIn({ duration: 0, besideDiagram: () => width });
    }, width);
    expect((await reached()).filter((stop) => !/^(only|noscroll.*)$/.test(stop))).toEqual([]);
    await page.keyboard.press('Escape');
    // The document has to be out of the page before the next round slides in another one, or
    // before the Tab key is tried without it.
    await page.locator('#docframe').waitFor({ state: 'detached' });
  }
  await page.evaluate(() => window.app!.diagram.focus());
  expect((await reached()).join()).toContain('tvl-timeline');
  await page.evaluate(() => window.app!.views.timeline.showTimeline(false));
});

it('puts the panels beside the diagram away and back', async () => {
  const { page } = session;
  const look = () =>
    page.evaluate(() => {
      const { galleries } = window.app!.shell;
      const open = [...document.querySelectorAll('.tvl-sidegallery')].filter((panel) =>
        panel.checkVisibility(),
      );
      // The left edge of the diagram tells whether panels take room beside it: 0 means that it
      // begins at the edge of the window.
      const left = window.app!.diagram.page.getBoundingClientRect().left;
      return {
        left,
        pinned: galleries.isPinned('id-viewmode'),
        open: open.map(({ className }) => className),
      };
    });
  await page.evaluate(() => {
    const { galleries } = window.app!.shell;
    galleries.open('id-textnote');
    galleries.showPinned('id-viewmode', true);
  });
  const before = await look();
  // `putAway` returns the function that brings the panels back. A function cannot leave the page
  // as a result of `evaluate`, so it is kept on `window`.
  await page.evaluate(() => Object.assign(window, { bringBack: window.app!.shell.galleries.putAway() }));
  expect(await look()).toMatchObject({ left: 0, pinned: false });
  await page.evaluate(() => (window as unknown as { bringBack(): void }).bringBack());
  expect(await look()).toEqual(before);
});

it('covers the diagram as soon as a dialog stands there: the next press may be waiting already', async () => {
  const { page } = session;
  const isCovered = await page.evaluate(async () => {
    const { diagram, editing, session } = window.app!;
    const covered = new Promise<boolean>((resolve) => {
      // What it sees comes before any press.
      const watch = new MutationObserver(() => {
        if (!document.querySelector('.tvl-tabbed-dialog')) return;
        watch.disconnect();
        resolve(diagram.page.querySelector('.editoverlay')!.checkVisibility());
      });
      // The observer has to watch before the dialog is asked for, or it could miss its arrival.
      watch.observe(document.body, { childList: true, subtree: true });
    });
    // Not awaited: what counts is the moment at which the dialog appears, not the end of the
    // editing.
    void editing.items.editItem(session.root);
    return covered;
  });
  expect(isCovered).toBe(true);
  await page.keyboard.press('Escape');
  await page.locator('.tvl-tabbed-dialog').waitFor({ state: 'detached' });
  expect(session.errors).toEqual([]);
});
