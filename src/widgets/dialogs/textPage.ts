import {
  caretToStart,
  cleanHtml,
  formatHtmlSource,
  getSetting,
  hasFormula,
  isAndroidHost,
  listen,
  loadTypesetter,
  mathToText,
  passTypeset,
  restoreAddresses,
  restoreInlineImages,
  shownHtml,
  stashInlineImages,
  stripHtmlMarker,
  typesetWritten,
  unlisten,
} from '../../core';
import { editorDocuments } from './editorDocument';
import { readLabel, readPlainLabel, showsNothing } from './labelMarkup';
import { holdKeysIn } from './typeAhead';

/** Parts of an editor: frame, its window, document and body, and the text area of the markup view. */
export type EditorParts = [HTMLIFrameElement, Window, Document, HTMLElement, HTMLTextAreaElement];

export interface TextPageOptions {
  rich: boolean;
  fontFamily: string;
  /** Ctrl or Cmd with S. */
  save: () => void;
  /** The caret moved or the content changed. */
  refresh: () => void;
}

const RENDER_DELAY = 500;
const FORMULAS = 'math, fmath, .mathformula';

/** An editable document inside a dialog page, with a second view that shows its markup. */
export class TextPage {
  readonly parts: EditorParts;
  readonly #rich: boolean;
  #timer: ReturnType<typeof setTimeout> | undefined;
  /** A plain label of several lines and the markup that shows it: left alone, it stays a plain label. */
  #lines: { label: string; markup: string } | undefined;
  /** Nobody has been in the text yet. */
  #isNew = true;

