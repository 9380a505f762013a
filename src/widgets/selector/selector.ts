import { bindMouseOrTouchEvent } from '../../core';
import { iconSvg } from '../icons';
import { Control } from '../registry';
import './selector.css';

interface SelectorOptions {
  id?: string;
  /** Width of the borders of frame and handles in pixels at zoom 1. */
  'border-width'?: number;
  /** Edge of the handles in pixels at zoom 1. */
  'handle-width'?: number;
  /** Accepted for callers that name one; the style sheet draws all handles alike. */
  'handle-background-color'?: string;
  /** Class of the colour variant: `tvl-blue` for items, `tvl-yellow` for the ends of relations. */
  'background-color'?: string;
  /** Icon shown in the middle while the frame can be moved; none when negative. */
  iconindex?: number;
  onmove?: ((event: Event) => void) | null;
}

type Side = 'start' | 'middle' | 'end';

/** Place of each handle across and down, in document order. */
const handlePlaces: readonly [across: Side, down: Side][] = [
  ['start', 'start'],
  ['middle', 'start'],
  ['end', 'start'],
  ['start', 'end'],
  ['middle', 'end'],
  ['end', 'end'],
  ['start', 'middle'],
  ['end', 'middle'],
];

/** The selection frame round an item or the end of a relation, with eight handles that grow with the zoom. */
export class Selector extends Control {
  readonly #borderWidth: number;
  readonly #handleWidth: number;
  readonly #handles: HTMLElement[];
  readonly #icon: HTMLElement | undefined;

  constructor(element: HTMLElement, options: SelectorOptions = {}) {
    super(element, options.id, `tvl-selector ${options['background-color'] ?? ''}`);
    this.#borderWidth = options['border-width'] ?? 1;
    this.#handleWidth = options['handle-width'] ?? 9;
    this.#handles = handlePlaces.map(() => {
      const handle = document.createElement('div');
      handle.className = 'tvl-selector-handle';
      return handle;
    });
    element.append(...this.#handles);
    const { iconindex = -1, onmove } = options;
    if (iconindex >= 0) {
      this.#icon = document.createElement('div');
      this.#icon.className = 'tvl-selector-icon';
      this.#icon.innerHTML = iconSvg(iconindex);
      element.append(this.#icon);
    }
    if (onmove) bindMouseOrTouchEvent(element, 'mousemove', (event) => onmove(event));
  }

  /** Places the frame round a rectangle, in the coordinates of the frame's parent. */
  show(x: number, y: number, width: number, height: number, zoom: number): void {
    const size = this.#handleWidth * zoom;
    const border = Math.max(1, this.#borderWidth * zoom);
    const offset = border + size / 2;
    const least = 2 * size + 16 * border;
    const w = Math.max(width, least);
    const h = Math.max(height, least);
    const { style } = this.element;
    style.left = `${x - border - (w - width) / 2}px`;
    style.top = `${y - border - (h - height) / 2}px`;
    style.width = `${w}px`;
    style.height = `${h}px`;
    style.borderWidth = `${border}px`;
    style.display = 'block';

    const place = (side: Side, length: number) =>
      ({ start: -offset, middle: length / 2 - offset, end: length + border - size / 2 })[side];
    handlePlaces.forEach(([across, down], i) => {
      const handle = this.#handles[i]!.style;
      handle.width = handle.height = `${size}px`;
      handle.borderWidth = `${border}px`;
      handle.left = `${place(across, w)}px`;
      handle.top = `${place(down, h)}px`;
    });
    if (this.#icon) this.#icon.style.transform = `translate(-50%, -50%) scale(${zoom})`;
  }

  showicon(flag: boolean): void {
    this.element.classList.toggle('tvl-show-icon', flag);
  }
}
