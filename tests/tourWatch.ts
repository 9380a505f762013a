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
    const { callouts, hand, player, run, tours } = presentation;
    const find = (selector: string) => window.scripts.findElements(selector);
    const faults = new Set<string>();
    window.tourFaults = [];
    const note = (fault: string) => {
      const step = document.querySelector('.tvl-ha-toolbar-label')?.textContent.match(/\d+/)?.[0];
      const line = `${step}: ${fault}`;
      if (!faults.has(line)) window.tourFaults.push(line);
      faults.add(line);
    };

    // Without a graphics card every point of a scene costs time.
    Object.defineProperty(window, 'devicePixelRatio', { value: 0.25 });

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

    const frame = () => new Promise(requestAnimationFrame);
    /** Resolves when the application has done what it was asked for. What moves on and on begins its timers anew. */
    const still = async () => {
      let before = new Set<unknown>();
      for (let rests = 0; rests < 2; before = new Set(timers)) {
        await frame();
        await views.whenStill();
        const isWaiting = [...timers].some((timer) => before.has(timer));
        const isBusy = isWaiting || underWay || document.querySelector('.overlay, .waitanim');
        rests = isBusy ? 0 : rests + 1;
      }
    };
    run.rest = async (time) => {
      // So long one waits between two letters, or looks for something again.
      if (time <= 100) await new Promise((resolve) => later(resolve, 4));
      else await Promise.race([still(), new Promise((resolve) => later(resolve, time))]);
      run.check();
      if (time <= 100) return;
      checkTexts();
      checkHint();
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

    type Box = Pick<DOMRect, 'left' | 'top' | 'width' | 'height'>;
    const shared = (one: Box, other: Box) => {
      const across =
        Math.min(one.left + one.width, other.left + other.width) - Math.max(one.left, other.left);
      const down = Math.min(one.top + one.height, other.top + other.height) - Math.max(one.top, other.top);
      return across > 1 && down > 1 ? across * down : 0;
    };
    const write = ({ left, top, width, height }: Box) => [left, top, width, height].map(Math.round).join(' ');
    const ownBoxes = () =>
      ['.tvl-ha-card', '.tvl-ha-toolbar'].flatMap((selector) =>
        find(selector).map((element) => [selector, element.getBoundingClientRect()] as const),
      );

    let hint: Parameters<typeof callouts.screenplayShowCallout>[0] | undefined;
    const showCallout = callouts.screenplayShowCallout.bind(callouts);
    callouts.screenplayShowCallout = (options) => {
      if (options.style === 'bubble') hint = options;
      return showCallout(options);
    };
    const checkHint = () => {
      if (!hint) return;
      const options = hint;
      hint = undefined;
      const say = (what: string) => note(`the hint "${options.text}" ${what}`);
      const target = callouts.targets.screenplayResolveCalloutTarget(options)?.rect;
      const box = document.querySelector('.tvl-callout-bubble')?.getBoundingClientRect();
      if (!target || !box) return say('points at nothing');
      const window = { left: 0, top: 0, width: innerWidth, height: innerHeight };
      if (!shared(target, window)) say(`points at what lies outside: ${write(target)}`);
      if (shared(box, window) < (box.width - 1) * (box.height - 1)) say(`lies outside: ${write(box)}`);
      // What fills a phone can't be left free.
      if (shared(box, target) > (target.width * target.height) / 10)
        say(`hides its target: ${write(box)} over ${write(target)}`);
      for (const [name, own] of ownBoxes())
        if (shared(box, own)) say(`lies over ${name}: ${write(box)} over ${write(own)}`);
    };

    const checkPress = (on?: Element) => {
      const { x, y } = hand.place;
      const what = on?.id || on?.className || on?.localName || '';
      if (on && !on.checkVisibility()) return;
      const spot = { left: x - 1, top: y - 1, width: 2.5, height: 2.5 };
      if (x < 0 || y < 0 || x > innerWidth || y > innerHeight) note(`presses outside, at ${x} ${y}: ${what}`);
      for (const [name, own] of ownBoxes()) if (shared(spot, own)) note(`presses under ${name}: ${what}`);
    };
    const clickHere = hand.clickHere.bind(hand);
    hand.clickHere = (options) => {
      checkPress(options?.on);
      return clickHere(options);
    };
    const press = hand.press.bind(hand);
    hand.press = (options) => {
      checkPress(options?.on);
      press(options);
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
      const next = document.querySelector('.tvl-ha-toolbar .id-ha-next');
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
