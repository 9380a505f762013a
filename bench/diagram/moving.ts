/*
 * Compares how fluidly the diagram zooms, pans and changes its centre with a bare canvas that
 * draws the same items and lines. For each size the application is opened twice, each time without
 * a cache: at full speed for the blocks of the page, then slowed down for the frame rates. The
 * second pass also returns the graph that the plain canvas draws under the same slowdown. So the
 * application has to be measured before the canvas can be.
 */
import type { Browser, CDPSession, Page } from 'playwright-core';
import type { Host } from '../../host/server';
import type {} from '../../tests/pages/component';
import { makeKnowledgeBase } from './knowledgeBase';
import { print } from './print';
import { size } from './size';

/** The browser's processor is slowed down so many times, as on a small computer. */
const slowness = size(4, 1);
/**
 * Handed to the page as an argument, because functions that run there can't see the constants of
 * this module.
 */
const frames = size(60, 6);

/** Items and relations with their places, for a drawing without any of the application. */
interface Graph {
  /**
   * Places are relative to the window, not to the scrolled page, so the plain canvas can use them
   * as they are.
   */
  items: { x: number; y: number; text: string; color: string }[];
  /**
   * Both numbers are positions in items.
   */
  lines: [number, number][];
}

/**
 * All in frames a second. The application and the plain canvas fill the same names, by which the
 * results are paired when printed.
 */
interface Rates {
  zoom: number;
  pan: number;
  centre: number;
}

/**
 * The slowdown belongs to the session: it ends when the caller detaches it or closes the page.
 */
async function slowDown(page: Page, rate: number): Promise<CDPSession> {
  const session = await page.context().newCDPSession(page);
  await session.send('Emulation.setCPUThrottlingRate', { rate });
  return session;
}

interface Measured {
  rates: Rates;
  /** Milliseconds that the page stood still at most, and those until a diagram moves that goes to another centre. */
  blocked: number;
  begins: number;
  graph: Graph;
}

/** Frames a second while the page is zoomed, dragged, and goes to another centre, and how long one waits. */
async function measure(page: Page): Promise<Measured> {
  return page.evaluate(async (frames) => {
    const { diagram } = window.app!;
    // Resolves with the browser's own time of the frame, not with the moment at which the code
    // goes on.
    const frame = () => new Promise<number>(requestAnimationFrame);
    const rest = (time: number) => new Promise((resolve) => setTimeout(resolve, time));
    const blocked: number[] = [0];
    new PerformanceObserver((list) => {
      for (const { duration } of list.getEntries()) blocked.push(duration);
    }).observe({ type: 'longtask' });
    // Makes one step a frame and divides by the time they took: 60 frames in 1,500 ms are 40 a
    // second. The first frame is awaited before the start, so that counting begins on the edge of
    // a frame.
    const rateOf = async (step: (index: number) => void) => {
      await frame();
      const started = await frame();
      let now = started;
      for (let index = 0; index < frames; index++) {
        step(index);
        now = await frame();
      }
      return (1000 * frames) / (now - started);
    };

    const wheel = (deltaY: number) =>
      window.dispatchEvent(
        new WheelEvent('wheel', { deltaY, ctrlKey: true, bubbles: true, cancelable: true }),
      );
    // As many steps one way as the other, so that the zoom comes back to about where it began.
    const zoom = await rateOf((index) => wheel(index < frames / 2 ? -60 : 60));
    await rest(1500);
    const isMoving = () => !diagram.drawing.elements.diagram.hidden;
    // The drag must not begin while the zoom still settles, or its rate would include the end of
    // that work.
    while (isMoving() || document.querySelector('.overlay, .waitanim')) await rest(50);

    const { page, surface } = diagram;
    const point = { clientX: 700, clientY: 450, bubbles: true, cancelable: true, button: 0, buttons: 1 };
    const ground = surface.querySelector('.canvas9')!;
    ground.dispatchEvent(new MouseEvent('mousedown', point));
    const pan = await rateOf((index) => {
      // The pointer goes out and comes back: of 60 frames, number 30 is the farthest, 900 to the
      // left and 360 up, and number 31 is already one step nearer.
      const way = index < frames / 2 ? index : frames - index;
      const at = { ...point, clientX: point.clientX - 30 * way, clientY: point.clientY - 12 * way };
      document.dispatchEvent(new MouseEvent('mousemove', at));
    });
    document.dispatchEvent(new MouseEvent('mouseup', point));
    await rest(1000);
    // Scrolling to the present place can end a smooth scroll that still runs, so that the places
    // read next agree with each other.
    page.scrollTo(page.scrollLeft, page.scrollTop);

    const { items, relations } = diagram.view.drawn!;
    // Copied as plain values, since only such data can leave the page, and before the change of
    // centre moves the items.
    const graph = {
      items: items.map((item) => {
        const { after, text } = item;
        const color = `rgb(${item.computeItemColor('ici')[0]})`;
        return { x: after.x - page.scrollLeft, y: after.y - page.scrollTop, text, color };
      }),
      lines: relations.map(({ fromItem, toItem }): [number, number] => [fromItem, toItem]),
    };

    // Frames of the transition alone: loading and layout come before it, and hold nothing up. The first one shows
    // what was there.
    const times: number[] = [];
    const { drawing } = diagram;
    const drawFrame = drawing.drawFrame.bind(drawing);
    drawing.drawFrame = (progress, options) => {
      // The closing frame at 1000 is left out. The time is taken before the drawing, so the gaps
      // run from start to start.
      if (progress < 1000) times.push(performance.now());
      drawFrame(progress, options);
    };
    // The new centre needs p 0 and c above 0; the code relies on the tree having such an item.
    const root = diagram.view.reply!.i.find(({ p, c }) => p === 0 && c > 0)!.i;
    await diagram.load({ root, duration: 666, scroll: true });
    drawing.drawFrame = drawFrame;
    // The gap after the first frame is the wait and is left out, so n times hold n - 2 gaps: 42
    // times over 666 ms make about 60 a second.
    const centre = (1000 * (times.length - 2)) / (times.at(-1)! - times[1]);
    // How long the old picture stood before the first frame that moves.
    const begins = times[1] - times[0];
    await rest(300);
    return { rates: { zoom, pan, centre }, blocked: Math.max(...blocked), begins, graph };
  }, frames);
}

