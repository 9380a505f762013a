/** Lets the page answer and paint before the work goes on. */
export const pause = (): Promise<void> =>
  // Timers that follow one another are slowed down, but not every browser has better.
  globalThis.scheduler?.postTask?.(() => {}) ?? new Promise((resolve) => setTimeout(resolve));
