/*
 * Drives the running app in a browser and checks what follows from learning: the map of knowledge,
 * the count of what is due, the statistics and the exam. A client that talks to the host directly
 * plants progress rows and answers, and the page has to show what results from them. Two tests
 * open a page and a host of their own; the others share one session, so the rows, items and edit
 * mode that one of them leaves are there for the next, and their order counts.
 */
import { afterAll, beforeAll, describe, expect, it } from 'vitest';
import { Client } from '../host/testing/client';
import type { ProgressRow, ReviewRow } from '../protocol';
import { idsOf, settled } from './diagramPlaces';
import { openPage, type Session } from './driver';
import { openExample } from './openExample';

const day = 86_400_000;
let session: Session;
let client: Client;

beforeAll(async () => {
  session = await openExample();
  client = await Client.connect(session.host.address);
});
afterAll(async () => {
  // Requests that a test aborts on purpose are logged by the browser as "Failed to load resource",
  // so these messages are left out. Anything else that was collected fails the run here, even if
  // the tests themselves passed.
  expect(session.errors.filter((error) => !error.includes('Failed to load resource'))).toEqual([]);
  await session.close();
});

/** An item that was reviewed so many days ago, and is remembered for 10 days. */
const learned = (id: number, daysAgo: number): ProgressRow => [
  ...([0, id, 0, 0, 2, 10, 5] as const),
  ...([Date.now() + (10 - daysAgo) * day, Date.now() - daysAgo * day, 3, 0, 10] as const),
];

