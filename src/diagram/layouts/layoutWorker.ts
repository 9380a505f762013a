import { computeLayout } from './computeLayout';
import type { LayoutInput } from './layoutData';
import type { LayoutInput3D } from './layouts3D/layout3DData';

/** What the page sends and gets back, told apart by the number of the call. `wake` has no answer. */
export type LayoutTask = ({ id: number } & LayoutJob) | 'wake';
/** A layout of the diagram, or of the 3D view. */
export type LayoutJob = { input: LayoutInput } | { input3D: LayoutInput3D };

async function compute(job: LayoutJob) {
  if ('input' in job) return computeLayout(job.input);
  const { computeLayout3D } = await import('./layouts3D/computeLayout3D');
  return computeLayout3D(job.input3D);
}

addEventListener('message', async ({ data }: MessageEvent<LayoutTask>) => {
  if (data === 'wake') {
    // The first layout tries again.
    await import('./trees/mindMap').catch(() => {});
    return;
  }
  try {
    postMessage({ id: data.id, result: await compute(data) });
  } catch (error) {
    postMessage({ id: data.id, error: String(error) });
  }
});
