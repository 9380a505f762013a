import type { Page, Route } from 'playwright-core';
import { afterAll, beforeAll, beforeEach, describe, expect, it } from 'vitest';
import { Client } from '../host/testing/client';
import { openPage, type Session } from './driver';
import type {} from './pages/component';

let session: Session;
let client: Client;

const start = new Date(2026, 2, 10, 18);
const hours = 3_600_000;
const words = [
  ['perro', 'dog'],
  ['gato', 'cat'],
  ['pez', 'fish'],
  ['pan', 'bread'],
];

beforeAll(async () => {
  session = await openPage('tests/pages/component.html');
  client = await Client.connect(session.host.address);
  for (const [itemname, itemdescription] of [['Spanish', ''], ...words]) {
    const parent = itemname === 'Spanish' ? -1 : 1;
    await client.send('newitem', { id: parent, itemname: itemname!, itemdescription: itemdescription! });
  }
});
afterAll(async () => {
  expect(session.errors.filter((error) => !error.includes('Failed to load resource'))).toEqual([]);
  await session.close();
});

/** Another page of the same browser, at a time after the beginning. */
async function openAt(time: number): Promise<Page> {
  // A page that is just being closed may still say, at a time of its own, that it is opening the knowledge base.
  const isOpening = () => Object.keys(localStorage).some((key) => key.startsWith('openingdatabase'));
  await expect.poll(() => session.page.evaluate(isOpening)).toBe(false);
  const page = await session.page.context().newPage();
  await page.clock.install({ time: start.getTime() + time });
  await page.goto(session.page.url());
  await page.waitForFunction(() => window.app?.learning.map);
  return page;
}

/** Learns a unit of so many cards and knows all of them; answers the words, in their order. */
const learn = (page: Page, unitSize = 2) =>
  page.evaluate(async (unitSize) => {
    const { learning } = window.app!;
    const { LearnSession, progressStore } = await learning.loadLessons();
    const all = { maxitems: 1000, maxlevel: 99, maxchildslevel1: 1000, expanded: 1 } as const;
    const reply = await window.requestAction({ action: 'map', id: 1, ...all });
    const progress = await progressStore.load();
    await progressStore.begin(progress);
    const data = await learning.prepare(reply, progress, false);
    const unit = new LearnSession(
      data,
      {
        families: new Set(['items']),
        reviewAll: true,
        noteFilter: 'a',
        unitSize,
        answerCount: 4,
        forced: false,
        atRisk: false,
        browse: false,
        retention: 0.9,
        flashcards: false,
        typing: false,
        trueFalse: false,
        newPerDay: 2,
        reviewsPerDay: 200,
        newToday: progress.newToday,
        reviewsToday: progress.reviewsToday,
      },
      progress.storeCard,
    );
    for (let question = unit.nextQuestion(); question; question = unit.nextQuestion())
      unit.recordAnswer(question, true);
    await progressStore.end();
    return unit.queue.map(({ card }) => card.front.text).sort();
  }, unitSize);

const stored = async () => {
  const { p, c } = await client.send('getlearnprogress', { since: start.getTime() });
  const { k } = await client.send('getlearnreviews', { since: 0 });
  return { cards: p.map(([, id]) => words[id - 2]![0]).sort(), reviews: k.length, today: c.n };
};
const isStoring = (route: Route) => route.request().postData()?.includes('action=setlearnprogress') ?? false;
const notice = (page: Page) => page.locator('.tvl-notice');

describe('what was learned', () => {
  beforeEach(async () => {
    await session.page.context().unroute('**/processaction.php');
  });

  it('is stored, and comes back after days', async () => {
    const page = await openAt(0);
    expect(await learn(page)).toEqual(['gato', 'perro']);
    await expect.poll(stored).toEqual({ cards: ['gato', 'perro'], reviews: 4, today: 2 });
    // Enough for today.
    expect(await learn(page)).toEqual([]);
    await page.close();
    const later = await openAt(4 * 24 * hours + 60_000);
    expect(await learn(later, 3)).toEqual(['gato', 'perro', 'pez']);
    await expect.poll(stored).toMatchObject({ cards: ['gato', 'perro', 'pez'], reviews: 8 });
    await later.close();
  });

  it('waits in the browser while it can not be stored, also when the page is closed', async () => {
    const context = session.page.context();
    await context.route('**/processaction.php', (route) =>
      isStoring(route) ? route.abort() : route.continue(),
    );
    const page = await openAt(5 * 24 * hours);
    expect(await learn(page)).toEqual(['pan']);
    await notice(page).filter({ hasText: 'could not be saved yet' }).waitFor();
    expect((await stored()).cards).not.toContain('pan');
    // It isn't asked again meanwhile.
    expect(await learn(page)).toEqual([]);
    await page.close();
    await context.unroute('**/processaction.php');
    const next = await openAt(5 * 24 * hours + 60_000);
    await expect.poll(stored).toMatchObject({ cards: ['gato', 'pan', 'perro', 'pez'], reviews: 10 });
    await next.close();
  });

  it('is sent again by itself, but not when only the answer of the host got lost', async () => {
    const context = session.page.context();
    const before = await stored();
    let answersLost = 0;
    await context.route('**/processaction.php', async (route) => {
      if (!isStoring(route)) return route.continue();
      await route.fetch();
      answersLost++;
      return route.abort();
    });
    const page = await openAt(19 * 24 * hours);
    expect(await learn(page, 4)).toEqual(['gato', 'pan', 'perro', 'pez']);
    await notice(page).waitFor();
    await expect.poll(() => answersLost).toBe(4);
    await context.unroute('**/processaction.php');
    await page.clock.runFor(10_000);
    await notice(page).waitFor({ state: 'detached' });
    expect((await stored()).reviews).toBe(before.reviews + 4);
    await page.close();
  });

  it('is not taken for nothing when the host does not answer', async () => {
    const page = await openAt(0);
    await session.page.context().route('**/processaction.php', (route) => route.abort());
    const failure = await page.evaluate(() =>
      window
        .app!.learning.loadLessons()
        .then(({ progressStore }) => progressStore.load())
        .catch(({ kind }) => kind),
    );
    expect(failure).toBe('unreachable');
    await page.close();
  });

  it('goes into the items of hosts that keep no states, as one undo step', async () => {
    await session.page.context().route('**/processaction.php', (route) => {
      const asksForStates = route.request().postData()?.includes('action=getlearnprogress');
      return asksForStates ? route.fulfill({ json: { r: 0 } }) : route.continue();
    });
    const properties = async () => JSON.parse((await client.send('getitem', { id: 2 })).o || '{}');
    const page = await openAt(0);
    // Something was changed elsewhere since the page was loaded.
    await client.send('updateitem', { id: 2, itemproperties: '{"ic":"#123456"}', itemtemplateid: -1 });
    expect(await learn(page, 4)).toHaveLength(2);
    const { ui } = await client.send('map');
    expect(ui[0]).toBe('Learning session: 2 items learned');
    const learned = await properties();
    expect(learned).toMatchObject({ ic: '#123456', cli: 4, fst: 2, frp: 2, flp: 0 });
    await client.send('undoredo', { undo: 1, steps: 1, undoproperties: '' });
    expect(await properties()).toEqual({ ic: '#123456' });
    await page.close();
  });
});
