import type { Point } from '../../core';
import type { DiagramPage } from './diagramPage';

/** How far the layers reach beyond the visible part of the page, so that it can scroll without a new frame. */
const reach = 1.75;
/** Share of that reach which lies behind after scrolling forward, and after scrolling back. */
const leadForward = 0.1;
const leadBack = 0.9;

/** Sizes and places the layers in the scrolled page, and sets up contexts in its coordinates. */
export class CanvasLayers {
  readonly #elements: DiagramPage;
  #lead = { x: leadForward, y: leadForward };
  #scroll = { x: 0, y: 0 };
  /** Left and top of the layers on the drawing surface. */
  offset: Point = { x: 0, y: 0 };

  constructor(elements: DiagramPage) {
    this.#elements = elements;
  }

  /** Device pixels of one page pixel. */
  get ratio(): number {
    return Math.max(1, window.devicePixelRatio || 1);
  }

  /**
   * Fits the layers to the page; they only grow. A background that stays in place while the page scrolls is as
   * large as the page. Tells whether the background has to be drawn anew.
   */
  fit(staticBackground: boolean): boolean {
    const { page, background, diagram, marks } = this.#elements;
    const [pageWidth, pageHeight] = [page.clientWidth, page.clientHeight];
    const width = Math.ceil(Math.max(cssSize(diagram).width, reach * pageWidth));
    const height = Math.ceil(Math.max(cssSize(diagram).height, reach * pageHeight));
    this.#resize(diagram, width, height);
    this.#resize(marks, width, height);
    return staticBackground
      ? this.#resize(background, pageWidth, pageHeight)
      : this.#resize(background, width, height);
  }

  /** Moves the layers so that they cover what is visible and lead in the direction of the last scroll. */
  place(layers: HTMLCanvasElement[]): Point {
    const { page, surface } = this.#elements;
    const scroll = { x: page.scrollLeft, y: page.scrollTop };
    for (const axis of ['x', 'y'] as const) {
      if (scroll[axis] !== this.#scroll[axis]) {
        this.#lead[axis] = scroll[axis] > this.#scroll[axis] ? leadForward : leadBack;
      }
    }
    this.#scroll = scroll;
    const [pageWidth, pageHeight] = [page.clientWidth, page.clientHeight];
    const [surfaceWidth, surfaceHeight] = [surface.offsetWidth, surface.offsetHeight];
    let last = this.offset;
    for (const layer of layers) {
      if (layer.classList.contains('tvl-fixed-background')) continue;
      const size = cssSize(layer);
      const place = (start: number, lead: number, length: number, visible: number, whole: number) =>
        Math.max(0, Math.min(start - Math.trunc(lead * (length - visible)), whole - length));
      last = {
        x: place(scroll.x, this.#lead.x, size.width, pageWidth, surfaceWidth),
        y: place(scroll.y, this.#lead.y, size.height, pageHeight, surfaceHeight),
      };
      moveTo(layer, last);
    }
    if (layers.includes(this.#elements.diagram)) this.offset = last;
    return last;
  }

  /** Whether the page has scrolled to where the layers do not reach. */
  isLeft(): boolean {
    const { page, diagram } = this.#elements;
    const { width, height } = cssSize(diagram);
    const { x, y } = this.offset;
    return (
      page.scrollLeft < x ||
      page.scrollTop < y ||
      page.scrollLeft + page.clientWidth > x + width ||
      page.scrollTop + page.clientHeight > y + height
    );
  }

  /** A layer's context, in coordinates of the drawing surface. */
  contextOf(layer: HTMLCanvasElement): CanvasRenderingContext2D | null {
    const context = layer.getContext('2d');
    const { ratio } = this;
    context?.setTransform(ratio, 0, 0, ratio, -this.offset.x * ratio, -this.offset.y * ratio);
    return context;
  }

  clear(layer: HTMLCanvasElement): void {
    const context = layer.getContext('2d');
    context?.setTransform(1, 0, 0, 1, 0, 0);
    context?.clearRect(0, 0, layer.width, layer.height);
  }

  #resize(canvas: HTMLCanvasElement, width: number, height: number): boolean {
    const [pixelWidth, pixelHeight] = [Math.ceil(width * this.ratio), Math.ceil(height * this.ratio)];
    if (canvas.width === pixelWidth && canvas.height === pixelHeight) return false;
    canvas.width = pixelWidth;
    canvas.height = pixelHeight;
    canvas.style.width = `${width}px`;
    canvas.style.height = `${height}px`;
    return true;
  }
}

/** Size of a layer in page pixels. */
export const cssSize = (canvas: HTMLCanvasElement): { width: number; height: number } => ({
  width: Number.parseFloat(canvas.style.width) || 0,
  height: Number.parseFloat(canvas.style.height) || 0,
});

function moveTo(layer: HTMLCanvasElement, { x, y }: Point): void {
  const [left, top] = [`${x}px`, `${y}px`];
  if (layer.style.left !== left) layer.style.left = left;
  if (layer.style.top !== top) layer.style.top = top;
}
