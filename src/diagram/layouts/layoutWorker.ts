import { computeLayout } from './computeLayout';
import type { LayoutInput } from './layoutData';

/** What the page sends and gets back, told apart by the number of the call. `wake` has no answer. */
export type LayoutTask = { id: number; input: LayoutInput } | 'wake';

addEventListener('message', async ({ data }: MessageEvent<LayoutTask>) => {
  if (data === 'wake') {
    // The first layout tries again.
    await import('./networkLayout').catch(() => {});
    return;
  }
  try {
    postMessage({ id: data.id, result: await computeLayout(data.input) });
  } catch (error) {
    postMessage({ id: data.id, error: String(error) });
  }
});