/** The same movements of a plain drawing on one canvas, which leaves out the texts that can't be seen. */
async function measurePlain(page: Page, graph: Graph): Promise<Rates> {
  return page.evaluate(
    async ([{ items, lines }, frames]) => {
      const canvas = document.createElement('canvas');
      // Setting the size of a canvas resets its state, so font and alignment have to follow it.
      canvas.width = innerWidth;
      canvas.height = innerHeight;
      document.body.style.margin = '0';
      document.body.append(canvas);
      const context = canvas.getContext('2d')!;
      context.font = '13px Verdana, sans-serif';
      context.textAlign = 'center';
      // Measured once ahead of the frames, with 12 of space on either side of the text.
      const widths = items.map(({ text }) => context.measureText(text).width + 24);
      const draw = (scale: number, left: number, top: number, bend: number) => {
        // Clearing under the old zoom and shift would miss part of the canvas, so both are undone
        // first.
        context.setTransform(1, 0, 0, 1, 0, 0);
        context.clearRect(0, 0, innerWidth, innerHeight);
        context.setTransform(scale, 0, 0, scale, left, top);
        // With bend at 0 the items stay in place. At 1, item 10 is moved by 370 % 200 = 170 across
        // and 610 % 200 = 10 down.
        const places = items.map(({ x, y }, index) => ({
          x: x + bend * ((index * 37) % 200),
          y: y + bend * ((index * 61) % 200),
        }));
        context.strokeStyle = '#4a78c8';
        context.lineWidth = 2;
        for (const [from, to] of lines) {
          context.beginPath();
          context.moveTo(places[from].x, places[from].y);
          context.lineTo(places[to].x, places[to].y);
          context.stroke();
        }
        for (const [index, { text, color }] of items.entries()) {
          const { x, y } = places[index];
          // The limits apply to places on the screen, after zoom and shift: an item at 700 shifted
          // by -900 is at -200 and is skipped. The margin keeps boxes that reach in from outside.
          const [shownX, shownY] = [scale * x + left, scale * y + top];
          if (shownX < -100 || shownY < -50 || shownX > innerWidth + 100 || shownY > innerHeight + 50)
            continue;
          context.fillStyle = color;
          context.beginPath();
          context.roundRect(x - widths[index] / 2, y - 30, widths[index], 30, 8);
          context.fill();
          context.fillStyle = '#000';
          context.fillText(text, x, y - 10);
        }
      };
      const frame = () => new Promise<number>(requestAnimationFrame);
      // Counts as the measuring of the application does, or the two rates could not be compared.
      const rateOf = async (step: (index: number) => void) => {
        await frame();
        const started = await frame();
        let now = started;
        for (let index = 0; index < frames; index++) {
          step(index);
          now = await frame();
        }
        return (1000 * frames) / (now - started);
      };
      const there = (index: number) => (index < frames / 2 ? index : frames - index);
      // The awaits run in the order written, so the three movements don't overlap. The zoom peaks
      // at 1.5 with a shift of -300 and -180 when there are 60 frames.
      return {
        zoom: await rateOf((index) => draw(1 + there(index) / 60, -10 * there(index), -6 * there(index), 0)),
        pan: await rateOf((index) => draw(1, -30 * there(index), -12 * there(index), 0)),
        centre: await rateOf((index) => draw(1, 0, 0, index / frames)),
      };
    },
    [graph, frames] as const,
  );
}

