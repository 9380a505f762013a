/*
 * Types a JSON screenplay into the application's run-script dialog and lets the page play it by
 * itself, from creating items to importing an article whose remote reply is prepared beforehand.
 * The stored data is read three times, before the run, after it and after one undo, with ids
 * turned into names so that the readings compare as plain text.
 */
import { expect, it } from 'vitest';
import { openPage, type Session } from './driver';
import { hurry } from './hurry';
import type {} from './pages/component';
import { answerRemote, makeWiki } from './remoteReplies';

/**
 * A step that calls a macro: macro('setLayoutMode', '.id-kanban') gives { m: 'setLayoutMode', p:
 * ['.id-kanban'] }. The script travels as JSON, so an undefined argument would arrive as null.
 */
const macro = (m: string, ...p: unknown[]) => ({ m, p });

/** Plans a trip, with all that the interface has. */
const script = [
  { a: 'fast' },
  macro('newItemName', false, -1, -1, 'Trip'),
  macro('newSimpleItems', false, -1, 0, [
    ['Train', 'Over the mountains', '', 'Ideas'],
    ['Lisbon', '', 'https://example.org/lisbon', 'Ideas'],
    ['Hotel', '', '', 'Booked'],
  ]),
  macro('newRelationByItemNames', false, 'Hotel', 'Lisbon'),
  macro('editRelationByItemNames', 'Hotel', 'Lisbon', 'lies in', '', 'has'),

  macro('setLayoutMode', '.id-kanban'),
  { a: 'kbm', in: 'Train', col: 'Booked', waudr: true, wto: 5000 },
  macro('setLayoutMode', '.id-mindmap-circular-straight'),

  macro('clickQuickAccessToolbarDirect', '.id-timeline'),
  { a: 'difdtc', inf: 'Hotel', it: '.tvl-timeline', waudr: true, wto: 5000 },
  { a: 'tldr', in: 'Hotel', days: 7, waudr: true, wto: 5000 },
  { a: 'ci', i: '.quickaccesstoolbar .id-timeline', wa: 500 },

  macro('clickQuickAccessToolbar', '.id-show-3dview'),
  { a: 'c3d', dx: 200 },
  { a: 'dift', inf: 'Train', int: 'Hotel', waudr: true, wto: 5000 },
  macro('clickQuickAccessToolbar', '.id-show-diagramview'),

  macro('setTextNote', -1, -1, 'Train', 'Leaves at nine'),
  macro('importWikipediaArticle', 1),
];

/** What the knowledge base holds, with names in place of ids. */
const stored = ({ page }: Session) =>
  page.evaluate(async () => {
    // This body runs in the browser: it can use nothing from the scope of the test and has to
    // return plain data.
    const jsonfilter = JSON.stringify({ id: 1, in: 1, iu: 1, io: 1, rn: 1 });
    const { it, i, r } = await window.requestAction({ action: 'getalldata', jsonfilter });
    const nameOf = (id: number) => i.find((item) => item.i === id)!.n;
    // A start date is reduced to 'dated', so the result does not depend on which day it is. Link
    // and text share one column, joined by a comma if both are there.
    return {
      categories: it.map(({ tn }) => tn),
      items: i.map(({ n, ti, u, a, o }) => [
        n,
        it.find((category) => category.ti === ti)?.tn ?? '',
        [u, a].filter(Boolean).join(),
        /"start":"[-\d]{10}"/.test(o ?? '') ? 'dated' : '',
      ]),
      relations: r.map(({ f, t, n }) => `${nameOf(f)} -${n}> ${nameOf(t)}`),
    };
  });

it('plays one screenplay through everything, and takes all of it back with one undo', async () => {
  const session = await openPage('tests/pages/component.html', { reducedMotion: 'reduce' });
  const { page } = session;
  const porto = { title: 'Porto', snippet: 'A city', extract: 'Porto lies north of Lisbon.' };
  await answerRemote(page, makeWiki([porto]));
  // Until window.app exists the expression is undefined, and the wait goes on.
  await page.waitForFunction(() => window.app?.diagram.view.reply);
  await hurry(page);
  const before = await stored(session);
  expect(before).toEqual({ categories: [], items: [], relations: [] });

  await page.evaluate(() => window.app!.presentation.showRunScriptDialog(true));
  await page.fill('.tvl-run-script-dialog .tvl-text-input', JSON.stringify(script));
  await page.click('.ui-dialog .ui-button-primary');
  const labels = () => page.evaluate(() => window.app!.session.undoLabels);
  // Its first step is called so already while it plays.
  const end = () =>
    page.evaluate(() => [window.app!.presentation.run.isRunning, ...window.app!.session.undoLabels]);
  // The exact match demands that the run has ended and left a single undo label. The 150 seconds
  // stay below the 200 of the test, so a stalled run fails here and shows its last state.
  await expect.poll(end, { timeout: 150_000, interval: 500 }).toEqual([false, 'Screenplay Script']);
  // Order counts in these lists. Train was created under 'Ideas' and is expected under 'Booked'
  // after the 'kbm' step.
  expect(await stored(session)).toEqual({
    categories: ['Ideas', 'Booked'],
    items: [
      ['Trip', '', '', ''],
      ['Train', 'Booked', 'Leaves at nine', ''],
      ['Lisbon', 'Ideas', 'https://example.org/lisbon', ''],
      ['Hotel', 'Booked', '', 'dated'],
      ['Porto', '', expect.stringContaining('Porto lies north of Lisbon.'), ''],
    ],
    relations: [
      'Trip -> Train',
      'Trip -> Lisbon',
      'Trip -> Hotel',
      'Hotel -lies in> Lisbon',
      'Train -> Hotel',
      'Lisbon -> Porto',
    ],
  });

  await page.evaluate(() => window.app!.editing.undo.undoRedo(true));
  expect(await stored(session)).toEqual(before);
  expect(await labels()).toEqual([]);
  expect(session.errors).toEqual([]);
  await session.close();
}, 200_000);
