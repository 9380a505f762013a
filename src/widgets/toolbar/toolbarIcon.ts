import { bindMouseOrTouchEvent } from '../../core';
import { iconSvg } from '../icons';
import { Control } from '../registry';

/** An index of the icon table (negative: no icon), or SVG markup that is drawn as it is. */
export type IconReference = number | string;

/** How the description of every button and entry begins. */
export type Caption = [
  id: string,
  text: string,
  tooltip: string,
  icon: IconReference,
  hilightIcon: IconReference,
];

export const isIcon = (reference: IconReference): boolean => typeof reference === 'string' || reference >= 0;

interface ToolbarIconOptions {
  index?: IconReference;
  /** Drawn while the pointer is over the hover element. */
  hilightindex?: IconReference;
  width?: number;
  height?: number;
  /** Fill of the round box while hovered; empty leaves it to the style sheet. */
  color?: string;
  /** The box is a circle that fills while hovered. */
  border?: boolean;
  enabled?: boolean;
  notclickable?: boolean;
  /** Whose hovering switches the icon; by default the control's own element. */
  hover?: HTMLElement | null;
}

/** One icon in a square box, with a variant for the time that the pointer is over it. */
export class ToolbarIcon extends Control {
  readonly #icon = document.createElement('span');
  readonly #color: string;
  readonly #border: boolean;
  #index: IconReference;
  #hilightIndex: IconReference;
  #enabled: boolean;
  #notClickable: boolean;
  #hovered = false;
  #drawn = '';

  constructor(element: HTMLElement, options: ToolbarIconOptions = {}) {
    super(element, '', 'tvl-toolbaricon-background');
    const { width = 29, height = 29, hover } = options;
    this.#index = options.index ?? 0;
    this.#hilightIndex = options.hilightindex ?? 0;
    this.#color = options.color ?? '';
    this.#border = options.border ?? true;
    this.#enabled = options.enabled ?? true;
    this.#notClickable = options.notclickable ?? false;
    element.classList.toggle('tvl-toolbaricon-background-border', this.#border);
    element.style.width = `${width}px`;
    element.style.height = `${height}px`;
    this.#icon.className = 'tvl-toolbaricon-icon';
    this.#icon.ariaHidden = 'true';
    element.append(this.#icon);
    bindMouseOrTouchEvent(hover ?? element, 'mouseenter', () => this.#hover(true));
    bindMouseOrTouchEvent(hover ?? element, 'mouseleave', () => this.#hover(false));
    this.#draw();
  }

  seticonindex(index: IconReference, hilightIndex: IconReference): void {
    this.#index = index;
    this.#hilightIndex = hilightIndex;
    this.#draw();
  }

  isenabled(): boolean {
    return this.#enabled;
  }

  setenabled(flag: boolean): void {
    if (flag === this.#enabled) return;
    if (!flag) this.#hover(false);
    this.#enabled = flag;
    this.#draw();
  }

  setnotclickable(flag: boolean): void {
    if (flag === this.#notClickable) return;
    if (flag) this.#hover(false);
    this.#notClickable = flag;
    this.#draw();
  }

  #hover(hovered: boolean): void {
    if (!this.#enabled || this.#notClickable || hovered === this.#hovered) return;
    this.#hovered = hovered;
    this.#draw();
    if (!this.#border) return;
    this.element.classList.toggle('tvl-toolbaricon-hover', hovered);
    this.element.style.backgroundColor = hovered ? this.#color : '';
  }

  #draw(): void {
    let reference = this.#hovered ? this.#hilightIndex : this.#index;
    if (typeof reference === 'number' && typeof this.#index === 'string') reference = this.#index;
    const markup = typeof reference === 'string' ? reference : reference < 0 ? '' : iconSvg(reference);
    if (markup === this.#drawn) return;
    this.#drawn = markup;
    this.#icon.innerHTML = markup;
    this.#icon.classList.add('tvl-toolbaricon-svg');
  }
}
