/** Numbers by pairs of numbers. Much faster to fill than a map of records. */
export class PairTable {
  #size = 0;
  #mask = 2 ** 12 - 1;
  /** First, second and value of each entry in turn; a value of 0 is a free place. */
  #entries = new Int32Array(3 * (this.#mask + 1));

  /** 0 when there is none. */
  get(first: number, second: number): number {
    return this.#entries[this.#placeOf(first, second) + 2]!;
  }

  set(first: number, second: number, value: number): void {
    if (2 * ++this.#size > this.#mask) this.#grow();
    this.#put(first, second, value);
  }

  #put(first: number, second: number, value: number): void {
    const place = this.#placeOf(first, second);
    this.#entries[place] = first;
    this.#entries[place + 1] = second;
    this.#entries[place + 2] = value;
  }

  /** Where the pair stands, or the free place for it. */
  #placeOf(first: number, second: number): number {
    const entries = this.#entries;
    let slot = Math.imul(Math.imul(first, 0x9e3779b1) ^ second, 0x85ebca6b) >>> 8;
    for (;;) {
      const place = 3 * (slot & this.#mask);
      if (entries[place + 2] === 0 || (entries[place] === first && entries[place + 1] === second))
        return place;
      slot++;
    }
  }

  #grow(): void {
    const old = this.#entries;
    this.#mask = 2 * this.#mask + 1;
    this.#entries = new Int32Array(3 * (this.#mask + 1));
    for (let at = 0; at < old.length; at += 3) {
      if (old[at + 2]) this.#put(old[at]!, old[at + 1]!, old[at + 2]!);
    }
  }
}
