import { computeLayout } from './computeLayout';
import type { LayoutInput } from './layoutData';

/** What the page sends and gets back, told apart by the number of the call. */
export interface LayoutTask {
  id: number;
  input: LayoutInput;
}

addEventListener('message', async ({ data }: MessageEvent<LayoutTask>) => {
  try {
    postMessage({ id: data.id, result: await computeLayout(data.input) });
  } catch (error) {
    postMessage({ id: data.id, error: String(error) });
  }
});
