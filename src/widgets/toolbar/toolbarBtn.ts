/*
 * Builds a button on a given element and turns pointer and key events into calls of the caller's
 * handlers. Press and click are separate steps: a pointer reaches each through its own binding,
 * while a key runs both in a row. An on/off button flips in just one of them, in the press if
 * there is a press handler and otherwise in the click. Hovering, handled presses and clicks end in
 * showState, which derives classes, cursor and colours from the current state.
 */
import { bindMouseOrTouchEvent, listen } from '../../core';
import { consume, makePressable } from '../pressable';
import { PressableControl, type PressState } from '../pressableControl';
import { type IconReference, isIcon, ToolbarIcon } from './toolbarIcon';

/** Colours of a button's states as CSS texts. What is left out or empty is decided by the style sheet. */
export interface ToolbarColors {
  'text-color'?: string;
  'text-color-hilighted'?: string;
  'text-color-selected'?: string;
  'text-color-selected-hilighted'?: string;
  'text-color-disabled'?: string;
  'background-color'?: string;
  'background-color-hilighted'?: string;
  'background-color-selected'?: string;
  'background-color-selected-hilighted'?: string;
  'background-color-disabled'?: string;
}

/**
 * For an on/off button, `selected` is the state after the flip.
 */
export type ButtonHandler = ((button: HTMLElement, selected: boolean, event: Event) => void) | null;
export type ButtonHoverHandler = ((button: HTMLElement, event: Event) => void) | null;

export interface ToolbarBtnOptions extends ToolbarColors, PressState {
  id?: string;
  /** Markup of the program's own, never data. */
  text?: string;
  tooltip?: string;
  iconindex?: IconReference;
  iconhilightindex?: IconReference;
  /** The button sits on a bar that is scrolled by swiping: such a swipe clicks nothing. */
  scrollable?: boolean;
  keepfocus?: boolean;
  vertical?: boolean;
  'round-left'?: boolean;
  'round-right'?: boolean;
  onClick?: ButtonHandler;
  /**
   * With this handler an on/off button flips on the press, no longer on the click.
   */
  onMouseDown?: ButtonHandler;
  onMouseEnter?: ButtonHoverHandler;
}

/** A button with an icon, a text or both, and perhaps an on/off state. */
export class ToolbarBtn extends PressableControl {
  readonly #options: ToolbarBtnOptions;
  readonly #icon: ToolbarIcon | undefined;
  /**
   * Also tracked while the button is disabled; showState decides whether it is seen.
   */
  #hovered = false;

