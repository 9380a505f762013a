import type { Point } from '../../../core';
import { Surroundings } from '../background/surroundings';
import type { Area } from '../frame';
import { whenIdle } from '../whenIdle';
import type { DiagramPage } from './diagramPage';
import { DiagramTiles, type PaintTile } from './diagramTiles';

/** How far a background that scrolls along reaches beyond the window, so that it need not be painted all the time. */
const reach = 1.5;
/** Share of that reach which lies behind after scrolling forward, and after scrolling back. */
const leadForward = 0.1;
const leadBack = 0.9;

/** Frames in which a browser gets to know what draws a diagram that moves. */
const warmUp = 16;

/** Milliseconds until a page that was in use is looked at again. */
const pause = 400;

/** Draws a part of the way, up to 1. False when something else was drawn meanwhile. */
type Rehearse = (context: CanvasRenderingContext2D, area: Area, part: number) => boolean;

/** What a diagram that is made smaller than this leaves room for is drawn coarsely. */
const smallest = 0.7;

/** Sizes and places the layers in the scrolled page, and sets up contexts in its coordinates. */
export class CanvasLayers {
  readonly #elements: DiagramPage;
  readonly tiles: DiagramTiles;
  readonly #surroundings: Surroundings;
  #paint: PaintTile | undefined;
  #lead = { x: leadForward, y: leadForward };
  #scroll = { x: 0, y: 0 };
  /** Left and top of the last background that scrolls along. */
  #background: Point = { x: 0, y: 0 };
  /** Width and height of the layer that moves when it was last made ready. */
  #ready = '';
  /** From where the page stands to the place that it shows. */
  #away: Point = { x: 0, y: 0 };

  constructor(elements: DiagramPage) {
    this.#elements = elements;
    this.tiles = new DiagramTiles(elements.tiles);
    this.#surroundings = new Surroundings(elements.tiles);
    elements.diagram.hidden = true;
  }

  /** Device pixels of one page pixel. */
  get ratio(): number {
    return Math.max(1, window.devicePixelRatio || 1);
  }

  /** What of the drawing surface is in the window. */
  get seen(): Area {
    const { scrollLeft, scrollTop, clientWidth, clientHeight } = this.#elements.page;
    const [left, top] = [scrollLeft + this.#away.x, scrollTop + this.#away.y];
    return { left, top, right: left + clientWidth, bottom: top + clientHeight };
  }

  /**
   * Shows a moving diagram as if the page had scrolled to a place, until it is called without one: a page that does
   * scroll costs more than a frame.
   */
  lookAt(place?: Point): void {
    const { page } = this.#elements;
    const away = (to: number, from: number) => Math.round((to - from) * this.ratio) / this.ratio;
    this.#away = place
      ? { x: away(place.x, page.scrollLeft), y: away(place.y, page.scrollTop) }
      : { x: 0, y: 0 };
  }

  /**
   * Fits the background to the page: one that stays in place while the page scrolls is as large as the page, others
   * reach further. Tells whether it has to be drawn anew.
   */
  fit(staticBackground: boolean): boolean {
    const { page, background } = this.#elements;
    const scale = staticBackground ? 1 : reach;
    return this.#resize(
      background,
      Math.ceil(scale * page.clientWidth),
      Math.ceil(scale * page.clientHeight),
    );
  }

