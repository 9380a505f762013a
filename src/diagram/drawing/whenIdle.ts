/** Runs when the browser has nothing else to do, at the latest after a moment. It learns how long that will last. */
export function whenIdle(run: (timeLeft: () => number) => void): void {
  // Some browsers can't tell.
  if ('requestIdleCallback' in window)
    requestIdleCallback((deadline) => run(() => deadline.timeRemaining()), { timeout: 100 });
  else setTimeout(run, 0, () => 0);
}

/** Goes on with something for some milliseconds; tells whether it is done. */
export function runFor(time: number, steps: Generator<void>): boolean {
  const end = performance.now() + time;
  do {
    if (steps.next().done) return true;
  } while (performance.now() < end);
  return false;
}
