/*
 * Makes up a large reply inside the page and times the learning code on it: preparing the cards,
 * starting a session after a switch, and asking for the next question. The host's own diagram
 * serves only to get the application running. Preparation is shared by the sessions of a run, as
 * each of them is built from the same data. An observer collects long tasks throughout, since a
 * total can be short enough while a single block still holds up the page.
 */
import type { Browser } from 'playwright-core';
import type { Host } from '../../host/server';
import type { LearnReply } from '../../src/learning';
import type {} from '../../tests/pages/component';
import { print, spread } from './print';
import { size } from './size';

const items = size(10_000, 100);

/** What the page computes to learn 10,000 items of which 3,000 have a description. */
export async function benchLearning(browser: Browser, host: Host): Promise<void> {
  const page = await browser.newPage({ viewport: { width: 1400, height: 900 } });
  await page.goto(`${host.address}tests/pages/component.html`);
  // The application must have its first reply before its learning part is used.
  await page.waitForFunction(() => window.app?.diagram.view.reply);
  const times = await page.evaluate(async (items) => {
    const { learning } = window.app!;
    const { LearnSession } = await learning.loadLessons();
    const words = 'river stone light storm glass bridge garden winter letter market engine island'.split(' ');
    const word = (number: number) => words[number % words.length]!;
    const sentence = (number: number) =>
      `The ${word(number)} of ${word(number * 7)} and ${word(number * 5 + 1)}, number ${number}, seen near a ${word(number * 11)}.`;
    // Ids count from 1 but p holds a position from 0: index 13 has id 14 and p 1, the item with id
    // 2. Three of ten items get a description, and every ninth a start between 1500 and 1999.
    const i = Array.from({ length: items }, (_, index) => ({
      i: index + 1,
      n: `${word(index)} ${word(index * 3 + 1)} ${index}`,
      dt: index % 10 < 3 ? sentence(index) : '',
      p: index ? Math.floor((index - 1) / 12) : -1,
      ti: index % 20,
      tg: [],
      a: -1,
      o: index % 9 ? '' : `{"ud":{"start":"${1500 + (index % 500)}"}}`,
    }));
    // The root is left out, as its p of -1 has no item. One is added to p to turn the position
    // into an id, so id 14 is linked from 2.
    const r = i.slice(1).map(({ p, i: t }) => ({ r: t, f: p + 1, t, l: t % 3 ? '' : word(t), s: '' }));
    const it = Array.from({ length: 20 }, (_, ti) => ({ ti, tn: `Kind ${ti}` }));
    const reply = { i, r, it } as unknown as LearnReply;
    const progress = {
      rows: new Map(),
      keepsRows: false,
      newToday: 0,
      reviewsToday: 0,
      storeCard: undefined,
    };
    const options = {
      families: new Set(['items', 'relations', 'parts', 'dates', 'gaps', 'categories'] as const),
      reviewAll: true,
      noteFilter: 'a',
      unitSize: 20,
      answerCount: 4,
      forced: false,
      atRisk: false,
      browse: false,
      retention: 0.9,
      flashcards: true,
      typing: false,
      trueFalse: true,
      newPerDay: 20,
      reviewsPerDay: 200,
      newToday: 0,
      reviewsToday: 0,
    } as const;
    const blocks: number[] = [];
    new PerformanceObserver((list) => {
      blocks.push(...list.getEntries().map(({ duration }) => duration));
    }).observe({ type: 'longtask' });
    // A timeout ends the current task. Without it, neighbouring pieces of work could count as one
    // long block.
    const pause = () => new Promise((resolve) => setTimeout(resolve));
    // Only work that is done when the function returns is timed; a promise from it would not be
    // awaited.
    const measure = async (work: () => unknown) => {
      await pause();
      const started = performance.now();
      work();
      return performance.now() - started;
    };
    const prepared: number[] = [];
    const made: number[] = [];
    const asked: number[] = [];
    for (let run = 0; run < 5; run++) {
      await pause();
      const started = performance.now();
      // Preparing is awaited, so this time includes its pauses; the long tasks tell how much of it
      // blocked the page.
      const data = await learning.prepare(reply, progress, false);
      prepared.push(performance.now() - started);
      for (let change = 0; change < 3; change++) {
        made.push(
          await measure(() => {
            const session = new LearnSession(data, options);
            session.getLearnStats();
            return session.cardCounts;
          }),
        );
      }
      const session = new LearnSession(data, options);
      // A run asks at most 60 questions, fewer if the session runs out.
      for (let count = 0; count < 60 && session.hasQuestion; count++) {
        let question: ReturnType<typeof session.nextQuestion>;
        asked.push(await measure(() => (question = session.nextQuestion())));
        // The answer is recorded after the clock has stopped, and the next question then follows
        // an answer as it does for a learner.
        session.recordAnswer(question!, true);
      }
    }
    // The browser reports only tasks of 50 ms and more. With none, a zero stands in, because
    // spread can't take an empty list.
    return { prepared, made, asked, blocks: blocks.length ? blocks : [0] };
  }, items);
  await page.close();
  print('learning, cards of 10,000 items', spread(times.prepared), 'under 500 ms');
  print('learning, switch or filter', spread(times.made), 'under 100 ms');
  print('learning, next question', spread(times.asked), 'under 100 ms');
  print('learning, longest blocks', spread(times.blocks), 'under 100 ms');
}
