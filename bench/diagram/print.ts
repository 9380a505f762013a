/** One line of the bench: what, how long, and what is aimed at. */
export function print(what: string, taken: string, aim = ''): void {
  console.log(`${what.padEnd(34)}${taken.padEnd(30)}${aim}`);
}

/** Median and slowest of some milliseconds. */
export function spread(times: number[]): string {
  const sorted = times.toSorted((one, two) => one - two);
  return `${sorted[Math.floor(sorted.length / 2)].toFixed(1)} ms, slowest ${sorted.at(-1)!.toFixed(1)} ms`;
}
