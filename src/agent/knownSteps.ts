/** The steps to undo that the agent knows of: its own, and those of which it has read. */
export class KnownSteps {
  readonly #own = new Set<string>();
  #read: readonly (string | undefined)[] = [];

  /** Takes the name that the agent gives to a step. */
  name(label: string): string {
    this.#own.add(label);
    return label;
  }

  /** The agent is told of so many of these, the newest first. */
  tell(labels: readonly string[], count: number): void {
    this.#read = labels.map((label, index) => (index < count ? label : undefined));
  }

  /** The newest of these steps that somebody else has done and the agent doesn't know of. */
  findUnknown(labels: readonly string[], steps: number): string | undefined {
    // New ones come in front: from its end the list stays the same.
    const shift = this.#read.length - labels.length;
    const isKnown = (label: string, index: number) =>
      this.#own.has(label) || this.#read[index + shift] === label;
    return labels.slice(0, steps).find((label, index) => !isKnown(label, index));
  }
}
