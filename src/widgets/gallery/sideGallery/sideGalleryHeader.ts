/*
 * Builds the bar at the top of a side gallery as a one-row table and passes presses on its
 * controls to callbacks. The constructor adds the cells in display order; text button and pin
 * exist only if their options are given. The pinned state is not kept here: SideGallery holds it
 * and calls showPinned after setting it, so a click on the pin reaches the icon by way of the
 * panel.
 */
import { listen } from '../../../core';
import { makePressable } from '../../pressable';
import { type ButtonHandler, ToolbarBtn } from '../../toolbar/toolbarBtn';
import { ToolbarIcon } from '../../toolbar/toolbarIcon';

const drawIcon = (paths: string) =>
  `<svg width="19" height="19" viewBox="0 0 24 24" fill="none" stroke="currentColor" stroke-width="2" stroke-linecap="round" stroke-linejoin="round" focusable="false">${paths}</svg>`;
/**
 * The head attributes go straight after "<path", so a value that is not empty must begin with a
 * space. With none, the head inherits fill "none" from the svg and stays an outline.
 */
const drawPin = (head: string) =>
  drawIcon(`<path${head} d="M9 3.5h6l-1 6.5 3.5 3.5h-11L10 10z"/><path d="M12 13.5V21"/>`);

const pinIcon = drawPin('');
const pinnedIcon = drawPin(' fill="currentColor"');
const closeIcon = drawIcon('<path d="M6 6l12 12M18 6L6 18"/>');

interface SideGalleryHeaderOptions {
  text: string;
  closeTooltip: string;
  onClose: () => void;
  pin?: { tooltip: string; onClick: () => void };
  textButton?: { text: string; tooltip: string; selected: number; onClick: ButtonHandler };
}

/**
 * Title, text button, pin and close button of a side gallery. Scripts find them as the cells of a table with one
 * row, the close button in the last.
 */
export class SideGalleryHeader {
  readonly element = document.createElement('div');
  /**
   * Undefined without the textButton option, so callers reach it with "?.".
   */
  readonly textButton: ToolbarBtn | undefined;
  readonly #row: HTMLTableRowElement;
  readonly #title: HTMLElement;
  readonly #pin: ToolbarIcon | undefined;

  constructor({ text, closeTooltip, onClose, pin, textButton }: SideGalleryHeaderOptions) {
    this.element.className = 'tvl-sidegalleryheader';
    const table = document.createElement('table');
    table.role = 'presentation';
    this.element.append(table);
    this.#row = table.insertRow();
    this.#title = this.#row.insertCell();
    this.#title.className = 'tvl-sidegalleryheader-title';
    this.#title.role = 'heading';
    this.#title.ariaLevel = '2';
    this.#title.innerHTML = text;
    if (textButton) {
      this.textButton = new ToolbarBtn(this.#addBlock('tvl-sidegalleryheader-text-btn'), {
        text: textButton.text,
        tooltip: textButton.tooltip,
        iconindex: -1,
        iconhilightindex: -1,
        selected: textButton.selected,
        keepfocus: true,
        'round-left': true,
        'round-right': true,
        onClick: textButton.onClick,
      });
    }
    if (pin) this.#pin = this.#addIcon('tvl-sidegalleryheader-pin', pinIcon, pin.tooltip, pin.onClick);
    // Must stay the last cell added: insertCell without an index appends to the end of the row.
    this.#addIcon('tvl-sidegalleryheader-close', closeIcon, closeTooltip, onClose);
  }

  /**
   * Gives the title without its tags, "<b>Styles</b>" as "Styles", which SideGallery uses to name
   * its region.
   */
  get text(): string {
    return this.#title.textContent ?? '';
  }

  setText(text: string): void {
    this.#title.textContent = text;
  }

  showPinned(pinned: boolean): void {
    // SideGallery reports its pinned state here even when the header was made without a pin.
    if (!this.#pin) return;
    this.#pin.seticonindex(pinned ? pinnedIcon : pinIcon, -1);
    this.#pin.element.ariaPressed = String(pinned);
  }

  /**
   * Returns the div inside the new cell, not the cell; the class name sits on that div too.
   */
  #addBlock(className: string): HTMLElement {
    const block = document.createElement('div');
    block.className = className;
    this.#row.insertCell().append(block);
    return block;
  }

  #addIcon(className: string, icon: string, tooltip: string, onClick: () => void): ToolbarIcon {
    const element = this.#addBlock(className);
    // The icons contain no text, so the tooltip also serves as their accessible name.
    element.title = element.ariaLabel = tooltip;
    makePressable(element, onClick);
    listen(element, 'click', onClick);
    return new ToolbarIcon(element, { index: icon, hilightindex: -1, width: 19, height: 19 });
  }
}
