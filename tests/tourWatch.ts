import type { Page } from 'playwright-core';
import type {} from './pages/component';

declare global {
  interface Window {
    /** What users would miss in the tour that is played, each with the number of its step. */
    tourFaults: string[];
  }
}

/**
 * Lets screenplays go as fast as the application follows. What only gives viewers time ends as soon as nothing is under way
 * any more; limits stay as they are.
 */
const hurryTours = (page: Page) =>
  page.evaluate(async () => {
    const { presentation, views } = window.app!;
    await presentation.prepareStage();
    const { callouts, run, tours } = presentation;
    const { fetch, setTimeout: later, clearTimeout: forget } = window;
    // Without a graphics card every point of a scene costs time.
    Object.defineProperty(window, 'devicePixelRatio', { value: 0.25 });

    let requests = 0;
    const timers = new Set<number>();
    Object.assign(window, {
      fetch(...request: Parameters<typeof fetch>) {
        requests++;
        return fetch(...request).finally(() => later(() => requests--));
      },
      setTimeout(then: () => void, time = 0) {
        if (time > 1000) return later(then, time);
        const timer = later(() => {
          timers.delete(timer);
          then();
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
      let before = new Set<number>();
      for (let rests = 0; rests < 2; before = new Set(timers)) {
        await new Promise(requestAnimationFrame);
        await views.whenStill();
        // What moves on and on begins its timers anew.
        const isWaiting = [...timers].some((timer) => before.has(timer));
        const isBusy = isWaiting || requests > 0 || document.querySelector('.overlay, .waitanim');
        rests = isBusy ? 0 : rests + 1;
      }
    };
    // In every frame would be too often where none is looked at.
    const layout = callouts.layoutCallouts.bind(callouts);
    const show = callouts.screenplayShowCallout.bind(callouts);
    callouts.layoutCallouts = () => {};
    callouts.screenplayShowCallout = (options) => {
      const id = show(options);
      layout();
      return id;
    };
    run.rest = async (time) => {
      // So long one waits between two letters, or until one looks for something again.
      const isShort = time <= 100;
      // A busy machine gets longer for what viewers would have seen by then.
      const over = new Promise((resolve) => later(resolve, isShort ? 4 : 5 * time));
      await (isShort ? over : Promise.race([still(), over]));
      layout();
      run.check();
    };
    // Nobody needs to read the card.
    setInterval(() => {
      const next = document.querySelector('.tvl-ha-toolbar .id-ha-next');
      const button = document.querySelector('.tvl-ha-card .tvl-callout-btn');
      if (tours.isRunning && next && !button && !run.isRunning) window.scripts.hand.click(next);
    }, 50);
  });

/** Notes what can't be seen, read or found. */
const watchTours = (page: Page) =>
  page.evaluate(() => {
    const { callouts, hand, player, run } = window.app!.presentation;
    window.tourFaults = [];
    const note = (fault: string) => {
      const step = document.querySelector('.tvl-ha-toolbar-label')?.textContent.match(/(\d+) \D+\d/)?.[1];
      const line = `${step}: ${fault}`;
      if (!window.tourFaults.includes(line)) window.tourFaults.push(line);
    };

    const start = player.startScreenplay.bind(player);
    player.startScreenplay = async (steps, done) => {
      const outcome = await start(steps, done);
      const { brokeOff, brokenMacros, stepsWithoutEffect = [] } = outcome;
      for (const point of brokeOff ? [brokeOff, ...brokenMacros] : brokenMacros)
        note(`breaks off: ${JSON.stringify(point)} ${JSON.stringify(steps[point.step])}`);
      // A hint waits for what it points at, and is looked at in the end.
      const idle = stepsWithoutEffect.map((place) => JSON.stringify(steps[place]));
      for (const step of idle) if (!step.startsWith('{"a":"sco"')) note(`does nothing: ${step}`);
      return outcome;
    };

    /** Keys of the string table in place of a text, and slots that nobody filled; examples are files with such names. */
    const raw = /\b(?!example\d)(?:T:)?[a-z]+\d?_[a-z\d_]+\b|\{\{\w+\}\}/;
    const checkTexts = () => {
      if (!/\w_|\{\{/.test(document.body.textContent)) return;
      const texts = document.createTreeWalker(document.body, NodeFilter.SHOW_TEXT);
      while (texts.nextNode()) {
        const { data, parentElement } = texts.currentNode as Text;
        if (raw.test(data) && parentElement!.checkVisibility()) note(`shows "${data.trim().slice(0, 80)}"`);
      }
    };

    type Box = Pick<DOMRect, 'left' | 'top' | 'width' | 'height'>;
    const sharedArea = (one: Box, other: Box) => {
      const right = Math.min(one.left + one.width, other.left + other.width);
      const bottom = Math.min(one.top + one.height, other.top + other.height);
      const [across, down] = [right - Math.max(one.left, other.left), bottom - Math.max(one.top, other.top)];
      return across > 1 && down > 1 ? across * down : 0;
    };
    const area = ({ width, height }: Box) => width * height;
    const write = ({ left, top, width, height }: Box) => [left, top, width, height].map(Math.round).join(' ');
    const screen = () => new DOMRect(0, 0, innerWidth, innerHeight);
    /** Card and bar of the tour, where they are. */
    const ownBoxes = () =>
      [...document.querySelectorAll('.tvl-ha-card, .tvl-ha-toolbar')].map((element) => ({
        name: element.className,
        box: element.getBoundingClientRect(),
      }));

    let hint: Parameters<typeof callouts.screenplayShowCallout>[0] | undefined;
    const show = callouts.screenplayShowCallout.bind(callouts);
    callouts.screenplayShowCallout = (options) => {
      if (options.style === 'bubble') hint = options;
      return show(options);
    };
    const checkHint = () => {
      if (!hint) return;
      const tell = (what: string) => note(`the hint "${hint!.text}" ${what}`);
      const target = callouts.targets.screenplayResolveCalloutTarget(hint)?.rect;
      const box = document.querySelector('.tvl-callout-bubble')?.getBoundingClientRect();
      if (!target || !box) tell('points at nothing');
      else {
        if (!sharedArea(target, screen())) tell(`points at what lies outside: ${write(target)}`);
        if (sharedArea(box, screen()) < 0.99 * area(box)) tell(`lies outside: ${write(box)}`);
        // What fills a phone can't be left free.
        if (sharedArea(box, target) > area(target) / 10)
          tell(`hides its target: ${write(box)} over ${write(target)}`);
        for (const own of ownBoxes())
          if (sharedArea(box, own.box)) tell(`lies over ${own.name}: ${write(box)} over ${write(own.box)}`);
      }
      hint = undefined;
    };

    const rest = run.rest;
    run.rest = async (time) => {
      await rest(time);
      if (time <= 100) return;
      checkTexts();
      checkHint();
    };

    const checkPress = (on?: Element) => {
      // Scripts may press on what nobody sees.
      if (on && !on.checkVisibility()) return;
      const { x, y } = hand.place;
      const spot = new DOMRect(x - 1, y - 1, 2.5, 2.5);
      const what = `${on?.className || on?.localName || ''} at ${Math.round(x)} ${Math.round(y)}`;
      if (!sharedArea(spot, screen())) note(`presses outside: ${what}`);
      for (const { name, box } of ownBoxes())
        if (sharedArea(spot, box)) note(`presses under ${name}: ${what}`);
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
  });

/** Plays a tour in a new page to its end, and tells what users would have missed. */
export async function playTour(page: Page, id: string): Promise<string[]> {
  await hurryTours(page);
  await watchTours(page);
  await page.evaluate((id) => window.app!.presentation.tours.startHelpTour(id), id);
  const button = '.tvl-ha-card .tvl-callout-btn';
  const isAsked = () =>
    page
      .waitForFunction(
        (button) => !window.app!.presentation.tours.isRunning || document.querySelector(button),
        button,
        { timeout: 0 },
      )
      .then((found) => found.evaluate((value) => value instanceof Element));
  while (await isAsked()) await page.click(button);
  return page.evaluate(() => window.tourFaults);
}
