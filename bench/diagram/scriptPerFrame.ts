import type { Page } from 'playwright-core';

/** Counts the frames of a page from the first call on. */
function countFrames(): void {
  const counted = window as { frameCount?: number };
  if (counted.frameCount !== undefined) return;
  counted.frameCount = 0;
  const count = () => {
    counted.frameCount!++;
    requestAnimationFrame(count);
  };
  requestAnimationFrame(count);
}

/** Milliseconds of script in each frame while something is done. */
export async function scriptPerFrame(page: Page, work: () => Promise<void>): Promise<number> {
  const session = await page.context().newCDPSession(page);
  await session.send('Performance.enable');
  const read = async () => {
    const frames = await page.evaluate(() => (window as { frameCount?: number }).frameCount!);
    const { metrics } = await session.send('Performance.getMetrics');
    return { frames, script: metrics.find(({ name }) => name === 'ScriptDuration')!.value * 1000 };
  };
  await page.evaluate(countFrames);
  const before = await read();
  await work();
  const after = await read();
  await session.detach();
  return (after.script - before.script) / Math.max(1, after.frames - before.frames);
}
