/*
 * Shows a symbol as a button that is either plain or switches on and off. The constructor uses a
 * picture already in the element or writes one, then attaches input handling if the button has
 * something to do. The selected and enabled flags are the state; after a change, #show carries
 * them over to classes and ARIA attributes. A press goes through #click, which switches the state
 * first and then reports it.
 */
import { listen } from '../../core';
import { makePressable } from '../pressable';
import { Control } from '../registry';
import { type SymbolValue, symbolHtml, symbolName } from '../symbols';
import { ToolbarIcon } from '../toolbar/toolbarIcon';
import { consume, runHandler } from './galleryItem';

export type SymbolBtnHandler =
  ((button: HTMLElement, selected: boolean, symbol: SymbolValue, event: Event) => void) | null;

export interface SymbolBtnOptions {
  index?: SymbolValue;
  width?: number;
  height?: number;
  /** Negative: a plain button; 0: an on/off button that is off; else one that is on. */
  selected?: number;
  enabled?: boolean;
  synchron?: boolean;
  onClick?: SymbolBtnHandler;
}

/** The picture in a button, for those who write many buttons as one markup text before making them controls. */
export const symbolImageHtml = (symbol: SymbolValue, size: number): string =>
  `<div class="tvl-symbolbtn-image" style="width:${size}px;height:${size}px">${symbolHtml(symbol, size)}</div>`;

/** A button that shows an item symbol or an emoji. */
export class SymbolBtn extends Control {
  readonly #options: SymbolBtnOptions;
  readonly #image: Element;
  readonly #checkable: boolean;
  readonly #size: number;
  /**
   * Made when the button is first selected and kept from then on; later changes only toggle the
   * class.
   */
  #tick: ToolbarIcon | undefined;
  #symbol: SymbolValue;
  #selected: boolean;
  #enabled: boolean;

  constructor(element: HTMLElement, options: SymbolBtnOptions = {}) {
    super(element, '', 'tvl-symbolbtn');
    this.#options = options;
    const { index = -1, width = 64, height = 64, selected = -1 } = options;
    // Fixed for the life of the button: setselected can mark a plain button, but does not turn it
    // into one that switches when pressed.
    this.#checkable = selected >= 0;
    this.#selected = selected > 0;
    this.#enabled = options.enabled ?? true;
    this.#symbol = index;
    // Also the size of the picture, whatever the width: a height of 40.9 gives 40 pixels for both.
    this.#size = Math.trunc(height);
    element.style.width = `${Math.trunc(width)}px`;
    element.style.height = `${this.#size}px`;
    // Markup written beforehand with symbolImageHtml is kept. The picture must then be the first
    // child, because setindex replaces the content of that element.
    if (!element.firstElementChild) element.innerHTML = symbolImageHtml(index, this.#size);
    this.#image = element.firstElementChild!;
    element.ariaLabel = symbolName(index);
    this.#show();
    // A plain button without a handler gets no listeners. An on/off button gets them even without
    // one, since a press still has to switch it.
    if (!this.#checkable && !options.onClick) return;
    makePressable(element, (event) => this.#click(event));
    listen(element, 'click', (event) => {
      // Runs before #click looks at the enabled flag, so clicks on a disabled button are consumed
      // as well.
      consume(event);
      this.#click(event);
    });
  }

  isselected(): boolean {
    return this.#selected;
  }

  /**
   * Does not call onClick; only a press does.
   */
  setselected(flag: boolean): void {
    if (flag === this.#selected) return;
    this.#selected = flag;
    this.#show();
  }

  isenabled(): boolean {
    return this.#enabled;
  }

  setenabled(flag: boolean): void {
    if (flag === this.#enabled) return;
    this.#enabled = flag;
    this.#show();
  }

  setindex(symbol: SymbolValue): void {
    if (symbol === this.#symbol) return;
    this.#symbol = symbol;
    // Replaces only what is inside the picture's element, so its set size and an existing tick
    // remain.
    this.#image.innerHTML = symbolHtml(symbol, this.#size);
    this.element.ariaLabel = symbolName(symbol);
  }

  #show(): void {
    const { element } = this;
    if (this.#selected && !this.#tick) {
      const background = document.createElement('div');
      background.className = 'tvl-symbolbtn-check-background';
      const mark = document.createElement('div');
      mark.className = 'tvl-symbolbtn-check-mark';
      element.append(background, mark);
      this.#tick = new ToolbarIcon(mark, {
        index: 87,
        hilightindex: 86,
        width: 23,
        height: 23,
        border: false,
      });
    }
    element.classList.toggle('tvl-symbolbtn-enabled', this.#enabled);
    element.classList.toggle('tvl-symbolbtn-selected', this.#selected);
    element.ariaDisabled = String(!this.#enabled);
    // Left off plain buttons, because aria-pressed would present them as toggle buttons.
    if (this.#checkable) element.ariaPressed = String(this.#selected);
  }

  /**
   * Presses on a disabled button end here, as its listeners stay attached.
   */
  #click(event: Event): void {
    if (!this.#enabled) return;
    if (this.#checkable) this.setselected(!this.#selected);
    const { onClick, synchron = true } = this.#options;
    // Read after the switch and held for the handler: a button that starts with 0 reports true on
    // the first press and false on the second.
    const selected = this.#selected;
    if (onClick) runHandler(synchron, () => onClick(this.element, selected, this.#symbol, event));
  }
}
