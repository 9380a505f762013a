import {
  caretToStart,
  formatHtmlSource,
  handleTabIndent,
  listen,
  restoreInlineImages,
  stashInlineImages,
  translate,
} from '../../core';
import { countSame } from '../editor/newVersion';

const withoutBlanks = (text: string): string => text.replace(/\s/g, '');

/** Where places of a text are in its newer version, in which the lines may be broken differently. */
function movePlaces(before: string, now: string, places: readonly number[]): number[] {
  const [old, fresh] = [withoutBlanks(before), withoutBlanks(now)];
  const [start, end] = countSame(old, fresh, (one, other) => one === other);
  return places.map((place) => {
    const text = before.slice(0, place);
    const passed = withoutBlanks(text).length;
    const isBehind = passed >= old.length - end;
    let left = passed <= start ? passed : fresh.length - (isBehind ? old.length - passed : end);
    let blanks = text.length - text.trimEnd().length;
    let at = 0;
    for (; at < now.length; at++) {
      const isBlank = /\s/.test(now[at]!);
      if (left === 0 && !(isBlank && blanks-- > 0)) break;
      if (!isBlank) left--;
    }
    return at;
  });
}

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

  #format(html: string): string {
    this.changed = false;
    return formatHtmlSource(stashInlineImages(this.element, html), true);
  }

  show(html: string): void {
    this.element.hidden = false;
    this.element.value = this.#format(html);
    caretToStart(this.element);
  }

  /** Shows a newer version of the text. The caret stays where it was written. */
  update(html: string): void {
    const { element } = this;
    const { value, selectionStart, selectionEnd, scrollTop } = element;
    element.value = this.#format(html);
    const [start, end] = movePlaces(value, element.value, [selectionStart, selectionEnd]);
    element.setSelectionRange(start!, end!);
    element.scrollTop = scrollTop;
  }

  hide(): void {
    this.element.hidden = true;
    this.element.value = '';
  }
}
