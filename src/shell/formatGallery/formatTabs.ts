import { makeElement, translate } from '../../core';
import { type GallerySection, makeClickable } from '../../widgets';

interface Tab {
  section: GallerySection;
  button: HTMLElement;
  usable: boolean;
}

/** The strip over the sections of the panel, of which one is shown at a time. */
export class FormatTabs<ID extends string> {
  readonly #tabs = new Map<ID, Tab>();
  #chosen: ID;

  constructor(
    list: HTMLElement,
    tabs: readonly (readonly [id: ID, text: string, section: GallerySection])[],
  ) {
    this.#chosen = tabs.at(-1)![0];
    const strip = document.createElement('div');
    strip.className = 'tvl-panel-tabs';
    strip.role = 'tablist';
    for (const [id, text, section] of tabs) {
      const button = makeElement(`tvl-panel-tab ${id}-tab`, translate(text), 'a');
      makeClickable(button, () => {
        if (this.#tabs.get(id)!.usable) this.choose(id);
      });
      button.role = 'tab';
      // Scripts look for what opens a section in an element of its class.
      const holder = document.createElement('div');
      holder.className = id;
      holder.role = 'presentation';
      holder.append(button);
      strip.append(holder);
      this.#tabs.set(id, { section, button, usable: false });
      section.element.role = 'tabpanel';
      section.element.ariaLabel = button.textContent;
      // Whoever opens a section wants to see it.
      section.element.addEventListener('tvlsectionexpanded', () => {
        if (this.#tabs.get(id)!.usable && !section.element.classList.contains('tvl-format-tab-shown')) {
          this.choose(id);
        }
      });
    }
    list.prepend(strip);
  }

  choose(id: ID): void {
    this.#chosen = id;
    this.#show();
  }

  setUsable(usable: Record<ID, boolean>): void {
    for (const [id, tab] of this.#tabs) tab.usable = usable[id];
    this.#show();
  }

  /** The chosen tab, or else the first one that can be used. */
  #show(): void {
    const first = [...this.#tabs].find(([, { usable }]) => usable)?.[0];
    const shown = this.#tabs.get(this.#chosen)!.usable ? this.#chosen : first;
    for (const [id, { section, button, usable }] of this.#tabs) {
      const isShown = id === shown;
      button.classList.toggle('tvl-selected', isShown);
      button.classList.toggle('tvl-disabled', !usable);
      button.ariaSelected = String(isShown);
      button.ariaDisabled = String(!usable);
      button.tabIndex = usable ? 0 : -1;
      section.element.classList.toggle('tvl-format-tab-shown', isShown);
      if (isShown && !section.isexpanded()) section.setexpanded(true, 0);
    }
  }
}