/** How fluid the diagram is on a slow processor, beside a plain canvas, and how long it stands still on this one. */
export async function benchMoving(browser: Browser, host: Host): Promise<void> {
  for (const count of size([100, 1000, 3000], [20])) {
    const id = await makeKnowledgeBase(host, count);
    const open = async () => {
      // A context of its own begins without a cache.
      const context = await browser.newContext({ viewport: { width: 1400, height: 900 } });
      const page = await context.newPage();
      // Runs before the scripts of the page, so that blocks during its start are seen too. The
      // list hangs on window, where a later call can fetch it.
      await page.addInitScript(() => {
        const blocked: number[] = [0];
        Object.assign(window, { blocked });
        new PerformanceObserver((list) => {
          for (const { duration } of list.getEntries()) blocked.push(duration);
        }).observe({ type: 'longtask', buffered: true });
      });
      await page.goto(`${host.address}tests/pages/component.html?kb=${id}`);
      await page.waitForFunction(() => window.app?.diagram.view.drawn?.revision, undefined, {
        polling: 'raf',
        timeout: 120_000,
      });
      return { context, page };
    };

    const { context, page } = await open();
    const opened = await page.evaluate(() => {
      const { blocked } = window as unknown as { blocked: number[] };
      // Read as soon as the diagram is drawn, and before the movements add blocks of their own.
      return { time: performance.now(), blocked: Math.max(...blocked) };
    });
    await page.waitForTimeout(500);
    // Of this pass at full speed only the blocks are used; the rates come from the slowed one.
    const { blocked } = await measure(page);
    await context.close();

    const slow = await open();
    await slow.page.waitForTimeout(500);
    // Slowed down only after the diagram is there, so that opening it is not part of the slow
    // pass.
    const session = await slowDown(slow.page, slowness);
    const { rates, begins, graph } = await measure(slow.page);
    await session.detach();
    await slow.context.close();
    // An empty page of the same size, so that both drawings fill equally many pixels.
    const plain = await browser.newPage({ viewport: { width: 1400, height: 900 } });
    await slowDown(plain, slowness);
    const plainRates = await measurePlain(plain, graph);
    await plain.close();

    print(`${count} items, opened cold`, `${opened.time.toFixed(0)} ms`);
    print('  page blocked while opening', `${opened.blocked.toFixed(0)} ms`, 'under 100 ms');
    print('  page blocked while used', `${blocked.toFixed(0)} ms`, 'under 100 ms');
    for (const [name, rate] of Object.entries(rates) as [keyof Rates, number][]) {
      const text = `${rate.toFixed(0)} frames a second`;
      print(
        `  ${name}, processor ${slowness} times slower`,
        text,
        `plain canvas: ${plainRates[name].toFixed(0)}`,
      );
    }
    print(`  new centre begins to move after`, `${begins.toFixed(0)} ms`);
  }
}
