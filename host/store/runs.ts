/**
 * Requests that belong together, such as those of a long import, name the undo position from which they started.
 * Once a part of them is undone the rest would come in without what it is built on.
 */
export class Runs {
  /** By their positions: whether something of it was undone. */
  readonly #undone = new Map<number, boolean>();

  begin(position: number): void {
    this.#undone.set(position, false);
  }

  /** Everything up to this position was still there, and some of it is gone now. */
  noteUndo(last: number): void {
    for (const position of this.#undone.keys()) if (position <= last) this.#undone.set(position, true);
  }

  wasUndone(position: number): boolean {
    return this.#undone.get(position) ?? false;
  }
}