  constructor(page: HTMLElement, options: TextPageOptions) {
    this.#rich = options.rich;
    const cover = document.createElement('div');
    cover.className = 'tvl-iframe-overlay';
    const frame = document.createElement('iframe');
    const area = document.createElement('textarea');
    area.spellcheck = false;
    area.style.display = 'none';
    page.append(cover, frame, area);

    const [view, inner] = editorDocuments().initNoteEditorFrame(frame, options.fontFamily, '14px');
    const { body } = inner;
    this.parts = [frame, view, inner, body, area];
    holdKeysIn(view);
    Object.assign(inner, { tvlHtmlEditorSave: options.save });
    // In line with the dialog's title and buttons.
    body.style.paddingInline = '16px';
    body.spellcheck = getSetting('spellcheck');
    const changes = 'keyup.gxEvents paste.gxEvents cut.gxEvents input.gxEvents compositionend.gxEvents';
    listen(body, changes, (event) => this.#onChange((event as InputEvent).isComposing === true));
    listen(body, 'keydown.gxEvents', ({ key }) => {
      if (key === 'Backspace' || key === 'Delete') passTypeset(inner, key === 'Backspace');
    });
    listen(inner, 'selectionchange.gxEvents', options.refresh);
  }

  get showsMarkup(): boolean {
    return this.parts[4].style.display !== 'none';
  }

  /** Says what belongs here while nothing is written. */
  setHint(hint: string): void {
    this.parts[3].ariaPlaceholder = hint;
    this.#updateHint();
  }

  /** Shows a label: its markup when it is a rich one, else its text. */
  setContent(label: string): void {
    const [, , inner, body, area] = this.parts;
    const markup = stripHtmlMarker(label);
    this.#lines = undefined;
    this.#isNew = true;
    if (this.showsMarkup) {
      body.replaceChildren();
      this.#showMarkup(markup ?? this.#asMarkup(label));
      return;
    }
    area.value = '';
    if (markup === null) {
      const lines = label.replaceAll('\r', '').split('\n');
      body.replaceChildren(...lines.flatMap((line, i) => (i ? [inner.createElement('br'), line] : [line])));
      // A break at the very end would show no line.
      if (lines.length > 1 && lines.at(-1) === '') body.append(inner.createElement('br'));
      if (lines.length > 1) this.#lines = { label, markup: this.#copy().innerHTML };
    } else {
      body.innerHTML = shownHtml(markup);
    }
    this.#updateHint();
    if (this.#rich) this.#renderFormulas();
  }

  /** The content as a label: "" when empty, plain text when nothing is formatted, else marked markup. */
  getContent(): string {
    const copy = this.#copy();
    if (this.#lines?.markup === copy.innerHTML) return this.#lines.label;
    return this.#rich ? readLabel(copy) : readPlainLabel(copy);
  }

  /** Changes between the document and its markup. */
  toggleMarkup(): void {
    const [frame, , , body, area] = this.parts;
    const markup = this.#copy().innerHTML;
    if (this.showsMarkup) {
      frame.style.removeProperty('display');
      area.style.display = 'none';
      body.innerHTML = shownHtml(markup);
      this.#updateHint();
      this.#renderFormulas();
    } else {
      frame.style.display = 'none';
      area.style.removeProperty('display');
      this.#showMarkup(markup);
    }
    this.focus();
  }

  focus(): void {
    const [, view, , body, area] = this.parts;
    if (this.showsMarkup) {
      area.focus();
      return;
    }
    view.focus();
    body.focus();
    if (!this.#isNew) return;
    this.#isNew = false;
    // Who begins to type goes on with the text.
    const selection = view.getSelection();
    selection?.selectAllChildren(body);
    selection?.collapseToEnd();
  }

  stopRendering(): void {
    clearTimeout(this.#timer);
  }

  release(): void {
    this.stopRendering();
    const [frame, view, inner, body, area] = this.parts;
    for (const target of [view, inner, body, area]) unlisten(target, '.gxEvents');
    frame.remove();
  }

  #asMarkup(text: string): string {
    const holder = document.createElement('div');
    holder.textContent = text;
    return holder.innerHTML.replaceAll('\n', '<br>');
  }

  #showMarkup(markup: string): void {
    const area = this.parts[4];
    area.value = formatHtmlSource(stashInlineImages(area, markup), true);
    caretToStart(area);
  }

  /** A copy in a document of its own, where nothing loads or runs, with formulas as text. */
  #copy(): HTMLElement {
    const [, , , body, area] = this.parts;
    const inert = document.implementation.createHTMLDocument('');
    if (this.showsMarkup) {
      inert.body.innerHTML = formatHtmlSource(cleanHtml(restoreInlineImages(area, area.value)));
    } else {
      inert.body.append(...[...body.childNodes].map((node) => inert.importNode(node, true)));
    }
    restoreAddresses(inert.body);
    mathToText(inert.body);
    return inert.body;
  }

  async #renderFormulas(): Promise<void> {
    const body = this.parts[3];
    if (!hasFormula(body.textContent ?? '') && !body.querySelector(FORMULAS)) return;
    await loadTypesetter();
    typesetWritten(body);
    if (body.querySelector(FORMULAS)) this.#shareFormulaStyles();
  }

  /** The typesetter's styles came into the page with the first formula; the frame needs them too. */
  #shareFormulaStyles(): void {
    const inner = this.parts[2];
    if (inner.querySelector('[data-formulas]')) return;
    for (const sheet of document.styleSheets) {
      let rules: CSSRuleList;
      try {
        rules = sheet.cssRules;
      } catch {
        continue;
      }
      if (![...rules].some((rule) => rule.cssText.startsWith('.katex'))) continue;
      const copy = inner.importNode(sheet.ownerNode as Element, true) as HTMLLinkElement;
      if (sheet.href) copy.href = sheet.href;
      copy.dataset.formulas = '';
      inner.head.append(copy);
    }
  }

  #updateHint(): void {
    const body = this.parts[3];
    const hasLines = body.querySelector('li, br + br, div + div') !== null;
    body.classList.toggle('tvl-empty', showsNothing(body) && !hasLines);
  }

  #onChange(composing: boolean): void {
    const body = this.parts[3];
    this.#updateHint();
    for (const frame of body.querySelectorAll('iframe:not([sandbox=""])')) frame.setAttribute('sandbox', '');
    this.stopRendering();
    // A character that is still being composed must not lose its text.
    if (!isAndroidHost() && !composing) this.#timer = setTimeout(() => this.#renderFormulas(), RENDER_DELAY);
  }
}
