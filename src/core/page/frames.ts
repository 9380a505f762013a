import { pause } from './pause';

/** False behind other windows and tabs: there the browser draws no frames, and timers come late. */
export const isPageSeen = (): boolean => !document.hidden;

/**
 * Runs a step before each frame until it returns false. Where no frames come it runs once more, with `Infinity`: it
 * then shows how the movement ends. Returns what stops it where it is.
 */
export function runInFrames(step: (now: number) => boolean): () => void {
  let frame = 0;
  let isOver = false;
  const stop = () => {
    isOver = true;
    cancelAnimationFrame(frame);
    document.removeEventListener('visibilitychange', endUnseen);
  };
  const advance = (now: number) => {
    if (!step(now)) stop();
    else if (!isOver) frame = requestAnimationFrame(advance);
  };
  const endUnseen = () => {
    if (isOver || isPageSeen()) return;
    stop();
    step(Number.POSITIVE_INFINITY);
  };
  document.addEventListener('visibilitychange', endUnseen);
  frame = requestAnimationFrame(advance);
  // As with frames, whoever starts it goes on first.
  if (!isPageSeen()) void pause().then(endUnseen);
  return stop;
}

/** Resolves before the next frame, or soon where none comes. */
export const nextFrame = (): Promise<void> =>
  new Promise((resolve) => {
    runInFrames(() => {
      resolve();
      return false;
    });
  });
