import { cancelRequested, HostError, nativeHost } from '../../core';
import { unlessCancelled, waitFor } from './cancelling';

/** So long the host may take before the user is told, in ms. */
const patience = 10_000;
/** How long it is left alone between two questions. */
const absence = 2000;

/**
 * Asks until the host has answered, however long it is away. Undefined when the user has waited enough: from when
 * `sayWaiting` is called, Escape ends it.
 */
export async function untilTaken<Reply>(
  ask: () => Promise<Reply>,
  sayWaiting: () => void,
): Promise<Reply | undefined> {
  let isOver = false;
  let wait = () => {};
  const waits = new Promise<void>((resolve) => {
    wait = () => {
      if (!isOver) sayWaiting();
      resolve();
    };
  });
  const askAgain = async (): Promise<Reply | undefined> => {
    while (!isOver) {
      try {
        return await ask();
      } catch (error) {
        const isAway = error instanceof HostError && error.kind === 'unreachable' && !nativeHost();
        if (!isAway) throw error;
        wait();
        await waitFor(absence);
        if (cancelRequested) return undefined;
      }
    }
    return undefined;
  };
  const timer = setTimeout(wait, patience);
  const answer = askAgain();
  try {
    return await Promise.race([answer, waits.then(() => unlessCancelled(answer))]);
  } finally {
    isOver = true;
    clearTimeout(timer);
  }
}
