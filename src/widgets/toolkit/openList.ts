import './openList.css';

export interface Suggestion {
  /** What the list shows: text, unless the list was told that its labels are markup. */
  label: string;
  /** What the field receives; the label when left out. */
  value?: string;
}

interface OpenListOptions<T extends Suggestion> {
  markup: boolean;
  /** Stacking order; a list always lies above the dialog that its anchor is in. */
  layer: string;
  offset: { left: number; top: number };
  choose: (entry: T, event: Event) => void;
  /** The entry that the pointer or the arrow keys are on. */
  highlight: (entry: T | undefined, element: HTMLElement | undefined, event: Event | undefined) => void;
}

/** A list in which one can choose is at least this high, if it has so many entries. */
const least = 100;
let lists = 0;

/** The open list under a field: entries to click, tap or reach with the arrow keys. */
export class OpenList<T extends Suggestion> {
  readonly element: HTMLUListElement;
  readonly #anchor: HTMLElement;
  readonly #options: OpenListOptions<T>;
  /** Screen readers pass over what lies outside of a modal dialog, unless it is said to belong there. */
  readonly #dialog: Element | null;
  #entries: T[] = [];
  #active = -1;
  /** The arrow keys highlighted the active entry, not a pointer that happens to lie there. */
  #byKey = false;
  /** Where the pointer was when the entries changed under it: only a real movement highlights. */
  #pointer = '';

