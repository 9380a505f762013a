/*
 * Makes an element of fixed size into a button with a picture, which can also be switched on and
 * off. The element may arrive empty or with its picture already inside, as when a pane parses many
 * buttons from one text. Enabled and selected come from the base class, and showState turns them
 * into classes and a tick. A click changes the state first and then tells the handler.
 */
import { makeClickable, runHandler } from '../../pressable';
import { PressableControl, type PressState } from '../../pressableControl';
import { type SymbolValue, symbolHtml, symbolName } from '../../symbols';
import { ToolbarIcon } from '../../toolbar/toolbarIcon';

type SymbolBtnHandler =
  ((button: HTMLElement, selected: boolean, symbol: SymbolValue, event: Event) => void) | null;

interface SymbolBtnOptions extends PressState {
  index?: SymbolValue;
  width?: number;
  height?: number;
  synchron?: boolean;
  onClick?: SymbolBtnHandler;
}

/** The picture in a button, for those who write many buttons as one markup text before making them controls. */
export const symbolImageHtml = (symbol: SymbolValue, size: number): string =>
  `<div class="tvl-symbolbtn-image" style="width:${size}px;height:${size}px">${symbolHtml(symbol, size)}</div>`;

/** A button that shows an item symbol or an emoji. */
export class SymbolBtn extends PressableControl {
  readonly #options: SymbolBtnOptions;
  readonly #image: Element;
  readonly #size: number;
  #tick: ToolbarIcon | undefined;
  #symbol: SymbolValue;

  constructor(element: HTMLElement, options: SymbolBtnOptions = {}) {
    super(element, '', 'tvl-symbolbtn', options);
    this.#options = options;
    const { index = -1, width = 64, height = 64 } = options;
    this.#symbol = index;
    this.#size = Math.trunc(height);
    element.style.width = `${Math.trunc(width)}px`;
    element.style.height = `${this.#size}px`;
    // An existing first child is taken to be the picture and kept, so it has to be made for the
    // same symbol and size.
    if (!element.firstElementChild) element.innerHTML = symbolImageHtml(index, this.#size);
    this.#image = element.firstElementChild!;
    element.ariaLabel = symbolName(index);
    this.showState();
    // A button that neither toggles nor has a handler is not made clickable.
    if (this.toggles || options.onClick) makeClickable(element, (event) => this.#click(event));
  }

  setindex(symbol: SymbolValue): void {
    if (symbol === this.#symbol) return;
    this.#symbol = symbol;
    this.#image.innerHTML = symbolHtml(symbol, this.#size);
    this.element.ariaLabel = symbolName(symbol);
  }

  protected override showState(): void {
    super.showState();
    const { element } = this;
    // The tick is built when the button is first selected, which spares the work for those that
    // never are. Afterwards it stays in the element and just the class changes.
    if (this.selected && !this.#tick) {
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
    element.classList.toggle('tvl-symbolbtn-enabled', this.enabled);
    element.classList.toggle('tvl-symbolbtn-selected', this.selected);
  }

  #click(event: Event): void {
    if (!this.enabled) return;
    if (this.toggles) this.setselected(!this.selected);
    const { onClick, synchron = true } = this.#options;
    // Taken now, so a handler that runs later gets the state that this click produced.
    const selected = this.selected;
    if (onClick) runHandler(synchron, () => onClick(this.element, selected, this.#symbol, event));
  }
}
