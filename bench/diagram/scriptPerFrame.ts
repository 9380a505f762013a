import type { Page } from 'playwright-core';
import { wrapper } from './moving';

/** Milliseconds of script in each frame while something is done. */
export async function scriptPerFrame(page: Page, work: () => Promise<void>): Promise<number> {
  const session = await page.context().newCDPSession(page);
  await session.send('Performance.enable');
  const read = async () => {
    const { metrics } = await session.send('Performance.getMetrics');
    return metrics.find(({ name }) => name === 'ScriptDuration')!.value * 1000;
  };
  await page.evaluate(wrapper);
  await page.evaluate(() => {
    const count = () => {
      const { frameCount = 0 } = window as { frameCount?: number };
      Object.assign(window, { frameCount: frameCount + 1 });
      requestAnimationFrame(count);
    };
    Object.assign(window, { frameCount: 0 });
    requestAnimationFrame(count);
  });
  const before = await read();
  await work();
  const script = (await read()) - before;
  const frames = await page.evaluate(() => (window as { frameCount?: number }).frameCount ?? 1);
  await session.detach();
  return script / frames;
}
