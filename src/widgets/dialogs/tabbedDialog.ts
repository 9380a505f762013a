import {
  bindFirst,
  clampPopupPosition,
  getStoredString,
  isIOSSafari,
  listen,
  myDisableSelection,
  storeValue,
  touchInputActive,
  unlisten,
} from '../../core';
import { Control, controlOf } from '../registry';
import { hidePopupFrames } from '../toolbar/popupFrame';
import { type PanelButton, Toolbar, toBarButton } from '../toolbar/toolbar';
import type { ToolbarBtn } from '../toolbar/toolbarBtn';
import { Autocomplete, makeMovable, makeResizable, nameFields } from '../toolkit';
import { editorDocuments } from './editorDocument';
import { liftFields } from './liftFields';
import { type EditorParts, TextPage } from './textPage';
import { createTitleBar } from './titleBar';
import { holdKeysUntil } from './typeAhead';
import './tabbedDialog.css';

/** The editor that the menus work on: window, document, body and markup text area. */
export type ActiveEditor = [Window, Document, HTMLElement, HTMLTextAreaElement];

/** Adds the rich-text menus and returns the buttons for editing only, all menu buttons, and a refresh. */
export type AddEditorMenus = (
  toolbar: Toolbar,
  insideDialog: boolean,
  getEditor: () => ActiveEditor | null,
  onChange: () => void,
  imageStyle: (alignment: string, height: number) => string,
  toggleMarkup: () => void,
) => [editOnly: ToolbarBtn[], menus: ToolbarBtn[], refresh: () => void];

export interface TabbedDialogOptions {
  id?: string;
  /** Markup of the string table; without it there is no title bar. */
  title?: string;
  editoktext?: string;
  editcanceltext?: string;
  astabletext?: string;
  addcontenteditabletoolbarmenus?: AddEditorMenus | null;
  withpin?: boolean;
  /**
   * Runs at every end, before the dialog closes: the place to read its contents. While it answers false, at once
   * or later, the dialog stays as it is.
   */
  onenddialog?: ((cancelled: boolean, dialog: HTMLElement) => unknown) | null;
  /** Makes a dialog that stays open ready for the next entry. */
  resetdialog?: (() => void) | null;
  /** The dialog is gone. */
  onclose?: () => void;
}

interface Page {
  id: string;
  element: HTMLElement;
  tab: HTMLElement;
  buttons: ToolbarBtn[];
  text?: TextPage;
  pishtml?: boolean;
  pscaleimage?: boolean;
  astable?: boolean;
  astableselected?: boolean;
}

type DialogPlace = [
  container: HTMLElement,
  x: number,
  y: number,
  horizontal: string,
  vertical: string,
  width: number,
  height: number,
];

const SIZE_KEY = 'tvl_tabbed_dialog_size';
const icons = { ok: 37, cancel: 55, asTable: 218 } as const;
const ENTER = [10, 13];

const guidedTourRuns = () => document.querySelector('.tvl-assistant-overlay') !== null;
const setShown = (element: HTMLElement, shown: boolean) => {
  element.style.display = shown ? '' : 'none';
};
const isCancelKey = (event: KeyboardEvent) =>
  event.keyCode === 27 || (event.keyCode === 190 && event.metaKey && !event.ctrlKey && !event.altKey);

/** Captions are written for tall buttons with two lines. */
const toOneLine = (caption: string): string =>
  caption.replace(/<br[\s/]*>/gi, ' ').replace(/(?:\s|&nbsp;)+$/, '');

function readStoredSize(): { w?: number; h?: number } {
  try {
    return (JSON.parse(getStoredString(SIZE_KEY, '{}')) as { w?: number; h?: number } | null) ?? {};
  } catch {
    return {};
  }
}

