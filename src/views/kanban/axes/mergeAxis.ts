/**
 * Does to a list what was done to another one: what was added, moved or removed between `before` and `after` is added,
 * moved and removed in `now`. Everything else stays where it is. Entries are the same when their keys are.
 */
export function mergeAxis<Entry>(
  before: readonly Entry[],
  after: readonly Entry[],
  now: readonly Entry[],
  keyOf: (entry: Entry) => unknown,
): Entry[] {
  const keysBefore = before.map(keyOf);
  const keysAfter = after.map(keyOf);
  const staying = findStaying(keysBefore, keysAfter);
  const touched = new Set([...keysBefore, ...keysAfter].filter((key) => !staying.has(key)));
  const merged = now.filter((entry) => !touched.has(keyOf(entry)));
  const known = new Set(now.map(keyOf));
  for (const [index, entry] of after.entries()) {
    const key = keysAfter[index];
    // One that was moved here may have been removed elsewhere.
    if (!touched.has(key) || (keysBefore.includes(key) && !known.has(key))) continue;
    const earlier = new Set(keysAfter.slice(0, index));
    merged.splice(merged.findLastIndex((one) => earlier.has(keyOf(one))) + 1, 0, entry);
  }
  return merged;
}

/** The keys that keep their order: as many as possible. */
function findStaying(before: readonly unknown[], after: readonly unknown[]): Set<unknown> {
  /** The longest order that ends with each key of the later list. */
  const runs: unknown[][] = [];
  for (const [index, key] of after.entries()) {
    const place = before.indexOf(key);
    const isBehind = (run: unknown[]) => run.length === 0 || before.indexOf(run.at(-1)) < place;
    const best = runs.slice(0, index).reduce((one, other) => {
      return other.length > one.length && isBehind(other) ? other : one;
    }, []);
    runs.push(place < 0 ? [] : [...best, key]);
  }
  return new Set(runs.reduce((one, other) => (other.length > one.length ? other : one), []));
}