describe('the knowledge map', () => {
  it('colours what was learned, counts what is due, and offers to learn it', async () => {
    const { page } = session;
    const [mars, venus, titan] = await idsOf(page, 'Mars', 'Venus', 'Titan');
    // With 10 days of memory, Mars is due in 9 days, Venus has been due for 2 days and Titan for
    // 70. So each of the three counts in the legend gets one item.
    const progress = [learned(mars!, 1), learned(venus!, 12), learned(titan!, 80)];
    await client.send('setlearnprogress', { progress: JSON.stringify(progress), reviews: '[]' });
    // The button that opens the map is in this gallery, so the gallery has to be shown before the
    // click.
    await page.evaluate(() => window.app!.shell.galleries.show('id-tools', true));
    await page.locator('.id-learn-map').click();
    const bar = page.locator('.tvl-learn-map-bar');
    await expect.poll(() => bar.innerText()).toMatch(/solid 1\s+due 1\s+forgotten or hard 1/);
    // The id is handed over as an argument, because the inner function runs in the page, where the
    // variables of the test don't exist.
    const colorOf = (id: number) =>
      page.evaluate((id) => window.app!.diagram.view.drawn!.getItem(id)!.computeItemColor('ici')[0], id);
    expect([await colorOf(mars!), await colorOf(titan!)]).toEqual([
      [46, 158, 91],
      [214, 69, 69],
    ]);

    // Also in a narrow window its legend stands beside the panel.
    const usual = page.viewportSize()!;
    await page.setViewportSize({ width: 1000, height: 700 });
    // The distance from the right edge of the panel to the left edge of the legend. It is negative
    // as soon as the two overlap, so a value above 0 means they stand side by side. It is measured
    // anew at each poll, as the layout may still be moving.
    const gap = async () => {
      const [legend, panel] = [
        await bar.boundingBox(),
        await page.locator('.id-tools-gallery').boundingBox(),
      ];
      return legend!.x - panel!.x - panel!.width;
    };
    await expect.poll(gap).toBeGreaterThan(0);
    // The page is shared with the tests below, which expect the usual size.
    await page.setViewportSize(usual);

    const badge = page.locator('.id-memorize-items .tvl-learn-due-badge');
    // Venus and Titan: what counts as forgotten on the map is also due.
    expect(await badge.innerText()).toBe('2');
    // With Titan gone only Venus is left, so the badge has to go from 2 to 1 without a reload;
    // undoing the step below must bring the 2 back.
    await page.evaluate(async (id) => {
      const { core, knowledge } = window.app!;
      await knowledge.items.delete([id], 'Titan deleted');
      core.changes.stored.announce();
    }, titan!);
    await expect.poll(() => badge.innerText()).toBe('1');
    // The count may be there before the diagram knows of the step.
    await page.waitForFunction(() => window.app!.session.undoLabels[0] === 'Titan deleted');
    await page.evaluate(() => window.app!.editing.undo.undoRedo(true, 1));
    await expect.poll(() => badge.innerText()).toBe('2');

    // What can't be loaded stays as it was.
    const isAsked = (text: string | null) => text?.includes('action=getlearnprogress') ?? false;
    // Only the question for the progress fails. Other actions go to the same address, told apart
    // by the body of the request, and have to get through.
    await page.route('**/processaction.php', (route) =>
      isAsked(route.request().postData()) ? route.abort() : route.continue(),
    );
    // The wait begins before the refresh is scheduled, and is awaited after it. Begun later, it
    // could miss a request that has failed already.
    const failed = page.waitForEvent('requestfailed', (request) => isAsked(request.postData()));
    await page.evaluate(() => window.app!.learning.map!.scheduleRefresh(0));
    await failed;
    await page.unroute('**/processaction.php');
    expect([await badge.innerText(), await bar.isVisible()]).toEqual(['2', true]);

    // All that it counts, also where only one item can be selected.
    await page.evaluate(() => window.app!.diagram.setEditMode(false));
    // The selection in the dialog has to hold both due items, Venus and Titan, although edit mode
    // was just switched off.
    await bar.locator('.tvl-learn-map-due').click();
    const dialog = page.locator('.tvl-memorize-items-dialog');
    await dialog.waitFor();
    expect(await dialog.locator('.tvl-learn-scope :checked').innerText()).toBe('The selection (2)');
    expect(await dialog.locator('.tvl-mi-due b').innerText()).toBe('2');
    // What isn't to be asked is nowhere due.
    await dialog.locator('.tvl-card-items').uncheck();
    await badge.waitFor({ state: 'detached' });
    // Checked again not only to see the badge return: the tests below count cards of items, too.
    await dialog.locator('.tvl-card-items').check();
    await badge.waitFor();
    await page.keyboard.press('Escape');
    await bar.locator('.tvl-learn-map-close').click();
    await bar.waitFor({ state: 'detached' });
    // Closing the map has to take its colours away as well. Which colour Mars has without it
    // doesn't matter here.
    expect(await colorOf(mars!)).not.toEqual([46, 158, 91]);
  });

  it('is switched on also when it is brought up to date just then', async () => {
    const { page } = session;
    let isAsked = false;
    // Makes two refreshes overlap: the first question for the progress is held back until another
    // refresh has been scheduled in the page, and only then sent on. The map must still come up,
    // though its own loading was overtaken.
    await page.route('**/processaction.php', async (route) => {
      if (!isAsked && route.request().postData()?.includes('action=getlearnprogress')) {
        // Set before anything is awaited, so that the request of the second refresh passes
        // straight through and doesn't schedule a third.
        isAsked = true;
        await page.evaluate(async () => {
          window.app!.learning.map!.scheduleRefresh(0);
          // A timeout without a delay gives the refresh that was just scheduled a chance to begin
          // before the held request goes on.
          await new Promise((resolve) => setTimeout(resolve));
        });
      }
      await route.continue();
    });
    await page.evaluate(() => window.app!.learning.toggleLearnMap(true));
    await page.unroute('**/processaction.php');
    await page.locator('.tvl-learn-map-bar').waitFor();
    // It covers no controls.
    await page.evaluate(() => window.app!.presentation.slides.startPresentation());
    // A click waits until the button itself would receive it, so this fails if the bar of the map
    // lies over the toolbar.
    await page.locator('.presentationtoolbar').getByRole('button', { name: 'Close Presentation' }).click();
    await page.locator('.tvl-learn-map-close').click();
  });
});

