/** Something that happens, told to all who listen. A listener that fails keeps no other from hearing it. */
export class Announcement<Facts = void> {
  readonly #listeners = new Set<(facts: Facts) => void>();

  /** Gives the way to stop listening. */
  listen(listener: (facts: Facts) => void): () => void {
    this.#listeners.add(listener);
    return () => this.#listeners.delete(listener);
  }

  announce(facts: Facts): void {
    for (const listener of [...this.#listeners]) {
      try {
        listener(facts);
      } catch (error) {
        reportError(error);
      }
    }
  }
}

/** What a load, or a chain of loads that make one picture, has brought onto the screen. */
export interface Loaded {
  root: number;
  /** The root before; the same when the same surroundings were loaded again. */
  previousRoot: number;
  /** Nothing of this knowledge base was on the screen before. */
  first: boolean;
  /** The host has stored changes since the load before, undone and redone steps among them. */
  changed: boolean;
}

/**
 * What changes while one works. Who changes something announces it once; who shows it listens. So nobody keeps a
 * list of whom to tell.
 */
export class Changes {
  /** A picture is complete, with everything that came with it: settings, undo steps, selection. */
  readonly loaded = new Announcement<Loaded>();
  /** The same was drawn once more, in another size or with other settings, or another part of it is shown. */
  readonly redrawn = new Announcement();
  /**
   * Something was stored by work that loads nothing itself. The view follows a moment after the last of such
   * changes; who needs the drawing before asks `diagram.follower`.
   */
  readonly stored = new Announcement();
  readonly selection = new Announcement();
  /**
   * Somebody has come to an item, also to one that is selected already: clicked it, made it, had it presented, or opened
   * a table on it. What a command selects by the way is not told here.
   */
  readonly chosen = new Announcement<number>();
  /** From here on editing is allowed, or not. */
  readonly editMode = new Announcement<boolean>();
  /** Items were copied or cut. */
  readonly clipboard = new Announcement();
  /** Clicks on items hide them from now on, or no longer. */
  readonly hiding = new Announcement<boolean>();
  /** Which chips the labels carry. */
  readonly labels = new Announcement();
  /** A setting that the host refused went back to its old value. */
  readonly settings = new Announcement();
  /** Categories of items or of relations were made, renamed or removed, or were hidden by the filter. */
  readonly categories = new Announcement<'items' | 'relations'>();
  /** The items visited, or their names. */
  readonly history = new Announcement();
  /** The saved views. */
  readonly bookmarks = new Announcement();
  /** Another knowledge base is opened: what belongs to the one shown before goes. */
  readonly knowledgeBase = new Announcement();
  /** Another view, or another layout of the diagram, takes the screen over. */
  readonly view = new Announcement();
  /** The diagram has another size, distance between its items, rotation or tilt. */
  readonly outlook = new Announcement();
}