/** The floating editor of items and relations: pages under a toolbar, their tabs below. */
export class TabbedDialog extends Control {
  readonly #options: TabbedDialogOptions;
  readonly #header: HTMLElement | undefined;
  readonly #bar = document.createElement('div');
  readonly #toolbar: Toolbar;
  readonly #pagesArea = document.createElement('div');
  readonly #tabs = document.createElement('div');
  readonly #pages: Page[] = [];
  readonly #asTable: ToolbarBtn;
  readonly #editOnly: ToolbarBtn[] = [];
  readonly #menus: ToolbarBtn[] = [];
  #refreshMenus = () => {};
  #stopLifting = () => {};
  #stopTurning = () => {};
  #active: Page | undefined;
  #pinned = false;
  /** What was entered is on its way. */
  #ending = false;
  #ended = false;

  constructor(element: HTMLElement, options: TabbedDialogOptions = {}) {
    super(element, options.id, 'tvl-tabbed-dialog');
    this.#options = options;
    element.setAttribute('role', 'dialog');
    // Pressed anywhere, it has the focus, and with it the keys that end it.
    element.tabIndex = -1;
    element.addEventListener('mousedown', (event) => this.#keepFocus(event));
    if (options.title) {
      const pin = (pinned: boolean) => {
        this.#pinned = pinned;
      };
      this.#header = createTitleBar(
        options.title,
        () => this.enddialog(false, true),
        options.withpin ? pin : undefined,
      );
      element.ariaLabel = this.#header.textContent;
      element.append(this.#header);
    }
    this.#bar.className = 'tvl-tabbed-dialog-toolbar';
    const bar = document.createElement('div');
    this.#bar.append(bar);
    this.#pagesArea.className = 'tvl-tabbed-dialog-pages';
    this.#tabs.className = 'tvl-tabbed-dialog-tabs';
    this.#tabs.setAttribute('role', 'tablist');
    element.append(this.#bar, this.#pagesArea, this.#tabs);

    this.#toolbar = new Toolbar(bar, { modernpopups: true, keepfocus: true });
    if (options.editoktext) {
      this.addtoolbarbutton('id-edit-ok', options.editoktext, '', icons.ok, icons.ok, -1, () => this.#ok());
    }
    if (options.editcanceltext) {
      const { cancel } = icons;
      this.addtoolbarbutton('id-edit-cancel', options.editcanceltext, '', cancel, cancel, -1, () =>
        this.enddialog(false, true),
      );
    }
    if (options.addcontenteditabletoolbarmenus) {
      const [editOnly, menus, refresh] = options.addcontenteditabletoolbarmenus(
        this.#toolbar,
        true,
        () => this.#getEditor(),
        () => {},
        (alignment, height) => this.#imageStyle(alignment, height),
        () => this.#toggleMarkup(),
      );
      this.#editOnly.push(...editOnly);
      this.#menus.push(...menus);
      this.#refreshMenus = refresh;
    }
    const text = options.astabletext ?? '';
    this.#asTable = this.addtoolbarbutton(
      'id-as-table',
      text,
      '',
      icons.asTable,
      icons.asTable,
      0,
      (_, on) => {
        if (this.#active) this.#active.astableselected = on;
      },
    );
    setShown(this.#asTable.element, false);

    listen(element, 'keydown.tvlTabbedDialog', (event) => {
      if (event.defaultPrevented || !isCancelKey(event)) return undefined;
      this.enddialog(false, true);
      return false;
    });
  }

  addtexteditpage(
    id: string,
    label: string,
    content: string,
    rich: boolean,
    scaleImages: boolean,
    asTable: boolean,
    asTableSelected: boolean,
    fontFamily: string,
  ): void {
    const page = this.#addPage(id, label, '');
    const text = new TextPage(page.element, {
      rich,
      fontFamily,
      save: () => this.#ok(),
      refresh: () => this.#refreshMenus(),
    });
    Object.assign(page, {
      text,
      pishtml: rich,
      pscaleimage: scaleImages,
      astable: asTable,
      astableselected: asTableSelected,
    });
    const [frame, , , body, area] = text.parts;
    frame.title = page.tab.textContent ?? '';
    area.setAttribute('aria-label', frame.title);
    listen([body, area], 'keydown.gxEvents', (event) =>
      this.#onEditorKey(event, event.currentTarget === body),
    );
    listen(body, 'click.gxEvents', () => hidePopupFrames(this.#toolbar.element));
    text.setContent(content);
  }

  /** An empty page, for the caller to fill with its own fields. */
  addpropertypage(id: string, label: string): HTMLElement {
    return this.#addPage(id, label, 'tvl-tabbed-dialog-property-page').element;
  }

  addtoolbarbutton(...[id, text, ...button]: PanelButton): ToolbarBtn {
    return this.#toolbar.addtoolbarbutton(...toBarButton([id, toOneLine(text), ...button]));
  }

  /** A toolbar button that is there only while its page is. */
  addpagetoolbarbutton(pageID: string, ...description: PanelButton): ToolbarBtn {
    const button = this.addtoolbarbutton(...description);
    const page = this.#find(pageID);
    page?.buttons.push(button);
    setShown(button.element, page !== undefined && page === this.#active);
    return button;
  }

  activatetab(pageID: string): void {
    const page = this.#find(pageID);
    for (const button of this.#active?.buttons ?? []) setShown(button.element, false);
    this.#active = page;
    for (const other of this.#pages) {
      setShown(other.element, other === page);
      other.tab.classList.toggle('tvl-tabbed-dialog-active-tab', other === page);
      other.tab.setAttribute('aria-selected', String(other === page));
      other.tab.tabIndex = other === page ? 0 : -1;
    }
    for (const button of page?.buttons ?? []) setShown(button.element, true);
    this.#updateMenus();
    setShown(this.#asTable.element, page?.astable === true);
    this.#asTable.setselected(page?.astableselected === true);
    page?.tab.scrollIntoView?.({ block: 'nearest', inline: 'nearest' });
    // At once: the next key is meant for this page.
    if (!guidedTourRuns()) this.#focusPage();
  }

  /** Places the dialog at (x, y) of the container's content, aligned "l", "r" or "c" and "t", "b" or "c". */
  show(...place: DialogPlace): void {
    this.#place(...place);
    if (!guidedTourRuns()) this.#focusPage();
    this.#makeSolid();
    this.#bindInputs();
    nameFields(this.#pagesArea);
    // A phone that is turned gives the open dialog other room.
    let width = innerWidth;
    const onTurn = () => {
      if (innerWidth === width || !touchInputActive) return;
      width = innerWidth;
      this.#place(...place);
    };
    this.#stopTurning();
    window.addEventListener('resize', onTurn);
    this.#stopTurning = () => window.removeEventListener('resize', onTurn);
  }

  #place(...[container, x, y, horizontal, vertical, width, height]: DialogPlace): void {
    const { element } = this;
    const stored = readStoredSize();
    const tour = guidedTourRuns();
    const atTop = touchInputActive && !tour;
    const room = {
      width: container.clientWidth,
      height: atTop ? container.clientHeight / 2 : container.clientHeight,
    };
    Object.assign(element.style, { left: '-2000px', top: '-2000px', display: 'flex' });
    const least = this.#leastSize();
    const limit = (wish: number, minimum: number, available: number) =>
      Math.max(Math.min(wish, available), Math.min(minimum, available));
    element.style.width = `${limit(Number(stored.w) || width, least.width, room.width)}px`;
    element.style.height = `${limit(Number(stored.h) || height, least.height, room.height)}px`;

    const shift = (alignment: string, size: number) =>
      alignment === 'c' ? -size / 2 : alignment === 'r' || alignment === 'b' ? -size : 0;
    const [left, top] = clampPopupPosition(
      element.offsetParent ?? element.parentElement,
      container,
      element,
      x + shift(horizontal, element.offsetWidth),
      (atTop ? 0 : y) + shift(vertical, element.offsetHeight),
    );
    Object.assign(element.style, { left: `${left}px`, top: `${top}px` });
  }

  /** Ends the dialog as OK or Cancel. Kept open, it is reset for the next entry. */
  enddialog(keepOpen: boolean, cancelled: boolean): void {
    if (this.#ended || this.#ending) return;
    for (const { text } of this.#pages) text?.stopRendering();
    const answer = this.#options.onenddialog?.(cancelled, this.element);
    if (!(answer instanceof Promise)) {
      if (answer !== false) this.#finish(keepOpen);
      return;
    }
    this.#ending = true;
    const end = (finished: boolean) => {
      this.#ending = false;
      if (finished) this.#finish(keepOpen);
    };
    holdKeysUntil(answer).then(
      (value) => end(value !== false),
      () => end(false),
    );
  }

  #finish(keepOpen: boolean): void {
    if (keepOpen) {
      this.#options.resetdialog?.();
      return;
    }
    this.#ended = true;
    for (const { text } of this.#pages) text?.release();
    this.#stopLifting();
    this.#stopTurning();
    this.element.remove();
    if (isIOSSafari()) {
      // Only a change of focus makes the on-screen keyboard go there.
      const field = document.querySelector<HTMLElement>('.search');
      field?.focus();
      field?.blur();
    }
    this.#options.onclose?.();
  }

  /** Keeps the field that has the focus above an on-screen keyboard. */
  handlevirtualkeyboard(_component: HTMLElement, container: HTMLElement): void {
    this.#stopLifting();
    this.#stopLifting = liftFields(this.element, container);
  }

  /** What belongs on a text page, shown there while it is empty. */
  sethint(pageID: string, hint: string): void {
    this.#find(pageID)?.text?.setHint(hint);
  }

  setcontent(pageID: string, content: string): void {
    this.#find(pageID)?.text?.setContent(content);
  }

  getcontent(pageID: string): string {
    return this.#find(pageID)?.text?.getContent() ?? '';
  }

  /** The elements of a class inside a page: the caller's own fields. */
  getpropertypagecontrol(pageID: string, name: string): HTMLElement[] {
    return [...(this.#find(pageID)?.element.querySelectorAll<HTMLElement>(`.${CSS.escape(name)}`) ?? [])];
  }

  getpagedata(
    pageID: string,
    field: 'pishtml' | 'pscaleimage' | 'astable' | 'astableselected',
  ): boolean | undefined {
    return this.#find(pageID)?.[field];
  }

  getactivetexteditdocument(): EditorParts | null {
    return this.#active?.text?.parts ?? null;
  }

  ispinned(): boolean {
    return this.#pinned;
  }

  #find(id: string): Page | undefined {
    return this.#pages.find((page) => page.id === id);
  }

  #ok(shift = false): void {
    this.enddialog(
      this.#pinned || (shift && this.#options.withpin === true && this.#header !== undefined),
      false,
    );
  }

  #addPage(id: string, label: string, kind: string): Page {
    const element = document.createElement('div');
    element.className = `${id} ${kind}`.trim();
    element.setAttribute('role', 'tabpanel');
    element.tabIndex = -1;
    this.#pagesArea.append(element);
    const tab = document.createElement('button');
    tab.type = 'button';
    tab.className = id;
    tab.innerHTML = label;
    tab.setAttribute('unselectable', 'on');
    tab.setAttribute('role', 'tab');
    tab.addEventListener('click', () => this.activatetab(id));
    tab.addEventListener('keydown', (event) => {
      const step = event.keyCode === 39 ? 1 : event.keyCode === 37 ? -1 : 0;
      if (!step) return;
      event.preventDefault();
      this.#neighbour(step)?.tab.focus();
    });
    this.#tabs.append(tab);
    const page: Page = { id, element, tab, buttons: [] };
    this.#pages.push(page);
    setShown(element, false);
    return page;
  }

  #neighbour(step: number): Page | undefined {
    const focused = this.#pages.findIndex(({ tab }) => tab === document.activeElement);
    const from = focused >= 0 ? focused : this.#pages.indexOf(this.#active!);
    return this.#pages.at((from + step) % this.#pages.length);
  }

  #getEditor(): ActiveEditor | null {
    if (!this.#active?.pishtml || !this.#active.text) return null;
    const [, view, page, body, area] = this.#active.text.parts;
    return [view, page, body, area];
  }

  #updateMenus(): void {
    const rich = this.#active?.pishtml === true;
    for (const button of this.#menus) setShown(button.element, rich);
    for (const button of this.#editOnly) setShown(button.element, rich && !this.#active!.text!.showsMarkup);
    if (rich) this.#refreshMenus();
  }

  #toggleMarkup(): void {
    if (!this.#active?.pishtml) return;
    this.#active.text?.toggleMarkup();
    this.#updateMenus();
  }

  #imageStyle(alignment: string, height: number): string {
    const size = this.#active?.pscaleimage ? `width:auto;height:${height / 27}em;` : '';
    if (alignment === 'l') return `${size}margin:0.2em 0.4em 0.2em 0;float:left;`;
    if (alignment === 'r') return `${size}margin:0.2em 0 0.2em 0.4em;float:right;`;
    return `${size}margin:0.2em 0.4em 0.2em 0.4em;`;
  }

  #focusPage(): void {
    if (this.#ended || !this.#active || !this.element.checkVisibility()) return;
    const { text, element } = this.#active;
    if (text) text.focus();
    else (element.querySelector<HTMLElement>('input') ?? element).focus({ preventScroll: true });
  }

  /** Who moves the dialog, or presses beside its fields, goes on typing where they were. */
  #keepFocus(event: MouseEvent): void {
    const focused = document.activeElement;
    if (focused === this.element || !this.element.contains(focused)) return;
    const takesFocus = 'input, textarea, select, button, a, [tabindex="0"]';
    if (!(event.target as Element).closest(takesFocus)) event.preventDefault();
  }

  #leastSize(): { width: number; height: number } {
    const tabs = this.#pages.reduce((sum, { tab }) => sum + tab.offsetWidth, 0);
    const header = this.#header?.offsetHeight ?? 0;
    return {
      width: tabs + 50,
      height: header + this.#bar.offsetHeight + this.#tabs.offsetHeight + 100,
    };
  }

  #makeSolid(): void {
    myDisableSelection([this.#toolbar.element, this.#tabs]);
    myDisableSelection(
      this.element.querySelectorAll('.tvl-tabbed-dialog-property-page, .tvl-property-page-text-label'),
    );
    if (this.element.classList.contains('ui-resizable')) return;
    // A frame would swallow the pointer that drags an edge over it.
    const cover = (covered: boolean) => this.element.classList.toggle('tvl-resizing', covered);
    makeResizable(this.element, {
      minimum: () => this.#leastSize(),
      start: () => cover(true),
      stop: () => {
        cover(false);
        const clamp = (size: number, limit: number) => Math.max(200, Math.min(limit, size));
        const w = clamp(this.element.offsetWidth, innerWidth - 200);
        const h = clamp(this.element.offsetHeight, innerHeight - 50);
        storeValue(SIZE_KEY, JSON.stringify({ w, h }));
      },
    });
    if (this.#header) makeMovable(this.element, this.#header);
  }

  #bindInputs(): void {
    const inputs = this.#pagesArea.querySelectorAll('input');
    unlisten(inputs, 'keydown.tvlTabbedDialog');
    bindFirst(inputs, 'keydown.tvlTabbedDialog', (event) => {
      const input = event.currentTarget as HTMLInputElement;
      const isEnter = ENTER.includes(event.keyCode);
      if (event.isComposing || !(isEnter || isCancelKey(event))) return;
      if (input.classList.contains('tvl-selecttag') && !(event.ctrlKey || event.metaKey)) return;
      if (controlOf(input, Autocomplete)?.isopen()) return;
      event.preventDefault();
      event.stopImmediatePropagation();
      if (isEnter) this.#ok(event.shiftKey);
      else this.enddialog(false, true);
    });
  }

  #onEditorKey(event: KeyboardEvent, inDocument: boolean): false | undefined {
    if (event.isComposing) return undefined;
    if (ENTER.includes(event.keyCode) && (event.ctrlKey || event.metaKey)) {
      this.#ok(event.shiftKey);
      return false;
    }
    if (isCancelKey(event)) {
      this.enddialog(false, true);
      return false;
    }
    if (event.keyCode !== 9 || event.ctrlKey || event.metaKey || event.altKey) return undefined;
    if (inDocument) {
      const [, view, page] = this.#active!.text!.parts;
      if (['li', 'td', 'th'].includes(editorDocuments().getSelectionBlockTag(page, view))) return undefined;
    }
    this.activatetab(this.#neighbour(event.shiftKey ? -1 : 1)!.id);
    return false;
  }
}
