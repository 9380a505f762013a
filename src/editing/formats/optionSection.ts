/*
 * Fills a popup section with one button for each fixed option of a format kind. The option's id is
 * stored on its element, where both the click handler and the marking of the present choice read
 * it back.
 */
import { makeElement, translate } from '../../core';
import { markChoice } from './colorSection';
import { type FormatKind, getFormatOptions } from './formatOptions';
import type { FormatPopup } from './formatPopup';
import { getFormatPreviewSvg } from './formatPreviews';
import { bindTapClick } from './tapClick';

/** The choice among the fixed options of a format, each with a picture of it. */
export class OptionSection {
  readonly #list = document.createElement('div');

  constructor(
    popup: FormatPopup,
    className: string,
    title: string,
    kind: FormatKind,
    choose: (id: string) => void,
  ) {
    this.#list.className = 'tvl-ctx-options';
    for (const { id, value, label } of getFormatOptions(kind)) {
      const option = document.createElement('div');
      option.className = `tvl-ctx-option tvl-pressable ${id}`;
      option.role = 'button';
      option.tabIndex = 0;
      // This id is what choose receives later, not the value; the caller translates it.
      option.dataset.choice = id;
      const preview = document.createElement('span');
      preview.className = 'tvl-ctx-preview';
      preview.innerHTML = getFormatPreviewSvg(kind, value);
      const name = makeElement('tvl-ctx-label', translate(label), 'span');
      option.append(preview, name);
      this.#list.append(option);
    }
    popup.addSection(className, title).append(this.#list);
    // One binding on the list serves all options. The popup is closed before the choice is passed
    // on.
    bindTapClick(this.#list, '.tvl-ctx-option', ({ dataset }) => {
      popup.close();
      choose(dataset.choice!);
    });
  }

  /**
   * Goes through all options, so the earlier mark is cleared as well; an id that matches none
   * leaves nothing marked.
   */
  mark(id: string): void {
    for (const option of this.#list.children as Iterable<Element> as Iterable<HTMLElement>) {
      markChoice(option, option.dataset.choice === id);
    }
  }
}
