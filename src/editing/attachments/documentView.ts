import { callDesktop, disableSelection, listen, rememberFocus, returnFocus, translate } from '../../core';
import type { Cover, OpenCover, Part } from '../../shell';
import {
  animate,
  callControl,
  controlOf,
  makeClickable,
  namedIconSvg,
  SideGallery,
  tvltooltip,
} from '../../widgets';
import type { Workspace } from '../../workspace';
import './documentView.css';

/** Beside the panels the view needs at least this much room; else it covers them. */
const leastWidth = 500;
const smallScreen = 700;
const slideTime = 1000;

interface SlideInOptions {
  /** Stands beside the open panels where there is room. */
  besidePanels?: boolean;
  /** Leaves so many pixels of the window's left to the diagram, which stays in sight; 0 covers it. */
  besideDiagram?: () => number;
  /** Milliseconds until it has arrived. */
  duration?: number;
  /** What is to be known of it among all that is open, such as the keys that it takes. */
  cover?: Partial<Cover>;
  /** Runs when the view begins to go, however that came, or gives way to another document. */
  onclose?: () => void;
}

/** So wide the diagram stays at least. */
const leastDiagram = 200;

/** A button in the header of the view. */
export function headerButton(id: string, icon: string, text: string, press: () => void): HTMLElement {
  const button = document.createElement('div');
  button.className = `tvl-doc-button ${id}`;
  button.innerHTML = namedIconSvg(icon);
  button.title = button.ariaLabel = text;
  makeClickable(button, press);
  return button;
}

/**
 * The panel that slides in from the right and shows one document: a web page, a file of the repository, or the
 * attachments of an item. It covers the window, or stands beside the open panels.
 */
export class DocumentView {
  readonly #grix: Workspace;
  #frame: HTMLElement | undefined;
  #closing: Promise<void> | undefined;
  #options: SlideInOptions = {};
  #cover: OpenCover | undefined;
  /** It has arrived, and hides what lies beneath. */
  #hides = false;
  #docked = false;
  #isAside = false;
  /** Attachments were changed in the view: the diagram shows that when it is seen again. */
  changed = false;

  constructor(grix: Workspace) {
    this.#grix = grix;
    grix.core.changes.knowledgeBase.listen(() => {
      this.changed = false;
      void this.close(0);
    });
  }

