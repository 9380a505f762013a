/** The browser lays out only those groups that are in sight. */
const groupSize = 25;
const entryHeight = 52;
/** How far beyond its edges a list is ready to be seen, in pixels. */
const reach = 600;

interface Entries<Content> {
  /** Makes an entry with no more than must be there to be found and chosen. */
  make(content: Content): HTMLElement;
  /** Adds what one sees of the entries that come into sight. */
  enter(entries: HTMLElement[]): void;
  /** Takes that away again. */
  leave(entry: HTMLElement): void;
}

/** Fills a scrolling list with thousands of entries: what is in sight is there at once, the rest follows. */
export class EntryGroups<Content> {
  readonly #list: HTMLElement;
  readonly #entries: Entries<Content>;
  readonly #observer: IntersectionObserver;
  readonly #inSight = new Set<Element>();
  /** Groups that have no entries yet. */
  readonly #empty = new Map<Element, readonly Content[]>();
  readonly #made = new WeakMap<Element, HTMLElement[]>();
  #isFilling = false;

  constructor(list: HTMLElement, entries: Entries<Content>) {
    this.#list = list;
    this.#entries = entries;
    this.#observer = new IntersectionObserver((changes) => this.#update(changes), {
      root: list,
      rootMargin: `${reach}px 0px`,
    });
  }

  get inSight(): HTMLElement[] {
    return [...this.#inSight].flatMap((group) => this.#fill(group));
  }

  /** One sees the same place as before. What is out of sight is filled later, or at once. */
  show(contents: readonly Content[], atOnce: boolean): void {
    const heights = [...this.#list.children].map((group) => group.clientHeight);
    this.#observer.disconnect();
    this.#inSight.clear();
    this.#empty.clear();
    for (let start = 0; start < contents.length; start += groupSize) {
      const members = contents.slice(start, start + groupSize);
      const group = document.createElement('div');
      group.className = 'tvl-repository-group';
      group.role = 'none';
      group.style.minHeight = `${members.length * entryHeight}px`;
      group.style.containIntrinsicHeight = `auto ${heights[this.#empty.size] ?? members.length * entryHeight}px`;
      this.#empty.set(group, members);
    }
    const groups = [...this.#empty.keys()];
    const top = this.#list.scrollTop;
    this.#list.replaceChildren(...groups);
    this.#list.scrollTop = top;
    const first = Math.floor(this.#list.scrollTop / (groupSize * entryHeight));
    for (const group of atOnce ? groups : groups.slice(first, first + 2)) this.#fill(group);
    for (const group of groups) this.#observer.observe(group);
    void this.#fillOthers();
  }

  #fill(group: Element): HTMLElement[] {
    let entries = this.#made.get(group);
    if (!entries) {
      entries = (this.#empty.get(group) ?? []).map((content) => this.#entries.make(content));
      this.#made.set(group, entries);
      this.#empty.delete(group);
      group.append(...entries);
    }
    return entries;
  }

  async #fillOthers(): Promise<void> {
    if (this.#isFilling) return;
    this.#isFilling = true;
    while (this.#empty.size) {
      await new Promise((resolve) => setTimeout(resolve));
      const [next] = this.#empty.keys();
      if (next) this.#fill(next);
    }
    this.#isFilling = false;
  }

  #update(changes: IntersectionObserverEntry[]): void {
    const entered: HTMLElement[] = [];
    for (const { target, isIntersecting } of changes) {
      if (isIntersecting === this.#inSight.has(target)) continue;
      const entries = this.#fill(target);
      if (isIntersecting) {
        this.#inSight.add(target);
        entered.push(...entries);
      } else {
        this.#inSight.delete(target);
        for (const entry of entries) this.#entries.leave(entry);
      }
    }
    if (entered.length) this.#entries.enter(entered);
  }
}
