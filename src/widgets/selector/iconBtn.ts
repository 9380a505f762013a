import { bindMouseOrTouchEvent, type ColorValue, isHarmlessAddress, toCssRgb } from '../../core';
import { runHandler } from '../pressable';
import { Control } from '../registry';
import './selector.css';

interface IconBtnOptions {
  /** Cell of the icon strip. */
  iconindex?: number;
  /** Cell shown while the pointer is over the button. */
  iconhilightindex?: number;
  /** Background under the pointer, border otherwise. */
  iconhilightbackgroundcolor?: ColorValue;
  link?: string;
  width?: number;
  /** False: the click handler runs 25 ms after the click. */
  synchron?: boolean;
  onclick?: ((button: HTMLElement, event: Event) => void) | null;
  onMouseDown?: ((button: HTMLElement, event: Event) => void) | null;
}

const stripAddress = 'images/icons.png';
/** All file-type icons side by side in squares; loaded once, so that the buttons know its size. */
const strip = typeof Image === 'undefined' ? undefined : new Image();
if (strip) strip.src = stripAddress;

/** Width of the ring around the icon, as in the style sheet. */
const ring = 2;

/**
 * Draws the button, an icon of the given size in a ring, as it looks without the pointer; undefined while the icons
 * are loading.
 */
export function paintIconBtn(
  icon: number,
  color: ColorValue,
  size: number,
  scale: number,
): ImageBitmap | undefined {
  if (!strip?.complete || !strip.naturalHeight) return undefined;
  const whole = size + 2 * ring;
  const pixels = Math.max(1, Math.round(whole * scale));
  const canvas = new OffscreenCanvas(pixels, pixels);
  const context = canvas.getContext('2d')!;
  context.scale(pixels / whole, pixels / whole);
  const fillCircle = (radius: number, fill: string) => {
    context.fillStyle = fill;
    context.beginPath();
    context.arc(whole / 2, whole / 2, radius, 0, 2 * Math.PI);
    context.fill();
  };
  fillCircle(whole / 2, toCssRgb(color));
  fillCircle(size / 2, '#fff');
  context.clip();
  context.imageSmoothingQuality = 'medium';
  const cell = strip.naturalHeight;
  context.drawImage(strip, icon * cell, 0, cell, cell, ring, ring, size, size);
  return canvas.transferToImageBitmap();
}

/** A round button with a file-type icon, for example the badge of an item's hyperlink. */
export class IconBtn extends Control {
  readonly #options: IconBtnOptions;
  readonly #clip = document.createElement('div');
  readonly #image = document.createElement('img');
  #size: number;
  #hovered = false;

  constructor(element: HTMLElement, options: IconBtnOptions = {}) {
    super(element, '', 'tvl-iconbtn');
    this.#options = options;
    this.#size = Math.trunc(options.width ?? 64);
    this.#clip.className = 'tvl-iconbtn-clip';
    this.#image.src = stripAddress;
    this.#image.alt = '';
    this.#image.draggable = false;
    this.#clip.append(this.#image);
    const { link = '', synchron = true, onclick, onMouseDown } = options;
    if (link && isHarmlessAddress(link)) {
      const anchor = document.createElement('a');
      anchor.setAttribute('href', link);
      anchor.target = '_blank';
      anchor.rel = 'noopener noreferrer';
      anchor.ariaLabel = link;
      anchor.append(this.#clip);
      element.append(anchor);
    } else {
      element.append(this.#clip);
    }
    this.setwidth(this.#size);
    bindMouseOrTouchEvent(element, 'mouseenter', () => this.#hover(true));
    bindMouseOrTouchEvent(element, 'mouseleave', () => this.#hover(false));
    if (onclick) {
      bindMouseOrTouchEvent(element, 'click', (event) => {
        runHandler(synchron, () => onclick(element, event));
        return false;
      });
    }
    if (onMouseDown) {
      bindMouseOrTouchEvent(element, 'mousedown', (event) => {
        onMouseDown(element, event);
        return false;
      });
    }
  }

  setwidth(width: number): void {
    this.#size = Math.trunc(width);
    const size = `${this.#size}px`;
    for (const { style } of [this.element, this.#clip]) {
      style.width = size;
      style.height = size;
    }
    const loaded = strip?.complete && strip.naturalWidth > 0 && strip.naturalHeight > 0;
    this.#image.style.height = loaded ? size : '0px';
    this.#image.style.width = loaded ? `${(strip.naturalWidth * this.#size) / strip.naturalHeight}px` : '0px';
    this.#draw();
  }

  #hover(hovered: boolean): void {
    this.#hovered = hovered;
    this.#draw();
  }

  #draw(): void {
    const {
      iconindex = 0,
      iconhilightindex = 0,
      iconhilightbackgroundcolor = [255, 255, 255],
    } = this.#options;
    const color = toCssRgb(iconhilightbackgroundcolor);
    this.#image.style.marginLeft = `${-(this.#hovered ? iconhilightindex : iconindex) * this.#size}px`;
    this.element.style.backgroundColor = this.#hovered ? color : '#FFF';
    this.element.style.borderColor = this.#hovered ? '#FFF' : color;
  }
}