  constructor(element: HTMLElement, options: ToolbarBtnOptions = {}) {
    super(element, options.id, 'tvl-toolbarbtn', options);
    this.#options = options;
    // A left-out icon means icon 0, so a button with text alone has to pass a negative index.
    const { text = '', iconindex = 0, scrollable = false, keepfocus = false } = options;
    const { classList } = element;
    classList.add(options.vertical ? 'tvl-toolbarbtn-vertical' : 'tvl-toolbarbtn-horizontal');
    classList.toggle('tvl-toolbarbtn-round-left', options['round-left'] ?? false);
    classList.toggle('tvl-toolbarbtn-round-right', options['round-right'] ?? false);
    if (isIcon(iconindex)) {
      const holder = document.createElement('div');
      holder.className = 'tvl-toolbarbtn-icon';
      element.append(holder);
      // The whole button is the hover element, so the icon changes even when the pointer is over
      // the text.
      this.#icon = new ToolbarIcon(holder, {
        index: iconindex,
        hilightindex: options.iconhilightindex ?? 0,
        width: 23,
        height: 23,
        border: false,
        enabled: this.enabled,
        hover: element,
      });
      classList.toggle('tvl-toolbarbtn-pure-icon', !text);
    } else {
      classList.add('tvl-toolbarbtn-pure-text');
    }
    if (text) {
      const holder = document.createElement('div');
      holder.className = 'tvl-toolbarbtn-text';
      holder.innerHTML = text;
      element.append(holder);
    }
    makePressable(element, (event) => this.#pressKey(event), { keepFocus: keepfocus });
    if (options.tooltip) this.settooltip(options.tooltip);
    // Reads #options and #icon, so it has to come after both are set.
    this.showState();
    this.#bind(scrollable);
  }

  seticonindex(index: IconReference, hilightIndex: IconReference): void {
    // Does nothing on a button that was built without an icon.
    this.#icon?.seticonindex(index, hilightIndex);
  }

  settooltip(text: string): void {
    this.element.title = text;
    // A button with a text is named by that text; one with an icon alone needs the tooltip as its
    // name.
    if (!this.#options.text) this.element.ariaLabel = text;
  }

  getid(): string {
    return this.#options.id ?? '';
  }

  /** Drops the hover look of a button whose bar is hidden under the pointer. */
  resethover(): void {
    if (this.#hovered) this.#hover(false);
  }

  #bind(scrollable: boolean): void {
    const { element } = this;
    const { onClick, onMouseDown, onMouseEnter } = this.#options;
    bindMouseOrTouchEvent(element, 'mouseenter', (event) => {
      this.#hover(true);
      if (this.enabled) onMouseEnter?.(element, event);
    });
    bindMouseOrTouchEvent(element, 'mouseleave', () => this.#hover(false));
    // An on/off button needs the click even without a handler, because #click flips it.
    if (onClick || (this.toggles && !onMouseDown)) {
      const click = (event: Event) => {
        consume(event);
        this.#click(event);
      };
      // The browser sends no click after a touch that scrolled, so a swipe along the bar triggers
      // nothing.
      if (scrollable) listen(element, 'click', click);
      else bindMouseOrTouchEvent(element, 'click', click);
    }
    if (!scrollable || (onMouseDown && this.enabled)) {
      bindMouseOrTouchEvent(element, 'mousedown', (event) => {
        consume(event);
        this.#press(event);
      });
    }
  }

  /**
   * The flip conditions of the two steps exclude each other, so one key flips once: with both
   * handlers, an unselected on/off button becomes selected in #press, and #click passes on that
   * same true.
   */
  #pressKey(event: Event): void {
    this.#press(event);
    this.#click(event);
  }

  #press(event: Event): void {
    const { onMouseDown } = this.#options;
    if (!this.enabled || !onMouseDown) return;
    // Flipped before the call, so that the handler gets the new state; showState follows it and so
    // also shows what the handler changed.
    if (this.toggles) this.selected = !this.selected;
    onMouseDown(this.element, this.selected, event);
    this.showState();
  }

  #click(event: Event): void {
    if (!this.enabled) return;
    const { onClick, onMouseDown } = this.#options;
    // With a press handler the flip has already happened in #press; a second one here would undo
    // it.
    if (this.toggles && !onMouseDown) this.selected = !this.selected;
    onClick?.(this.element, this.selected, event);
    this.showState();
  }

  #hover(hovered: boolean): void {
    this.#hovered = hovered;
    this.showState();
  }

  protected override showState(): void {
    super.showState();
    const { element, selected } = this;
    // Cheap to repeat: the icon returns at once when the flag has not changed.
    this.#icon?.setenabled(this.enabled);
    element.classList.toggle('tvl-toolbarbtn-enabled', this.enabled);
    element.classList.toggle('tvl-selected', selected);
    element.classList.toggle('tvl-toolbarbtn-hover', this.#hovered && this.enabled);
    // The suffix completes the option names. Disabled outranks selected, and selected outranks
    // hovered: a hovered, selected on/off button reads 'text-color-selected-hilighted', while one
    // that does not toggle stays at 'text-color-selected'.
    let state = '';
    if (!this.enabled) state = '-disabled';
    else if (selected) state = this.#hovered && this.toggles ? '-selected-hilighted' : '-selected';
    else if (this.#hovered) state = '-hilighted';
    element.style.cursor = !this.enabled || (selected && !this.toggles) ? 'default' : '';
    // An empty text removes the inline colour, so that the previous state's colour does not linger
    // and the style sheet applies again.
    element.style.color = this.#options[`text-color${state}` as keyof ToolbarColors] ?? '';
    element.style.backgroundColor = this.#options[`background-color${state}` as keyof ToolbarColors] ?? '';
  }
}
