import { cpSync, mkdirSync, mkdtempSync, rmSync } from 'node:fs';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { afterAll, beforeAll, it } from 'vitest';
import { makeExamples } from '../scripts/makeExample';
import { helpTourList } from '../src/presentation/tours/tourList';
import { openPage } from './driver';
import { answerRemote, makeWiki } from './remoteReplies';
import { look } from './tourState';
import { playTour } from './tourWatch';

const desktop = { viewport: { width: 1400, height: 900 } };
const phone = { viewport: { width: 390, height: 844 }, hasTouch: true, isMobile: true };
const devices = { en: desktop, de: phone, es: desktop };
type Language = keyof typeof devices;

const plays = (Object.keys(devices) as Language[]).flatMap((language) =>
  helpTourList.map(({ id }): [string, Language] => [id, language]),
);

const data = mkdtempSync(join(tmpdir(), 'tavrel-tours-'));
beforeAll(() => makeExamples(data, ['example1_en', 'example1_de', 'example1_es']));
afterAll(() => rmSync(data, { recursive: true }));

/** A folder with what a user may have in it; who begins with the introduction has nothing yet. */
function makeKnowledgeBase(tour: string, language: Language): string {
  const folder = join(data, `${tour}-${language}`);
  mkdirSync(folder);
  if (tour !== 'intro') cpSync(join(data, `example1_${language}.qdb`), join(folder, 'Sky.qdb'));
  return folder;
}

const article = (title: string) => ({ title, snippet: 'About him', extract: `${title} liked magnets.` });
const wiki = makeWiki(['Michael Faraday', 'Michael Faraday Prize', 'Michael Faraday Museum'].map(article));

it.concurrent.for(plays)(
  '%s in %s plays to its end, and everything is as it was',
  { timeout: 400_000 },
  async ([tour, language], { expect }) => {
    const session = await openPage('tests/pages/component.html', {
      data: makeKnowledgeBase(tour, language),
      locale: language,
      reducedMotion: 'reduce',
      ...devices[language],
    });
    const { page, errors } = session;
    try {
      await answerRemote(page, wiki);
      await page.waitForFunction(() => window.app?.diagram.view.reply);
      await page.evaluate(() => window.app!.views.whenStill());
      const before = await look(page);
      expect(await playTour(page, tour)).toEqual([]);
      expect(await look(page)).toEqual(before);
      expect(errors).toEqual([]);
    } finally {
      await session.close();
    }
  },
);
