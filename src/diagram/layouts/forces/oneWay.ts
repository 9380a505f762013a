/** Collects demands that one thing comes before another, and refuses those that would lead round in a circle. */
export class OneWay {
  readonly #after: number[][];

  constructor(count: number) {
    this.#after = Array.from({ length: count }, () => []);
  }

  /** False when `second` comes before `first` already, or is the same. */
  add(first: number, second: number): boolean {
    const reached = new Set([second]);
    for (const at of reached) {
      if (at === first) return false;
      for (const next of this.#after[at]) reached.add(next);
    }
    this.#after[first].push(second);
    return true;
  }
}
