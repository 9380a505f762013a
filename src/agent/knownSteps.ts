/** The steps to undo that the agent knows of: its own, and those of which it has read. */
export class KnownSteps {
  /** How often it has given each name to steps that may not be in the list yet. */
  readonly #given = new Map<string, number>();
  /** The oldest first, with gaps. */
  readonly #known: string[] = [];

  /** Takes the name that the agent gives to a step. */
  name(label: string): string {
    this.#given.set(label, (this.#given.get(label) ?? 0) + 1);
    return label;
  }

  /** These steps are there now. New ones are its own by their names, unless there are more than it has named so. */
  follow(labels: readonly string[]): void {
    const added = labels.slice(0, Math.max(0, labels.length - this.#known.length));
    this.tell(labels, 0);
    for (const [name, count] of this.#given) {
      const places = added.flatMap((label, index) => (label === name ? labels.length - 1 - index : []));
      if (places.length <= count) for (const place of places) this.#known[place] = name;
    }
  }

  /** All its own steps are in the list: who gives the same names from here on is somebody else. */
  rest(): void {
    this.#given.clear();
  }

  /** The agent is told of so many of the steps that there are, the newest first. */
  tell(labels: readonly string[], count: number): void {
    // What was undone is another step when it comes again.
    this.#known.length = labels.length;
    for (const [index, label] of labels.slice(0, count).entries())
      this.#known[labels.length - 1 - index] = label;
  }

  /** Another knowledge base has others in their places. */
  forget(): void {
    this.rest();
    this.#known.length = 0;
  }

  /** The newest of these steps that somebody else has done and the agent doesn't know of. */
  findUnknown(labels: readonly string[], steps: number): string | undefined {
    return labels.slice(0, steps).find((label, index) => this.#known[labels.length - 1 - index] !== label);
  }
}