it('reviews what is due outside the diagram, too', async () => {
  const { page } = session;
  const [root] = await idsOf(page, 'The Solar System');
  // With -1 as its id the item is placed under no other one, so a diagram that starts at the Solar
  // System doesn't reach it.
  const { i: far } = await client.send('newitem', {
    id: -1,
    itemname: 'Proxima',
    itemdescription: 'The nearest star',
  });
  const progress = JSON.stringify([learned(far, 12)]);
  // This sends a row for Proxima alone. The 3 expected below also needs Venus and Titan, which the
  // first test left due, so this test can't be run without that one.
  await client.send('setlearnprogress', { progress, reviews: '[]' });
  await page.evaluate((root) => window.app!.diagram.load({ root }), root!);
  // `void` drops the promise, so that the call returns at once and doesn't wait in the page for
  // what the dialog has yet to do.
  await page.evaluate(() => void window.app!.learning.startLearning('s', false, [1]));
  const dialog = page.locator('.tvl-memorize-items-dialog');
  expect(await dialog.locator('.tvl-mi-summary').innerText()).toMatch(/3 due elsewhere/);
  // The first click takes in what is due elsewhere, so the hint about it goes; the second click
  // leaves it out again and brings the hint back.
  await dialog.locator('.tvl-review-all').click();
  await expect.poll(() => dialog.locator('.tvl-mi-summary').innerText()).not.toContain('elsewhere');
  await dialog.locator('.tvl-review-all').click();
  await expect.poll(() => dialog.locator('.tvl-mi-summary').innerText()).toContain('elsewhere');
  await page.keyboard.press('Escape');
});

it('loads what surrounds the most urgent cards from elsewhere, once, and asks them', async () => {
  const { page, host, errors, close } = await openPage('tests/pages/component.html');
  const knowledge = await Client.connect(host.address);
  await knowledge.send('newitem', { id: -1, itemname: 'Here', itemdescription: 'What is shown' });
  const progress: ProgressRow[] = [];
  for (let number = 1; number <= 12; number++) {
    const fields = { id: -1, itemname: `Star ${number}`, itemdescription: `A sun with ${number} planets` };
    // Star 1 was reviewed 39 days ago and Star 12 only 28 days ago, so the rows are already in
    // order of urgency, the longest overdue first.
    const { i } = await knowledge.send('newitem', fields);
    progress.push(learned(i, 40 - number));
  }
  await knowledge.send('setlearnprogress', { progress: JSON.stringify(progress), reviews: '[]' });
  await page.evaluate(() => {
    localStorage.memorizeitemsunitsize = '5';
  });
  await page.reload();
  // Only "Here" is in the diagram, as the stars were added beside it and not under it. Whatever is
  // asked about them has to be loaded from elsewhere.
  await page.waitForFunction(() => window.app?.diagram.view.reply?.i.length === 1);
  const loaded: string[] = [];
  page.on('request', (request) => {
    const fields = new URLSearchParams(request.postData() ?? '');
    // The requests for the surroundings of a card are recognized by their limit of 40 items. Their
    // ids are kept in the order they were sent, since that order is checked, too.
    if (fields.get('maxitems') === '40') loaded.push(fields.get('id')!);
  });
  await page.evaluate(() => void window.app!.learning.startLearning());
  const dialog = page.locator('.tvl-memorize-items-dialog');
  const due = dialog.locator('.tvl-mi-due b');
  expect(await due.innerText()).toBe('12');
  // The second field of a row is the id of its item. Ten of the twelve stars are expected,
  // beginning with Star 1, so Star 11 and Star 12 are not loaded in advance.
  const urgent = progress.slice(0, 10).map(([, id]) => String(id));
  expect(loaded).toEqual(urgent);
  // Nothing in the diagram is due, so the count falls from 12 to 0 when the rest is left out.
  // Taking it in again must not load anything a second time, which the unchanged list shows.
  await dialog.locator('.tvl-review-all').click();
  await expect.poll(() => due.innerText()).toBe('0');
  await dialog.locator('.tvl-review-all').click();
  await expect.poll(() => due.innerText()).toBe('12');
  expect(loaded).toEqual(urgent);
  await page.locator('.tvl-learn-start').click();
  await expect.poll(() => page.locator('.tvl-question').innerText()).toMatch(/Star|planets/);
  expect(errors).toEqual([]);
  await close();
});

