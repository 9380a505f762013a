import { pause } from './pause';

/** The page answers between two pieces of work of so many milliseconds. */
const piece = 12;

/** Does the same with each element without holding up the page; resolves after the last. */
export async function inPieces<T>(elements: Iterable<T>, work: (element: T) => void): Promise<void> {
  let started = performance.now();
  for (const element of elements) {
    work(element);
    if (performance.now() - started < piece) continue;
    await pause();
    started = performance.now();
  }
}
