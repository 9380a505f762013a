import { pause } from './pause';

/** The page answers between two pieces of work of so many milliseconds. */
const piece = 12;

/** When the running piece began; 0 once the page had its turn. Short lists that follow one another count together. */
let started = 0;

function start(): number {
  void pause().then(() => {
    started = 0;
  });
  return performance.now();
}

/**
 * Does the same with each element without holding up the page; resolves after the last. A generator may do its work by
 * itself, from one `yield` to the next.
 */
export async function inPieces<T>(elements: Iterable<T>, work?: (element: T) => void): Promise<void> {
  for (const element of elements) {
    started ||= start();
    work?.(element);
    if (performance.now() - started >= piece) await pause();
  }
}
