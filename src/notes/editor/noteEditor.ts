import { cleanHtml, type EventOf, type ListenOptions, listen, unlisten } from '../../core';
import { type CommandName, commands, type EditorCommand } from './commands';
import { writeEditorDocument } from './editorDocument';
import { EditorHistory, type SavedRange } from './history';
import { bindImageSelection } from './imageSelection';
import { insertBlocks } from './insertion';
import { closestIn, hasVisibleContent, isText } from './nodes';
import { readStoredHtml } from './noteHtml';
import {
  getEditorRange,
  getSelectionBlockTag,
  getSelectionColor,
  getSelectionElement,
  getSelectionFontFamily,
  getSelectionFontSizeLevel,
  isInChecklist,
  setEditorRange,
} from './selection';

export interface NoteEditorOptions {
  fontFamily: string;
  fontSize: string;
}

/**
 * `change`: the content changed, by whatever way. `state`: selection or formats may have changed, told at most once
 * for each frame of the screen. `typed`: the user typed or deleted. `load`: other content was set. `editable`: the
 * view changed between editing and reading.
 */
export type EditorNotice = 'change' | 'state' | 'typed' | 'load' | 'editable';

/** Dialogs that the editor opens for its keys. */
export interface EditorDialogs {
  /** Edits the link at the selection, or makes one. */
  link?(): void;
  /** Lets the user choose an item to link to. */
  itemLink?(choose: (id: number, name: string) => void): void;
}

const editors = new WeakMap<Document, NoteEditor>();

/** A rich text in a frame of the page, for reading and writing. */
export class NoteEditor {
  /** Called with every new editor: what goes with each of them attaches itself here. */
  static readonly extensions: ((editor: NoteEditor) => void)[] = [];
  /** The editor whose document this is. */
  static of(page: Document): NoteEditor | undefined {
    return editors.get(page);
  }

  readonly frame: HTMLIFrameElement;
  /** Stays the same element when the frame gets a new document. */
  readonly body: HTMLElement;
  /** What Ctrl+S does. */
  save: (() => void) | undefined;
  dialogs: EditorDialogs = {};

  readonly #options: NoteEditorOptions;
  readonly #history: EditorHistory;
  readonly #notices = new Map<EditorNotice, Set<() => void>>();
  /** What was bound to the document and has to be bound to its successor. */
  readonly #listeners: [names: string, handler: (event: Event) => unknown, options?: ListenOptions][] = [];
  #page: Document;
  #version = 0;
  #stateFrame = 0;

