/** Runs when the browser has nothing else to do, at the latest after a moment. */
export function whenIdle(run: () => void): void {
  // Some browsers can't tell.
  if ('requestIdleCallback' in window) requestIdleCallback(run, { timeout: 100 });
  else setTimeout(run);
}

/** Goes on with something for some milliseconds; tells whether it is done. */
export function runFor(time: number, steps: Generator<void>): boolean {
  const end = performance.now() + time;
  do {
    if (steps.next().done) return true;
  } while (performance.now() < end);
  return false;
}
