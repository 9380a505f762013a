import { cpSync, mkdtempSync, rmSync } from 'node:fs';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { afterAll, beforeAll, it } from 'vitest';
import { makeExamples } from '../scripts/makeExample';
import { helpTourList } from '../src/presentation/tours/tourList';
import { openPage, type Session } from './driver';
import { answerRemote, makeWiki } from './remoteReplies';
import { look } from './tourState';
import { playTour } from './tourWatch';

const desktop = { viewport: { width: 1400, height: 900 } };
const phone = { viewport: { width: 390, height: 844 }, hasTouch: true, isMobile: true };
const devices = { en: desktop, de: phone, es: desktop };
type Language = keyof typeof devices;
const languages = Object.keys(devices) as Language[];

const folder = mkdtempSync(join(tmpdir(), 'tavrel-tours-'));
const exampleOf = (language: Language) => `example1_${language}`;
beforeAll(() => makeExamples(folder, languages.map(exampleOf)));

const article = (title: string) => ({ title, snippet: 'About him', extract: `${title} liked magnets.` });
const wiki = makeWiki(['Michael Faraday', 'Michael Faraday Prize', 'Michael Faraday Museum'].map(article));

/** Those in which nothing is played now, by language and knowledge base. A new window takes longer than a new page. */
const free: Record<string, Session[]> = {};
const opened: Session[] = [];

async function open(language: Language, example: string): Promise<Session> {
  const data = mkdtempSync(join(folder, language));
  if (example) cpSync(join(folder, `${example}.qdb`), join(data, 'Sky.qdb'));
  const options = { data, locale: language, reducedMotion: 'reduce', ...devices[language] } as const;
  const session = await openPage('tests/pages/component.html', options);
  opened.push(session);
  await answerRemote(session.page, wiki);
  return session;
}

afterAll(async () => {
  await Promise.all(opened.map((session) => session.close()));
  rmSync(folder, { recursive: true });
});

it.concurrent.for(helpTourList.flatMap(({ id }) => languages.map((language) => [id, language] as const)))(
  '%s in %s plays to its end, and everything is as it was',
  { timeout: 400_000 },
  async ([tour, language], { expect }) => {
    // Who begins with the introduction has nothing yet.
    const example = tour === 'intro' ? '' : exampleOf(language);
    const key = language + example;
    const used = free[key]?.pop();
    await used?.page.reload();
    const session = used ?? (await open(language, example));
    const { page, errors } = session;
    await page.waitForFunction(() => window.app?.diagram.view.reply);
    await page.evaluate(async (hasChosen) => {
      const { views } = window.app!;
      // Columns and dates that the user has chosen for himself are not meant for a tour.
      if (hasChosen) await views.changeSettings({ kanbanColumns: '["Luna"]' });
      if (hasChosen) await views.changeSettings({ timelineStart: 'birth' });
      await views.whenStill();
    }, language === 'es');
    const before = await look(page);
    expect(await playTour(page, tour)).toEqual([]);
    expect(await look(page)).toEqual(before);
    expect(errors).toEqual([]);
    free[key] = [...(free[key] ?? []), session];
  },
);