describe('statistics', () => {
  // Midnight in local time, so that the answers below fall on known days whatever the hour at
  // which the test runs.
  const today = new Date().setHours(0, 0, 0, 0);
  /** An answer; of a card that was new with `stateBefore` 0. */
  const review = (id: number, time: number, rating: number, stateBefore = 2): ReviewRow => [
    ...([0, id, 0, 0, rating, stateBefore] as const),
    ...([0, 5, 5, 1, 5, 0, time] as const),
  ];
  const open = async () => {
    const { page } = session;
    await page.evaluate(() => void window.app!.learning.startLearning());
    await page.getByText('Statistics', { exact: true }).click();
  };

  it('count what was finished, name what is hard, and show it in the diagram', async () => {
    const { page } = session;
    const [mars, venus, earth] = await idsOf(page, 'Mars', 'Venus', 'Earth');
    const often = learned(mars!, 1);
    // The tenth field counts the reviews and the eleventh how often it was forgotten: 2 of 8
    // leaves the 75% known that the table shows.
    [often[9], often[10]] = [8, 2];
    const nearlyLost = learned(venus!, 300);
    const progress = JSON.stringify([often, nearlyLost, learned(earth!, 1)]);
    const now = Date.now();
    // Three days have answers: the one three days ago, at noon, yesterday at 23:00, and today. The
    // day before yesterday has none. Earth was new and isn't rated, so Venus known twice and Mars
    // forgotten once make 2 of 3, the 67 %.
    const reviews = [
      review(venus!, today - 2.5 * day, 3),
      review(earth!, today - 3_600_000, 3, 0),
      // Forgotten, and known in the end: one result.
      review(mars!, now, 1),
      review(mars!, now, 3),
      review(venus!, now, 3),
    ];
    await client.send('setlearnprogress', { progress, reviews: JSON.stringify(reviews) });
    await open();
    const dialog = page.locator('.tvl-learn-stats-dialog');
    await dialog.waitFor();
    expect(await dialog.locator('.tvl-stats-kpi-val').allInnerTexts()).toEqual(['67 %', '2', '3 / 30']);
    const bars = dialog.locator('.tvl-learn-chart li').last().locator('.tvl-learn-bar-reviews');
    expect(await bars.evaluate((bar) => (bar as HTMLElement).offsetHeight)).toBe(66);
    const rows = await dialog.locator('.tvl-stats-table tr').allInnerTexts();
    // Mars comes first with its fixed numbers. The share for Venus is worked out from the time
    // that has passed, so only its form of two digits is checked.
    expect(rows.slice(0, 2)).toEqual([
      expect.stringMatching(/^Mars\s+forgotten 2 times\s+75% known$/),
      expect.stringMatching(/^Venus\s+now known by \d\d%$/),
    ]);
    expect(rows.join()).not.toContain('Earth');

    // The first test switched edit mode off. Two items are to be selected now, so it has to be on
    // again.
    await page.evaluate(() => window.app!.diagram.setEditMode(true));
    await page.getByText('Show in the diagram').click();
    await dialog.waitFor({ state: 'detached' });
    const selected = await page.evaluate(() => [...window.app!.diagram.selection.items]);
    expect(selected).toEqual(expect.arrayContaining([mars, venus]));
  });

  it('are empty where the host keeps no answers, and say when it is away', async () => {
    const { page } = session;
    let isAway = false;
    // One handler serves both halves of the test: as long as `isAway` is false it answers with no
    // reviews, and afterwards it lets the same request fail.
    await page.route('**/processaction.php', (route) => {
      if (!route.request().postData()?.includes('action=getlearnreviews')) return route.continue();
      return isAway ? route.abort() : route.fulfill({ json: { r: 0 } });
    });
    await open();
    const dialog = page.locator('.tvl-learn-stats-dialog');
    await dialog.waitFor();
    // Without any answers there is nothing to take a share of, so a dash stands there and not 0 %.
    expect(await dialog.locator('.tvl-stats-kpi-val').allInnerTexts()).toEqual(['–', '0', '0 / 30']);
    await page.keyboard.press('Escape');
    isAway = true;
    await open();
    await page.locator('.tvl-notice').first().waitFor();
    // Looked at only after the notice has come, when the failure has been dealt with; earlier, a
    // missing dialog would prove nothing.
    expect(await dialog.count()).toBe(0);
    await page.unroute('**/processaction.php');
  });
});