  constructor(anchor: HTMLElement, options: OpenListOptions<T>) {
    this.#anchor = anchor;
    this.#options = options;
    this.element = document.createElement('ul');
    this.element.className = 'ui-menu ui-autocomplete';
    this.element.id = `ui-menu-${++lists}`;
    this.element.role = 'listbox';
    this.element.ariaLabel = nameOf(anchor);
    this.#dialog = anchor.closest('[aria-modal="true"]');
    this.#dialog?.setAttribute('aria-owns', this.element.id);
    // The field keeps the focus while its list is used.
    this.element.addEventListener('mousedown', (event) => event.preventDefault());
    this.element.addEventListener('click', (event) => {
      const index = this.#indexOf(event.target);
      if (index < 0) return;
      event.preventDefault();
      event.stopPropagation();
      this.#options.choose(this.#entries[index]!, event);
    });
    // A list that opens under a resting pointer gets a mouseover only.
    this.element.addEventListener('mousemove', (event) => {
      const place = `${event.pageX},${event.pageY}`;
      const still = place === this.#pointer;
      this.#pointer = place;
      const index = this.#indexOf(event.target);
      if (index < 0 || index === this.#active || still) return;
      this.#byKey = false;
      this.highlight(index, event);
    });
    addEventListener('resize', this.#place);
    addEventListener('scroll', this.#follow, true);
    visualViewport?.addEventListener('resize', this.#placeLater);
  }

  get active(): T | undefined {
    return this.#entries[this.#active];
  }

  /**
   * Fills and shows the list; the entry that stands for `current` is marked as the present choice. An entry that
   * the arrow keys reached stays highlighted: the answer to the last letter may come after them.
   */
  show(entries: T[], current: string): void {
    const reached = this.#byKey ? this.active : undefined;
    this.#entries = entries;
    this.#active = -1;
    this.element.replaceChildren(...entries.map((entry, index) => this.#row(entry, index, current)));
    if (!this.element.isConnected) document.body.append(this.element);
    this.#place();
    this.element.scrollTop = 0;
    this.element.querySelector('.ui-menu-item-current')?.scrollIntoView({ block: 'nearest' });
    const kept = entries.findIndex(({ label, value }) => label === reached?.label && value === reached.value);
    if (kept >= 0) this.highlight(kept);
  }

  remove(): void {
    removeEventListener('resize', this.#place);
    removeEventListener('scroll', this.#follow, true);
    visualViewport?.removeEventListener('resize', this.#placeLater);
    this.#dialog?.removeAttribute('aria-owns');
    this.element.remove();
  }

  /** Moves the highlight by the arrow keys; past an end it leaves the list and comes in at the other end. */
  step(by: 1 | -1, event: Event): void {
    const count = this.#entries.length;
    const current = this.#entries.findIndex((_, index) =>
      this.#wrapper(index).matches('.ui-menu-item-current'),
    );
    const from = this.#active < 0 && current >= 0 && by === 1 ? current - 1 : this.#active;
    const next = from + by;
    this.#byKey = true;
    this.highlight(next >= count ? -1 : next < -1 ? count - 1 : next, event);
    if (this.#active >= 0) this.#wrapper(this.#active).scrollIntoView({ block: 'nearest' });
  }

  highlight(index: number, event?: Event): void {
    if (this.#active >= 0) this.#wrapper(this.#active).classList.remove('ui-state-active');
    this.#active = index;
    const wrapper = index >= 0 ? this.#wrapper(index) : undefined;
    wrapper?.classList.add('ui-state-active');
    this.#tellSelected();
    this.#options.highlight(this.active, wrapper, event);
  }

  /** Selected is the highlighted entry; without one the present choice. */
  #tellSelected(): void {
    const active = this.element.children[this.#active];
    const selected = active ?? this.element.querySelector('.ui-menu-item-current')?.parentElement;
    for (const option of this.element.children) option.ariaSelected = String(option === selected);
    if (active) this.#anchor.setAttribute('aria-activedescendant', active.id);
    else this.#anchor.removeAttribute('aria-activedescendant');
  }

  #wrapper(index: number): HTMLElement {
    return this.element.children[index]!.firstElementChild as HTMLElement;
  }

  #indexOf(target: EventTarget | null): number {
    const item = target instanceof Element ? target.closest('.ui-menu-item') : null;
    return item ? [...this.element.children].indexOf(item) : -1;
  }

  #row(entry: T, index: number, current: string): HTMLLIElement {
    const row = document.createElement('li');
    row.className = 'ui-menu-item';
    row.id = `${this.element.id}-${index}`;
    row.role = 'option';
    const wrapper = document.createElement('a');
    wrapper.className = 'ui-menu-item-wrapper';
    if (this.#options.markup) wrapper.innerHTML = entry.label;
    else wrapper.textContent = entry.label;
    if (!wrapper.textContent?.trim() && !wrapper.querySelector('img, svg')) wrapper.textContent = '\u00a0';
    const isCurrent = current !== '' && (entry.value ?? entry.label) === current;
    wrapper.classList.toggle('ui-menu-item-current', isCurrent);
    row.ariaSelected = String(isCurrent);
    row.append(wrapper);
    return row;
  }

  readonly #placeLater = () => requestAnimationFrame(this.#place);

  readonly #follow = (event: Event) => {
    if (event.target instanceof Node && event.target.contains(this.#anchor)) this.#place();
  };

  readonly #place = () => {
    const { offset, layer } = this.#options;
    const field = this.#anchor.getBoundingClientRect();
    const frame = (this.#anchor.closest('.tvl-combo') ?? this.#anchor).getBoundingClientRect();
    const { style } = this.element;
    style.height = 'auto';
    style.minWidth = `${frame.width}px`;
    style.zIndex = `max(${layer}, ${layerOf(this.#anchor) + 1})`;
    const width = this.element.offsetWidth;
    const left = Math.max(4, Math.min(field.left + offset.left, innerWidth - width - 4));
    style.left = `${left + scrollX}px`;
    style.top = `${field.bottom + offset.top + scrollY}px`;
    const height = this.element.offsetHeight;
    // An on-screen keyboard leaves less room than the window has.
    const keyboard = visualViewport && visualViewport.scale === 1 && visualViewport.height < innerHeight - 1;
    const room = keyboard
      ? visualViewport!.offsetTop + visualViewport!.height - field.bottom - 10
      : innerHeight - field.bottom - 20;
    if (height <= room) return;
    const above = frame.top - 10;
    if (room >= least || above < least) {
      style.height = `${Math.max(Math.min(least, height), room)}px`;
      return;
    }
    // At the lower edge of the window its end would be out of reach.
    const shown = Math.min(height, above);
    style.height = `${shown}px`;
    style.top = `${frame.top - 5 - shown + scrollY}px`;
  };
}

const nameOf = (field: HTMLElement): string =>
  field.ariaLabel ||
  (field as HTMLInputElement).labels?.[0]?.textContent?.trim() ||
  (field as HTMLInputElement).placeholder ||
  '';

/** The highest stacking order of the elements around one. */
function layerOf(element: Element): number {
  let highest = 0;
  for (let around = element.parentElement; around; around = around.parentElement) {
    highest = Math.max(highest, Number.parseInt(getComputedStyle(around).zIndex, 10) || 0);
  }
  return highest;
}
