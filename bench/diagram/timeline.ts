import type { Browser } from 'playwright-core';
import type { Host } from '../../host/server';
import type {} from '../../tests/pages/component';
import { print, spread } from './print';
import { size } from './size';

const sizes = size([5000, 60], [50, 3]);

/** What the page computes for each frame while 5,000 dates are moved and zoomed. */
export async function benchTimeline(browser: Browser, host: Host): Promise<void> {
  const page = await browser.newPage({ viewport: { width: 1400, height: 900 } });
  await page.goto(`${host.address}tests/pages/component.html`);
  await page.waitForFunction(() => window.app?.diagram.view.reply);
  const times = await page.evaluate(async ([count, steps]) => {
    window.app!.views.timeline.showTimeline(true);
    await window.app!.views.timeline.whenReady();
    const call = (name: string, ...parameters: unknown[]) =>
      window.callControl(document.querySelector('.tvl-timeline'), name, ...parameters);
    const day = 86_400_000;
    const entries = Array.from({ length: count }, (_, item) => {
      const start = Date.UTC(2000, 0, 1) + ((item * 7919) % 9000) * day;
      const end = item % 3 ? undefined : start + (item % 90) * day;
      return { item, name: `Something that happened, number ${item}`, start, end, category: -1 };
    });
    call('changeheight', 600);
    call('setdata', entries);
    const drawn = () => new Promise<void>((done) => call('whendrawn', done));
    await drawn();
    const { from, to } = call('getrange') as { from: number; to: number };
    const request = window.requestAnimationFrame.bind(window);
    let taken: number[] = [];
    window.requestAnimationFrame = (callback) =>
      request((time) => {
        const started = performance.now();
        callback(time);
        taken.push(performance.now() - started);
      });
    const measure = async (rangeAt: (step: number) => [number, number]) => {
      taken = [];
      for (let step = 0; step < steps; step++) {
        call('setrange', ...rangeAt(step));
        await drawn();
      }
      return taken;
    };
    const way = (to - from) / 200;
    return {
      pan: await measure((step) => [from + step * way, to + step * way]),
      zoom: await measure((step) => [from + step * way, to - step * way]),
    };
  }, sizes);
  await page.close();
  print('timeline, 5,000 dates, moved', spread(times.pan), 'under 16 ms a frame');
  print('timeline, 5,000 dates, zoomed', spread(times.zoom), 'under 16 ms a frame');
}
