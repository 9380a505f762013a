import {
  caretToStart,
  formatHtmlSource,
  handleTabIndent,
  listen,
  restoreInlineImages,
  stashInlineImages,
  translate,
} from '../../core';

/** The markup of a note as text. Embedded pictures stand in it as short references. */
export class SourceView {
  readonly element = document.createElement('textarea');
  /** The text was typed in since it was shown. */
  changed = false;

  constructor(onInput: () => void) {
    Object.assign(this.element, { spellcheck: false, hidden: true, ariaLabel: translate('html_source') });
    listen(this.element, 'keydown.source', handleTabIndent);
    listen(this.element, 'input.source', () => {
      this.changed = true;
      onInput();
    });
  }

  get visible(): boolean {
    return !this.element.hidden;
  }

  get html(): string {
    return restoreInlineImages(this.element, this.element.value);
  }

  show(html: string): void {
    this.element.hidden = false;
    this.element.value = formatHtmlSource(stashInlineImages(this.element, html), true);
    this.changed = false;
    caretToStart(this.element);
  }

  hide(): void {
    this.element.hidden = true;
    this.element.value = '';
  }
}
