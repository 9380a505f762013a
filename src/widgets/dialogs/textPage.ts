import {
  caretToStart,
  cleanHtml,
  escapeHtml,
  formatHtmlSource,
  getSetting,
  mathToText,
  restoreAddresses,
  restoreInlineImages,
  stashInlineImages,
  stripHtmlMarker,
  unlisten,
} from '../../core';
import { createTextEditor, type TextEditor } from './editorDocument';
import { readLabel, readPlainLabel, showsNothing } from './labelMarkup';

/** Parts of an editor: frame, its window, document and body, and the text area of the markup view. */
export type EditorParts = [HTMLIFrameElement, Window, Document, HTMLElement, HTMLTextAreaElement];

interface TextPageOptions {
  rich: boolean;
  /** The text is a name: signs at its start belong to it. */
  isName: boolean;
  fontFamily: string;
  /** Ctrl or Cmd with S. */
  save: () => void;
  /** The caret moved or the content changed. */
  refresh: () => void;
}

/** An editable document inside a dialog page, with a second view that shows its markup. */
export class TextPage {
  readonly editor: TextEditor;
  readonly #rich: boolean;
  readonly #frame = document.createElement('iframe');
  readonly #area = document.createElement('textarea');
  /** A plain label of several lines and the markup that shows it: left alone, it stays a plain label. */
  #lines: { label: string; markup: string } | undefined;
  /** Nobody has been in the text yet. */
  #isNew = true;
  /** What was selected when the page was left: Firefox forgets it in frames that are hidden. */
  #left: Range | undefined;

  constructor(page: HTMLElement, { rich, isName, fontFamily, save, refresh }: TextPageOptions) {
    this.#rich = rich;
    const cover = document.createElement('div');
    cover.className = 'tvl-iframe-overlay';
    this.#area.spellcheck = false;
    this.#area.style.display = 'none';
    page.append(cover, this.#frame, this.#area);

    const kind = rich ? (isName ? 'name' : 'note') : 'plain';
    this.editor = createTextEditor(this.#frame, { fontFamily, fontSize: '14px', kind });
    const { body } = this.editor;
    this.editor.save = save;
    // In line with the dialog's title and buttons.
    body.style.paddingInline = '16px';
    body.spellcheck = getSetting('spellcheck');
    this.editor.on('change', () => this.#updateHint());
    this.editor.on('state', refresh);
  }

  get parts(): EditorParts {
    const { window: view, document: page, body } = this.editor;
    return [this.#frame, view, page, body, this.#area];
  }

  get showsMarkup(): boolean {
    return this.#area.style.display !== 'none';
  }

  /** Says what belongs here while nothing is written. */
  setHint(hint: string): void {
    this.editor.body.ariaPlaceholder = hint;
    this.#updateHint();
  }

  /** Shows a label: its markup when it is a rich one, else its text. */
  setContent(label: string): void {
    const markup = stripHtmlMarker(label) ?? asMarkup(label);
    this.#lines = undefined;
    this.#isNew = true;
    this.#area.value = '';
    this.editor.setHtml(this.showsMarkup ? '' : markup);
    if (this.showsMarkup) this.#showMarkup(markup);
    else if (stripHtmlMarker(label) === null && label.includes('\n')) {
      this.#lines = { label, markup: this.#copy().innerHTML };
    }
    this.#updateHint();
  }

  /** The content as a label: "" when empty, plain text when nothing is formatted, else marked markup. */
  getContent(): string {
    const copy = this.#copy();
    if (this.#lines?.markup === copy.innerHTML) return this.#lines.label;
    return this.#rich ? readLabel(copy) : readPlainLabel(copy);
  }

  /** Changes between the document and its markup. */
  toggleMarkup(): void {
    const markup = this.#copy().innerHTML;
    const showsMarkup = !this.showsMarkup;
    this.#frame.style.display = showsMarkup ? 'none' : '';
    this.#area.style.display = showsMarkup ? '' : 'none';
    if (showsMarkup) this.#showMarkup(markup);
    else this.editor.setHtml(markup);
    this.#updateHint();
    this.focus();
  }

  /** Call it before the page is hidden. */
  leave(): void {
    const selection = this.editor.window.getSelection();
    this.#left = selection?.rangeCount ? selection.getRangeAt(0).cloneRange() : undefined;
  }

  focus(): void {
    if (this.showsMarkup) {
      this.#area.focus();
      return;
    }
    this.editor.focus();
    const selection = this.editor.window.getSelection();
    if (this.#isNew) {
      // Who begins to type goes on with the text.
      selection?.selectAllChildren(this.editor.body);
      selection?.collapseToEnd();
    } else if (this.#left) {
      selection?.removeAllRanges();
      selection?.addRange(this.#left);
    }
    this.#isNew = false;
    this.#left = undefined;
  }

  release(): void {
    unlisten([this.editor.body, this.#area], '.gxEvents');
    this.editor.release();
    this.#frame.remove();
  }

  #showMarkup(markup: string): void {
    this.#area.value = formatHtmlSource(stashInlineImages(this.#area, markup), true);
    caretToStart(this.#area);
  }

  #copy(): HTMLElement {
    if (!this.showsMarkup) return this.editor.copyContent();
    const { body } = document.implementation.createHTMLDocument('');
    body.innerHTML = formatHtmlSource(cleanHtml(restoreInlineImages(this.#area, this.#area.value)));
    restoreAddresses(body);
    mathToText(body);
    return body;
  }

  #updateHint(): void {
    const { body } = this.editor;
    const hasLines = body.querySelector('li, br + br, div + div, p + p') !== null;
    body.classList.toggle('tvl-empty', showsNothing(body) && !hasLines);
  }
}

/** Plain text as markup, one line below the other. */
function asMarkup(text: string): string {
  const lines = escapeHtml(text.replaceAll('\r', '')).replaceAll('\n', '<br>');
  // A break at the very end would show no line.
  return lines.endsWith('<br>') ? `${lines}<br>` : lines;
}
