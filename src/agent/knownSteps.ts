/** The steps to undo that the agent knows of: its own, and those of which it has read. */
export class KnownSteps {
  readonly #own = new Set<string>();
  /** The oldest first, with gaps. */
  readonly #read: string[] = [];

  /** Takes the name that the agent gives to a step. */
  name(label: string): string {
    this.#own.add(label);
    return label;
  }

  /** The agent is told of so many of the steps that there are, the newest first. */
  tell(labels: readonly string[], count: number): void {
    // What was undone is another step when it comes again.
    this.#read.length = labels.length;
    for (const [index, label] of labels.slice(0, count).entries())
      this.#read[labels.length - 1 - index] = label;
  }

  /** Another knowledge base has others in their places. */
  forgetRead(): void {
    this.#read.length = 0;
  }

  /** The newest of these steps that somebody else has done and the agent doesn't know of. */
  findUnknown(labels: readonly string[], steps: number): string | undefined {
    const isKnown = (label: string, index: number) =>
      this.#own.has(label) || this.#read[labels.length - 1 - index] === label;
    return labels.slice(0, steps).find((label, index) => !isKnown(label, index));
  }
}
