import { Announcement, isInField, listen, pause } from '../core';
import { openDialogs } from '../widgets';
import type { Workspace } from '../workspace';

/** Parts of the interface that can be put out of sight, and out of reach of the Tab key. */
export type Part = 'diagram' | 'panels' | 'quickAccess' | 'whiteboardBar';

/** What rests: the shortcuts that work on the diagram, or everything beneath, to which neither pointer nor keys get. */
type Blocked = 'keys' | 'everything';

/** Something that is open over the diagram or in place of it: a dialog, a document, a quiz, a presentation, a tour. */
export interface Cover {
  /** By which others find out that it is open. */
  readonly name: string;
  /** What can't be seen meanwhile. */
  readonly hides?: readonly Part[];
  /** What can be seen, but neither used nor reached by keys. */
  readonly locks?: readonly Part[];
  readonly blocks?: Blocked;
  /** It comes before dialogs, too: those that are open belong to it. */
  readonly aboveDialogs?: boolean;
  /**
   * Gets each key before everything else on the page; true when it used it. `isTyping`: somebody writes, and the key may
   * belong to his text.
   */
  readonly onKey?: (event: KeyboardEvent, isTyping: boolean) => boolean;
  /** What Escape and the back button do. Without it they go on to what lies beneath. */
  readonly close?: () => unknown;
}

/** A cover on the list. */
export interface OpenCover {
  /** From now on it hides or blocks something else. */
  change(change: Partial<Omit<Cover, 'name'>>): void;
  /** It is closed. Does nothing the second time. */
  remove(): void;
}

const elementsOf: Record<Part, string> = {
  diagram: '.igrix',
  panels: '.tvl-sidegallery',
  quickAccess: '.quickaccesstoolbar',
  // It is not always there, and looks here by itself.
  whiteboardBar: '',
};

/** What neither the Tab key nor screen readers get to once a part is hidden or locked. */
const lockedWith: Partial<Record<Part, string>> = {
  diagram: '.diagramcontainer, .tvl-timeline',
  panels: '.tvl-sidegallery',
};

/**
 * What is open over the diagram. Whoever opens something puts it here, and says what it hides, which keys it takes and
 * how it closes; nobody else has to know of it.
 */
export class Covers {
  /** Something else is hidden now. */
  readonly changed = new Announcement();
  readonly #grix: Workspace;
  /** The topmost last. */
  #open: Cover[] = [];
  /** Closed by the event that is under way, which is not for what lay beneath. */
  #leaving: Cover[] = [];

  constructor(grix: Workspace) {
    this.#grix = grix;
    listen(window, 'keydown.covers', (event) => this.takeKey(event), { capture: true });
    // Who presses beside a dialog goes on typing in it.
    const keepFocus = (event: Event) => {
      if ((event.target as Element).matches('.editoverlay')) event.preventDefault();
    };
    grix.element.addEventListener('mousedown', keepFocus, { capture: true });
  }

  /** Puts something on top of what is open. */
  open(cover: Cover): OpenCover {
    let own = cover;
    this.#show([...this.#open, own]);
    return {
      change: (change) => {
        const before = own;
        own = { ...before, ...change };
        this.#show(this.#open.map((other) => (other === before ? own : other)));
      },
      remove: () => {
        if (!this.#open.includes(own)) return;
        this.#leaving.push(own);
        this.#show(this.#open.filter((other) => other !== own));
      },
    };
  }

  isOpen(name: string): boolean {
    return this.#open.some((cover) => cover.name === name);
  }

  hides(part: Part): boolean {
    return this.#open.some(({ hides }) => hides?.includes(part));
  }

  blocks(what: Blocked): boolean {
    return [...this.#fromTop(), ...this.#leaving].some(
      ({ blocks }) => blocks === 'everything' || (blocks && blocks === what),
    );
  }

  /** Offers a key to what is open. Editors in frames ask by themselves, for the page doesn't see their keys. */
  takeKey(event: KeyboardEvent): void {
    // In Safari the key that ends a composition comes after it, and only its code tells.
    const isComposing = event.isComposing || event.keyCode === 229;
    if (isComposing || !this.#open.some(({ onKey }) => onKey)) return;
    for (const { onKey, blocks } of this.#fromTop()) {
      if (onKey?.(event, isInField())) {
        event.preventDefault();
        event.stopImmediatePropagation();
        return;
      }
      if (blocks === 'everything') return;
    }
  }

  /** Closes what lies on top; false when there was nothing to close. */
  closeTopmost(): boolean {
    const top = this.#fromTop(this.#openMenu()).find(({ close }) => close);
    top?.close?.();
    return top !== undefined;
  }

  /** Closes what was opened since this one, with menus and dialogs. */
  closeAbove(name: string): void {
    const open = this.#fromTop(this.#openMenu());
    const place = open.findIndex((cover) => cover.name === name);
    for (const { close } of open.slice(0, Math.max(0, place))) close?.();
  }

  /** The open menu of a toolbar. */
  #openMenu(): Cover[] {
    const menus = [...this.#grix.element.querySelectorAll<HTMLElement>('.tvl-popup-frame')];
    const menu = menus.find((frame) => frame.checkVisibility());
    const close = () => {
      menu!.style.display = 'none';
    };
    return menu ? [{ name: 'menu', close }] : [];
  }

  #fromTop(menu: Cover[] = []): Cover[] {
    const dialogs = openDialogs().map(
      (dialog): Cover => ({
        name: 'dialog',
        blocks: dialog.isModal ? 'everything' : undefined,
        close: () => dialog.close(),
      }),
    );
    const above = this.#open.filter(({ aboveDialogs }) => aboveDialogs);
    const beneath = this.#open.filter(({ aboveDialogs }) => !aboveDialogs);
    return [...beneath, ...menu, ...dialogs, ...above].reverse();
  }

  #show(open: Cover[]): void {
    this.#open = open;
    const { element } = this.#grix;
    for (const [part, selector] of Object.entries(elementsOf)) {
      if (!selector) continue;
      const isHidden = this.hides(part as Part);
      for (const hidden of element.querySelectorAll(selector)) hidden.classList.toggle('invisible', isHidden);
    }
    for (const [part, selector] of Object.entries(lockedWith)) {
      const isLocked = open.some(({ hides = [], locks = [] }) => [...hides, ...locks].includes(part as Part));
      for (const locked of element.querySelectorAll<HTMLElement>(selector)) locked.inert = isLocked;
    }
    this.changed.announce();
    if (!this.#isCovered || !window.event) this.#coverPanels();
    void this.#coverLater();
  }

  /**
   * What closes takes nothing of the next event; what opens takes effect after the event that asked for it. Where none
   * did, the next press may be waiting already.
   */
  async #coverLater(): Promise<void> {
    await pause();
    this.#leaving = [];
    this.#coverPanels();
  }

  get #isCovered(): boolean {
    return this.#open.some(({ blocks }) => blocks === 'everything');
  }

  /** Clear covers over the diagram and all panels. */
  #coverPanels(): void {
    const isCovered = this.#isCovered;
    for (const overlay of this.#grix.element.querySelectorAll<HTMLElement>('.editoverlay')) {
      overlay.style.display = isCovered ? 'block' : 'none';
    }
  }
}
