import { cleanHtml } from '../../core';
import { editorDocuments } from '../../notes';
import type { TextEditor } from '../dialogs/importDialog';

const font = '-apple-system,BlinkMacSystemFont,"Segoe UI",Roboto,Helvetica,Arial,sans-serif';

/** An editable page for outlines that are pasted from other ones. Its text is HTML, "" when it shows none. */
export class HtmlEditor implements TextEditor {
  readonly element = document.createElement('iframe');
  #page: Document | undefined;

  constructor(title: string) {
    this.element.className = 'tvl-html-editor';
    this.element.title = title;
  }

  /** The frame has a document only while it stands in the page. */
  get #body(): HTMLElement {
    this.#page ??= editorDocuments.initNoteEditorFrame(this.element, font, '14px')[1];
    return this.#page.body;
  }

  get text(): string {
    return this.#body.textContent?.trim() ? this.#body.innerHTML : '';
  }
  set text(html: string) {
    this.#body.innerHTML = cleanHtml(html);
  }

  focus(): void {
    this.#body.focus();
  }
}
