import type { Area } from './frame';

/**
 * Edge of a tile in pixels. For pictures of a megabyte and more browsers ask the system for fresh memory each time,
 * which takes longer than to draw them.
 */
const edge = 480;
/** So far around the window tiles are drawn ahead. */
const margin = 256;

interface Tile extends Area {
  canvas: HTMLCanvasElement;
  /** The drawing that it shows. */
  version: number;
}

type Paint = (context: CanvasRenderingContext2D, area: Area) => void;

/**
 * Shows a diagram that rests as pictures side by side, so that a page that scrolls needs a new strip at a time and
 * never all of it. Pictures, for without a graphics card browsers copy every visible canvas whenever anything on the
 * page changes, be it a caret that blinks.
 */
export class DiagramTiles {
  readonly #layer: HTMLElement;
  readonly #tiles = new Map<string, Tile>();
  #paint: Paint | undefined;
  #version = 0;
  #ratio = 1;
  #waiting: Tile[] = [];
  #timer = 0;

  constructor(layer: HTMLElement) {
    this.#layer = layer;
  }

  /** Draws everything anew: what is seen at once, what lies around it when there is time. */
  draw(seen: Area, ratio: number, paint: Paint): void {
    if (ratio !== this.#ratio) this.#clear();
    this.#ratio = ratio;
    this.#paint = paint;
    this.#version++;
    this.#layer.hidden = false;
    this.follow(seen);
  }

  /** The diagram begins to move: nothing more is drawn here until it rests. */
  stop(): void {
    this.#paint = undefined;
    this.#waiting = [];
    this.#layer.hidden = true;
  }

  /** Draws what has come into sight. */
  follow(seen: Area): void {
    if (!this.#paint) return;
    const near = {
      left: seen.left - margin,
      top: seen.top - margin,
      right: seen.right + margin,
      bottom: seen.bottom + margin,
    };
    for (const [key, tile] of this.#tiles) {
      if (overlaps(tile, near)) continue;
      tile.canvas.remove();
      this.#tiles.delete(key);
    }
    this.#waiting = [];
    const size = edge / this.#ratio;
    for (let row = Math.max(0, Math.floor(near.top / size)); row * size < near.bottom; row++) {
      for (let column = Math.max(0, Math.floor(near.left / size)); column * size < near.right; column++) {
        const tile = this.#tileAt(column, row, size);
        if (tile.version === this.#version) continue;
        if (overlaps(tile, seen)) this.#fill(tile);
        else this.#waiting.push(tile);
      }
    }
    if (this.#waiting.length) this.#timer ||= window.setTimeout(() => this.#goOn());
  }

  #goOn(): void {
    this.#timer = 0;
    const tile = this.#waiting.pop();
    if (tile && tile.version !== this.#version) this.#fill(tile);
    if (this.#waiting.length) this.#timer = window.setTimeout(() => this.#goOn());
  }

  #tileAt(column: number, row: number, size: number): Tile {
    const key = `${column} ${row}`;
    let tile = this.#tiles.get(key);
    if (!tile) {
      const canvas = document.createElement('canvas');
      const [left, top] = [column * size, row * size];
      Object.assign(canvas, { width: edge, height: edge });
      canvas.style.cssText = `left:${left}px;top:${top}px;width:${size}px;height:${size}px`;
      tile = { canvas, left, top, right: left + size, bottom: top + size, version: 0 };
      this.#tiles.set(key, tile);
      this.#layer.append(canvas);
    }
    return tile;
  }

  #fill(tile: Tile): void {
    const { canvas, left, top } = tile;
    const painted = new OffscreenCanvas(canvas.width, canvas.height);
    const context = painted.getContext('2d') as unknown as CanvasRenderingContext2D;
    const ratio = this.#ratio;
    context.setTransform(ratio, 0, 0, ratio, -left * ratio, -top * ratio);
    this.#paint?.(context, tile);
    canvas.getContext('bitmaprenderer')?.transferFromImageBitmap(painted.transferToImageBitmap());
    tile.version = this.#version;
  }

  #clear(): void {
    for (const { canvas } of this.#tiles.values()) canvas.remove();
    this.#tiles.clear();
  }
}

const overlaps = (one: Area, other: Area): boolean =>
  one.left < other.right && one.right > other.left && one.top < other.bottom && one.bottom > other.top;
