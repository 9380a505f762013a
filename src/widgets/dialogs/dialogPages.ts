import { focusWithoutKeyboard } from '../../core';
import type { ToolbarBtn } from '../toolbar/toolbarBtn';
import type { TextPage } from './textPage';

export interface Page {
  id: string;
  element: HTMLElement;
  tab: HTMLElement;
  /** Toolbar buttons that are there only while the page is. */
  buttons: ToolbarBtn[];
  text?: TextPage;
  rich?: boolean;
  /** Left out where the text is never shown as a row of a table. */
  asTable?: boolean;
}

export const setShown = (element: HTMLElement, shown: boolean) => {
  element.style.display = shown ? '' : 'none';
};

/** The pages of a dialog, of which one is shown, and the strip of their tabs. */
export class DialogPages {
  readonly area = document.createElement('div');
  readonly tabs = document.createElement('div');
  readonly #pages: Page[] = [];
  readonly #choose: (id: string) => void;
  #active: Page | undefined;

  /** @param choose a tab was pressed */
  constructor(choose: (id: string) => void) {
    this.#choose = choose;
    this.area.className = 'tvl-tabbed-dialog-pages';
    this.tabs.className = 'tvl-tabbed-dialog-tabs';
    this.tabs.setAttribute('role', 'tablist');
  }

  get active(): Page | undefined {
    return this.#active;
  }

  /** The editors of the text pages. */
  get texts(): TextPage[] {
    return this.#pages.flatMap(({ text }) => text ?? []);
  }

  get widthOfTabs(): number {
    return this.#pages.reduce((sum, { tab }) => sum + tab.offsetWidth, 0);
  }

  find(id: string): Page | undefined {
    return this.#pages.find((page) => page.id === id);
  }

  add(id: string, label: string, kind: string): Page {
    const element = document.createElement('div');
    element.className = `${id} ${kind}`.trim();
    element.setAttribute('role', 'tabpanel');
    element.tabIndex = -1;
    this.area.append(element);
    const tab = document.createElement('button');
    tab.type = 'button';
    tab.className = id;
    tab.innerHTML = label;
    tab.setAttribute('role', 'tab');
    tab.addEventListener('click', () => this.#choose(id));
    tab.addEventListener('keydown', (event) => {
      const step = event.keyCode === 39 ? 1 : event.keyCode === 37 ? -1 : 0;
      if (!step) return;
      event.preventDefault();
      this.neighbour(step)?.tab.focus();
    });
    this.tabs.append(tab);
    const page: Page = { id, element, tab, buttons: [] };
    this.#pages.push(page);
    setShown(element, false);
    return page;
  }

  activate(id: string): Page | undefined {
    const page = this.find(id);
    this.#active?.text?.leave();
    for (const button of this.#active?.buttons ?? []) setShown(button.element, false);
    this.#active = page;
    for (const other of this.#pages) {
      setShown(other.element, other === page);
      other.tab.classList.toggle('tvl-tabbed-dialog-active-tab', other === page);
      other.tab.setAttribute('aria-selected', String(other === page));
      other.tab.tabIndex = other === page ? 0 : -1;
    }
    for (const button of page?.buttons ?? []) setShown(button.element, true);
    page?.tab.scrollIntoView({ block: 'nearest', inline: 'nearest' });
    return page;
  }

  /** The page beside the one whose tab has the focus, else beside the active one; past an end the first or last. */
  neighbour(step: number): Page | undefined {
    const focused = this.#pages.findIndex(({ tab }) => tab === document.activeElement);
    const from = focused >= 0 ? focused : this.#pages.indexOf(this.#active!);
    return this.#pages.at((from + step) % this.#pages.length);
  }

  focusActive(): void {
    if (!this.#active) return;
    const { text, element } = this.#active;
    const field = element.querySelector('input');
    if (text) text.focus();
    // Who chooses from a list doesn't type.
    else if (field?.matches('.tvl-selectlist')) focusWithoutKeyboard(field);
    else (field ?? element).focus({ preventScroll: true });
  }
}