describe('an exam', () => {
  it('is taken by keyboard, graded when it is handed in, and printed with its answers', async () => {
    const { page } = session;
    // Kept for the comparison at the end: an exam must not add to the reviews.
    const { k: reviewsBefore } = await client.send('getlearnreviews', { since: 0 });
    // The formula makes sure that there is something to typeset, which is looked for in the
    // results and on the printed sheet.
    const itemdescription = 'The speed \\(v=\\sqrt{2GM/r}\\) at which a body leaves for good';
    await client.send('newitem', { id: 1, itemname: 'Escape speed', itemdescription });
    await page.evaluate(() => window.app!.diagram.load());
    await settled(page);
    await page.evaluate(() => void window.app!.learning.startLearning());
    await page.locator('.tvl-learn-exam').click();
    // The number of questions that really come depends on the cards there are, so below it is
    // matched as a pattern and later read from the score.
    await page.locator('.tvl-exam-count').fill('200');
    await page.locator('.tvl-exam-minutes').fill('30');
    await page.keyboard.press('Enter');
    const hint = page.locator('.tvl-learn-hint');
    await expect.poll(() => hint.innerText()).toMatch(/^Question 1 of \d+ · 0 answered/);
    // The clock is running already, so a little less than 30 minutes is accepted.
    expect(await page.locator('.tvl-learn-progress').innerText()).toMatch(/^(?:30:00|29:\d\d) left$/);
    await page.keyboard.press('1');
    // One key both answers and goes on to the next question; going back must show the answer still
    // chosen.
    await expect.poll(() => hint.innerText()).toMatch(/^Question 2 of \d+ · 1 answered/);
    await page.keyboard.press('ArrowLeft');
    expect(await page.locator('.tvl-exam-answer[aria-pressed="true"]').count()).toBe(1);

    // Answers are not thrown away by a key.
    await page.keyboard.press('Escape');
    await page.locator('.tvl-exam-confirm-dialog').waitFor();
    // The second Escape closes only the confirmation, and the exam goes on at the same question.
    await page.keyboard.press('Escape');
    expect(await hint.innerText()).toMatch(/^Question 1 /);
    await page.locator('.tvl-exam-submit').click();
    await page.keyboard.press('Enter');
    const score = (await page.locator('.tvl-exam-score').innerText()).match(/\d+/g)!.map(Number);
    // The score reads like "3 of 3 right (100%)", which gives 3, 3 and 100; the first two are
    // needed. Questions without an answer count as mistakes, so the mistakes are the total less
    // the right ones.
    const [right, total] = score as [number, number];
    expect(await page.locator('.tvl-exam-mistake').count()).toBe(total - right);
    await page.locator('.tvl-exam-results .katex').first().waitFor();
    await page.keyboard.press('End');
    await expect
      .poll(() => page.locator('#doccontent').evaluate(({ scrollTop }) => scrollTop))
      .toBeGreaterThan(0);

    await page.locator('.tvl-exam-print').click();
    const sheet = page.frameLocator('.tvl-print-frame');
    // It is enough that the formula is in the document of the frame; the frame itself need not be
    // visible.
    await sheet.locator('section .katex').first().waitFor({ state: 'attached' });
    expect(await sheet.locator('section').count()).toBe(total);
    expect(await sheet.locator('h2 + ol > li').count()).toBe(total);
    await page.locator('.tvl-exam-close').click();
    await page.locator('#docframe').waitFor({ state: 'detached' });
    expect((await client.send('getlearnreviews', { since: 0 })).k).toEqual(reviewsBefore);
  });

  it('is taken with a finger until time is up, and harms nobody with what stands in it', async () => {
    const screen = { width: 390, height: 844 };
    const phone = await openPage('tests/pages/component.html', {
      ...{ viewport: screen, screen, hasTouch: true, isMobile: true },
    });
    const { page } = phone;
    const host = await Client.connect(phone.host.address);
    // The handler would run if this image were put into the page as it stands and failed to load.
    // It leaves a mark on the window, which is looked for at the end.
    const attack = '<img src="images/none.png" onerror="window.attacked = true">';
    const descriptions = {
      Force: `<html><span style="background-color:#ffff00">What</span> moves masses ${attack}</html>`,
      Work: '<html>What was <b>done <b>in all</b></b></html>',
      Power: `<html>How fast <mark>something</mark> is done <iframe srcdoc="<script>top.attacked = true</script>"></iframe></html>`,
    };
    await host.send('newitem', { id: -1, itemname: 'Physics' });
    for (const [itemname, itemdescription] of Object.entries(descriptions)) {
      await host.send('newitem', { id: 1, itemname, itemdescription });
    }
    await page.evaluate(() => {
      localStorage.userinterfacescheme = 'd';
      // Without these kinds of cards exactly one question is left for each of the three
      // descriptions.
      for (const kind of ['parts', 'relations', 'gaps']) localStorage[`memorizecard${kind}`] = '0';
    });
    // Installed before the reload, so that the page starts with the controlled clock and its
    // timers can be moved on from here.
    await page.clock.install();
    await page.reload();
    await page.waitForFunction(() => window.app?.diagram.view.reply?.i.length === 4);
    await page.evaluate(() => void window.app!.learning.startLearning());
    await page.locator('.tvl-learn-exam').tap();
    await page.locator('.tvl-exam-minutes').fill('1');
    await page.getByText('Start', { exact: true }).tap();
    const hint = page.locator('.tvl-learn-hint');
    for (let number = 1; number <= 3; number++) {
      await expect.poll(() => hint.innerText()).toContain(`Question ${number} of 3`);
      const question = page.locator('.tvl-exam .tvl-question');
      const name = Object.entries({ Force: 'masses', Work: 'in all', Power: 'fast' });
      const text = await question.innerText();
      // The question is a description, so the word that occurs in it tells the name to choose:
      // "masses" leads to Force.
      const [right] = name.find(([, word]) => text.includes(word))!;
      for (const marked of await question.locator('mark, [style*="background"]').all()) {
        // Text on a marked background has to be black, also with the scheme that was set above.
        expect(await marked.evaluate((element) => getComputedStyle(element).color)).toBe('rgb(0, 0, 0)');
      }
      await page.locator('.tvl-exam-answer', { hasText: right }).tap();
      // Skips the pause after an answer, so that the next question comes without waiting in real
      // time.
      await page.clock.fastForward(400);
    }
    expect(await page.evaluate(() => document.documentElement.scrollWidth)).toBe(390);

    // Also when everything is answered, leaving doesn't end it by itself.
    await page.locator('#docframe .tvl-closebtn').tap();
    const confirmation = page.locator('.tvl-exam-confirm-dialog');
    expect(await confirmation.innerText()).toBe('All questions are answered.');
    // The minute is over while the confirmation is still open. The exam has to be graded
    // nevertheless, and the confirmation has to go by itself.
    await page.clock.fastForward(60_000);
    await confirmation.waitFor({ state: 'detached' });
    expect(await page.locator('.tvl-exam-score').innerText()).toBe('3 of 3 right (100%)');

    await page.locator('.tvl-exam-print').tap();
    const sheet = page.frameLocator('.tvl-print-frame');
    await sheet.getByText('in all').waitFor({ state: 'attached' });
    const visible = await sheet.getByText('in all').evaluate((element) => getComputedStyle(element).color);
    expect(visible).toBe('rgb(0, 0, 0)');
    // Checked in both ways: what could run is missing from the printed sheet, and the mark was not
    // left on the window of the page.
    expect(await sheet.locator('[onerror], [srcdoc], script').count()).toBe(0);
    expect(await page.evaluate(() => 'attacked' in window)).toBe(false);
    await page.locator('#docframe .tvl-closebtn').tap();
    await page.locator('#docframe').waitFor({ state: 'detached' });
    await phone.close();
  });
});
