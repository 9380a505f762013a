/*
 * A merge sort in small steps: short runs are sorted one by one, then joined in pairs until one is
 * left. 5000 elements give runs of 2000, 2000 and 1000, then 4000 and 1000, then 5000.
 */
import { inPieces } from '../../core';

const shortRun = 2000;

/** Sorts a list of any length, without changing it or holding up the page. Equal elements keep their order. */
export async function sortInPieces<T>(list: readonly T[], compare: (a: T, b: T) => number): Promise<T[]> {
  let runs: T[][] = [];
  const starts = Array.from({ length: Math.ceil(list.length / shortRun) }, (_, n) => n * shortRun);
  await inPieces(starts, (start) => runs.push(list.slice(start, start + shortRun).sort(compare)));
  while (runs.length > 1) {
    const merged: T[][] = [];
    // An odd run at the end is merged with an empty one.
    for (let n = 0; n < runs.length; n += 2) merged.push(await merge(runs[n]!, runs[n + 1] ?? [], compare));
    runs = merged;
  }
  return runs[0] ?? [];
}

async function merge<T>(first: T[], second: T[], compare: (a: T, b: T) => number): Promise<T[]> {
  const merged: T[] = [];
  let next = 0;
  await inPieces(first, (element) => {
    // Strictly less: on a tie the earlier run goes first.
    while (next < second.length && compare(second[next]!, element) < 0) merged.push(second[next++]!);
    merged.push(element);
  });
  return merged.concat(second.slice(next));
}