  /** Moves a background that scrolls along so that it leads in the direction of the last scroll. */
  placeBackground(): Point {
    const { page, surface, background } = this.#elements;
    const { seen } = this;
    const scroll = { x: seen.left, y: seen.top };
    for (const axis of ['x', 'y'] as const) {
      if (scroll[axis] !== this.#scroll[axis]) {
        this.#lead[axis] = scroll[axis] > this.#scroll[axis] ? leadForward : leadBack;
      }
    }
    this.#scroll = scroll;
    const { width, height } = cssSize(background);
    const place = (start: number, lead: number, length: number, visible: number, whole: number) =>
      Math.max(0, Math.min(start - Math.trunc(lead * (length - visible)), whole - length));
    this.#background = {
      x: place(scroll.x, this.#lead.x, width, page.clientWidth, surface.offsetWidth),
      y: place(scroll.y, this.#lead.y, height, page.clientHeight, surface.offsetHeight),
    };
    moveTo(background, this.#background);
    return this.#background;
  }

  /** Whether the page has scrolled to where the background does not reach. */
  isBackgroundLeft(): boolean {
    const { width, height } = cssSize(this.#elements.background);
    const { x, y } = this.#background;
    const { left, top, right, bottom } = this.seen;
    return left < x || top < y || right > x + width || bottom > y + height;
  }

  /** Draws a diagram that rests, step by step. Painted again for every part that comes into sight. */
  prepare(paint: PaintTile): Generator<void> {
    this.#paint = paint;
    this.#surroundings.clear();
    return this.tiles.draw(this.seen, this.ratio, paint);
  }

  /** Draws more than the window would show, for a picture that is made smaller leaves room around it. */
  widen(factor: number, seenAt: (factor: number) => Area): void {
    if (!this.#paint || this.tiles.isEmpty || this.#elements.tiles.hidden) return;
    this.tiles.widen(seenAt(Math.max(factor, smallest)));
    this.#surroundings.show(this.tiles.covered, factor, seenAt, this.ratio, this.#paint);
  }

  /** The picture has its own size again. */
  endWidening(): void {
    this.#surroundings.clear();
  }

  /** Shows what was prepared in place of what has moved. `rehearse` draws that as it does when it moves. */
  rest(rehearse: Rehearse): void {
    const { diagram, tiles, textLayer } = this.#elements;
    diagram.hidden = true;
    tiles.hidden = false;
    textLayer.style.translate = '';
    whenIdle(() => this.#makeReady(rehearse, this.seen));
  }

  /**
   * Shows some frames that nobody sees: else the first that move would wait for memory, and for code that runs for the
   * first time. `place` is where the page was a frame ago: whoever scrolls or zooms is not to be held up.
   */
  #makeReady(rehearse: Rehearse, place: Area, missing = warmUp): void {
    const { diagram, tiles } = this.#elements;
    if (tiles.hidden) return;
    const { seen } = this;
    const size = [seen.right - seen.left, seen.bottom - seen.top, this.ratio].join();
    if (size === this.#ready) return;
    const isUsed = !!tiles.style.transform || seen.left !== place.left || seen.top !== place.top;
    const context = missing && !isUsed ? this.#begin(diagram, seen) : null;
    const goesOn = context !== null && rehearse(context, seen, 1 - (missing - 1) / warmUp);
    diagram.hidden = !goesOn;
    // Browsers leave out a layer that has no opacity at all.
    diagram.style.opacity = goesOn ? '0.001' : '';
    if (goesOn) requestAnimationFrame(() => this.#makeReady(rehearse, seen, missing - 1));
    else if (isUsed) setTimeout(() => this.#makeReady(rehearse, this.seen), pause);
    else if (!missing) this.#ready = size;
  }

  /** Shows one frame of a diagram that moves, no more than what is seen of it. Tells whether elements move with it. */
  move(paint: (context: CanvasRenderingContext2D, area: Area) => boolean): void {
    const { diagram, tiles, textLayer } = this.#elements;
    if (!tiles.hidden) {
      tiles.hidden = true;
      diagram.hidden = false;
      diagram.style.opacity = '';
    }
    const { seen } = this;
    const context = this.#begin(diagram, seen);
    if (context && paint(context, seen)) this.moveTexts();
    else textLayer.style.translate = '';
  }

  /** Brings the elements of labels to where the page seems to be. */
  moveTexts(): void {
    const { x, y } = this.#away;
    this.#elements.textLayer.style.translate = x || y ? `${-x}px ${-y}px` : '';
  }

  /** Begins new marks over what is seen of the diagram. Without any their layer is as good as not there. */
  drawMarks(): CanvasRenderingContext2D | null {
    return this.#begin(this.#elements.marks, this.seen);
  }

  clearMarks(): void {
    const { marks } = this.#elements;
    if (marks.width > 1) marks.width = marks.height = 1;
    marks.style.cssText = '';
  }

  /** Clears a layer as large as the window, where the window is. */
  #begin(canvas: HTMLCanvasElement, { left, top, right, bottom }: Area): CanvasRenderingContext2D | null {
    const isNew = this.#resize(canvas, right - left, bottom - top);
    moveTo(canvas, { x: left - this.#away.x, y: top - this.#away.y });
    const context = canvas.getContext('2d');
    if (!context) return null;
    const { ratio } = this;
    context.resetTransform();
    if (!isNew) context.clearRect(0, 0, canvas.width, canvas.height);
    context.setTransform(ratio, 0, 0, ratio, -Math.round(left * ratio), -Math.round(top * ratio));
    return context;
  }

  #resize(canvas: HTMLCanvasElement, width: number, height: number): boolean {
    // No pixel more for what a page that has scrolled gets wrong by rounding: fresh memory costs more than a frame.
    const [pixelWidth, pixelHeight] = [width, height].map((length) => Math.ceil(length * this.ratio - 0.01));
    const isNew = canvas.width !== pixelWidth || canvas.height !== pixelHeight;
    if (isNew) Object.assign(canvas, { width: pixelWidth, height: pixelHeight });
    const size = { width: `${width}px`, height: `${height}px` };
    if (canvas.style.width !== size.width || canvas.style.height !== size.height) {
      Object.assign(canvas.style, size);
    }
    return isNew;
  }
}

/** Size of a layer in page pixels. */
const cssSize = (canvas: HTMLCanvasElement): { width: number; height: number } => ({
  width: Number.parseFloat(canvas.style.width) || 0,
  height: Number.parseFloat(canvas.style.height) || 0,
});

function moveTo(layer: HTMLCanvasElement, { x, y }: Point): void {
  const [left, top] = [`${x}px`, `${y}px`];
  if (layer.style.left !== left) layer.style.left = left;
  if (layer.style.top !== top) layer.style.top = top;
}
