/*
 * Combines a slider with an icon, a name and the current value, where a press on the name area
 * runs a separate handler. createSliderEntry turns a positional entry into named options and
 * constructs the item from them. Each slider callback first passes through a wrapper that redraws
 * the value and then calls the caller's handler. Values set from code take the shorter path
 * through setvalue, which updates the text and the slider itself.
 */
import { bindMouseOrTouchEvent, listen, translate } from '../../core';
import { makePressable } from '../pressable';
import { Control } from '../registry';
import { type Caption, type IconReference, ToolbarIcon } from '../toolbar/toolbarIcon';
import { Slider } from '../toolkit/slider';

type SliderHandler = ((entry: HTMLElement, value: number, event?: Event) => void) | null;
type SliderClickHandler = ((entry: HTMLElement, event: Event) => void) | null;

interface SliderGalleryItemOptions {
  id?: string;
  text?: string;
  tooltip?: string;
  iconindex?: IconReference;
  iconhilightindex?: IconReference;
  min?: number;
  max?: number;
  step?: number;
  value?: number;
  suffix?: string;
  /** A click on the label; the caller resets the value. */
  onClick?: SliderClickHandler;
  onStart?: SliderHandler;
  onSlide?: SliderHandler;
  onStop?: SliderHandler;
}

/** A slider entry as it is described to a gallery. */
export type SliderEntry = [
  ...caption: Caption,
  min: number,
  max: number,
  step: number,
  value: number,
  suffix: string,
  onClick?: SliderClickHandler,
  onStart?: SliderHandler,
  onSlide?: SliderHandler,
  onStop?: SliderHandler,
];

/**
 * Takes the entry apart by position, so the order here must match SliderEntry. Handlers may be
 * left off from the end: an entry that stops after onClick gives undefined for the other three,
 * and the item skips them.
 */
export function createSliderEntry(element: HTMLElement, entry: SliderEntry): SliderGalleryItem {
  const [id, text, tooltip, iconindex, iconhilightindex, min, max, step, value, suffix, ...handlers] = entry;
  const [onClick, onStart, onSlide, onStop] = handlers;
  const look = { id, text, tooltip, iconindex, iconhilightindex };
  const range = { min, max, step, value, suffix };
  return new SliderGalleryItem(element, { ...look, ...range, onClick, onStart, onSlide, onStop });
}

/** A slider with its name and value; a click on these resets it. */
export class SliderGalleryItem extends Control {
  readonly #label = document.createElement('span');
  readonly #valueLabel = document.createElement('span');
  readonly #slider: Slider;
  readonly #suffix: string;
  /**
   * Markup of the name, kept because the label is rebuilt from it whenever a value is shown.
   */
  #text: string;

  constructor(element: HTMLElement, options: SliderGalleryItemOptions = {}) {
    super(element, options.id, 'tvl-slider-gallery-item');
    const { text = '', suffix = '', value = 50, onClick, onStart, onSlide, onStop } = options;
    this.#text = text;
    this.#suffix = suffix;

    const reset = document.createElement('div');
    reset.className = 'tvl-slider-gallery-item-reset-btn';
    const icon = document.createElement('span');
    reset.append(icon, this.#label);
    new ToolbarIcon(icon, {
      index: options.iconindex ?? 0,
      hilightindex: options.iconhilightindex ?? 0,
      width: 31,
      height: 31,
      border: false,
      hover: reset,
    });
    // The modern look gives the value an element of its own beside the name; otherwise the value
    // is part of the label's text.
    if (this.modern) {
      element.classList.add('tvl-slider-modern');
      this.#label.className = 'tvl-slider-label';
      this.#valueLabel.className = 'tvl-slider-value';
      reset.append(this.#valueLabel);
      // An empty tooltip also falls back to the translated one.
      reset.title = options.tooltip || translate('slider_reset_tooltip');
    }
    bindMouseOrTouchEvent(reset, 'mouseenter', () => reset.classList.add('tvl-slider-reset-btn-hover'));
    bindMouseOrTouchEvent(reset, 'mouseleave', () => reset.classList.remove('tvl-slider-reset-btn-hover'));
    // The press changes neither the text nor the slider; a handler that wants another value has to
    // call setvalue.
    makePressable(reset, (event) => onClick?.(element, event));
    listen(reset, 'click', (event) => onClick?.(element, event));

    const track = document.createElement('div');
    track.className = 'tvl-slider-gallery-item-slider';
    element.append(reset, track);
    // Redraws the number before the caller's handler runs, so the display follows the slider even
    // where the handler is null or missing.
    const notify = (handler: SliderHandler | undefined) => (now: number, event?: Event) => {
      this.#showValue(now);
      handler?.(element, now, event);
    };
    this.#slider = new Slider(track, {
      min: options.min ?? 0,
      max: options.max ?? 100,
      step: options.step ?? 5,
      value,
      label: plainText(text),
      valueText: (now) => now + suffix,
      start: notify(onStart),
      slide: notify(onSlide),
      stop: notify(onStop),
    });
    // The label is still empty at this point; this writes the initial text.
    this.#showValue(value);
  }

  /** Shows a value without calling anyone. */
  setvalue(value: number | string): void {
    // Text such as "40" is accepted too: the display parses it itself, while the slider gets it as
    // a number.
    this.#showValue(value);
    this.#slider.setvalue(Number(value));
  }

  /** The label takes the text at its next change of value. */
  settext(text: string): void {
    this.#text = text;
    this.#slider.setlabel(plainText(text));
  }

  #showValue(value: number | string): void {
    // Cuts off decimals for display only. With the text "Blur", the suffix "%" and the value 12.7,
    // the label reads "Blur: 12%"; in the modern look it reads "Blur" and the value label "12%".
    const shown = `${Number.parseInt(String(value), 10)}${this.#suffix}`;
    this.#label.innerHTML = this.modern ? this.#text : `${this.#text}: ${shown}`;
    // Outside the modern look this element was never attached, so the write shows nothing.
    this.#valueLabel.textContent = shown;
  }
}

/**
 * Reduces markup to its text for the slider's label: "<b>Size</b> &amp; more" becomes "Size &
 * more".
 */
function plainText(markup: string): string {
  return new DOMParser().parseFromString(markup, 'text/html').body.textContent ?? '';
}