  get isOpen(): boolean {
    return this.#frame !== undefined;
  }
  /** It waits until the user comes back from the diagram. */
  get isAside(): boolean {
    return this.#isAside;
  }
  get isDocked(): boolean {
    return this.#docked;
  }
  /** Where the document itself stands. */
  get content(): HTMLElement | null {
    return this.#frame?.querySelector<HTMLElement>('#doccontent') ?? null;
  }
  get #container(): HTMLElement {
    return this.#frame!.firstElementChild as HTMLElement;
  }

  /** Puts a new frame with the header in place of what was shown. Fill its content, then let it slide in. */
  replace(header: HTMLElement, name: string): HTMLElement {
    tvltooltip.close();
    const focused = this.#frame?.contains(document.activeElement) ? null : document.activeElement;
    const old = this.#frame;
    const frame = document.createElement('div');
    frame.id = 'docframe';
    frame.role = 'dialog';
    frame.ariaLabel = name;
    frame.tabIndex = -1;
    const container = document.createElement('div');
    container.id = 'doccontainer';
    const content = document.createElement('div');
    content.id = 'doccontent';
    container.append(header, content);
    frame.append(container);
    disableSelection(frame);
    listen(frame, 'contextmenu.documentView', (event) =>
      (event.target as Element).closest('img, a, video, audio') ? undefined : false,
    );
    if (focused) rememberFocus(frame, focused);
    this.#letGo();
    old?.remove();
    this.#frame = frame;
    this.#closing = undefined;
    return content;
  }

  closeButton(press: () => unknown = () => this.close(slideTime)): HTMLElement {
    return headerButton('tvl-closebtn', 'cross', translate('close'), () => void press());
  }

  slideIn(options: SlideInOptions = {}): void {
    const frame = this.#frame!;
    const { duration = slideTime } = options;
    this.#options = options;
    const close = () => this.close();
    this.#cover = this.#grix.shell.covers.open({ name: 'document', blocks: 'keys', close, ...options.cover });
    const wasOpen = document.documentElement.classList.contains('noscroll-attachments');
    document.body.append(frame);
    this.#place();
    for (const page of [document.documentElement, document.body]) page.classList.add('noscroll-attachments');
    // Who goes through the list of records stays there.
    if (!this.#docked || !document.activeElement?.closest('.tvl-sidegallery')) {
      frame.focus({ preventScroll: true });
    }
    const arrived = () => {
      if (this.#frame !== frame || this.#closing) return;
      this.#container.style.removeProperty('transform');
      this.#hides = true;
      this.#place();
      callControl(this.content, 'refit');
    };
    if (wasOpen) {
      arrived();
      return;
    }
    this.#container.style.transform = 'translateX(100%)';
    animate(this.#container, { transform: 'none' }, this.#time(duration), { done: arrived });
  }

  /** Lets the diagram be seen, and used, until the view comes back. */
  setAside(aside: boolean): void {
    const frame = this.#frame;
    if (!frame || this.#closing) return;
    this.#isAside = aside;
    frame.hidden = aside;
    this.#cover?.change({ blocks: aside ? undefined : (this.#options.cover?.blocks ?? 'keys') });
    this.#place();
    if (!aside) frame.focus({ preventScroll: true });
  }

  /** Follows the window and the panels. */
  fit(): void {
    if (!this.#frame || this.#closing) return;
    this.#place();
    callControl(this.content, 'refit');
  }

  /** Slides the view out. What was changed in it shows in the diagram, which is loaded again. */
  close(duration = slideTime): Promise<void> {
    const frame = this.#frame;
    if (!frame) return Promise.resolve();
    this.#closing ??= new Promise((resolve) => {
      this.#letGo();
      frame.classList.add('noscroll');
      this.#grix.editing.repository.markCurrentRepositoryRecord(-1);
      const done = () => {
        if (this.#frame === frame) void this.#finish(frame).then(resolve, resolve);
        else resolve();
      };
      animate(this.#container, { transform: 'translateX(100%)' }, this.#time(duration), { done });
    });
    return this.#closing;
  }

  async #finish(frame: HTMLElement): Promise<void> {
    const hadFocus = frame.contains(document.activeElement);
    frame.remove();
    this.#frame = undefined;
    this.#closing = undefined;
    this.#docked = false;
    for (const page of [document.documentElement, document.body]) {
      page.classList.remove('noscroll-attachments');
    }
    if (hadFocus) returnFocus(frame);
    if (!this.changed) return;
    this.changed = false;
    const { diagram, session } = this.#grix;
    session.itemImageCache.clear();
    const i = diagram.selection.getCurrentItemID();
    await diagram.load();
    callDesktop({ action: 'onitemmodified', i, r: -1, search: '', setasroot: 0 });
  }

  /** Left edge of a view that stands beside the open panels; 0 where it has to cover them. */
  getDocViewLeft(): number {
    if (window.screen.width < smallScreen) return 0;
    const ends = [...this.#grix.element.querySelectorAll<HTMLElement>('.tvl-sidegallery')].map((element) => {
      const panel = controlOf(element, SideGallery);
      if (!panel?.isvisible() || element.matches('.tvl-sidegallery-floating')) return 0;
      return Math.round(element.getBoundingClientRect().right);
    });
    const left = Math.max(0, ...ends);
    return window.innerWidth - left < leastWidth ? 0 : left;
  }

  #place(): void {
    const frame = this.#frame!;
    const { besidePanels, besideDiagram } = this.#options;
    const besideIt = besideDiagram?.() ?? 0;
    const left = besideIt || (besidePanels ? this.getDocViewLeft() : 0);
    this.#docked = left > 0;
    frame.classList.toggle('tvl-docview-docked', this.#docked);
    frame.style.left = this.#docked ? `${left}px` : '';
    this.#narrowDiagram(besideIt);
    this.#cover?.change({
      hides: this.#hides && !besideIt && !this.#isAside ? this.#beneath : [],
      locks: besideIt && !this.#isAside ? ['diagram', 'panels'] : [],
    });
  }

  /** What lies beneath can't be seen, and must not be reached by the Tab key. */
  get #beneath(): Part[] {
    const beneath: Part[] = ['diagram', 'quickAccess', 'whiteboardBar'];
    return this.#docked ? beneath : [...beneath, 'panels'];
  }

  /** Lets the diagram end where the view begins; 0 gives it all of its room again. */
  #narrowDiagram(end: number): void {
    const { container, diagram } = this.#grix;
    const start = container.getBoundingClientRect().left;
    const width = end ? `${Math.max(leastDiagram, end - start)}px` : '';
    if (container.style.width === width) return;
    container.style.width = width;
    void diagram.refresh();
  }

  /** Nothing of it counts any more, though it may still be on its way out. */
  #letGo(): void {
    const { onclose } = this.#options;
    this.#options = {};
    this.#hides = false;
    this.#isAside = false;
    this.#cover?.remove();
    this.#cover = undefined;
    this.#narrowDiagram(0);
    onclose?.();
  }

  #time(duration: number): number {
    return this.#grix.diagram.view.animateTransitions === 0 ? 0 : duration;
  }
}
