interface Touch {
  page: string;
  time: number;
}

/** So many steps back it is known who made them. */
const remembered = 10_000;

/** Which page made, undid or redid a step last, for as long as the file is open. */
export class Authors {
  /** Who asks at the moment. */
  #page = '';
  #time = 0;
  /** When each page saw the file first: what was done before belongs to everybody. */
  readonly #arrivals = new Map<string, number>();
  readonly #steps = new Map<number, Touch>();

  welcome(page: string): void {
    this.#page = page;
    if (!this.#arrivals.has(page)) this.#arrivals.set(page, this.#time);
  }

  /** The present page did something to the steps from one position to another. */
  note(first: number, last = first): void {
    this.#time++;
    const touch = { page: this.#page, time: this.#time };
    if (last > first) {
      for (const position of this.#steps.keys()) {
        if (position > first && position <= last) this.#steps.set(position, touch);
      }
    }
    this.#steps.delete(first);
    this.#steps.set(first, touch);
    if (this.#steps.size > remembered) this.#steps.delete(this.#steps.keys().next().value!);
  }

  /** The time at which another page did the last thing to these steps; 0 when the present one knows of it all. */
  lastByOthers(first: number, last: number): number {
    const arrival = this.#arrivals.get(this.#page) ?? 0;
    let latest = 0;
    for (const [position, { page, time }] of this.#steps) {
      if (position >= first && position <= last && page !== this.#page && time > Math.max(arrival, latest)) {
        latest = time;
      }
    }
    return latest;
  }
}
