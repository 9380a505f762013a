/** Runs when the browser has nothing else to do, at the latest after a moment. */
export function whenIdle(run: () => void): void {
  // Some browsers can't tell.
  if ('requestIdleCallback' in window) requestIdleCallback(run, { timeout: 100 });
  else setTimeout(run);
}
