/** How far beyond its edges a list is ready to be seen, in pixels. */
const reach = 600;

/** Tells which children of a scrolling list come into sight, and which leave it for good. */
export class EntriesInSight {
  readonly #observer: IntersectionObserver;
  readonly #inSight = new Set<HTMLElement>();

  constructor(
    list: HTMLElement,
    enter: (entries: HTMLElement[]) => void,
    leave: (entry: HTMLElement) => void,
  ) {
    this.#observer = new IntersectionObserver(
      (changes) => {
        const entered: HTMLElement[] = [];
        for (const { target, isIntersecting } of changes) {
          const entry = target as HTMLElement;
          if (isIntersecting && !this.#inSight.has(entry)) {
            this.#inSight.add(entry);
            entered.push(entry);
          } else if (!isIntersecting && this.#inSight.delete(entry)) leave(entry);
        }
        if (entered.length) enter(entered);
      },
      { root: list, rootMargin: `${reach}px 0px` },
    );
  }

  has(entry: HTMLElement): boolean {
    return this.#inSight.has(entry);
  }

  watch(entries: Iterable<HTMLElement>): void {
    this.#observer.disconnect();
    this.#inSight.clear();
    for (const entry of entries) this.#observer.observe(entry);
  }
}
