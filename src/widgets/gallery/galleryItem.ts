import { bindMouseOrTouchEvent, listen, type Rgb, toCssRgb } from '../../core';
import { makePressable } from '../pressable';
import { Control, controlOf } from '../registry';
import { type IconReference, isIcon, ToolbarIcon } from '../toolbar/toolbarIcon';

export type EntryHandler = ((entry: HTMLElement, selected: boolean, event: Event) => void) | null;

export interface GalleryItemOptions {
  id?: string;
  /** Markup; names from the knowledge base come escaped. */
  text?: string;
  tooltip?: string;
  iconindex?: IconReference;
  iconhilightindex?: IconReference;
  /** Hovering the entry highlights all entries above it too. */
  hilightallabove?: boolean;
  colorfield?: Rgb;
  /** Negative: a plain action; 0: a switch that is off; else one that is on. */
  selected?: number;
  enabled?: boolean;
  notclickable?: boolean;
  scrollable?: boolean;
  /** False: the handler runs 25 ms after the click, when the new look is on the screen. */
  synchron?: boolean;
  onClick?: EntryHandler;
}

/** An entry as it is described to a gallery. */
export type GalleryEntry = [
  id: string,
  text: string,
  tooltip: string,
  icon: IconReference,
  hilightIcon: IconReference,
  selected: number,
  enabled: boolean,
  synchron: boolean,
  onClick?: EntryHandler,
];

/** Runs a handler at once, or when the screen shows what the click has changed. */
export function runHandler(synchron: boolean, handler: () => void): void {
  if (synchron) handler();
  else setTimeout(handler, 25);
}

/** An entry of a gallery: an action, a switch, or one choice of a list. */
export class GalleryItem extends Control {
  readonly #options: GalleryItemOptions;
  readonly #icon: ToolbarIcon | undefined;
  readonly #checkable: boolean;
  #tick: ToolbarIcon | undefined;
  #selected: boolean;
  #enabled: boolean;
  #notClickable: boolean;

  constructor(element: HTMLElement, options: GalleryItemOptions = {}) {
    super(element, options.id, 'tvl-gallery-item');
    this.#options = options;
    const { iconindex = 0, selected = -1, colorfield, text = '' } = options;
    this.#checkable = selected >= 0;
    this.#selected = selected > 0;
    this.#enabled = options.enabled ?? true;
    this.#notClickable = options.notclickable ?? false;
    if (options.tooltip) element.title = options.tooltip;
    if (isIcon(iconindex)) {
      const holder = this.#add('tvl-gallery-item-icon');
      this.#icon = new ToolbarIcon(holder, {
        index: iconindex,
        hilightindex: options.iconhilightindex ?? 0,
        width: 23,
        height: 23,
        border: false,
        enabled: this.#enabled,
        notclickable: this.#notClickable,
        hover: element,
      });
    } else if (colorfield) {
      this.#add('tvl-gallery-item-colorfield').style.backgroundColor = toCssRgb(colorfield);
    }
    this.#add('tvl-gallery-item-text').innerHTML = text;
    if (this.#checkable) this.#add('tvl-gallery-item-switch').ariaHidden = 'true';
    element.classList.toggle('tvl-gallery-item-checkable', this.#checkable);
    element.classList.toggle('tvl-gallery-item-hilightabove', options.hilightallabove ?? false);
    makePressable(element, (event) => this.#click(event));
    this.#show();
    this.#bind();
  }

  isselected(): boolean {
    return this.#selected;
  }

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
    this.#icon?.setenabled(flag);
    this.#show();
  }

  setnotclickable(flag: boolean): void {
    if (flag === this.#notClickable) return;
    this.#notClickable = flag;
    this.#icon?.setnotclickable(flag);
    this.#show();
  }

  sethilighted(flag: boolean): void {
    if (!this.#enabled || this.#notClickable) return;
    this.element.classList.toggle('tvl-gallery-item-hilighted', flag);
    const hilightIndex = this.gethilighticonindex();
    this.#icon?.seticonindex(flag ? hilightIndex : this.geticonindex(), hilightIndex);
  }

  getid(): string {
    return this.#options.id ?? '';
  }

  geticonindex(): IconReference {
    return this.#options.iconindex ?? 0;
  }

  gethilighticonindex(): IconReference {
    return this.#options.iconhilightindex ?? 0;
  }

  getcolorfield(): Rgb | undefined {
    return this.#options.colorfield;
  }

  #add(className: string): HTMLElement {
    const part = document.createElement('div');
    part.className = className;
    this.element.append(part);
    return part;
  }

  #show(): void {
    const { element } = this;
    if (this.#selected && !this.#tick) {
      this.#add('tvl-gallery-item-check-background');
      this.#tick = new ToolbarIcon(this.#add('tvl-gallery-item-check-mark'), {
        index: 87,
        hilightindex: 86,
        width: 23,
        height: 23,
        border: false,
        hover: element,
      });
    }
    element.classList.toggle('tvl-gallery-item-selected', this.#selected);
    element.classList.toggle('tvl-gallery-item-enabled', this.#enabled);
    element.classList.toggle('tvl-gallery-item-notclickable', this.#notClickable);
    element.ariaDisabled = String(!this.#enabled);
    element.ariaPressed = this.#checkable || this.#selected ? String(this.#selected) : null;
  }

  #bind(): void {
    const { element } = this;
    bindMouseOrTouchEvent(element, 'mouseenter', () => this.#hover(true));
    bindMouseOrTouchEvent(element, 'mouseleave', () => this.#hover(false));
    const click = (event: Event) => {
      consume(event);
      this.#click(event);
    };
    if (this.#options.scrollable ?? true) {
      listen(element, 'click', click);
    } else {
      bindMouseOrTouchEvent(element, 'click', click);
      bindMouseOrTouchEvent(element, 'mousedown', consume);
    }
  }

  #click(event: Event): void {
    if (!this.#enabled || this.#notClickable) return;
    this.#hover(false);
    if (this.#checkable) this.setselected(!this.#selected);
    const { onClick, synchron = true } = this.#options;
    const selected = this.#selected;
    if (onClick) runHandler(synchron, () => onClick(this.element, selected, event));
  }

  #hover(hovered: boolean): void {
    this.element.classList.toggle('tvl-gallery-item-hover', hovered);
    if (!this.#options.hilightallabove) return;
    let above = this.element.previousElementSibling;
    for (; above; above = above.previousElementSibling) controlOf(above, GalleryItem)?.sethilighted(hovered);
  }
}

export function consume(event: Event): void {
  event.preventDefault();
  event.stopPropagation();
}
