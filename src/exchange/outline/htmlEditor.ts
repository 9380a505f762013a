import { readingFont } from '../../core';
import { createTextEditor, type TextEditor } from '../../widgets';
import type { TextField } from '../dialogs/importDialog';

/** An editable page for outlines that are pasted from other ones. Its text is HTML, "" when it shows none. */
export class HtmlEditor implements TextField {
  readonly element = document.createElement('iframe');
  #editor: TextEditor | undefined;

  constructor(title: string) {
    this.element.className = 'tvl-html-editor';
    this.element.title = title;
  }

  /** The frame has a document only while it stands in the page. */
  open(): TextEditor {
    this.#editor ??= createTextEditor(this.element, { fontFamily: readingFont, fontSize: '14px' });
    return this.#editor;
  }

  get text(): string {
    const content = this.open().copyContent();
    return content.textContent?.trim() ? content.innerHTML : '';
  }
  set text(html: string) {
    this.open().setHtml(html);
  }

  replace(html: string): void {
    this.open().replaceHtml(html);
    this.focus();
  }

  focus(): void {
    const editor = this.open();
    const selection = editor.window.getSelection();
    // Its frame has just come back into the page: one goes on at the end of the last line.
    if (!selection?.rangeCount) {
      let last: Node = editor.body;
      while (last.lastChild) last = last.lastChild;
      selection?.collapse(last, last.textContent!.length);
    }
    editor.focus();
  }
}
