import { listen, makeElement, unlisten } from '../../core';
import { namedIconSvg, type Toolbar, tvltooltip } from '../../widgets';
import type { Workspace } from '../../workspace';
import './formatPopup.css';

/** Events that tell a colour that is being mixed whether it is wanted. */
export const commitPending = 'tvlcommitpending';
export const discardPending = 'tvldiscardpending';

const margin = 8;

export interface FormatScope {
  text: string;
  /** The change reaches everything of a category. */
  ofCategory: boolean;
}

/** A panel on the bar beside an item or relation, in which one of its formats is chosen. */
export class FormatPopup {
  readonly element: HTMLElement;
  readonly #hint = document.createElement('div');

  /** `onOpen` marks the present format and answers what a change will reach. */
  constructor(
    bar: Toolbar,
    id: string,
    tooltip: string,
    icon: string,
    onOpen: () => FormatScope | undefined,
  ) {
    const svg = namedIconSvg(icon);
    const [, frame] = bar.addpopupbutton(id, '', tooltip, svg, svg, -1, false, () => {
      tvltooltip.close(null, '.itemselector, .itemtoolbar, .relationselector, .relationtoolbar');
      const scope = onOpen();
      this.#hint.hidden = !scope;
      this.#hint.textContent = scope?.text ?? '';
      this.#hint.classList.toggle('tvl-format-popup-hint-category', scope?.ofCategory ?? false);
    });
    this.element = frame.element;
    this.element.classList.add('tvl-format-popup');
    this.#hint.className = 'tvl-format-popup-hint';
    this.element.append(this.#hint);
  }

  addSection(className: string, title: string): HTMLElement {
    const section = document.createElement('div');
    section.className = `tvl-ctx-section ${className}`;
    const heading = makeElement('tvl-ctx-title', title);
    section.append(heading);
    this.#hint.before(section);
    return section;
  }

  /** Gives a panel that has grown the height of the window, and moves it up for that. */
  keepInWindow(): void {
    this.element.style.maxHeight = `${innerHeight - 2 * margin}px`;
    const { top, bottom } = this.element.getBoundingClientRect();
    const way = Math.min(bottom + margin - innerHeight, top - margin);
    if (way > 0) this.element.style.top = `${Number.parseFloat(this.element.style.top) - way}px`;
  }

  /** Closes the panel before a choice is carried out. */
  close(): void {
    tellColors([this.element], discardPending);
    this.element.style.display = 'none';
  }
}

const openPopups = (): HTMLElement[] =>
  [...document.querySelectorAll<HTMLElement>('.tvl-format-popup')].filter((popup) => popup.checkVisibility());

export function hideFormatPopups(): void {
  for (const popup of openPopups()) popup.style.display = 'none';
}

function tellColors(popups: HTMLElement[], name: string): void {
  for (const popup of popups) {
    for (const input of popup.querySelectorAll('.tvl-ctx-color-input')) input.dispatchEvent(new Event(name));
  }
}

/** A press elsewhere closes the panels together with the bars, Escape only the panels. */
export function bindFormatPopupClosing(grix: Workspace): void {
  const owner = 'tvlFormatPopups';
  unlisten(window, `.${owner}`);
  listen(
    window,
    `pointerdown.${owner}`,
    ({ target }) => {
      const popups = openPopups();
      const inside = '.tvl-format-popup, .itemtoolbar, .relationtoolbar';
      if (!popups.length || (target as Element).closest?.(inside)) return;
      tellColors(popups, commitPending);
      grix.shell.besides.closePopups();
    },
    { capture: true },
  );
  listen(
    window,
    `keydown.${owner}`,
    (event) => {
      const popups = event.key === 'Escape' ? openPopups() : [];
      if (!popups.length) return undefined;
      tellColors(popups, discardPending);
      // One that was opened by key closes itself and gives the focus back to its button.
      if (popups.some((popup) => popup.onkeydown && popup.contains(document.activeElement))) return undefined;
      hideFormatPopups();
      return false;
    },
    { capture: true },
  );
}
