import { cancelRequested } from '../../core';
import { unlessCancelled, waitFor } from '../transfer/cancelling';
import { untilSilence } from './remoteFile';

interface Pace {
  workers: number;
  /** Pauses between requests, so that a public service is not overrun. */
  gentle?: boolean;
  /** Hears how many are done, also at the start. */
  progress: (done: number) => void;
}

/**
 * Takes one element after the other, several at once. Resolves when all are done, or as soon as the user cancels or
 * nothing comes from outside any more: then nothing new is begun.
 */
export async function workThrough<T>(
  elements: readonly T[],
  { workers, gentle, progress }: Pace,
  step: (element: T) => Promise<void>,
): Promise<void> {
  if (!elements.length) return;
  let next = 0;
  let done = 0;
  const work = async (worker: number, silent: AbortSignal) => {
    if (gentle) await waitFor(500 + worker * 1000 * Math.random());
    while (next < elements.length && !cancelRequested && !silent.aborted) {
      await step(elements[next++]!);
      if (cancelRequested) return;
      progress(++done);
      if (gentle && next < elements.length) await waitFor(500 + 2000 * Math.random());
    }
  };
  progress(0);
  const all = (silent: AbortSignal) =>
    Promise.all(Array.from({ length: Math.min(workers, elements.length) }, (_, n) => work(n, silent)));
  await unlessCancelled(untilSilence(all));
}
