import type { Page } from 'playwright-core';
import type {} from './pages/component';

declare global {
  interface Window {
    /** What went wrong in a tour until now, each with the step in which it was seen. */
    tourFaults: string[];
  }
}

/**
 * Plays tours as fast as the application follows, and notes what the user would miss. What only gives viewers time ends as
 * soon as nothing is under way any more; limits stay as they are.
 */
const watch = (page: Page) =>
  page.evaluate(() => {
    const { presentation, views } = window.app!;
    const { player, run, tours } = presentation;
    const faults = new Set<string>();
    window.tourFaults = [];
    const note = (fault: string) => {
      const step = document.querySelector('.tvl-ha-toolbar-label')?.textContent?.match(/\d+/)?.[0];
      const line = `${step}: ${fault}`;
      if (!faults.has(line)) window.tourFaults.push(line);
      faults.add(line);
    };

    let underWay = 0;
    const { fetch, setTimeout: later, clearTimeout: forget } = window;
    window.fetch = (...request) => {
      underWay++;
      return fetch(...request).finally(() => later(() => underWay--));
    };
    const timers = new Set<unknown>();
    Object.assign(window, {
      setTimeout(then: () => void, time = 0, ...rest: []) {
        if (time > 1000) return later(then, time, ...rest);
        const timer = later(() => {
          timers.delete(timer);
          then(...rest);
        }, time / 5);
        timers.add(timer);
        return timer;
      },
      clearTimeout(timer: number) {
        timers.delete(timer);
        forget(timer);
      },
    });

    /** Resolves when the application has done what it was asked for. */
    const still = async () => {
      for (let rests = 0; rests < 2; ) {
        await new Promise(requestAnimationFrame);
        await views.whenStill();
        rests = underWay || timers.size || document.querySelector('.overlay, .waitanim') ? 0 : rests + 1;
      }
    };
    run.rest = async (time) => {
      if (time > 0) await Promise.race([still(), new Promise((resolve) => later(resolve, time))]);
      run.check();
      checkTexts();
    };

    /** Keys of the string table in place of a text, and slots that nobody filled. */
    const raw = /\b(?:T:)?[a-z]+\d?_[a-z\d_]+\b|\{\{\w+\}\}/;
    const checkTexts = () => {
      if (!raw.test(document.body.textContent)) return;
      const texts = document.createTreeWalker(document.body, NodeFilter.SHOW_TEXT);
      while (texts.nextNode()) {
        const { data, parentElement } = texts.currentNode as Text;
        if (raw.test(data) && parentElement!.checkVisibility()) note(`shows "${data.trim().slice(0, 80)}"`);
      }
    };

    const start = player.startScreenplay.bind(player);
    player.startScreenplay = async (steps, done) => {
      const outcome = await start(steps, done);
      const { brokeOff, brokenMacros, stepsWithoutEffect = [] } = outcome;
      for (const point of brokeOff ? [brokeOff, ...brokenMacros] : brokenMacros)
        note(`breaks off: ${JSON.stringify(point)} ${JSON.stringify(steps[point.step])}`);
      for (const place of stepsWithoutEffect) note(`does nothing: ${JSON.stringify(steps[place])}`);
      return outcome;
    };

    // Nobody needs to read the card.
    setInterval(() => {
      const next = document.querySelector<HTMLElement>('.tvl-ha-toolbar .id-ha-next');
      const button = document.querySelector('.tvl-ha-card .tvl-callout-btn');
      if (tours.isRunning && next && !button && !run.isRunning) window.scripts.hand.click(next);
    }, 50);
  });

/** Plays a tour to its end, and tells what the user would have missed. */
export async function playTour(page: Page, id: string): Promise<string[]> {
  await watch(page);
  await page.evaluate((id) => window.app!.presentation.tours.startHelpTour(id), id);
  const button = page.locator('.tvl-ha-card .tvl-callout-btn');
  const isRunning = () => page.evaluate(() => window.app!.presentation.tours.isRunning);
  while (await isRunning()) {
    await page.waitForFunction(
      () =>
        !window.app!.presentation.tours.isRunning || document.querySelector('.tvl-ha-card .tvl-callout-btn'),
      undefined,
      { timeout: 200_000 },
    );
    if (await button.isVisible()) await button.click();
    await page.waitForTimeout(50);
  }
  return page.evaluate(() => window.tourFaults);
}
