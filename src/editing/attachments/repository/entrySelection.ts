const mark = 'tvl-gallery-item-selected';

/** Entries of one kind that are chosen together. A range goes from the entry that was chosen alone last. */
export class EntrySelection {
  readonly #list: HTMLElement;
  readonly #kind: string;
  #anchor: HTMLElement | undefined;

  constructor(list: HTMLElement, kind: string) {
    this.#list = list;
    this.#kind = kind;
  }

  /** In the order in which they stand. */
  get entries(): HTMLElement[] {
    return [...this.#list.querySelectorAll<HTMLElement>(`${this.#kind}.${mark}`)];
  }

  has(entry: HTMLElement): boolean {
    return entry.classList.contains(mark);
  }

  toggle(entry: HTMLElement, asRange: boolean): void {
    if (asRange && this.#anchor?.isConnected) {
      const all = [...this.#list.querySelectorAll<HTMLElement>(this.#kind)];
      const [first, last] = [all.indexOf(this.#anchor), all.indexOf(entry)].sort((a, b) => a - b);
      for (const one of all.slice(first, last! + 1)) this.#mark(one, true);
      return;
    }
    this.#mark(entry, !this.has(entry));
    this.#anchor = this.has(entry) ? entry : undefined;
  }

  clear(): void {
    for (const entry of this.entries) this.#mark(entry, false);
    this.#anchor = undefined;
  }

  #mark(entry: HTMLElement, on: boolean): void {
    entry.classList.toggle(mark, on);
    entry.ariaSelected = String(on);
  }
}