  constructor(frame: HTMLIFrameElement, options: NoteEditorOptions) {
    this.frame = frame;
    this.#options = options;
    this.#page = writeEditorDocument(frame, options.fontFamily, options.fontSize);
    this.body = this.#page.body;
    this.body.contentEditable = 'true';
    this.#history = new EditorHistory({
      body: this.body,
      isActive: () => this.#page.hasFocus(),
      saveRange: () => this.saveSelection(),
      restoreRange: (range) => this.restoreSelection(range),
      onContent: () => {
        this.#version++;
        this.#tell('change');
        this.#tellState();
      },
    });
    this.#bind();
    listen(frame, 'load.tvlHtmlEditor', () => this.#onFrameLoad());
    for (const attach of NoteEditor.extensions) attach(this);
  }

  get document(): Document {
    return this.#page;
  }
  get window(): Window {
    return this.#page.defaultView!;
  }

  /** Whether the text can be written in, or only read. */
  get editable(): boolean {
    return this.body.contentEditable === 'true';
  }
  set editable(on: boolean) {
    if (on === this.editable) return;
    this.#history.commit();
    if (on) this.body.contentEditable = 'true';
    else this.body.removeAttribute('contenteditable');
    this.#tell('editable');
    this.#tellState();
  }

  /** The text as it is stored, without what only dresses it here; "" when it shows nothing. */
  getHtml(): string {
    return readStoredHtml(this.body);
  }
  /** Shows another text. What could run is taken out, undo begins anew. */
  setHtml(html: string): void {
    this.body.innerHTML = cleanHtml(html);
    this.#history.reset();
    this.#tell('load');
    this.#tellState();
  }
  getText(): string {
    return this.body.textContent ?? '';
  }
  get isEmpty(): boolean {
    return !hasVisibleContent(this.body);
  }

  /** Number of the newest change of the content. A number is never given twice. */
  get version(): number {
    return this.#version;
  }

  /** Calls back with every notice of a kind, until the function that it returns is called. */
  on(notice: EditorNotice, callback: () => void): () => void {
    const callbacks = this.#notices.get(notice) ?? new Set();
    this.#notices.set(notice, callbacks.add(callback));
    return () => callbacks.delete(callback);
  }

  /** `listen` for the document, also for the new one that a frame gets when it is moved in the page. */
  listen<Name extends string>(
    names: Name,
    handler: (event: EventOf<Name>) => unknown,
    options?: ListenOptions,
  ): void {
    this.#listeners.push([names, handler as (event: Event) => unknown, options]);
    listen(this.#page, names, handler, options);
  }

  /** What is selected, while it lies in the text. */
  get range(): Range | null {
    return getEditorRange(this.#page);
  }
  select(range: Range): void {
    setEditorRange(this.#page, range);
  }
  focus(): void {
    this.window.focus();
    this.body.focus();
  }
  saveSelection(): SavedRange | null {
    const range = this.range;
    if (!range) return null;
    const { startContainer: start, startOffset, endContainer: end, endOffset } = range;
    return { start, startOffset, end, endOffset };
  }
  /** Selects again what was selected; when that is gone, the caret goes to the end of the text. */
  restoreSelection(saved: SavedRange | null): void {
    const range = this.#page.createRange();
    const clamp = (node: Node, offset: number) =>
      Math.min(offset, isText(node) ? node.length : node.childNodes.length);
    if (saved && this.body.contains(saved.start) && this.body.contains(saved.end)) {
      range.setStart(saved.start, clamp(saved.start, saved.startOffset));
      range.setEnd(saved.end, clamp(saved.end, saved.endOffset));
    } else {
      range.selectNodeContents(this.body);
      range.collapse(false);
    }
    this.select(range);
  }

  /** The link around the start of the selection. */
  get link(): HTMLAnchorElement | null {
    return closestIn(this.body, getSelectionElement(this.#page), 'a[href]') as HTMLAnchorElement | null;
  }
  /** The table cell around the start of the selection. */
  get cell(): HTMLTableCellElement | null {
    return closestIn(this.body, this.range?.startContainer ?? null, 'td, th') as HTMLTableCellElement | null;
  }
  get blockTag(): string {
    return getSelectionBlockTag(this.#page);
  }
  get inChecklist(): boolean {
    return isInChecklist(this.#page);
  }
  get fontFamily(): string {
    return getSelectionFontFamily(this.#page);
  }
  /** 1 to 7; 3 is the normal size. */
  get fontSizeLevel(): number {
    return getSelectionFontSizeLevel(this.#page);
  }
  getColor(background = false): [number, number, number] | null {
    return getSelectionColor(this.#page, background);
  }

  /** Runs a command as one undo step; false when there was nothing that it could do. */
  run(name: CommandName): boolean {
    const { needsNoEditing, run, enabled }: EditorCommand = commands[name];
    if ((!needsNoEditing && !this.editable) || enabled?.(this) === false) return false;
    this.focus();
    const done = needsNoEditing ? run(this) : this.change(() => run(this));
    this.#tellState();
    return done !== false;
  }
  state(name: CommandName): { active: boolean; enabled: boolean } {
    const { active, enabled }: EditorCommand = commands[name];
    return { active: active?.(this) ?? false, enabled: enabled?.(this) ?? true };
  }

  insertText(text: string): void {
    this.change(() => this.#page.execCommand('insertText', false, text));
  }
  insertHtml(html: string): void {
    this.change(() => this.#page.execCommand('insertHTML', false, cleanHtml(html)));
  }
  /** Puts blocks, such as a table, between the paragraphs at the caret, which goes into their first cell. */
  insertBlocks(html: string): boolean {
    return this.change(() => insertBlocks(this, cleanHtml(html)));
  }

  /** Changes of the content as one undo step. */
  change<T>(work: () => T): T {
    this.#history.commit();
    this.#history.touch();
    try {
      return work();
    } finally {
      this.#history.commit();
    }
  }
  /** Changes that only dress the text: no undo step, no notice. */
  decorate<T>(work: () => T): T {
    return this.#history.decorate(work);
  }
  undo(): boolean {
    return this.#history.undo();
  }
  redo(): boolean {
    return this.#history.redo();
  }
  get canUndo(): boolean {
    return this.#history.canUndo;
  }
  get canRedo(): boolean {
    return this.#history.canRedo;
  }

  /** Ends the editor before its frame is thrown away. */
  release(): void {
    this.#history.disconnect();
    for (const [names] of this.#listeners) unlisten(this.#page, names);
    unlisten(this.frame, '.tvlHtmlEditor');
    this.#notices.clear();
  }

  #bind(): void {
    const page = this.#page;
    editors.set(page, this);
    page.execCommand('styleWithCSS', false, 'false');
    page.execCommand('defaultParagraphSeparator', false, 'p');
    bindImageSelection(this.window, page);
    const touch = () => this.#history.touch();
    const commit = () => {
      this.#history.commit();
      this.#history.touch();
    };
    listen(page, 'selectionchange.tvlHtmlEditor', () => this.#tellState());
    listen(page, 'beforeinput.tvlHtmlEditor keydown.tvlHtmlEditor', touch);
    listen(page, 'mousedown.tvlHtmlEditor touchstart.tvlHtmlEditor cut.tvlHtmlEditor', commit);
    listen(page, 'focusout.tvlHtmlEditor', commit);
    listen(page, 'input.tvlHtmlEditor', () => this.#tell('typed'));
    listen(page, 'compositionstart.tvlHtmlEditor', () => this.#history.setComposing(true));
    listen(page, 'compositionend.tvlHtmlEditor', () => this.#history.setComposing(false));
    listen(page, 'beforeinput.tvlHtmlEditor', (event) => {
      if (event.inputType !== 'historyUndo' && event.inputType !== 'historyRedo') return undefined;
      if (event.inputType === 'historyUndo') this.undo();
      else this.redo();
      return false;
    });
  }

  /** A frame that is moved in the page loses its document; the text moves on into the new one. */
  #onFrameLoad(): void {
    const page = this.frame.contentDocument;
    if (!page || page === this.#page) return;
    this.#page = writeEditorDocument(this.frame, this.#options.fontFamily, this.#options.fontSize, this.body);
    this.#bind();
    for (const [names, handler, options] of this.#listeners) listen(this.#page, names, handler, options);
    this.#tellState();
  }

  #tell(notice: EditorNotice): void {
    for (const callback of [...(this.#notices.get(notice) ?? [])]) callback();
  }
  #tellState(): void {
    if (this.#stateFrame) return;
    this.#stateFrame = requestAnimationFrame(() => {
      this.#stateFrame = 0;
      this.#tell('state');
    });
  }
}
