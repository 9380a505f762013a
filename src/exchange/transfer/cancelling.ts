import { cancelRequested, cancelSignal } from '../../core';

/** The result of some work, or undefined as soon as the user cancels. */
export async function unlessCancelled<T>(work: Promise<T>): Promise<T | undefined> {
  const over = new AbortController();
  const cancelled = new Promise<undefined>((resolve) => {
    if (cancelRequested) resolve(undefined);
    cancelSignal().addEventListener('abort', () => resolve(undefined), { signal: over.signal });
  });
  return Promise.race([work, cancelled]).finally(() => over.abort());
}

/** Waits, but no longer than until the user cancels. */
export const waitFor = (milliseconds: number): Promise<unknown> =>
  unlessCancelled(new Promise((resolve) => setTimeout(resolve, milliseconds)));
